/*
 * Checks a healing zone on the ground: how much it gives back and how often, how its light answers
 * to the hero's distance, and how its pictures are blended and tilted. The zone tests put a spring
 * and a hero into the shared World, run frames by hand and then read health, mana or colour. The
 * picture and tilt tests call the art functions directly, without a spring.
 */
#include <gtest/gtest.h>

#include "Battle/Features/RuneSpringZone.h"
#include "Core/GameEvents.h"
#include "Engine/Base/Files.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/SceneFrame.h"

namespace {

constexpr float Tick = 0.25f;  // seconds

class RuneSpringTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        Resources::Start(Folders::Resources());
    }
    void TearDown() override { World::Reset(); }

    // Heal and mana are shares of the maximum per second, paid out in quarters: 0.1 of 200 health
    // is 20 a second, or 5 a tick.
    static RuneSpringZone& Spring(float radius, float heal, float mana) {
        auto& spring = SceneNode::Create("RuneSpring").Add<RuneSpringZone>();
        spring.Configure(radius, heal, mana);
        return spring;
    }
    static void Run(float seconds) {
        // The 0.001 keeps rounding in the summed floats from adding a frame: 0.06 seconds are
        // three frames of 0.02.
        for (float passed = 0.0f; passed < seconds - 0.001f; passed += 0.02f) SceneFrame(0.02);
    }
};

TEST_F(RuneSpringTest, HealsWhoStandsInItFourTimesASecond) {
    Spring(2.2f, 0.1f, 0.08f);
    ArmedHero hero({10.0f, 0.0f});
    // The hero's own regeneration is off, so that whatever comes back comes from the spring.
    TotalsOf(*hero.stats).TotalHpRegen = TotalsOf(*hero.stats).ManaRegenPerSec = 0.0f;
    hero.health->SetMaxHp(200.0f);
    hero.health->TakeDamage(100.0f, DamageType::Physical, false);
    hero.mana->TryConsume(50.0f);
    const float hp = hero.health->Hp(), mana = hero.mana->Mana();
    Run(1.0f);
    EXPECT_FLOAT_EQ(hero.health->Hp(), hp);

    // The first one at once, the next after a quarter of a second.
    const auto expectTicks = [&](int ticks) {
        // 5 is 200 × 0.1 × 0.25, and 0.02 is 0.08 × 0.25.
        EXPECT_NEAR(hero.health->Hp(), hp + 5.0f * static_cast<float>(ticks), 0.01f);
        EXPECT_NEAR(hero.mana->Mana(), mana + 0.02f * hero.mana->MaxMana() * static_cast<float>(ticks), 0.01f);
    };
    hero.node.SetPosition(Vector2{1.0f, 0.0f});
    Run(0.06f);
    expectTicks(1);
    Run(Tick);
    expectTicks(2);
    // A player who comes back is healed at once.
    hero.node.SetPosition(Vector2{10.0f, 0.0f});
    Run(0.1f);
    hero.node.SetPosition(Vector2{1.0f, 0.0f});
    Run(0.06f);
    expectTicks(3);
    // A minute would be worth 1200 health, so this shows that healing stops at the maximum.
    Run(60.0f);
    EXPECT_FLOAT_EQ(hero.health->Hp(), hero.health->MaxHp());
}

TEST_F(RuneSpringTest, HealsAsMuchAtEveryFrameRate) {
    Spring(2.2f, 0.01f, 0.0f);
    ArmedHero hero;
    TotalsOf(*hero.stats).TotalHpRegen = 0.0f;
    hero.health->SetMaxHp(1000.0f);
    for (const int rate : {30, 144}) {
        hero.health->TakeDamage(500.0f, DamageType::Physical, false);
        const float hp = hero.health->Hp();
        for (int frame = 0; frame < 10 * rate; ++frame) SceneFrame(1.0 / rate);
        // 1000 × 0.01 over ten seconds is 100. One tick is 2.5, so the tolerance lets a single
        // tick fall on either side of the end.
        EXPECT_NEAR(hero.health->Hp() - hp, 100.0f, 2.6f) << rate;
    }
}

TEST_F(RuneSpringTest, DoesNotReviveTheDead) {
    // At 2.0 a single tick would give back half of the full health, so a revival could not be
    // missed.
    Spring(2.2f, 2.0f, 0.0f);
    ArmedHero hero;
    hero.health->TakeDamage(1e6f, DamageType::Physical, false);
    ASSERT_TRUE(hero.health->IsDead());
    Run(1.0f);
    EXPECT_TRUE(hero.health->IsDead());
}

TEST_F(RuneSpringTest, ShinesBrighterNearThePlayer) {
    const RuneSpringZone& spring = Spring(0.5f, 0.1f, 0.1f);
    // The configured 0.5 is raised to a radius of 0.8.
    EXPECT_FLOAT_EQ(spring.Get<CircleCollider>()->Radius(), 0.8f);
    const auto* light = spring.Node().FindDescendant("spring_focus_tile")->Get<SpriteView>();
    const float idle = light->GetColor().a;
    // The light answers beyond the collider: 1.7 away is near enough, 1.9 is not. It grows over
    // time instead of jumping, so it is read twice on the way up.
    ArmedHero hero({1.7f, 0.0f});
    Run(0.75f);
    const float half = light->GetColor().a;
    EXPECT_GT(half, idle * 1.5f);
    Run(0.8f);
    EXPECT_GT(light->GetColor().a, half * 1.3f);
    hero.node.SetPosition(Vector2{1.9f, 0.0f});
    Run(1.6f);
    EXPECT_FLOAT_EQ(light->GetColor().a, idle);
}

TEST_F(RuneSpringTest, EdgesFadeIntoTheFloor) {
    const auto blended = [](RuneSpringArt::EdgeBlend blend) {
        const TexturePtr picture = Texture::Create(32, 32);
        picture->Fill(Color::White);
        RuneSpringArt::ApplyEdgeHarmonize(*picture, blend);
        return picture;
    };
    // Strengths as small as 1e-4 count as none, even in the corner.
    const TexturePtr untouched = blended({1e-4f, 1e-4f, 1e-4f});
    EXPECT_EQ(untouched->Get(0, 0), Pixel::From(Color::White));

    const TexturePtr faded = blended({.alphaFade = 0.3f});
    // Alpha can't be negative, so a sum of 0 means that all three pixels are clear.
    for (int i = 0; i < 32; ++i) EXPECT_EQ(faded->Get(i, 0).a + faded->Get(0, i).a + faded->Get(31, i).a, 0);
    EXPECT_EQ(faded->Get(16, 16).a, 255);
    // Fading takes away alpha only; the colour beside the edge stays white.
    EXPECT_EQ(faded->Get(16, 1).r, 255);

    const TexturePtr cut = blended({.cornerCut = 0.2f});
    EXPECT_EQ(cut->Get(0, 0).a + cut->Get(31, 0).a + cut->Get(0, 31).a + cut->Get(31, 31).a, 0);
    EXPECT_EQ(cut->Get(16, 0).a, 255);

    const TexturePtr toned = blended({.rgbToFloor = 1.0f});
    EXPECT_EQ(toned->Get(16, 0), Pixel::From(RuneSpringArt::CaveFloorHarmonyAnchor()));
    EXPECT_EQ(toned->Get(16, 16), Pixel::From(Color::White));
}

TEST_F(RuneSpringTest, TheTiltDependsOnThePlaceAlone) {
    const Vector3 place{12.5f, -40.25f, 0.0f};
    EXPECT_EQ(RuneSpringArt::DeterministicTiltDegrees(place, 0.0f), 0.0f);
    const float tilt = RuneSpringArt::DeterministicTiltDegrees(place, 1.5f);
    EXPECT_EQ(RuneSpringArt::DeterministicTiltDegrees(place, 1.5f), tilt);
    // 12.5 × 73856093 and −40.25 × 19349663, as far as single precision knows them.
    constexpr uint32_t Hash = 923201216u ^ static_cast<uint32_t>(-778824000);
    // The low 16 bits are spread over -1 to 1 and then scaled by the largest tilt.
    EXPECT_FLOAT_EQ(tilt, (static_cast<float>(Hash & 0xFFFFu) / 65535.0f * 2.0f - 1.0f) * 1.5f);
    // These products are far too big for 32 bits, yet the tilt has to stay within its limit.
    for (const float far : {-1e9f, 1e9f}) {
        EXPECT_LE(std::fabs(RuneSpringArt::DeterministicTiltDegrees({far, far, far}, 1.5f)), 1.5f);
    }
}

}  // namespace
