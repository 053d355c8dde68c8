// Decides for an enemy what to do in this step: stand, attack, chase, or keep its distance. It neither moves nor strikes;
// its owner acts on the intent. Between steps it only remembers whether it has noticed its target, what it last saw, and
// where it strafes to.
#pragma once

#include "Battle/Units/BattleUnit.h"
#include "Battle/Units/EnemyLocomotion.h"

enum class EnemyAiState { Idle = 0, Chase = 1, Attack = 2, Kite = 3, CharmChase = 4 };

struct EnemyAiIntent {
    EnemyAiState State = EnemyAiState::Idle;
    bool WantsMove = false;
    bool IsCornered = false;  // it would back away, but stands at a wall
    EnemyLocomotion::Mode MoveMode = EnemyLocomotion::Mode::None;
    Vector2 Goal;       // of a chase
    Vector2 Direction;  // of a kite
    BattleUnit* Target = nullptr;
    bool HasLos = false;
    bool ForceAggro = false;
    float DistToTarget = 0.0f;
};

class EnemyCombatBrain {
public:
    bool ForceAggro = false;  // by damage, contact or reach, whatever the unit sees
    bool WasAggro() const { return _wasAggro; }

    // --- One decision a step ---
    EnemyAiIntent TickMelee(Vector2 selfPos, BattleUnit* target, float chaseRange, float distToTarget,
                            bool isInReachOrContact, float idleSkipDistMul);
    EnemyAiIntent TickRangedKite(Vector2 selfPos, BattleUnit* target, float chaseRange, float preferredDist,
                                 float tooCloseDist, float distToTarget);
    EnemyAiIntent TickBossMelee(Vector2 selfPos, BattleUnit* target, float distToTarget, bool isInReachOrContact);
    EnemyAiIntent TickBossRangedKite(Vector2 selfPos, BattleUnit* target, float preferredDist, float distToTarget);
    static EnemyAiIntent TickCharmChase(BattleUnit* target, float distToTarget, bool isInReachOrContact);

    // Takes what came of the intent, and returns the move to make. A unit whose way along a direction is blocked stands
    // instead of trembling at the wall, and strafes to the other side next.
    EnemyLocomotion::MoveResult Judge(const EnemyAiIntent& intent, const EnemyLocomotion::MoveResult& move,
                                      float maxStep);

    // --- Being told ---
    void AlertFromDamage(const BattleUnit& self, float& chaseRange, const BattleUnit* threat);
    void WakeBoss();
    void SetBossEngaged(bool engaged) { _bossEngaged = engaged; }

private:
    enum class Spacing { Strafe, BackAway, Chase };

    bool QueryLos(Vector2 selfPos, const BattleUnit& target);
    void UpdateAggroPulse(bool isInRange, bool hasLos, Vector2 selfPos, const BattleUnit& target);
    // Keeps a distance between two limits.
    void KeepDistance(EnemyAiIntent& intent, Vector2 selfPos, float tooClose, float tooFar);
    Vector2 ResolveStrafeDir(Vector2 toTarget);
    void DrawStrafeHold();

    bool _wasAggro = false;
    float _losRecheckTimer = 0.0f;
    bool _cachedLos = false;
    float _strafeSign = 1.0f;  // +1 is a quarter turn counter-clockwise from the target
    float _strafeHoldTimer = 0.0f;
    float _standTimer = 0.0f;  // after a blocked retreat
    Spacing _spacing = Spacing::Strafe;
    bool _bossEngaged = false;
};
