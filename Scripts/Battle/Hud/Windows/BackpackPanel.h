// The backpack: consumables on one page, relics and their capacity on the other. The fight waits meanwhile.
#pragma once

#include "Battle/Hud/Windows/BackpackItems.h"
#include "Battle/Hud/Windows/BackpackRelics.h"

class BackpackPanel : public HudWindow {
public:
    enum class Page { Items, Relics };

    BattleGameplayPause::Reason PauseReason() const override { return BattleGameplayPause::Backpack; }
    std::span<const Key> Keys() const override;

    void BindPlayer(SceneNode& player) override;
    void Open() override;
    void Close() override;
    bool CloseQuestion() override { return _relics.CloseQuestion(); }
    void ShowPage(Page page);  // the next opening shows the same
    void OnLateFrame() override;

protected:
    Image& MakeWindow() override;

private:
    struct Tab {
        Ref<Image> box;
        Ref<UiText> label;
    };
    Tab AddTab(Ui::Parent tabs, const char* label, float left, Page page);
    void ShowTab(const Tab& tab, bool isShown);
    void MarkStale() { _isStale = true; }
    void Refresh();

    Page _page = Page::Items;
    BackpackItems _items;
    BackpackRelics _relics;
    Tab _itemsTab, _relicsTab;
    Ref<UiText> _gold, _diamonds;
    bool _isStale = false;  // one tap often raises several events: the page is refreshed once for all of them
};
