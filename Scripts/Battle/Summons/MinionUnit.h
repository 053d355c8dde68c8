// A small gunner. Several come at once; they keep between the player and the enemy and shoot from there.
#pragma once

#include "Battle/Summons/AllySummonUnit.h"

class MinionUnit : public AllySummonUnit {
public:
    static MinionUnit& Spawn(Vector2 place, PlayerStats& owner, float inherit, int slot, int slots);
    static void DismissAll();

    void OnFrame() override;

protected:
    Phase Decide(const BattleUnit& target, float distance) override;
    float AttackInterval() const override { return 0.14f; }
    void Attack(BattleUnit& target, Vector2 direction) override;
    bool StandsStill() const override { return IsDeploying() || _phase == Phase::Engage; }
    Vector2 PursueGoal(const BattleUnit& target) const override;
    float PursueSpeedMul() const override;

private:
    bool IsDeploying() const { return _deployed < 1.0f; }
    void Deploy();
    bool IsBehindPlayer(const BattleUnit& target) const;
    Vector2 Post(const BattleUnit& target) const;
    bool StandsInComrade() const;

    float _deployed = 0.0f;     // 0..1
    Vector2 _fullScale;         // of the body
    double _runsUntil = 0.0;    // to the player's front
    bool _isPostBlind = false;  // the enemy can't be shot from the post
};
