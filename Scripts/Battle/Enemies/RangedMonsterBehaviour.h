// A small letter: keeps its distance from the nearest of the player's side and shoots at it, one by one, in bursts or in
// fans.
#pragma once

#include "Battle/Enemies/LetterMonster.h"

class RangedMonsterBehaviour : public LetterMonster {
public:
    Kind UnitKind() const override { return Kind::RangedMonster; }

    void OnFirstFrame() override;

protected:
    const Build& GetBuild() const override;
    bool IsRanged() const override { return true; }
    LetterMonsterCoreStats CoreStats() const override;
    void SetUpReach(const LetterMonsterProfile::Profile& profile) override;
    void MakeBodyWithoutPicture(SceneNode& visual) override;
    void Act(BattleUnit& target) override;
    void ActCharmed() override;

private:
    EnemyAiIntent Decide(BattleUnit& target);
    void Walk(const EnemyAiIntent& intent, Vector2 extra);
    Vector2 ConsumeSideDashDelta(const EnemyAiIntent& intent);
    void TryShoot(const EnemyAiIntent& intent, bool seesTarget);
    void Shoot(BattleUnit& target);
    Routine BurstVolley(Ref<BattleUnit> target);
    void ShootFan(BattleUnit& target);
    void FireProjectile(BattleUnit* target, Vector2 direction, bool follows);
    BattleUnit* AimTarget(BattleUnit* wanted) const;

    float _shootRange = 15.0f;
    float _shootCooldown = 2.1f;  // seconds
    float _shootTimer = 0.0f;
};
