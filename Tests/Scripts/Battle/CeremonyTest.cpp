// What is shown while the battle's clock stands still: the celebration of a level, the veil of a defeat, the way to a boss.
#include <gtest/gtest.h>

#include "Battle/Feedback/BattleScreenDesaturate.h"
#include "Battle/Feedback/LevelUpVfx.h"
#include "Battle/Map/PathGuideMarkerVfx.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/UI/Ui.h"
#include "Tests/Support/GameDriver.h"

namespace {

// The clock's scale is 0 in all of these tests, so whatever fades, blinks or ends here must go by
// real time. An effect that used the scaled clock would stay as it was at its first frame.
class CeremonyTest : public testing::Test {
protected:
    void SetUp() override {
        SceneNode::Create("Camera").Add<Camera>();
        Clock::SetScale(0.0f);
        _game.Step();
    }

    GameDriver _game{{.width = 640, .height = 360}};
};

TEST_F(CeremonyTest, ACelebrationRunsOnRealTimeAndEndsByItself) {
    LevelUpVfx::Play({3.0f, 4.0f});
    const auto lights = [] { return Scene::FindAll<ParticleSystem>(); };
    // Six lights are there at once and two more join within 0.2 seconds. None may be left after a
    // further CeremonyDuration, as nothing here removes them.
    EXPECT_EQ(lights().size(), 6u);
    for (const ParticleSystem* light : lights()) EXPECT_FLOAT_EQ(light->Node().Position().z, -0.05f);
    _game.Run(0.2);
    EXPECT_EQ(lights().size(), 8u);
    _game.Run(LevelUpVfx::CeremonyDuration);
    EXPECT_TRUE(lights().empty());
}

TEST_F(CeremonyTest, TheVeilFadesAndLetsTouchesThrough) {
    int taps = 0;
    Canvas& canvas = Canvas::Create("Below", 100);
    Ui::MakeButton(Ui::Panel("Button", canvas, {}, Color::White), [&] { ++taps; });

    const Ref<BattleScreenDesaturate> veil = BattleScreenDesaturate::Show(0.74f, 0.5f);
    const auto alpha = [&] { return veil->Node().Get<UiGroup>()->Alpha(); };
    EXPECT_LT(alpha(), 0.1f);
    _game.Run(0.25);
    // Halfway through the 0.5 seconds the veil has half of its 0.74, which is 0.37.
    EXPECT_NEAR(alpha(), 0.37f, 0.05f);
    _game.Run(0.3);
    // Compared exactly, because the fade has to stop on its target and not beside it.
    EXPECT_EQ(alpha(), 0.74f);
    EXPECT_TRUE(_game.Tap("Button"));
    EXPECT_EQ(taps, 1);

    // A defeat that begins anew goes on with the veil that is there.
    EXPECT_EQ(&BattleScreenDesaturate::Show(0.5f, 0.0f), veil.Get());
    // With a duration of 0 the new strength holds at once, without a frame in between.
    EXPECT_EQ(alpha(), 0.5f);
    // Fades from the present 0.5, so 0.25 is left after half of the 0.4 seconds. At the end the
    // node is destroyed, which the reference notices by turning false.
    veil->FadeOutAndDestroy(0.4f);
    _game.Run(0.2);
    EXPECT_NEAR(alpha(), 0.25f, 0.05f);
    _game.Run(0.3);
    EXPECT_FALSE(veil);
}

TEST_F(CeremonyTest, TheTrailPointsAheadAndBlinks) {
    auto& level = SceneNode::Create("Marker").Add<PathGuideMarkerVfx>();
    auto& upright = SceneNode::Create("Marker").Add<PathGuideMarkerVfx>();
    level.Init(0.0f, 0.25f);
    upright.Init(90.0f, 0.75f);
    EXPECT_FLOAT_EQ(level.Node().Rotation(), 90.0f);
    const auto dots = [](const PathGuideMarkerVfx& marker) { return marker.Node().GetInChildren<MeshView>(); };
    // The marker stands at x = 0, so its bounds reaching further to the left than to the right
    // means that the broad end is behind.
    EXPECT_GT(-dots(level)->WorldBounds().min.x, dots(level)->WorldBounds().max.x) << "broad behind, narrow ahead";
    EXPECT_NEAR(dots(upright)->WorldBounds().Size().y, 1.15f, 0.07f);

    float dimmest = 1.0f, brightest = 0.0f;
    for (int frame = 0; frame < 90; ++frame) {
        _game.Step();
        const float light = dots(level)->GetColor().a;
        // The phases 0.25 and 0.75 are half a blink apart, so one is as far above the middle as
        // the other is below it. The sum stays at 0.55 + 1.0 = 1.55 in each frame.
        EXPECT_NEAR(light + dots(upright)->GetColor().a, 1.55f, 0.001f) << "out of step";
        dimmest = std::min(dimmest, light);
        brightest = std::max(brightest, light);
    }
    EXPECT_NEAR(dimmest, 0.55f, 0.01f);
    EXPECT_NEAR(brightest, 1.0f, 0.01f);
}

}  // namespace
