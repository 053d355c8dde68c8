// Light that fills much of the screen: the celebration of a level, and a trail of 600 units to a boss.
#include <benchmark/benchmark.h>

#include "Battle/Feedback/LevelUpVfx.h"
#include "Battle/Map/PathGuideMarkerVfx.h"
#include "Engine/Graphics/Camera.h"
#include "Tests/Support/GameDriver.h"

namespace {

struct Stage {
    GameDriver game{{.width = 1920, .height = 1080}};

    Stage() {
        SceneNode& camera = SceneNode::Create("Camera");
        camera.SetPosition(Vector3{0.0f, 0.0f, -10.0f});
        camera.Add<Camera>();
    }
};

// The mean frame of the first second, in which nearly all of the light is there.
void Celebration(benchmark::State& state) {
    Stage stage;
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 60 == 0) LevelUpVfx::Play({});
        stage.game.StepAndDraw();
    }
}
BENCHMARK(Celebration)->Unit(benchmark::kMicrosecond)->Iterations(300);

void Trail(benchmark::State& state) {
    constexpr int Arrows = 375;
    constexpr float Spacing = 1.6f;
    Stage stage;
    for (int i = 0; i < Arrows; ++i) {
        SceneNode& marker = SceneNode::Create("Marker");
        marker.SetPosition(Vector2{Spacing * static_cast<float>(i - Arrows / 2), 0.0f});
        marker.Add<PathGuideMarkerVfx>().Init(0.0f, static_cast<float>(i % 4) * 0.25f);
    }
    for (auto _ : state) stage.game.StepAndDraw();
}
BENCHMARK(Trail)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
