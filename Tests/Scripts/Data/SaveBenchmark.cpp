// The save of a player who has met 10,000 words (1.4 MB). The main thread writes it after every change.
#include <benchmark/benchmark.h>

#include "Data/DataServiceLocator.h"
#include "Data/RelicCapacityProgress.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"

namespace {

// The save holds 4 × 2,500 = 10,000 word records. The books go on beyond them, so a shift by 50
// rows still leaves 2,450 of each book's 2,500 saved words to be found.
constexpr int BookCount = 4, WordsPerBook = 2500, RowsPerBook = 4500;

// 100,003 is prime, so the first 100,003 rows give different words, and they don't come in
// alphabetical order: row 12 is word95028, row 13 is word2944.
std::string WordAt(int row) { return "word" + std::to_string(row * 7919 % 100'003); }

// Writes books whose words lie `shift` rows away from where the save has them.
std::string PutBooks(int shift) {
    for (const std::string& file : VocabRegistry::CsvFileNamesForBootstrap()) {
        std::string csv = "英文单词\n";
        for (int row = 0; row < RowsPerBook; ++row) csv += WordAt(row + shift) + "\n";
        Files::Write(Files::Join(Folders::PersistentData(), "dict/" + file), csv);
    }
    // The records go round the books: i = 5 is row 1 of book 2. The status goes round at the same
    // pace, so all words of a book share one, from 0 in book 1 to 3 in book 4. This text doesn't
    // depend on `shift`.
    std::string save = R"({"saveVersion":6,"player":{"Id":1},"progress":[)";
    for (int i = 0; i < BookCount * WordsPerBook; ++i) {
        const int row = i / BookCount;
        save += fmt::format(R"({}{{"wordId":{},"vocabId":{},"english":"{}","status":{},"firstSeen":{},"lastSeen":{},)"
                            R"("correctCount":{},"wrongCount":{}}})",
                            i ? "," : "", row, 1 + i % BookCount, WordAt(row), i % 4, 1'700'000'000'000 + i * 977,
                            1'710'000'000'000 + i * 1013, i % 50, i % 7);
    }
    return save + "]}";
}

JsonFileDataService& Start(int shift = 0) {
    Log::PrintToTerminal(false);
    // The service of the benchmark before is let go first. The new one loads at Init, so the books
    // and the save must be written by then.
    DataServiceLocator::Set(nullptr, nullptr);
    const std::string path = Files::Join(Folders::PersistentData(), JsonFileDataService::LegacySaveFileName);
    Files::Write(path, PutBooks(shift));
    DataServiceLocator::Init(DataServiceLocator::DataBackend::SQLite, false);
    DataServiceLocator::Data()->RecordWrongWord(0, 1);
    return dynamic_cast<JsonFileDataService&>(*DataServiceLocator::Data());
}

void SaveOneWordSeen(benchmark::State& state) {
    IDataService& data = Start();
    int row = 0;
    for (auto _ : state) data.UpsertVocabProgress(row = (row + 1) % WordsPerBook, 1, VocabProgressStatus::Seen);
}
BENCHMARK(SaveOneWordSeen)->Unit(benchmark::kMillisecond);

// Each diamond is a critical change, so that an fsync runs in the background all the time.
void BurstOfThirtyDiamonds(benchmark::State& state) {
    IDataService& data = Start();
    for (auto _ : state) {
        for (int i = 0; i < 30; ++i) {
            PlayerData& player = data.GetOrCreatePlayerData();
            ++player.Diamond;
            data.UpdatePlayerData(player);
        }
    }
}
BENCHMARK(BurstOfThirtyDiamonds)->Unit(benchmark::kMillisecond);

void SettleFortyRelicsTogether(benchmark::State& state) {
    IDataService& data = Start();
    for (auto _ : state) {
        // The time is that of all 40 relics. Each round raises the same 40 counts by 3, so the
        // list doesn't grow after the first.
        data.SaveTogether([&] {
            for (int i = 0; i < 40; ++i) data.AddRelicFragments(WordAt(i), 3);
        });
    }
}
BENCHMARK(SettleFortyRelicsTogether)->Unit(benchmark::kMillisecond);

void BuildDocument(benchmark::State& state) {
    JsonFileDataService& data = Start();
    size_t size = 0;
    for (auto _ : state) size = data.BuildCompactJson().size();
    state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(BuildDocument)->Unit(benchmark::kMillisecond);

void ComputeRelicCapacity(benchmark::State& state) {
    IDataService& data = Start();
    for (auto _ : state) {
        benchmark::DoNotOptimize(RelicCapacityProgress::ComputeFreeCap(&data, DataServiceLocator::Dict()));
    }
}
BENCHMARK(ComputeRelicCapacity)->Unit(benchmark::kMillisecond);

void LoadSave(benchmark::State& state) {
    JsonFileDataService& data = Start();
    for (auto _ : state) data.Load();
}
BENCHMARK(LoadSave)->Unit(benchmark::kMillisecond);

void RefreshIdentities(benchmark::State& state) {
    IDataService& data = Start();
    for (auto _ : state) data.RefreshWordIdentities(DataServiceLocator::Dict());
}
BENCHMARK(RefreshIdentities)->Unit(benchmark::kMillisecond);

void RefreshIdentitiesAfterEveryWordMoved(benchmark::State& state) {
    // Start(50) overwrites the books written here; only the text is kept. What the save has in row
    // 50 is then in row 0 of the books, and the words of rows 0 to 49 are in none.
    const std::string save = PutBooks(0);
    JsonFileDataService& data = Start(50);
    for (auto _ : state) {
        state.PauseTiming();
        // Puts the old ids back, outside the measured time. Without it only the first round would
        // have words to move.
        data.ApplySaveJson(save);
        state.ResumeTiming();
        data.RefreshWordIdentities(DataServiceLocator::Dict());
    }
}
BENCHMARK(RefreshIdentitiesAfterEveryWordMoved)->Unit(benchmark::kMillisecond);

}  // namespace
