// What a boss throws: its word's letter, alone, in fans, in bursts, or in bursts of fans.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Scene/Ref.h"
#include "Engine/Scene/Routine.h"

class BattleUnit;
class WordBossBehaviour;

class BossShooter {
public:
    explicit BossShooter(WordBossBehaviour& boss) : _boss(boss) {}

    void SetUp(float cooldown, float range) { _cooldown = cooldown, _range = range; }
    void Tick(BattleUnit& target, float distance, bool closeQuarters);
    // The letter that flies to a target when the boss bites it; hurts nobody.
    void ShowAttack(Vector2 targetPlace) const;

private:
    void Fire(BattleUnit& target);
    Routine Volley(Ref<BattleUnit> target, bool inFans, float damageMul);
    void ShootAt(BattleUnit& target, float damageMul);
    void ShootFan(BattleUnit& target, float damageMul);
    void ShootOne(BattleUnit& target, Vector2 direction, float damageMul);
    bool Homes() const;
    BattleUnit& Followed(BattleUnit& target) const;  // whom a shot at this target follows: homing shots seek the player
    Vector2 Muzzle(Vector2 direction) const;

    WordBossBehaviour& _boss;
    float _cooldown = 0.95f, _range = 22.0f;
    float _timer = 0.4f;  // seconds to the next shot
    RoutineHandle _volley;
};
