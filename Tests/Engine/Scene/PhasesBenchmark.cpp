// What the scene itself costs with the largest crowd: 5,000 nodes with the callbacks of 850 units, most of them asleep.
#include <benchmark/benchmark.h>

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Tests/Support/SceneFrame.h"

namespace {

// Each unit consists of six nodes (itself, its visual and four parts), which makes 5,100 in all.
constexpr int Units = 850;

class Mind : public Component {
public:
    // The counter gives the callback an effect that can't be optimized away, at next to no cost of
    // its own.
    void OnFixedStep() override { benchmark::DoNotOptimize(++thoughts); }
    int thoughts = 0;
};
class Guard : public Component {
public:
    static constexpr int Order = 400;
    void OnFrame() override { benchmark::DoNotOptimize(++looks); }
    void OnLateFrame() override { benchmark::DoNotOptimize(++looks); }
    int looks = 0;
};
class Health : public Component {};
class Loot : public Component {};

SceneNode& CreateUnit(int number) {
    SceneNode& unit = SceneNode::Create("Enemy_" + std::to_string(number % 52));
    // A grid of 40 columns, 3 apart: unit 849 stands in column 9 and row 21, at (27, 63). The row
    // relies on the integer division.
    unit.SetPosition({static_cast<float>(number % 40) * 3.0f, static_cast<float>(number / 40) * 3.0f});
    unit.Add<PhysicsBody>();
    unit.Add<BoxCollider>();
    unit.Add<CircleCollider>().SetTrigger(true);
    unit.Add<Health>();
    unit.Add<Loot>();
    unit.Add<Mind>();
    SceneNode& visual = SceneNode::Create("Visual", &unit);
    visual.Add<Guard>();
    // With the one on the unit itself this makes five Health components per unit, none of which
    // has a callback.
    for (const char* part : {"Letter", "Back", "Fill", "Marks"}) SceneNode::Create(part, &visual).Add<Health>();
    return unit;
}

// Owns the scene of one benchmark. It is built ahead of the timed loop, so its construction isn't
// measured.
struct Crowd {
    std::vector<SceneNode*> units;
    Crowd() {
        for (int i = 0; i < Units; ++i) units.push_back(&CreateUnit(i));
        // Gets the first frame of all components over with, which would otherwise fall into the
        // first measured round.
        SceneFrame();
    }
    // Also takes away whatever the benchmark has added to the scene; the pointers in units are
    // dead afterwards.
    ~Crowd() { World::Reset(); }
};

void PhasesOfACrowd(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) SceneFrame();
}
BENCHMARK(PhasesOfACrowd)->Unit(benchmark::kMicrosecond);

// Shots, sparks and numbers come and go in every frame of a battle.
void AFewShortLivedNodesPerFrame(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) {
        // Destroyed before any phase runs, so this measures creation and removal, not the
        // callbacks of Mind.
        for (int i = 0; i < 5; ++i) SceneNode::Create("Shot").Add<Mind>().Node().Destroy();
        SceneFrame();
    }
}
BENCHMARK(AFewShortLivedNodesPerFrame)->Unit(benchmark::kMicrosecond);

void AllUnitsReplacedInOneFrame(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) {
        for (SceneNode* unit : crowd.units) unit->Destroy();
        // The old units stay in memory until the frame ends, so both generations exist side by
        // side for a while. The pointers must be replaced before that frame, as the next round
        // destroys what they point to.
        for (int i = 0; i < Units; ++i) crowd.units[static_cast<size_t>(i)] = &CreateUnit(i);
        SceneFrame();
    }
}
BENCHMARK(AllUnitsReplacedInOneFrame)->Unit(benchmark::kMillisecond);

// Routines of units that are struck down or sent to sleep together.
class Dreamer : public Component {
public:
    Routine CoDream() {
        // Never ends by itself, so each routine is still waiting when its unit is switched off.
        for (;;) co_await Seconds(1.0);
    }
};
void AllRoutinesStopped(benchmark::State& state) {
    Crowd crowd;
    for (SceneNode* unit : crowd.units) unit->Add<Dreamer>();
    for (auto _ : state) {
        for (SceneNode* unit : crowd.units) {
            Dreamer& dreamer = *unit->Get<Dreamer>();
            dreamer.Start(dreamer.CoDream());
            dreamer.Start(dreamer.CoDream());
        }
        SceneFrame();
        // Switching off stops 1,700 routines, two per unit. Switching on doesn't bring them back,
        // so each round starts with none.
        for (SceneNode* unit : crowd.units) unit->SetActive(false);
        for (SceneNode* unit : crowd.units) unit->SetActive(true);
        SceneFrame();
    }
}
BENCHMARK(AllRoutinesStopped)->Unit(benchmark::kMillisecond);

void SearchesByNameAndType(benchmark::State& state) {
    Crowd crowd;
    SceneNode::Create("Player").Add<Dreamer>();
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i) {
            // Three kinds of search: a name that occurs once, a name that 850 nodes share, and a
            // type that occurs once.
            benchmark::DoNotOptimize(Scene::FindNode("Player"));
            benchmark::DoNotOptimize(Scene::FindNode("Letter"));
            benchmark::DoNotOptimize(Scene::Find<Dreamer>());
        }
    }
}
BENCHMARK(SearchesByNameAndType)->Unit(benchmark::kMicrosecond);

}  // namespace
