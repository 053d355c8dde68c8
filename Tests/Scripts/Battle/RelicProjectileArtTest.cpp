/*
 * Looks up the art and the flight data of relic weapons by slug and tier, and checks what comes
 * back when a tier or a picture doesn't exist. It then turns a held weapon towards its aim and
 * draws the puff at the muzzle to see whether the hero covers it. Resources have to be started
 * before any art is loaded, which the fixture does after emptying the world.
 */
#include "Battle/Relics/RelicProjectileArt.h"

#include <gtest/gtest.h>

#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Relics/RelicProjectileEffects.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/World.h"
#include "Tests/Support/GameDriver.h"
#include "Word/RelicDeliveryRules.h"

namespace {

using namespace RelicProjectileArt;

class RelicProjectileArtTest : public testing::Test {
protected:
    RelicProjectileArtTest() {
        World::Reset();
        Resources::Start(Folders::Resources());
    }
    ~RelicProjectileArtTest() override { World::Reset(); }
};

TEST_F(RelicProjectileArtTest, EveryWeaponHasItsSet) {
    for (const RelicDeliveryForm form : EnumNames::Members<RelicDeliveryForm>()) {
        const std::string slug = RelicDeliveryRules::SlugOf(form);
        // A set that was merely borrowed would carry another slug. The flight time has to lie
        // above 0.08 s, which is the least that any distance gives.
        EXPECT_EQ(SetOf(slug).Slug, slug);
        EXPECT_GT(GetProjectileFlightSeconds(slug, 14.0f), 0.08f);
    }
    EXPECT_EQ(SetOf("R1").TravelWorldWidth, 0.45f) << "slugs are lower case";
    // A negative range counts as 0.01 before the factor of the weapon is applied. For r4 the
    // factor is 1.625, since 14 becomes 22.75.
    EXPECT_FLOAT_EQ(ResolveWeaponAttackRange(-3.0f, "m1"), 0.01f * 0.293f);
    EXPECT_FLOAT_EQ(ResolveWeaponAttackRange(14.0f, "r4"), 22.75f);
    EXPECT_FLOAT_EQ(GetProjectileFlightSeconds("r1", 0.0f), 0.08f);
    // About 0.47 s, well above the least time, so the formula itself is tested here.
    EXPECT_FLOAT_EQ(GetProjectileFlightSeconds("r3", 14.0f), 0.805f * 14.0f * 1.05f / 25.2f);
}

TEST_F(RelicProjectileArtTest, BetterTiersShowTheBestArtThatThereIs) {
    EXPECT_EQ(TryLoadTravelAnimationFrames("r1", 8).size(), 4u);
    EXPECT_NE(TryLoadTravelAnimationFrames("r1", 8), TryLoadTravelAnimationFrames("r1", 7));
    // Here the tier makes no difference, not even one below zero.
    EXPECT_EQ(TryLoadTravelAnimationFrames("r3", 8), TryLoadTravelAnimationFrames("r3", -2));
    EXPECT_EQ(TryLoadTravelAnimationFrames("r2", 3).size(), 1u);
    EXPECT_EQ(TryLoadHitAnimationFrames("r1", 3).size(), 8u);
    EXPECT_EQ(TryLoadHitAnimationFrames("r2", 3).size(), 1u) << "one without a number";
    EXPECT_EQ(TryLoadCastAnimationFrames("r5", 3).size(), 1u);
    EXPECT_TRUE(TryLoadTravelAnimationFrames("e", 3).empty());
    EXPECT_TRUE(TryLoadAdhereSprite("r3", 5));
    EXPECT_FALSE(TryLoadAdhereSprite("r1", 5));

    const SpritePtr missile = TryLoadTravelAnimationFrames("r1", 8)[0];
    // Asked for tier 1, r4 still gets the first frame of r1 at tier 8. The sprite for f stays
    // null, so not every weapon borrows one.
    EXPECT_EQ(TryLoadTravelSprite("r4", 1), missile) << "a laser has no shot of its own";
    EXPECT_NE(TryLoadTravelSprite("d", 1), missile);
    EXPECT_FALSE(TryLoadTravelSprite("f", 1));
    EXPECT_TRUE(TryLoadM3ShieldHitSprite(8));
}

TEST_F(RelicProjectileArtTest, AHeldWeaponIsNeverUpsideDown) {
    SceneNode& gun = SceneNode::Create("Gun");
    SpriteView& view = gun.Add<SpriteView>();
    // Straight up is the limit and isn't flipped yet; left of it the view is. The last row follows
    // a flipped one, so no direction at all has to undo the flip as well as the angle.
    const struct {
        Vector2 aim;
        float angle;
        bool flips;
    } cases[] = {{{0.0f, 2.0f}, 90.0f, false}, {{-1.0f, 1.0f}, 135.0f, true}, {{}, 0.0f, false}};
    for (const auto& row : cases) {
        ApplyRangedHeldWeaponAim(gun, &view, row.aim);
        EXPECT_NEAR(gun.Rotation(), row.angle, 0.001f);
        EXPECT_EQ(view.FlipY(), row.flips);
    }
}

TEST_F(RelicProjectileArtTest, TheHeroDoesNotHideTheMuzzlePuffOfAMissile) {
    GameDriver game({.width = 400, .height = 400});
    if (!game.CanDraw()) GTEST_SKIP();
    SceneNode::Create("Camera").Add<Camera>().SetSize(3.0f);
    SceneNode& hero = SceneNode::Create("Hero");
    hero.Add<PlayerBattleVisual>();
    game.Step();
    for (const Vector2 aim : {Vector2{1, 0}, Vector2{0, 1}, Vector2{-1, 0}, Vector2{0, -1}}) {
        const TexturePtr before = game.Picture();
        RelicProjectileCastEffect::Spawn(hero, aim, SetOf("r1"), 1);
        // A tiny step draws the puff while the hero has hardly moved, so nearly all pixels that
        // differ belong to the puff. More than 400 of the 160,000 must change.
        game.Step(0.001);
        const TexturePtr after = game.Picture();
        int changed = 0;
        for (size_t i = 0; i < after->Pixels().size(); ++i) changed += after->Pixels()[i] != before->Pixels()[i];
        EXPECT_GT(changed, 400) << aim.x << "," << aim.y;
        // The puff has to be over before the next picture is taken to compare with.
        game.Run(0.2);
    }
}

}  // namespace
