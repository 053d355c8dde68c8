// The player's sheet: attributes, what follows from them, and the skills. The points that levels bring are spent here: they
// are staged first, with a preview, and count once they are confirmed.
#pragma once

#include <array>

#include "Battle/Hud/HudPanel.h"
#include "Battle/Player/PlayerStats.h"

class CharacterPanel : public HudWindow {
public:
    BattleGameplayPause::Reason PauseReason() const override { return BattleGameplayPause::CharacterPanel; }
    std::span<const Key> Keys() const override;
    bool OpensOver(const HudWindow& top) const override;  // a level-up, while there are points to spend

    int PendingPoints() const { return _pendingPoints; }
    void AddPoints(int points);
    void Refresh();  // after a change from elsewhere: a skill can be chosen over the open sheet

    bool Rehearse() override;
    void Open() override;
    void Close() override;

protected:
    Image& MakeWindow() override;

private:
    void SetPendingPoints(int points);
    void FillLeftColumn(const UiRect& column, const PlayerStats& stats);
    void AddHpMpBar(const UiRect& column);
    void AddAllocationBar(const UiRect& column);
    int StagedPoints() const { return _staged[0] + _staged[1] + _staged[2]; }

    void Stage(BaseAttributeType attribute);
    void Unstage();
    void Confirm();

    Ref<Canvas> _canvas;
    Ref<UiText> _level;
    Ref<UiRect> _content;  // filled anew whenever something changes
    int _pendingPoints = 0;
    std::array<int, 3> _staged{};  // by BaseAttributeType
};
