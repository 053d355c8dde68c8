// A capital letter: hunts the nearest of the player's side and strikes hand to hand.
#pragma once

#include "Battle/Enemies/LetterMonster.h"

class LetterMonsterBehaviour : public LetterMonster {
public:
    Kind UnitKind() const override { return Kind::MeleeMonster; }
    bool RecoilsFromOwnBlow() const override { return true; }

protected:
    const Build& GetBuild() const override;
    bool IsRanged() const override { return false; }
    LetterMonsterCoreStats CoreStats() const override;
    void SetUpReach(const LetterMonsterProfile::Profile& profile) override;
    void MakeBodyWithoutPicture(SceneNode& visual) override;
    void Act(BattleUnit& target) override;
    void ActCharmed() override;

private:
    bool IsInReach(const BattleUnit& target) const;
    // Counts down to the next strike; the first one of a contact comes at once.
    bool IsStrikeDue();
    void LoseContact();
    void TryMeleeAttack(BattleUnit& preferred, bool isInReach);
    void Strike(BattleUnit& target);
    void Stun(BattleUnit& target) const;  // only the player, and only if its letter does that
    void Pursue(const BattleUnit& target);
    Routine BurstFollowUp(Ref<BattleUnit> player);
    Vector2 ConsumeMeleeDashDelta(const EnemyAiIntent& intent);

    float _attackRange = 0.96f;  // between the two bodies
    float _attackTimer = 0.0f;
    bool _wasInMeleeContact = false;
    RoutineHandle _secondBlow;
};
