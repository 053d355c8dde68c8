// The way into the cave and walking in it, as a player has it: from choosing a book to the hero's first step.
#include <benchmark/benchmark.h>

#include "Core/GameManager.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Input/Input.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Meta/RunLoadoutOverlay.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/SceneFrame.h"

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
    void ChooseBook() {
        GameManager::Instance().CurrentVocabId = 1;
        RunLoadoutOverlay::Show("Battle");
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
        play.ChooseBook();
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
    play.ChooseBook();
    play.game.RunUntil(Play::IsReadyToDepart, 30.0);
    play.game.Tap("DepartBtn");
    play.game.RunUntil(Play::IsInTheCave);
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

}  // namespace
