// What it costs to furnish a cave, and to find a place for each task's boss with something helpful nearby.
#include <benchmark/benchmark.h>

#include "Battle/Features/CaveFeatures.h"
#include "Battle/Features/NpcShopStock.h"
#include "Battle/Map/BossSpawnPlacement.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Random.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"

namespace {

// Builds one cave after another for the benchmarks below. Seeds count up from 1, so two runs of a
// benchmark measure the same caves in the same order.
class Caves {
public:
    Caves() { Resources::Start(Folders::Resources()); }
    ~Caves() { World::Reset(); }

    // The world is emptied first, so a map from an earlier call must not be used once this has
    // been called again. The cave is made by a routine that moves on only as frames are played.
    BattleMap& Next() {
        World::Reset();
        Random::Seed(++_seed);
        BattleMap& map = SceneNode::Create("BattleMap").Add<BattleMap>();
        map.SetFeatureMakers(CaveFeatures::Makers());
        const RoutineHandle making = map.Start(map.GenerateWithProgress(nullptr));
        while (making.IsRunning()) {
            const Stopwatch time;
            SceneFrame();
            // Kept over all the caves of this object, not for the latest one alone.
            longestFrame = std::max(longestFrame, time.Seconds());
        }
        return map;
    }
    double longestFrame = 0.0;

private:
    uint32_t _seed = 0;
};

// The teacher, the altar and whatever is missing come in one frame.
void RepairingACave(benchmark::State& state) {
    Caves caves;
    double longest = 0.0;
    for (auto _ : state) {
        BattleMap& map = caves.Next();
        const Stopwatch time;
        map.SpawnNpcShops(1);
        map.ValidateAndRepairStructure();
        // Only the shop and the repair are timed. Making the cave happens before the stopwatch
        // starts and shows up in the second counter instead.
        state.SetIterationTime(time.Seconds());
        longest = std::max(longest, time.Seconds());
    }
    state.counters["longest ms"] = longest * 1000.0;
    state.counters["longest frame of the rest ms"] = caves.longestFrame * 1000.0;
}
BENCHMARK(RepairingACave)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);

void PlacingABoss(benchmark::State& state) {
    using namespace BossSpawnDistanceRules;
    Caves caves;
    double longest = 0.0;
    // Starting at 5 makes the first round build a cave. Each cave then serves tasks 0 to 4, so
    // 1000 rounds need 200 caves.
    int task = 5;
    BattleMap* map = nullptr;
    Vector2 player;
    for (auto _ : state) {
        if (task == 5) {
            map = &caves.Next();
            map->SpawnNpcShops(1);
            map->ValidateAndRepairStructure();
            player = map->GetStartPosition();
            task = 0;
        }
        const Stopwatch time;
        // The place found for one boss is where the player stands for the next, so the tasks of a
        // cave must run in order.
        player = map->PickWalkablePositionInRingWithMinPathDistance(player, EuclideanMin(task), EuclideanMax(task),
                                                                    map->GetStartPosition(), MinPathFromStart(task));
        map->EnsureSupplyNear(player, 50.0f);
        state.SetIterationTime(time.Seconds());
        longest = std::max(longest, time.Seconds());
        ++task;
    }
    state.counters["longest ms"] = longest * 1000.0;
}
BENCHMARK(PlacingABoss)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(1000);

// When the shop is first opened, the books of the other levels have yet to be read.
void FillingTheShelf(benchmark::State& state) {
    for (auto _ : state) {
        DataServiceLocator::Set(nullptr, nullptr);
        DataServiceLocator::Init(DataServiceLocator::DataBackend::InMemory, true);
        // Reading this book before the stopwatch starts leaves its cost out of the result. The
        // services are set up anew in each round, since books read in an earlier one could make
        // Fill look cheaper.
        DataServiceLocator::Dict()->GetVocabEntries(4);
        const Stopwatch time;
        benchmark::DoNotOptimize(NpcShopStock::Fill(nullptr));
        state.SetIterationTime(time.Seconds());
    }
}
BENCHMARK(FillingTheShelf)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
