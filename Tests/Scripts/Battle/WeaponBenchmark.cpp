// The heaviest volleys that words allow, in a cave among 200 enemies: fans of 16 homing shots that ricochet three times
// and are joined by arcs, 64 in a fifth of a second. The limit for the logic of the worst frame is 16 ms.
#include <benchmark/benchmark.h>

#include <chrono>

#include "Battle/Map/BattleMap.h"
#include "Battle/Relics/AttackProjectile.h"
#include "Battle/Relics/Forms/RelicBlackHoleField.h"
#include "Battle/Relics/Forms/RelicBoomerangProjectile.h"
#include "Battle/Relics/Forms/RelicMineHazard.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestUnit.h"

namespace {

constexpr int Enemies = 200;

// A dozen black holes stand at once; of everything else there is as much as can be.
struct Load {
    const char* word;
    float attackSpeed = 5.0f;
    int fan = 4;
};
constexpr Load Loads[] = {{"b"}, {"m"}, {"f"}, {"e", 1.27f, 1}, {"i"}, {"d"}, {"r"}};

BattleMap& MakeCave(GameDriver& game) {
    auto& map = SceneNode::Create("Map").Add<BattleMap>();
    const RoutineHandle making = map.Start(map.GenerateWithProgress({}));
    while (making.IsRunning()) game.Step();
    return map;
}

void HeaviestVolleys(benchmark::State& state) {
    GameDriver game({.width = 1920, .height = 1080});
    SceneNode& camera = SceneNode::Create("Camera");
    camera.Add<Camera>();
    Random::Seed(4);
    const BattleMap& map = MakeCave(game);
    ArmedHero hero(map.GetStartPosition());
    camera.SetPosition(hero.node.Position() - Vector3{0.0f, 0.0f, 10.0f});
    const Load& load = Loads[state.range(0)];
    hero.Arm({load.word});
    hero.stats->TotalAttackSpeed = load.attackSpeed;
    hero.stats->EquippedGunMods = {.HomingDegPerSec = 180.0f,
                                   .ExtraProjectiles = 3,
                                   .RicochetCount = 3,
                                   .ConjunctionMul = load.fan,
                                   .PenetrateLayers = 1,
                                   .ProjectileArcDpsPercent = 0.3f};
    for (int i = 0; i < Enemies;) {
        const Vector2 place = hero.node.Position() + Vector3{Random::InsideUnitCircle() * 18.0f};
        if (!map.QueryWalkableForMovement(place)) continue;
        TestUnit& unit = TestUnit::Enemy(place, 1e9f);
        unit.Node().Add<SpriteView>().SetSprite(Resources::LoadSprite("Art/Monster/upercase_letter/A"));
        ++i;
    }

    state.SetLabel(load.word);
    double worst = 0.0, shots = 0.0;
    for (int i = 0; i < 60; ++i) game.Step();
    for (auto _ : state) {
        hero.mana->Restore(100.0f);
        const auto begin = std::chrono::steady_clock::now();
        game.Step();
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begin;
        worst = std::max(worst, taken.count());
        shots += static_cast<double>(
            Scene::FindAll<AttackProjectile>().size() + Scene::FindAll<RelicBoomerangProjectile>().size() +
            Scene::FindAll<RelicBlackHoleField>().size() + Scene::FindAll<RelicMineHazard>().size());
    }
    state.counters["worst ms"] = worst;
    state.counters["shots"] = benchmark::Counter(shots, benchmark::Counter::kAvgIterations);
}
BENCHMARK(HeaviestVolleys)->ArgName("load")->DenseRange(0, 6)->Unit(benchmark::kMicrosecond)->Iterations(200);

}  // namespace
