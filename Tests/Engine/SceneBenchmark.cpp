// Whole frames with the crowds and effects of the heaviest battles. The time is that of the main thread: on machines
// without a graphics card other threads fill the pixels meanwhile, which FilledPicture measures.
#include <benchmark/benchmark.h>

#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Graphics/TileChunks.h"
#include "Engine/Scene/SceneNode.h"
#include "Tests/Support/GameDriver.h"

namespace {

constexpr int Units = 850;
constexpr Vector2 MapHalf{140.0f, 110.0f};  // some 60 of the units' views are in sight

// Braces are evaluated from left to right, so x is drawn before y and one seed gives the same
// places with every compiler.
Vector2 Anywhere() { return {Random::Range(-MapHalf.x, MapHalf.x), Random::Range(-MapHalf.y, MapHalf.y)}; }

// The first call makes all 26 sprites, each with a texture of its own, and later benchmarks share
// them. Numbers wrap around, so 27 gives the same sprite as 1; a negative one would turn into a
// huge index.
SpritePtr Letter(int letter) {
    static std::vector<SpritePtr> s_letters;
    while (s_letters.size() < 26) s_letters.push_back(Sprite::Create(Texture::Create(128, 128), 128.0f));
    return s_letters[static_cast<size_t>(letter % 26)];
}

// Sleeping units breathe as well.
class Gait : public Component {
public:
    static constexpr int Order = 200;
    void OnFrame() override {
        // The height swings between 0.95 and 1.05. Adding the id shifts the phase, so that the
        // units don't all breathe in step.
        const float breath =
            1.0f + 0.05f * std::sin(static_cast<float>(Clock::Now()) * 3.0f + static_cast<float>(Id()));
        // The width is the inverse of the height, which keeps the area: 1.05 high is about 0.952
        // wide. This replaces the node's scale each frame, so a lasting scale belongs on the
        // parent, where CreateUnit puts its 1.5.
        Node().SetLocalScale(Vector2{1.0f / breath, breath});
    }
};

// Six nodes, three views.
SceneNode& CreateUnit(int number) {
    SceneNode& unit = SceneNode::Create("Unit");
    unit.SetPosition(Anywhere());
    unit.SetLocalScale(1.5f);
    SceneNode& visual = SceneNode::Create("MoveGaitVisual", &unit);
    visual.Add<Gait>();
    visual.Add<SpriteView>().SetSprite(Letter(number));
    SceneNode& bar = SceneNode::Create("Bar", &unit);
    for (const char* part : {"Back", "Fill"}) {
        SpriteView& view = SceneNode::Create(part, &bar).Add<SpriteView>();
        view.SetSprite(Pictures::SoftDot(8));
        view.SetSortingOrder(32);
    }
    SceneNode::Create("Marks", &unit);
    return unit;
}

struct Stage {
    GameDriver game{{.width = 1920, .height = 1080}};

    Stage() {
        // The library may call a benchmark several times to find the number of iterations; the
        // seed gives each call the same places.
        Random::Seed(1);
        SceneNode& eye = SceneNode::Create("Camera");
        eye.SetPosition(Vector3{0.0f, 0.0f, -10.0f});
        eye.Add<Camera>();
    }
    void Measure(benchmark::State& state) {
        // Runs before the timed loop, so work that only the first frames have is left out.
        game.Run(0.1);
        for (auto _ : state) game.StepAndDraw();
        const auto& drawn = Renderer::LastFrame();
        state.counters["calls"] = drawn.batches;
        state.counters["triangles"] = drawn.triangles;
        state.counters["views"] = drawn.viewsTotal;
        state.counters["seen"] = drawn.viewsDrawn;
    }
};

void CrowdOfUnits(benchmark::State& state) {
    Stage stage;
    for (int i = 0; i < Units; ++i) CreateUnit(i);
    stage.Measure(state);
}
BENCHMARK(CrowdOfUnits)->Unit(benchmark::kMillisecond);

// All units replaced at the start of a task, in one frame.
void Refill(benchmark::State& state) {
    Stage stage;
    std::vector<SceneNode*> units;
    for (int i = 0; i < Units; ++i) units.push_back(&CreateUnit(i));
    stage.game.StepAndDraw();
    for (auto _ : state) {
        // The old pointers are used here for the last time: the next loop overwrites each one
        // before the frame is drawn.
        for (SceneNode* unit : units) unit->Destroy();
        for (int i = 0; i < Units; ++i) units[static_cast<size_t>(i)] = &CreateUnit(i);
        stage.game.StepAndDraw();
    }
}
BENCHMARK(Refill)->Unit(benchmark::kMillisecond);

void CaveTiles(benchmark::State& state) {
    Stage stage;
    TileChunks& cave = SceneNode::Create("Map").Add<TileChunks>();
    for (int i = 0; i < 2200; ++i) {
        // Fifty columns and 44 rows, x from -100 to 96 and y from -88 to 84. The step of 4 equals
        // the size of a tile, so the tiles meet without gaps.
        const Vector2 place{static_cast<float>(i % 50 - 25) * 4.0f, static_cast<float>(i / 50 - 22) * 4.0f};
        // Since 7 and 26 share no factor, steps of 7 pass through all 26 sprites.
        cave.Add(Letter(i * 7), {place, 0.46f}, {4.0f, 4.0f});
    }
    stage.Measure(state);
}
BENCHMARK(CaveTiles)->Unit(benchmark::kMillisecond);

// Twenty monsters burst at once.
void DeathParticles(benchmark::State& state) {
    Stage stage;
    for (int i = 0; i < 20; ++i) {
        SceneNode& node = SceneNode::Create("Shatter");
        node.SetPosition(Anywhere() * 0.1f);
        ParticleSystem& chunks = node.Add<ParticleSystem>();
        chunks.worldSpace = true;
        chunks.rate = 0.0f;
        // Particles that ended during the measurement would leave less work for later frames. With
        // a rate of 0 and no loop, the 20 bursts of 280 are all there is: 5,600 particles.
        chunks.lifetime = 1000.0f;
        chunks.speed = {0.01f, 0.05f};
        chunks.shape = {.kind = ParticleShape::Kind::Circle, .radius = 1.0f};
        chunks.size = 0.1f;
        chunks.sizeOverLife = Curve::Eased({{0.0f, 1.0f}, {0.5f, 0.8f}, {1.0f, 0.1f}});
        chunks.colorOverLife = Gradient({1, 1, 1}, {1, 0.5f, 0.2f, 0.0f});
        chunks.speedOverLife = Curve::Keys({{0, 1.55f, 0, -4.2f}, {0.2f, 0.72f, -1.6f, -1.1f}, {1, 0.08f, -0.12f, 0}});
        chunks.bursts = {{0.0f, 280}};
        chunks.loop = false;
        chunks.Play();
    }
    stage.Measure(state);
}
BENCHMARK(DeathParticles)->Unit(benchmark::kMillisecond);

// Gives each line below its node a new jagged path in every frame: 26 points, 0.6 apart, from x =
// -8 to 7. The search for the lines is part of the time as well.
class Lightning : public Component {
public:
    void OnFrame() override {
        for (LineView* line : Node().GetAllInChildren<LineView>()) {
            std::vector<Vector3> points(26);
            for (size_t i = 0; i < points.size(); ++i) {
                points[i] = Vector3{-8.0f + 0.6f * static_cast<float>(i), Random::Range(-1.0f, 1.0f), 0.0f};
            }
            line->SetPoints(points);
        }
    }
};

void LightningArcs(benchmark::State& state) {
    Stage stage;
    for (int arc = 0; arc < 10; ++arc) {
        SceneNode& node = SceneNode::Create("Arc");
        node.Add<Lightning>();
        for (int layer = 0; layer < 5; ++layer) {
            LineView& line = SceneNode::Create("Line", &node).Add<LineView>();
            line.SetWidth(0.2f, 0.2f);
            line.SetRoundness(2, 2);
            line.SetMaterial(Material::Additive(Pictures::SoftDot(64)->GetTexture()));
        }
    }
    stage.Measure(state);
}
BENCHMARK(LightningArcs)->Unit(benchmark::kMillisecond);

// One see-through layer over the whole of a 1080p picture: a texture, or a plain colour.
void FilledPicture(benchmark::State& state) {
    constexpr int Layers = 20;
    Stage stage;
    for (int i = 0; i < Layers; ++i) {
        SpriteView& view = SceneNode::Create("Layer").Add<SpriteView>();
        view.SetSprite(Pictures::SoftDot(64));
        view.SetColor({1, 1, 1, 0.1f});
        view.Node().SetLocalScale(60.0f);
    }
    stage.game.StepAndDraw();
    Renderer::Capture();
    for (auto _ : state) {
        stage.game.StepAndDraw();
        // Capture needs the finished picture, so the pixels are filled within the timed loop.
        benchmark::DoNotOptimize(Renderer::Capture());
    }
    state.SetItemsProcessed(state.iterations() * Layers);
}
// The library goes by the main thread's processor time unless told otherwise, and would miss the
// threads that fill the pixels.
BENCHMARK(FilledPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
