// How a boss that is wedged in a corner gets out: it charges through its target, who flies aside.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Scene/Ref.h"

class BattleUnit;
class WordBossBehaviour;

class BossBreakout {
public:
    explicit BossBreakout(WordBossBehaviour& boss) : _boss(boss) {}

    bool IsCharging() const { return _isCharging; }
    void StepCharge();
    void CutOff() { _isCharging = false; }
    // Once a step while it doesn't charge: notices when the boss is stuck.
    void Watch(BattleUnit& target, float distance, bool isInReach, bool isBlocked);

private:
    bool IsPinned(Vector2 targetPlace) const;
    void Hit(BattleUnit& target);
    void MoveBy(Vector2 delta) const;

    WordBossBehaviour& _boss;
    bool _isCharging = false;
    float _chargeTimer = 0.0f, _stuckTimer = 0.0f, _cooldown = 0.0f;  // seconds
    Vector2 _direction{1.0f, 0.0f};
    Ref<BattleUnit> _target;
};
