// A crowd that is larger than any run brings: 850 letter monsters in the cave, 150 of them awake around the player. All
// logic of a frame together shall take less than 4 ms, filling the cave anew for a task less than 20 ms.
#include <benchmark/benchmark.h>
#include <chrono>

#include <algorithm>

#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/FrameTime.h"

namespace {

constexpr int Alive = 850, Awake = 150;
constexpr int HardestBook = 4, LastTask = 4;

class Crowd {
public:
    Crowd() : game({.width = 1920, .height = 1080}) {
        SceneNode& eye = SceneNode::Create("Camera");
        eye.Add<Camera>();
        Random::Seed(9);
        map = SceneNode::Create("Map").Add<BattleMap>();
        const RoutineHandle making = map->Start(map->GenerateWithProgress({}));
        while (making.IsRunning()) game.Step();
        hero.emplace(map->GetStartPosition());
        hero->Arm({"b"});
        eye.SetPosition(hero->node.Position() - Vector3{0.0f, 0.0f, 10.0f});
        spawner = SceneNode::Create("Spawner").Add<LetterMonsterSpawner>();
        spawner->Init(HardestBook, HardestBook, hero->node);
    }
    void AddMonster(Vector2 place) {
        if (!map->QueryWalkableForMovement(place)) return;
        SceneNode& node = SceneNode::Create("Monster");
        node.SetPosition(place);
        node.Add<LetterMonsterBehaviour>().Setup({.letter = static_cast<char>('a' + Random::Range(0, 26))});
    }

    GameDriver game;
    Ref<BattleMap> map;
    std::optional<ArmedHero> hero;
    Ref<LetterMonsterSpawner> spawner;
};

void FrameAmongACrowd(benchmark::State& state) {
    Crowd crowd;
    const Vector2 here = crowd.hero->node.Position();
    while (BattleEnemyRegistry::ActiveCount() < Awake) crowd.AddMonster(here + Random::InsideUnitCircle() * 16.0f);
    while (BattleEnemyRegistry::ActiveCount() < Alive) crowd.AddMonster(crowd.map->SamplePointFromWalkable());
    for (int i = 0; i < 60; ++i) crowd.game.Step();
    double worst = 0.0;
    for (auto _ : state) {
        crowd.hero->health->Heal(1e6f, true);
        worst = std::max(worst, StepMilliseconds(crowd.game));
    }
    state.counters["worst ms"] = worst;
    state.counters["alive"] = BattleEnemyRegistry::ActiveCount();
}
BENCHMARK(FrameAmongACrowd)->Unit(benchmark::kMillisecond)->Iterations(300);

void RefillForATask(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) crowd.spawner->SetTaskDifficultyIndex(LastTask);
    state.counters["alive"] = BattleEnemyRegistry::ActiveCount();
}
BENCHMARK(RefillForATask)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
