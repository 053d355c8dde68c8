// The loadout and the relic cabinet of a player who knows many words, usually all of every book. Measured from a tap
// until its answer is laid out.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "Core/GameManager.h"
#include "Core/SkillId.h"
#include "Data/DataServiceLocator.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/ScrollView.h"
#include "Game.h"
#include "Meta/Loadout/RunLoadout.h"
#include "Meta/MetaRelicCabinetOverlay.h"
#include "Meta/RunLoadoutOverlay.h"
#include "Tests/Support/FrameTime.h"
#include "Tests/Support/Learner.h"
#include "Tests/Support/Veteran.h"

namespace {

// The game is a member and so is started before the constructor's body runs. The body waits for
// the menu before it picks a book and fills in the progress, since both belong to the running
// game.
struct Reader {
    GameDriver game{{.width = 1920, .height = 1080, .onStart = Game::Options().onStart}};

    explicit Reader(int known = EveryWord) {
        Log::PrintToTerminal(false);
        game.RunUntil([] { return Scenes::ActiveName() == "MainMenu"; });
        game.Run(0.5);
        GameManager::Instance().CurrentVocabId = 1;
        BecomeVeteran(known);
    }
};

// Opens the loadout once without measuring, then times each call of act by itself. The turn number
// lets act prepare something at 0 or alternate. Benchmarks that use this need UseManualTime, or
// the time set here would be ignored.
template <class Act>
void Measure(benchmark::State& state, Act act, int known = EveryWord) {
    Reader reader(known);
    RunLoadoutOverlay::Show("Battle");
    reader.game.Run(0.5);
    std::this_thread::sleep_for(std::chrono::milliseconds(300));  // players need as long before they press something
    double longest = 0.0;
    int turn = 0;
    for (auto _ : state) {
        // The measured milliseconds are turned into seconds, which SetIterationTime expects.
        const double seconds = MillisecondsOf([&] { act(reader.game, turn++); }) / 1000.0;
        Renderer::Capture();  // other threads fill the pixels: their work isn't measured
        longest = std::max(longest, seconds);
        state.SetIterationTime(seconds);
    }
    // The average hides a single slow answer that a player would notice, so the worst one is
    // reported too: 0.02 seconds show as 20.
    state.counters["longest ms"] = longest * 1000.0;
}

void OpeningTheLoadout(benchmark::State& state) {
    const auto open = [](GameDriver& game, int) {
        RunLoadoutOverlay::Show("Battle");
        // The step belongs to the measured time, because showing alone doesn't include the frame
        // in which the result is laid out.
        game.Step();
    };
    Measure(state, open, static_cast<int>(state.range(0)));
}
BENCHMARK(OpeningTheLoadout)
    ->ArgName("known")
    ->Arg(500)
    ->Arg(3000)
    ->Arg(EveryWord)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20);

void OpeningTheCabinet(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int) {
        MetaRelicCabinetOverlay::Show([] {});
        game.Step();
    });
}
BENCHMARK(OpeningTheCabinet)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

// The lesson played again: each of its steps changes every row.
void FollowingTheLesson(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int turn) {
        // The lesson is set up within the first turn, so that turn also carries the cost of the
        // reset and of opening the loadout. Completing the story at once leaves the lesson in the
        // loadout to be followed.
        if (turn == 0) {
            TutorialConfig::ResetTeachingContent();
            TutorialConfig::MarkTutorialCompleted();
            RunLoadoutOverlay::Show("Battle");
        }
        Learner(game).FollowTip();
    });
}
BENCHMARK(FollowingTheLesson)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);

// Only the handover is timed here, by the library's own clock: the game and the selection are
// prepared outside the loop. The reader has to be declared first, since the loadout works on the
// services of its game.
void ConfirmingASet(benchmark::State& state) {
    Reader reader;
    RunLoadout loadout(*DataServiceLocator::Data(), *DataServiceLocator::Dict());
    loadout.AssignSkill(0, SkillId::Fireball);
    // The identity is compared as a string_view, by its characters. The distance from the
    // beginning is the index that TogglePick takes.
    const auto be = std::ranges::find(loadout.Relics(), "be",
                                      [](const LoadoutRelic& relic) { return std::string_view(relic.word->Identity); });
    loadout.TogglePick(static_cast<int>(be - loadout.Relics().begin()));
    for (auto _ : state) {
        // A refused set returns early with a reason. Its time would look splendid and mean
        // nothing, so it is reported as an error.
        if (!loadout.TryHandOver().empty()) state.SkipWithError("refused");
    }
}
BENCHMARK(ConfirmingASet)->Unit(benchmark::kMillisecond)->Iterations(20);

void PickingARelic(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int) { game.Tap("Tut_RelicList"); });
}
BENCHMARK(PickingARelic)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

void SearchingRelics(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int turn) {
        // The first turn also puts the cursor into the search field. After that, even turns type a
        // letter and odd ones delete it, so narrowing the list and showing all of it again are
        // measured equally often.
        if (turn == 0) game.Tap("RelicSearchBg");
        if (turn % 2 == 0) return game.Type("a");
        game.Press(Key::Backspace);
    });
}
BENCHMARK(SearchingRelics)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
