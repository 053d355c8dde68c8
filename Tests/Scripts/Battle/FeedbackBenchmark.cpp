// A hail of hits: 60 bodies that flash and all the numbers that the screen has room for. The limit for the logic of a
// frame is 1 ms; with 7 hits in each more than 200 numbers are in the air.
#include <benchmark/benchmark.h>

#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Engine/UI/Canvas.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestUnit.h"

namespace {

// Ten columns of six rows in the layout below.
constexpr int Victims = 60;

void HailOfHits(benchmark::State& state) {
    GameDriver game({.width = 1920, .height = 1080});
    SceneNode& camera = SceneNode::Create("Camera");
    camera.SetPosition({0.0f, 0.0f, -10.0f});
    camera.Add<Camera>();
    std::vector<TestUnit*> victims;
    for (int i = 0; i < Victims; ++i) {
        // The remainder gives the column and the whole division the row: number 0 stands at (-20,
        // -12), number 59 at (20.5, 8).
        TestUnit& unit = TestUnit::Create(BattleUnit::Kind::MeleeMonster, {static_cast<float>(i % 10) * 4.5f - 20.0f,
                                                                           static_cast<float>(i / 10) * 4.0f - 12.0f});
        auto& body = SceneNode::Create(UnitBody::GaitVisualName, &unit.Node()).Add<SpriteView>();
        body.SetSprite(Resources::LoadSprite("Art/Monster/upercase_letter/A"));
        victims.push_back(&unit);
    }
    const auto hitsPerFrame = static_cast<int>(state.range(0));
    int hits = 0;
    double numbers = 0.0;
    const auto frame = [&] {
        for (int i = 0; i < hitsPerFrame; ++i) {
            // 7 and 60 have no common factor, so the hits visit all 60 bodies before one is hit
            // again: 0, 7, 14 and so on to 56, then 3.
            TestUnit& victim = *victims[static_cast<size_t>(hits++ * 7 % Victims)];
            FloatingDamageNumber::Show(&victim.Node(), static_cast<float>(hits % 150), DamageType::Physical, false);
            CombatImpactFeedback::Notify(victim, CombatImpactTier::Light, {1.0f, 0.0f}, false);
        }
        game.Step();
    };
    // These frames run before the timing starts, so that the first numbers and any first-time
    // loading don't distort the result.
    for (int i = 0; i < 120; ++i) frame();
    for (auto _ : state) {
        frame();
        // Inactive children are not counted. The sum grows over all timed frames, and
        // kAvgIterations divides it by their number, so the report shows the average on screen per
        // frame.
        for (const SceneNode* number : LabelsCanvas::Get().Node().Children()) numbers += number->IsActive();
    }
    state.counters["numbers"] = benchmark::Counter(numbers, benchmark::Counter::kAvgIterations);
}
// The argument arrives as state.range(0), the number of hits in each frame.
BENCHMARK(HailOfHits)->ArgName("hits")->Arg(7)->Arg(30)->Unit(benchmark::kMicrosecond);

}  // namespace
