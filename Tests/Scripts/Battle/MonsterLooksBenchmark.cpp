// What the looks of monsters cost the main thread: 850 letters that walk, and 20 elites that die in one frame.
#include <benchmark/benchmark.h>

#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/MonsterDeathShatterVfx.h"
#include "Battle/Enemies/MonsterMoveSquashVisual.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"

namespace {

// Since 26 is even, a letter keeps its case when the alphabet starts again: 0 and 26 both give a
// capital A. The gait is bound to the unit and its visual, so moving the unit is what animates the
// picture.
SceneNode& MakeLetter(int number) {
    SceneNode& unit = SceneNode::Create("Letter");
    SceneNode& visual = LetterMonsterArt::CreateBodyVisual(unit);
    visual.Add<SpriteView>().SetSprite(
        LetterMonsterArt::LoadLetterSprite(static_cast<char>('a' + number % 26), number % 2 == 0));
    MonsterMoveSquashVisual::Bind(unit, visual, MonsterMoveGait::AmpMelee, MonsterMoveGait::TiltMeleeDeg);
    return unit;
}

void Begin() {
    World::Reset();
    Resources::Start(Folders::Resources());
}

void LettersWalk(benchmark::State& state) {
    Begin();
    std::vector<SceneNode*> units;
    for (int i = 0; i < 850; ++i) units.push_back(&MakeLetter(i));
    float x = 0.0f;
    for (auto _ : state) {
        state.PauseTiming();
        x += 0.04f;
        // Letters that stood still would have no walk to work out, so they move before each frame,
        // off the clock; RunLate alone is timed.
        for (SceneNode* unit : units) unit->SetPosition(Vector2{x, 0.0f});
        World::BeginFrame(1.0 / 60.0);
        state.ResumeTiming();
        World::RunLate();
    }
    World::Reset();
}
BENCHMARK(LettersWalk)->Unit(benchmark::kMicrosecond);

void TwentyElitesDie(benchmark::State& state) {
    Begin();
    for (auto _ : state) {
        state.PauseTiming();
        std::vector<SceneNode*> units;
        for (int i = 0; i < 20; ++i) units.push_back(&MakeLetter(i));
        state.ResumeTiming();
        for (SceneNode* unit : units) MonsterDeathShatterVfx::Play(unit, 2);
        state.PauseTiming();
        for (SceneNode* unit : units) unit->Destroy();
        // Two seconds' worth of frames lets the shatter effects run down, so that they do not pile
        // up from one round to the next.
        for (int i = 0; i < 120; ++i) SceneFrame(), ParticleSystem::AdvanceAll();
        state.ResumeTiming();
    }
    World::Reset();
}
// The count is fixed because the untimed clean-up far outweighs the timed call; left to choose by
// measured time, the library could run very many rounds.
BENCHMARK(TwentyElitesDie)->Unit(benchmark::kMicrosecond)->Iterations(50);

}  // namespace
