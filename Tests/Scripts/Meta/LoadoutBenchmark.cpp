// The loadout and the relic cabinet of somebody who knows 3,000 words: until the answer to a tap has been worked out
// and laid out.
#include <benchmark/benchmark.h>

#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/WordEntry.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/ScrollView.h"
#include "Game.h"
#include "Meta/MetaRelicCabinetOverlay.h"
#include "Meta/RunLoadoutOverlay.h"
#include "Tests/Support/GameDriver.h"

namespace {

constexpr int KnownWords = 3000;

struct Reader {
    GameDriver game{{.width = 1920, .height = 1080, .onStart = Game::Options().onStart}};

    Reader() {
        Log::PrintToTerminal(false);
        game.RunUntil([] { return Scenes::ActiveName() == "MainMenu"; });
        game.Run(0.5);
        GameManager::Instance().CurrentVocabId = 1;
        IDataService& data = *DataServiceLocator::Data();
        data.SaveTogether([&data] {
            int left = KnownWords;
            for (const WordEntry& word : DataServiceLocator::Dict()->GetVocabEntries(4)) {
                if (left-- == 0) break;
                data.UpsertVocabProgress(word.WordId, 4, VocabProgressStatus::Mastered);
            }
        });
    }
};

template <class Act>
void Measure(benchmark::State& state, Act act) {
    Reader reader;
    RunLoadoutOverlay::Show("Battle");
    reader.game.Run(0.5);
    double longest = 0.0;
    int turn = 0;
    for (auto _ : state) {
        const Stopwatch time;
        act(reader.game, turn++);
        const double seconds = time.Seconds();
        Renderer::Capture();  // other threads fill the pixels: their work isn't measured
        longest = std::max(longest, seconds);
        state.SetIterationTime(seconds);
    }
    state.counters["longest ms"] = longest * 1000.0;
}

void OpeningTheLoadout(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int) {
        RunLoadoutOverlay::Show("Battle");
        game.Step();
    });
}
BENCHMARK(OpeningTheLoadout)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

void OpeningTheCabinet(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int) {
        MetaRelicCabinetOverlay::Show([] {});
        game.Step();
    });
}
BENCHMARK(OpeningTheCabinet)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

void PickingARelic(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int) { game.Tap("Tut_RelicList"); });
}
BENCHMARK(PickingARelic)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

void SearchingRelics(benchmark::State& state) {
    Measure(state, [](GameDriver& game, int turn) {
        if (turn == 0) game.Tap("RelicSearchBg");
        if (turn % 2 == 0) return game.Type("a");
        game.Press(Key::Backspace);
    });
}
BENCHMARK(SearchingRelics)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
