// The way into the cave, walking in it and a large fight, as a player has them: from leaving the menu on.
#include <benchmark/benchmark.h>

#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Relics/AttackProjectile.h"
#include "Core/GameManager.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Input/Input.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Support/FrameTime.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TotalsOf.h"

namespace {

// The main thread's work. Where there is no graphics card other threads fill the pixels, and nobody waits for them
// here: they are done before the next frame begins.
double StepSeconds(GameDriver& game) {
    const Stopwatch time;
    game.Step();
    const double seconds = time.Seconds();
    Renderer::Capture();
    return seconds;
}

struct Play {
    GameDriver game{{.width = 1920, .height = 1080, .onStart = Game::Options().onStart}};

    Play() {
        Log::PrintToTerminal(false);
        Random::Seed(7);
        game.RunUntil([] { return Scenes::ActiveName() == "MainMenu"; });
        game.Run(0.5);
    }
    void LeaveMenu() {
        GameManager::Instance().CurrentVocabId = 1;
        GameManager::Instance().PrepRelicPicks = {{.English = "ball", .WordId = -1}};
        Scenes::Load("Battle");
    }
    void GoIntoTheCave() {
        LeaveMenu();
        game.RunUntil(IsReadyToDepart, 30.0);
        game.Tap("DepartBtn");
        game.RunUntil(IsInTheCave);
    }
    // Puts monsters around the hero, whose attack is made too weak to kill any.
    void Surround(int enemies) {
        constexpr float Around = 16.0f;
        const SceneNode& hero = Hero();
        TotalsOf(*hero.Get<PlayerStats>()).TotalAtk = 0.001f;
        const BattleMap& map = *BattleMapCache::Current();
        for (int i = 0; i < enemies;) {
            const Vector2 place = hero.Position() + Vector3{Random::InsideUnitCircle() * Around};
            if (!map.QueryWalkableForMovement(place)) continue;
            SceneNode& node = SceneNode::Create("Monster");
            node.SetPosition(place);
            node.Add<LetterMonsterBehaviour>().Setup({.letter = static_cast<char>('a' + i++ % 26)});
        }
    }
    static SceneNode& Hero() { return *Scene::FindByTag("Player"); }
    static void KeepAlive() {
        auto* health = Hero().Get<PlayerHealth>();
        health->SetMaxHp(1e9f);
        health->Heal(1e9f, true);
        Hero().Get<PlayerMana>()->Restore(100.0f);
    }
    static bool IsReadyToDepart() { return Scene::FindNode("DepartBtn") != nullptr; }
    static bool IsInTheCave() { return Scene::FindNode("VirtualJoystick") != nullptr; }
};

// No frame may take longer than 33 ms while the cave grows, nor the one in which the player departs.
void IntoTheCave(benchmark::State& state) {
    Play play;
    double longest = 0.0;
    int frames = 0;
    for (auto _ : state) {
        play.LeaveMenu();
        double total = 0.0;
        const auto runUntil = [&](bool (*isDone)()) {
            for (; !isDone(); ++frames) {
                const double frame = StepSeconds(play.game);
                longest = std::max(longest, frame);
                total += frame;
            }
        };
        runUntil(Play::IsReadyToDepart);
        play.game.Tap("DepartBtn");
        runUntil(Play::IsInTheCave);
        state.SetIterationTime(total);
        Scenes::Load("MainMenu");
        play.game.Run(0.1);
    }
    state.counters["longest frame ms"] = longest * 1000.0;
    state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
}
BENCHMARK(IntoTheCave)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(5);

void Walking(benchmark::State& state) {
    Play play;
    play.GoIntoTheCave();
    const bool draws = state.range(0) != 0;
    int frame = 0;
    for (auto _ : state) {
        // Up and down the start hall.
        if (frame++ % 120 == 0) {
            Input::FeedKey(frame % 240 == 1 ? Key::D : Key::A, true);
            Input::FeedKey(frame % 240 == 1 ? Key::A : Key::D, false);
        }
        if (draws) {
            state.SetIterationTime(StepSeconds(play.game));
            continue;
        }
        const Stopwatch time;
        SceneFrame(GameDriver::FrameTime);
        state.SetIterationTime(time.Seconds());
    }
    const auto& drawn = Renderer::LastFrame();
    state.counters["calls"] = drawn.batches;
    state.counters["triangles"] = drawn.triangles;
}
BENCHMARK(Walking)->ArgName("drawing")->Arg(0)->Arg(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// 300 letters around the hero, who shoots as fast as words allow. With and without the interface: it may cost half a
// millisecond.
void LargeFight(benchmark::State& state) {
    constexpr int Enemies = 300;
    Play play;
    play.GoIntoTheCave();
    play.Surround(Enemies);
    PlayerTotals& stats = TotalsOf(*Play::Hero().Get<PlayerStats>());
    stats.TotalAttackSpeed = 5.0f;
    stats.EquippedGunMods = {.HomingDegPerSec = 180.0f, .ExtraProjectiles = 3, .RicochetCount = 3, .ConjunctionMul = 4};
    stats.GunFeedsSecondDelivery = true;
    BattleHud::Instance()->CanvasNode().SetActive(state.range(0) != 0);
    double shots = 0.0;
    const auto step = [&] {
        Play::KeepAlive();
        shots += static_cast<double>(Scene::FindAll<AttackProjectile>().size());
        return StepSeconds(play.game);
    };
    for (int i = 0; i < 60; ++i) step();
    shots = 0.0;
    for (auto _ : state) state.SetIterationTime(step());
    state.counters["shots"] = benchmark::Counter(shots, benchmark::Counter::kAvgIterations);
    state.counters["triangles"] = Renderer::LastFrame().triangles;
}
BENCHMARK(LargeFight)
    ->ArgName("interface")
    ->Arg(0)
    ->Arg(1)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(100);

// One fixed step of all units while a crowd surrounds the hero. Its time may grow as the crowd does, not faster.
void StepOfACrowd(benchmark::State& state) {
    Play play;
    play.GoIntoTheCave();
    play.Surround(static_cast<int>(state.range(0)));
    // Otherwise only large crowds would wake each other.
    for (auto* monster : Scene::FindAll<LetterMonsterBehaviour>()) monster->AlertFromAlly(Play::Hero().Position());
    double steps = 0.0;
    const auto frame = [&] {
        Play::KeepAlive();
        World::BeginFrame(Clock::FixedDelta);
        Input::BeginFrame();
        steps = MillisecondsOf([] { World::RunFixedSteps(); });
        World::RunFrame();
        World::RunLate();
        World::EndFrame();
    };
    for (int i = 0; i < 100; ++i) frame();
    for (auto _ : state) {
        frame();
        state.SetIterationTime(steps * 1e-3);
    }
}
BENCHMARK(StepOfACrowd)
    ->ArgName("monsters")
    ->Arg(200)
    ->Arg(400)
    ->Arg(800)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(200);

}  // namespace
