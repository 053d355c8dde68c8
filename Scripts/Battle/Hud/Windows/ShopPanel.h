// The teacher's shelf: potions, scrolls and words for the run's gold. Opens when the player asks the teacher.
#pragma once

#include <vector>

#include "Battle/Hud/HudPanel.h"

class NpcShopBehaviour;

class ShopPanel : public HudWindow {
public:
    BattleGameplayPause::Reason PauseReason() const override { return BattleGameplayPause::Shop; }

    void Build() override;
    void ShowShelfOf(NpcShopBehaviour& shop);
    bool Rehearse() override;
    void EndRehearsal() override;
    void Close() override;

protected:
    Image& MakeWindow() override;

private:
    struct Row {
        Ref<Image> box;
        Ref<UiText> name;  // none for words, whose texts keep their colours
    };

    void Refresh();
    void AddConsumable(int index);
    void AddWord(int index);
    void AddPrice(Image& row, const Ui::Place& place, const Ui::Place& buttonPlace, int index);
    void Select(int index);
    void Buy(int index);
    Routine CoTellGoldIsShort();

    Ref<NpcShopBehaviour> _shop;  // while it is open
    Ref<UiText> _gold, _goldIsShort;
    RoutineHandle _telling;
    Ref<ScrollView> _list;
    std::vector<Row> _rows;  // one for each of the shop's goods
};
