// A full save: 10,000 words, 1.4 MB. It is written after every change, several times in one frame, so a few
// milliseconds are the limit.
#include <benchmark/benchmark.h>

#include <vector>

#include "Engine/Base/Codecs.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Json.h"

namespace {

struct Word {
    int WordId = 0, VocabId = 1;
    std::string English;
    int Status = 0;
    int64_t FirstSeen = 0, LastSeen = 0;
    int CorrectCount = 0, WrongCount = 0;
};
// Names each field once for both directions: V is the writer or the reader. The record isn't const
// because reading fills it in.
template <class V>
void Fields(V& v, Word& r) {
    v("wordId", r.WordId);
    v("vocabId", r.VocabId);
    v("english", r.English);
    v("status", r.Status);
    v("firstSeen", r.FirstSeen);
    v("lastSeen", r.LastSeen);
    v("correctCount", r.CorrectCount);
    v("wrongCount", r.WrongCount);
}

struct Save {
    int Version = 6;
    std::vector<Word> Progress;
};
template <class V>
void Fields(V& v, Save& r) {
    v("saveVersion", r.Version);
    v("progress", r.Progress);
}

// The values vary from word to word, as in a real save, but are the same in every run, so that the
// times can be compared.
Save FullSave() {
    Save save;
    for (int i = 0; i < 10'000; ++i) {
        save.Progress.push_back({i, 1 + i % 4, "word" + std::to_string(i * 7919), i % 4, 1'700'000'000'000 + i * 977,
                                 1'710'000'000'000 + i * 1013, i % 50, i % 7});
    }
    return save;
}

void WriteSave(benchmark::State& state) {
    const Save save = FullSave();
    size_t size = 0;
    // The size of one text is passed on to the next Write, as a program that saves again and again
    // can do.
    for (auto _ : state) size = Json::Write(save, size).size();
    state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(WriteSave)->Unit(benchmark::kMillisecond);

void WriteSaveToFile(benchmark::State& state) {
    const Save save = FullSave();
    const std::string path = Files::Join(Folders::PersistentData(), "save.json");
    size_t size = 0;
    // Times the text and the replacing of the file together; the difference from WriteSave is what
    // the disk costs.
    for (auto _ : state) {
        const std::string text = Json::Write(save, size);
        size = text.size();
        Files::Replace(path, text);
    }
}
BENCHMARK(WriteSaveToFile)->Unit(benchmark::kMillisecond);

void ReadSave(benchmark::State& state) {
    const std::string text = Json::Write(FullSave());
    for (auto _ : state) {
        // New in each round, so that no round gains from memory the last one left behind.
        Save save;
        benchmark::DoNotOptimize(Json::Read(text, save));
    }
}
BENCHMARK(ReadSave)->Unit(benchmark::kMillisecond);

void PackSaveForTheCloud(benchmark::State& state) {
    // Made once outside the loop, so the time is that of packing and Base64 alone.
    const std::string text = Json::Write(FullSave());
    for (auto _ : state) benchmark::DoNotOptimize(Codecs::ToBase64(Codecs::Gzip(text)));
}
BENCHMARK(PackSaveForTheCloud)->Unit(benchmark::kMillisecond);

}  // namespace
