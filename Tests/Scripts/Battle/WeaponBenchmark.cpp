// The heaviest volleys that words allow, in a cave among 200 enemies: fans of 16 homing shots that ricochet three times
// and are joined by arcs, 64 in a fifth of a second. The limit for the logic of the worst frame is 16 ms.
#include <benchmark/benchmark.h>

#include <algorithm>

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
#include "Tests/Support/FrameTime.h"
#include "Tests/Support/TestUnit.h"

namespace {

constexpr int Enemies = 200;

// Each weapon at its heaviest: as many shots as words allow, a dozen black holes, and 90 mines, which lie and wait when
// the enemies keep away.
struct Load {
    const char* words;  // of a letter each
    float attackSpeed = 5.0f;
    int fan = 4;
    float clearance = 0.0f;  // the enemies keep so far away
};
constexpr Load Loads[] = {{"b"}, {"m"}, {"f"}, {"bf"}, {"e", 1.27f, 1}, {"i"}, {"d"}, {"d", 4.0f, 4, 9.0f}, {"r"}};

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
    std::vector<std::string> words;
    for (const char letter : std::string_view(load.words)) words.emplace_back(1, letter);
    hero.Arm(words);
    TotalsOf(*hero.stats).GunFeedsSecondDelivery = true;
    TotalsOf(*hero.stats).TotalAttackSpeed = load.attackSpeed;
    TotalsOf(*hero.stats).EquippedGunMods = {.HomingDegPerSec = 180.0f,
                                             .ExtraProjectiles = 3,
                                             .RicochetCount = 3,
                                             .ConjunctionMul = load.fan,
                                             .PenetrateLayers = 1,
                                             .ProjectileArcDpsPercent = 0.3f};
    for (int i = 0; i < Enemies;) {
        const Vector2 place = hero.node.Position() + Vector3{Random::InsideUnitCircle() * 18.0f};
        if (!map.QueryWalkableForMovement(place) || Distance(place, hero.node.Position()) < load.clearance) continue;
        TestUnit& unit = TestUnit::Enemy(place, 1e9f);
        unit.Node().Add<SpriteView>().SetSprite(Resources::LoadSprite("Art/Monster/upercase_letter/A"));
        ++i;
    }

    state.SetLabel(load.words);
    double worst = 0.0, shots = 0.0;
    for (int i = 0; i < 60; ++i) game.Step();
    for (auto _ : state) {
        hero.mana->Restore(100.0f);
        worst = std::max(worst, StepMilliseconds(game));
        shots += static_cast<double>(
            Scene::FindAll<AttackProjectile>().size() + Scene::FindAll<RelicBoomerangProjectile>().size() +
            Scene::FindAll<RelicBlackHoleField>().size() + Scene::FindAll<RelicMineHazard>().size());
    }
    state.counters["worst ms"] = worst;
    state.counters["shots"] = benchmark::Counter(shots, benchmark::Counter::kAvgIterations);
}
BENCHMARK(HeaviestVolleys)
    ->ArgName("load")
    ->DenseRange(0, std::size(Loads) - 1)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(200);

}  // namespace
