// A crowd that is larger than any run brings: 850 letter monsters in the cave, 150 of them awake around the player. All
// logic of a frame together shall take less than 4 ms, filling the cave anew for a task less than 2 ms
// in each of its frames.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Skills/Auras/SkillPassiveAuraHost.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Summons/MinionUnit.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Renderer.h"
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
        Arm({"b"});
        eye.SetPosition(hero->node.Position() - Vector3{0.0f, 0.0f, 10.0f});
        spawner = SceneNode::Create("Spawner").Add<LetterMonsterSpawner>();
        spawner->Init(HardestBook, HardestBook, hero->node);
    }
    // The hero gets so many hit points because a dead one would stop fighting.
    void Arm(const std::vector<std::string>& words) {
        hero->Arm(words);
        hero->health->SetMaxHp(1e9f);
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

// A missile now and then, or the most that two words can do: a barrage of six and a laser at the highest speed.
void FrameAmongACrowd(benchmark::State& state) {
    Crowd crowd;
    ArmedHero& hero = *crowd.hero;
    if (state.range(0) != 0) {
        crowd.Arm({"m", "i"});
        TotalsOf(*hero.stats).GunFeedsSecondDelivery = true;
        TotalsOf(*hero.stats).EquippedGunMods = {.ExtraProjectiles = 5, .RicochetCount = 1};
        TotalsOf(*hero.stats).TotalAttackSpeed = 15.0f;
        TotalsOf(*hero.stats).TotalAtk = 0.001f;  // nobody falls
    }
    const Vector2 here = hero.node.Position();
    while (BattleEnemyRegistry::ActiveCount() < Awake) crowd.AddMonster(here + Random::InsideUnitCircle() * 16.0f);
    while (BattleEnemyRegistry::ActiveCount() < Alive) crowd.AddMonster(crowd.map->SamplePointFromWalkable());
    for (int i = 0; i < 60; ++i) crowd.game.Step();
    double worst = 0.0;
    for (auto _ : state) {
        hero.mana->Restore(100.0f);
        worst = std::max(worst, StepMilliseconds(crowd.game));
    }
    state.counters["worst ms"] = worst;
    state.counters["alive"] = BattleEnemyRegistry::ActiveCount();
}
BENCHMARK(FrameAmongACrowd)->ArgName("volleys")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(300);

// 700 enemies, 120 of them in both auras, two of the largest casts every second and all minions firing. Updating and
// drawing are told apart; without a graphics card drawing says little.
void SkillsInACrowd(benchmark::State& state) {
    constexpr int Enemies = 700, InAuras = 120, Minions = 8, Level = 6;
    Crowd crowd;
    ArmedHero& hero = *crowd.hero;
    crowd.Arm({});
    TotalsOf(*hero.stats).TotalAtk = 0.001f;  // nobody falls
    TotalsOf(*hero.stats).TotalSkillRange = 1.0f;
    auto& skills = hero.node.Add<SkillController>();
    hero.node.Add<SkillPassiveAuraHost>();
    constexpr SkillId Slots[] = {SkillId::CurseArmorBreak, SkillId::FrostField, SkillId::ChainLightning,
                                 SkillId::ManaSurge};
    for (int slot = 0; slot < SkillLoadout::SlotCount; ++slot) hero.skills->SetSlot(slot, Slots[slot], Level);

    const Vector2 here = hero.node.Position();
    while (BattleEnemyRegistry::ActiveCount() < InAuras) crowd.AddMonster(here + Random::InsideUnitCircle() * 9.0f);
    while (BattleEnemyRegistry::ActiveCount() < Enemies) crowd.AddMonster(crowd.map->SamplePointFromWalkable());
    for (int i = 0; i < Minions; ++i) MinionUnit::Spawn(here, *hero.stats, 1.0f, i, Minions);
    for (int i = 0; i < 60; ++i) crowd.game.Step();

    double worst = 0.0, drawing = 0.0;
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 60 == 0) {
            hero.skills->ResetAllCooldowns();
            hero.mana->Restore(1e6f);
            for (const int slot : {2, 3}) skills.TryCastSmart(slot);
        }
        const double update = StepMilliseconds(crowd.game);
        state.SetIterationTime(update * 1e-3);
        worst = std::max(worst, update);
        const Stopwatch time;
        Renderer::Finish();
        drawing += time.Seconds() * 1e3;
    }
    state.counters["worst ms"] = worst;
    state.counters["drawing ms"] = benchmark::Counter(drawing, benchmark::Counter::kAvgIterations);
}
BENCHMARK(SkillsInACrowd)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(300);

void RefillForATask(benchmark::State& state) {
    Crowd crowd;
    double worst = 0.0;
    for (auto _ : state) {
        worst = std::max(worst, MillisecondsOf([&] { crowd.spawner->SetTaskDifficultyIndex(LastTask); }));
        for (int alive = -1; alive != crowd.spawner->ActiveCount();) {
            alive = crowd.spawner->ActiveCount();
            worst = std::max(worst, MillisecondsOf([&] { crowd.spawner->OnFrame(); }));
        }
    }
    state.counters["worst frame ms"] = worst;
    state.counters["alive"] = BattleEnemyRegistry::ActiveCount();
}
BENCHMARK(RefillForATask)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
