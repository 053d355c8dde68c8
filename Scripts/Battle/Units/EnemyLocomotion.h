// Walks an enemy where its brain wants it, one physics step at a time, without ever leaving the cave's floor. Every
// monster and boss owns one. A step of its owner:
//
//     _locomotion.CorrectIfStuck(body, map, target);
//     move = _locomotion.Execute(…);  move.Add(dash + EnemyLocomotion::ConsumeRecoilDelta(_recoil, body, map));
//     EnemyLocomotion::ApplyMove(body, hitbox, move);
//     _locomotion.CorrectIfStuck(body, map, target);
#pragma once

#include "Battle/Units/BattleGridPathNavigator.h"
#include "Battle/Units/WalkSlide.h"

class Collider;

class EnemyLocomotion {
public:
    enum class Mode { None = 0, Chase = 1, Kite = 2 };

    struct MoveResult {
        Vector2 Position;   // after the step
        Vector2 MoveDelta;  // from where it began
        bool Moved = false;

        void Add(Vector2 extra);  // a dash or a recoil makes a standing unit move, too
    };
    static MoveResult IdleAt(Vector2 current) { return {current, {}, false}; }

    // Chase goes to the goal, around corners if it must; Kite goes along the direction. `maxStep` is how far the unit gets.
    MoveResult Execute(Mode mode, Vector2 current, Vector2 goal, Vector2 direction, float maxStep,
                       const BattleMap* map);
    void ResetNavigation() { _navigator.Reset(); }
    static void CorrectIfStuck(PhysicsBody* body, const BattleMap* map, Vector2 preferNear) {
        WalkSlide::CorrectIfStuck(body, map, preferNear);
    }

    // A hit's push: this step's share of it. It runs out within a few steps.
    static Vector2 ConsumeRecoilDelta(Vector2& recoilVelocity, const PhysicsBody* body, const BattleMap* map);
    // Adds what black holes pull, and stops at other characters and at rock.
    static void ApplyMove(PhysicsBody* body, const Collider* hitbox, const MoveResult& move);

private:
    MoveResult Chase(Vector2 current, Vector2 goal, float maxStep, const BattleMap* map);
    static MoveResult Kite(Vector2 current, Vector2 direction, float maxStep, const BattleMap* map);

    BattleGridPathNavigator _navigator;
};
