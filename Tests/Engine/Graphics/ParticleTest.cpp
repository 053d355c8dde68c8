/*
 * Checks the particle system by running a simulated game and looking at the living particles or at
 * the drawn pixels. Each test takes a quiet system from the fixture, turns on one feature, and
 * then either calls Play to let rates and bursts emit or calls Emit to place particles itself.
 * Time moves only when the game driver runs, steps or draws, so settings changed between those
 * calls act from the next frame on. A simulation speed of zero holds particles still while drawing
 * goes on.
 */
#include <algorithm>

#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Scene/Clock.h"
#include "Tests/Engine/Graphics/PictureTest.h"

class ParticleTest : public PictureTest {
protected:
    // Nothing happens by itself: every test switches on what it is about.
    static ParticleSystem& System(Vector2 position = {}) {
        SceneNode& node = SceneNode::Create("Particles");
        node.SetPosition(position);
        ParticleSystem& system = node.Add<ParticleSystem>();
        system.rate = 0.0f;
        system.speed = 0.0f;
        system.lifetime = 1.0f;
        // Without a shape there is no random spread, so positions can be predicted.
        system.shape.kind = ParticleShape::Kind::None;
        return system;
    }
};

TEST_F(ParticleTest, BurstsComeOnTimeInExactNumbersUpToTheLimit) {
    ParticleSystem& system = System();
    system.loop = false;
    system.duration = 0.5f;
    // The checks come at 0.1, 0.4 and 0.7 seconds: 5, then 5 + 4, then the limit of 20, as only 11
    // of the last 100 find room. All live for a second, so none has died by then.
    system.bursts = {{0.0f, 5}, {0.3f, 4}, {0.45f, 100}};
    system.maxParticles = 20;
    system.destroyWhenDone = true;
    // Becomes false when the node is destroyed, whereas the reference to the system would dangle.
    const Ref<SceneNode> node = &system.Node();
    system.Play();
    _game.Run(0.1);
    EXPECT_EQ(system.Particles().size(), 5u);
    _game.Run(0.3);
    EXPECT_EQ(system.Particles().size(), 9u);
    _game.Run(0.3);
    EXPECT_EQ(system.Particles().size(), 20u);
    EXPECT_TRUE(node);
    // The last burst at 0.45 dies at 1.45, and the system removes its node only after that.
    _game.Run(1.0);
    EXPECT_FALSE(node);
}

TEST_F(ParticleTest, LoopsRepeatTheirBurstsAndTheRateIsExact) {
    ParticleSystem& system = System();
    system.duration = 0.25f;
    system.bursts = {{0.1f, 3}};
    system.rate = 8.0f;
    // Nothing may die during the test, so the living particles equal all that were emitted.
    system.lifetime = 100.0f;
    system.Play();
    _game.Run(1.0);
    // Four rounds of 0.25 seconds with 3 each, and 8 from the rate; one more or less depends on
    // where the last frame falls.
    EXPECT_NEAR(static_cast<double>(system.Particles().size()), 4 * 3 + 8, 1.0);
}

TEST_F(ParticleTest, WorldParticlesStayBehindLocalOnesFollow) {
    for (const bool world : {true, false}) {
        SCOPED_TRACE(world);
        ParticleSystem& system = System({-3, 0});
        system.worldSpace = world;
        system.size = 1.0f;
        system.bursts = {{0.0f, 1}};
        system.Play();
        // The burst must be emitted at the old place before the node moves.
        _game.Step();
        system.Node().SetPosition(Vector2{3, 0});
        Draw();
        // The threshold is well below white because the default picture is a soft dot.
        EXPECT_EQ(At({-3, 0}).r > 100, world);
        EXPECT_EQ(At({3, 0}).r > 100, !world);
        system.Node().Destroy();
    }
}

TEST_F(ParticleTest, SomeAreEmittedPerUnitOfTheWay) {
    ParticleSystem& system = System({-2, 0});
    system.worldSpace = true;
    system.ratePerUnit = 18.0f;
    system.Play();
    _game.Run(0.5);
    EXPECT_EQ(system.Particles().size(), 0u);
    system.Node().SetPosition(Vector2{0, 0});
    _game.Step();
    // Two units of way at 18 each; the half second at rest before it added none.
    EXPECT_EQ(system.Particles().size(), 36u);
    const auto [first, last] =
        std::ranges::minmax(system.Particles(), {}, [](const Particle& p) { return p.position.x; });
    EXPECT_LT(first.position.x, -1.9f);  // spread over the way, not heaped at its end
    EXPECT_GT(last.position.x, -0.1f);
}

TEST_F(ParticleTest, MovementFollowsGravityDriftAndTheCentre) {
    struct Case {
        const char* name;
        float gravity;
        ParticleVelocity velocity;
        Vector2 start, speed, end;  // after a second
    };
    // After one second, gravity has pulled the thrown one down by half of 0.5 * 9.81, a radial
    // speed of -1.5 brings distance 2 to 0.5, and a quarter turn counter-clockwise takes (2, 0) to
    // (0, 2).
    const Case cases[] = {
        {"thrown", 0.5f, {}, {0, 0}, {2, 3}, {2, 3 - 0.5f * 9.81f * 0.5f}},
        {"drifting", 0.0f, {.x = 1.0f, .y = -2.0f}, {1, 1}, {0, 0}, {2, -1}},
        {"sucked in", 0.0f, {.radial = -1.5f}, {0, 2}, {0, 0}, {0, 0.5f}},
        {"orbiting", 0.0f, {.orbital = Math::Pi * 0.5f}, {2, 0}, {0, 0}, {0, 2}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        ParticleSystem& system = System();
        system.gravity = one.gravity;
        system.velocity = one.velocity;
        system.Emit({.position = one.start, .velocity = one.speed, .lifetime = 2.0f});
        _game.Run(1.0);
        // The tolerance leaves room for the error of moving in whole frames.
        EXPECT_NEAR(system.Particles()[0].position.x, one.end.x, 0.06f);
        EXPECT_NEAR(system.Particles()[0].position.y, one.end.y, 0.06f);
    }
}

TEST_F(ParticleTest, AgeChangesSizeColourAndSpeed) {
    ParticleSystem& system = System();
    system.sizeOverLife = Curve::Linear(0.0f, 2.0f);
    system.colorOverLife = Gradient({1, 0, 0}, {0, 0, 1});
    system.SetMaterial(Material::Alpha());  // without it they are soft dots
    system.Emit({.size = 4.0f, .lifetime = 1.0f});
    // After a twentieth of its life the square is 4 * 0.1 = 0.4 wide and does not reach (1, 1). At
    // half its life, ten frames in, it is 4 wide and its colour is midway between red and blue.
    Draw(0.05);
    ExpectPixel(At({1, 1}), 0, 0, 0);
    for (int i = 0; i < 9; ++i) Draw(0.05);
    ExpectPixel(At({1, 1}), 128, 0, 128, 6);

    ParticleSystem& slowing = System();
    slowing.speedOverLife = Curve::Linear(1.0f, 0.0f);
    slowing.Emit({.velocity = {4, 0}, .lifetime = 1.0f});
    _game.Run(0.9);
    // The speed falls as 4 * (1 - t), so the way after 0.9 seconds is 4 * (0.9 - 0.9² / 2).
    EXPECT_NEAR(slowing.Particles()[0].position.x, 4.0f * (0.9f - 0.405f), 0.1f);
}

TEST_F(ParticleTest, PausesStopGameTimeOnesAlone) {
    ParticleSystem &game = System(), &real = System();
    real.realTime = true;
    game.Emit({.lifetime = 1.0f});
    real.Emit({.lifetime = 1.0f});
    Clock::SetScale(0.0f);
    // Longer than the particles live, but only the real-time one ages while the scale is zero.
    _game.Run(1.2);
    EXPECT_TRUE(game.IsPlaying());
    EXPECT_FALSE(real.IsPlaying());
}

TEST_F(ParticleTest, StretchedOnesLieAlongTheirWay) {
    ParticleSystem& system = System();
    system.facing = ParticleSystem::Facing::Velocity;
    system.lengthScale = 2.0f;
    system.speedScale = 0.5f;
    system.SetMaterial(Material::Alpha());
    // Holds the particle at the centre, while its velocity still sets direction and length.
    system.SetSimulationSpeed(0.0f);
    system.Emit({.velocity = {0, 4}, .size = 1.0f});  // 1 wide, 2 + 2 long
    Draw();
    // The length of 4 reaches 2 up from the centre, so these two places lie on either side of its
    // end.
    ExpectPixel(At({0, 1.8f}), 255, 255, 255);
    ExpectPixel(At({0, 2.2f}), 0, 0, 0);
    ExpectPixel(At({0.7f, 0}), 0, 0, 0);
}

TEST_F(ParticleTest, LargeOnesStaySharpBesideManySmallOnes) {
    // The stripes are one pixel wide and the large particles fill the picture, so each texel meets
    // one pixel. A reduced version of the texture, suited to the small particles, would show grey.
    const TexturePtr stripes = Texture::Create(Side, Side);
    for (int y = 0; y < Side; ++y) {
        for (int x = 0; x < Side; ++x) stripes->Set(x, y, x % 2 == 0 ? Color::White : Color::Black);
    }
    ParticleSystem& system = System();
    system.SetMaterial(Material::Alpha(stripes));
    for (int i = 0; i < 40; ++i) system.Emit({.position = {0, -3}, .size = 0.2f});
    for (int i = 0; i < 4; ++i) system.Emit({.size = static_cast<float>(Side) / PixelsPerUnit});
    Draw();
    // Row 40 is well away from the small particles, which sit around row 8.
    ExpectPixel(_picture->Get(20, 40), 255, 255, 255);
    ExpectPixel(_picture->Get(21, 40), 0, 0, 0);
}

TEST_F(ParticleTest, SmallSquaresAreSquareThoughEachIsOneTriangle) {
    for (const float turn : {0.0f, 30.0f, 200.0f}) {
        SCOPED_TRACE(turn);
        const Vector2 center{0.3f, -0.6f};
        constexpr float Size = 1.3f;
        ParticleSystem& system = System();
        system.SetMaterial(Material::Alpha());
        system.SetSimulationSpeed(0.0f);
        system.Emit({.position = center, .color = {1.0f, 0.5f, 0.0f}, .size = Size, .rotation = turn});
        Draw();
        // One triangle has to cover the square and more, so the pixel count below checks that the
        // surplus does not show.
        EXPECT_EQ(Renderer::LastFrame().triangles, 1);
        int wrong = 0;
        for (int y = 0; y < Side; ++y) {
            for (int x = 0; x < Side; ++x) {
                // Tests the centre of each pixel, taken back into the world by the inverse of At
                // and turned back, so that the square lies along the axes.
                const Vector2 pixel{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                const Vector2 world = (pixel - Vector2{Side * 0.5f, Side * 0.5f}) / PixelsPerUnit;
                const Vector2 fromCenter = Math::Rotate(world - center, -turn);
                const bool isInside = std::max(std::fabs(fromCenter.x), std::fabs(fromCenter.y)) < Size / 2;
                const Pixel seen = _picture->Get(x, y);
                // No tolerance: a pixel is either fully coloured or black, because the edges are
                // not smoothed.
                wrong += isInside ? seen.r != 255 || seen.g != 128 : seen.r != 0 || seen.g != 0;
            }
        }
        EXPECT_EQ(wrong, 0);
        system.Node().Destroy();
    }
}

TEST_F(ParticleTest, RibbonsFollowWrittenParticlesAndAreCutWhenOneStartsAnew) {
    ParticleSystem& system = System();
    system.ribbons = ParticleRibbons{};
    system.ribbons->width = Curve::Linear(1.0f, 1.0f);
    system.SetMaterial(Material::Alpha());
    system.SetSimulationSpeed(0.0f);
    // Replaces all particles with a single one and draws a frame, so the ribbon can only learn its
    // path from one call to the next.
    const auto write = [&](float x, float life) {
        const Particle mote{.position = {x, 0}, .size = 0.5f, .life = life, .lifetime = 2.0f};
        system.SetParticles({&mote, 1});
        Draw();
    };
    // Moves from x = -3 to 1 while the remaining life falls from 2.0 to 1.8, as it would for one
    // particle growing older.
    for (int i = 0; i <= 10; ++i) write(-3.0f + 0.4f * static_cast<float>(i), 2.0f - 0.02f * static_cast<float>(i));
    ExpectPixel(At({-2, 0}), 255, 255, 255);
    // Back at the start with its life nearly over: neither the old ribbon nor a band across the
    // jump may cover x = 0.
    write(-3.0f, 0.001f);
    ExpectPixel(At({0, 0}), 0, 0, 0);
    // Life that rises from 0.001 to 1.9 means a new particle, which must not be tied to the old
    // path.
    write(-3.0f, 1.9f);
    ExpectPixel(At({0, 0}), 0, 0, 0);
}
