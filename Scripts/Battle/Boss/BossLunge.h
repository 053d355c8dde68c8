// A boss's bite: its letters dart to the target and back while its body stays. The blow lands at the far end.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Scene/Ref.h"

class BattleUnit;
class WordBossBehaviour;

class BossLunge {
public:
    explicit BossLunge(WordBossBehaviour& boss) : _boss(boss) {}

    bool IsRunning() const { return _phase != Phase::Idle; }
    // Counts down to the next one while the target is in reach, and begins it.
    bool TryStart(BattleUnit& target, bool isInReach);
    void Step();
    void CutOff();
    void RestFor(float seconds) { _attackTimer = seconds; }

private:
    enum class Phase { Idle = 0, Lunge = 1, Return = 2 };
    void MoveLetters(Vector2 offset) const;

    WordBossBehaviour& _boss;
    Phase _phase = Phase::Idle;
    float _timer = 0.0f;        // in the phase
    float _attackTimer = 0.0f;  // to the next lunge
    Vector2 _reach;             // where the letters dart to, in the boss's own space
    Ref<BattleUnit> _target;
};
