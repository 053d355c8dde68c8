// What the heaviest battle asks of the queries in one frame: 850 colliders on the move, 2,000 circles, and a look-up
// of the owner for whatever they find.
#include <benchmark/benchmark.h>

#include "Engine/Base/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/World.h"

namespace {

// Also the divisor that wraps indices into the crowd, so they stay valid if it changes.
constexpr int Units = 850;

// Empty on purpose: it is just the thing that the ancestor look-up searches for.
class Health : public Component {};

// Fills the one global world and empties it again at the end, so no two crowds may live at a time.
// The world owns the nodes; the pointers here are dead after the reset.
struct Crowd {
    std::vector<SceneNode*> units;

    Crowd() {
        // A fixed seed gives each run the same places and moves.
        Random::Seed(1);
        for (int i = 0; i < Units; ++i) {
            // As after a while of fighting: slots of dead units in the grid were given to others.
            if (i == Units / 2) {
                // Every third of the units so far goes off before the first comes on again, so the
                // freed slots are dealt out anew.
                for (int dead = 0; dead < i; dead += 3)
                    units[static_cast<size_t>(dead)]->Get<Collider>()->SetEnabled(false);
                for (int dead = 0; dead < i; dead += 3)
                    units[static_cast<size_t>(dead)]->Get<Collider>()->SetEnabled(true);
            }
            SceneNode& unit = SceneNode::Create("Unit");
            unit.SetPosition({Random::Range(-70.0f, 70.0f), Random::Range(-55.0f, 55.0f)});
            unit.Add<PhysicsBody>();
            unit.Add<Health>();
            unit.Add<BoxCollider>();
            // Puts the picture two nodes below the one with Health, so a look-up has to climb.
            SceneNode::Create("Picture", &SceneNode::Create("Visual", &unit));
            units.push_back(&unit);
        }
    }
    ~Crowd() { World::Reset(); }
    void Stir() {
        for (SceneNode* unit : units) {
            const Vector2 position = unit->Position();
            unit->SetPosition(position + Vector2{Random::Range(-0.1f, 0.1f), Random::Range(-0.1f, 0.1f)});
        }
    }
};

void CircleQueriesAmongMovingUnits(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) {
        // Stirring is part of the measured time, since moved colliders are what the queries have
        // to cope with; building the crowd is not.
        crowd.Stir();
        for (int i = 0; i < 2000; ++i) {
            // 2,000 circles go round 850 units, so the first 300 are asked about three times and
            // the others twice.
            const Vector2 center = crowd.units[static_cast<size_t>(i % Units)]->Position();
            benchmark::DoNotOptimize(Physics::OverlapCircle(center, static_cast<float>(state.range(0))));
        }
    }
}
// The argument is the radius, from close by up to 58 units, which takes in a large part of the
// field.
BENCHMARK(CircleQueriesAmongMovingUnits)->Arg(1)->Arg(5)->Arg(58)->Unit(benchmark::kMillisecond);

void CastsOfAwakeUnits(benchmark::State& state) {
    Crowd crowd;
    Hit hits[Physics::MaxCastHits];
    for (auto _ : state) {
        crowd.Stir();
        for (int i = 0; i < 400; ++i) {
            const Collider& hitbox = *crowd.units[static_cast<size_t>(i)]->Get<Collider>();
            // A short move of less than 0.1 units. The same array takes the hits of each cast, so
            // nothing is allocated here for them.
            benchmark::DoNotOptimize(Physics::Cast(hitbox, {0.08f, 0.03f}, std::span<Hit>(hits)));
        }
    }
}
BENCHMARK(CastsOfAwakeUnits)->Unit(benchmark::kMillisecond);

void NearestAncestorLookUps(benchmark::State& state) {
    Crowd crowd;
    std::vector<SceneNode*> pictures;
    // The pictures are looked up beforehand, so that the loop measures the way up and not the
    // search down.
    for (SceneNode* unit : crowd.units) pictures.push_back(unit->FindDescendant("Picture"));
    for (auto _ : state) {
        for (size_t i = 0; i < 10000; ++i) benchmark::DoNotOptimize(pictures[i % Units]->GetInParents<Health>());
    }
}
BENCHMARK(NearestAncestorLookUps)->Unit(benchmark::kMillisecond);

}  // namespace
