// A golden dog that runs up to the enemy and bites all enemies around its jaws. Every bite that lands heals it, and so
// do the player's potions. There is only one.
#pragma once

#include "Battle/Summons/AllySummonUnit.h"

class PetUnit : public AllySummonUnit {
public:
    static PetUnit& Spawn(Vector2 place, PlayerStats& owner, float biteRadius, float lifesteal);

    void TakeDamage(float amount, DamageType damageType, bool isCritical) override;  // reduced by the player's defence
    void OnOwnerStatsChanged() override;
    void OnOwnerHealed(float amount) override { Heal(amount); }

    void OnFrame() override;

protected:
    Phase Decide(const BattleUnit& target, float distance) override;
    float AttackInterval() const override { return 0.52f; }
    void Attack(BattleUnit& target, Vector2 direction) override;
    BattleUnit* FindTarget() override;
    bool StandsStill() const override;
    Vector2 PursueGoal(const BattleUnit& target) const override;
    float PursueSpeedMul() const override;

private:
    void Heal(float amount);

    float _biteRadius = 2.05f, _lifesteal = 0.2f;
    bool _isInBiteRange = false;
};
