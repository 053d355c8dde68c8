// An enemy who walks back to its place from wherever it was pushed or dragged, as letters do that come for the hero.
#pragma once

#include "Battle/Units/EnemyLocomotion.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Tests/Support/TestUnit.h"

class Homebody : public Component {
public:
    static TestUnit& Enemy(Vector2 position, Vector2 home, float hp) {
        TestUnit& unit = TestUnit::Enemy(position, hp);
        unit.Node().Add<Homebody>()._home = home;
        return unit;
    }

    void OnFixedStep() override {
        auto* body = Get<PhysicsBody>();
        const Vector2 place = body->Position();
        const Vector2 next = Math::MoveTowards(place, _home, Speed * Clock::FixedDelta);
        EnemyLocomotion::MoveResult move{next, next - place, next != place};
        move.Add(EnemyLocomotion::ConsumeRecoilDelta(Get<TestUnit>()->recoil, body, nullptr));
        EnemyLocomotion::ApplyMove(body, nullptr, move);
    }

private:
    static constexpr float Speed = 2.5f;  // units a second

    Vector2 _home;
};
