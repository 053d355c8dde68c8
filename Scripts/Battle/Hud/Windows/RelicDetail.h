// The card that explains one relic: its word with meaning and sound, and what it does. For a relic that is worn it makes
// weapons the main or the secondary one; a relic on the ground is taken here.
#pragma once

#include "Battle/Hud/HudPanel.h"
#include "Core/RunRecords.h"

class RelicPickup;

class RelicDetail : public HudWindow {
public:
    BattleGameplayPause::Reason PauseReason() const override { return BattleGameplayPause::RelicDetail; }

    void Build() override;
    void ShowWorn(int equippedIndex);
    void ShowOnGround(RelicPickup& pickup);
    void Close() override;

    int EquippedIndex() const { return IsOpen() ? _equippedIndex : OnGround; }

protected:
    Image& MakeWindow() override;

private:
    static constexpr int OnGround = -1;

    void AddTitle(Image& card, int pronouncedInBook);
    void AddGroundActions(Image& card);
    void AddWeaponActions(Image& card);
    Ref<RelicPickup> TakePickup();

    RunRelicItem _relic;
    int _equippedIndex = OnGround;
    Ref<RelicPickup> _pickup;  // only for one on the ground
};
