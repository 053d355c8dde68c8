// The choice after every level: one of three skills to learn or to improve. A spelling challenge may follow; solving it
// pays one more choice.
#pragma once

#include "Battle/Hud/HudPanel.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/SkillId.h"

class LevelUpPanel : public HudWindow {
public:
    BattleGameplayPause::Reason PauseReason() const override { return BattleGameplayPause::UpgradePanel; }

    void ShowLevel(int newLevel);
    void Close() override;  // what wasn't chosen is lost; a running challenge goes on and may open it again

protected:
    Image& MakeWindow() override;

private:
    enum class Round { Regular, Bonus };
    void Offer(Round round);
    void AddCard(int place, SkillId skill, float top);
    void Pick(SkillId skill);
    bool Learn(SkillId skill);  // false when it can't be learned any more
    void TryChallenge();
    void OnChallengeEnded(SpellingChallengeOverlay::Outcome outcome);

    Ref<UiText> _title;
    Ref<Image> _offers;
    Round _round = Round::Regular;
    bool _isChallengeRolled = false;  // once for each level
};
