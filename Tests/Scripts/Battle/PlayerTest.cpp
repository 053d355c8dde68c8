/*
 * Checks how the hero moves, collides, is drawn and is followed by the camera. Most tests build a
 * small scene of player and characters, hold keys down, run frames of 0.02 s and compare positions
 * with values worked out from speed and collider size. Others call the blocking rules, the
 * interaction gate or the camera directly. Pauses, input and resources are global, so the setup
 * and the tests have to put them into a known state before frames run.
 */
#include <gtest/gtest.h>

#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/EightWays.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/ProximityInteractGate.h"
#include "Battle/Units/BattleCharacterColliderBlocker.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"

namespace {

using Kind = CharacterBlockerIdentity::Kind;

class PlayerTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        // A pause left over from an earlier test would keep the player from moving at all.
        BattleGameplayPause::ClearAll();
        Resources::Start(Folders::Resources());
    }
    void TearDown() override { World::Reset(); }

    // Without a map the player may go anywhere.
    PlayerController& MakePlayer() {
        SceneNode& node = SceneNode::Create("Player");
        node.SetTag("Player");
        node.Add<PhysicsBody>();
        auto& controller = node.Add<PlayerController>();
        // The half width of 0.4 enters the stopping distances below. The other characters keep the
        // default box, with a half width of 0.5.
        node.Add<BoxCollider>().SetSize({0.8f, 0.8f});
        return controller;
    }
    SceneNode& MakeCharacter(Kind kind, Vector2 position) {
        SceneNode& node = SceneNode::Create("Character");
        node.SetPosition(position);
        node.Add<BoxCollider>();
        // The blocking rules go by this identity and not by the node's name, which is the same for
        // all characters made here.
        CharacterBlockerIdentity::Ensure(&node, kind);
        return node;
    }
};

TEST_F(PlayerTest, WalksByKeysAndStopsShortOfMonsters) {
    PlayerController& player = MakePlayer();
    MakeCharacter(Kind::MeleeMonster, {2.05f, 0.0f});
    // The key counts as held from here on, so each frame walks: ten frames are 0.2 s and bring the
    // hero 1 unit, at 5 units a second.
    Input::FeedKey(Key::D, true);
    for (int i = 0; i < 10; ++i) SceneFrame();
    EXPECT_NEAR(player.Node().Position().x, 1.0f, 0.001f);
    for (int i = 0; i < 40; ++i) SceneFrame();
    // The monster's half width, the hero's half width and a gap of 0.03 are kept free, so the hero
    // stops at 1.12. Unhindered, 50 frames would have led to 5.
    EXPECT_NEAR(player.Node().Position().x, 2.05f - 0.5f - 0.4f - 0.03f, 0.005f);
    EXPECT_EQ(player.LastFacingDirection, Vector2(1.0f, 0.0f));

    // Pressed diagonally against it the player slides along its side.
    Input::FeedKey(Key::W, true);
    for (int i = 0; i < 10; ++i) SceneFrame();
    EXPECT_GT(player.Node().Position().y, 0.5f);
}

TEST_F(PlayerTest, PassesThroughMonstersAfterAPhaseDash) {
    PlayerController& player = MakePlayer();
    auto& buffs = player.Node().Add<PlayerCombatBuffs>();
    MakeCharacter(Kind::MeleeMonster, {1.5f, 0.0f});
    Input::FeedKey(Key::D, true);
    // The monster stops the hero at 1.5 - 0.93 = 0.57, well within these 20 frames.
    for (int i = 0; i < 20; ++i) SceneFrame();
    const float stopped = player.Node().Position().x;
    EXPECT_LT(stopped, 0.6f);
    buffs.EnablePhaseDash(0.25f, 0.5f);
    // These 0.2 s lie within both durations of the dash, so the whole unit of walking is covered
    // as if nobody stood there.
    for (int i = 0; i < 10; ++i) SceneFrame();
    EXPECT_NEAR(player.Node().Position().x, stopped + 1.0f, 0.01f);
}

TEST_F(PlayerTest, ADashCutsALongerProtection) {
    auto& buffs = MakePlayer().Node().Add<PlayerCombatBuffs>();
    // Runs the time first and looks only at its end. Calls in a row therefore add up.
    const auto isProtectedFor = [&buffs](double seconds) {
        for (double t = 0.0; t < seconds; t += 0.02) SceneFrame();
        return buffs.IsInvulnerable();
    };
    buffs.ExtendInvulnerable(2.0f);
    // A shorter extension doesn't shorten a longer one: after 0.6 s the first 2 s still hold.
    buffs.ExtendInvulnerable(0.5f);
    EXPECT_TRUE(isProtectedFor(0.6));
    // About 1.4 s of protection are left, but the dash replaces them with its own 0.5 s. The hero
    // is protected 0.4 s later and no longer at 0.6 s.
    buffs.EnablePhaseDash(0.3f, 0.5f);
    EXPECT_TRUE(isProtectedFor(0.4));
    EXPECT_FALSE(isProtectedFor(0.2));
}

TEST_F(PlayerTest, AKnockbackOverridesWalkingAndAPauseStopsBoth) {
    PlayerController& player = MakePlayer();
    Input::FeedKey(Key::D, true);
    // Only the direction of the first argument counts: one frame moves the hero 14 * 0.02 = 0.28,
    // not five times that. The held key adds nothing to x meanwhile.
    player.ApplyKnockback({0.0f, 5.0f}, 14.0f, false);
    SceneFrame();
    EXPECT_NEAR(player.Node().Position().y, 0.28f, 1e-4f);
    EXPECT_NEAR(player.Node().Position().x, 0.0f, 1e-4f);
    BattleGameplayPause::Push(BattleGameplayPause::Shop);
    const Vector2 held = player.Node().Position();
    SceneFrame(), SceneFrame();
    EXPECT_EQ(Vector2(player.Node().Position()), held);
    BattleGameplayPause::ClearAll();
    // The key is still down, so walking resumes by itself once the push has faded.
    for (int i = 0; i < 60; ++i) SceneFrame();
    EXPECT_GT(player.Node().Position().x, 2.0f);
}

TEST_F(PlayerTest, ARevivedPlayerDoesntSlideFromTheDeadlyBlow) {
    PlayerController& player = MakePlayer();
    auto& health = player.Node().Add<PlayerHealth>();
    SceneNode& attacker = MakeCharacter(Kind::MeleeMonster, {0.0f, -1.5f});
    // The attacker stands below, so a push left over from this blow would carry the hero upwards.
    health.TakeThreatDamage(1e6f, DamageType::Physical, DamageElement::None, &attacker);
    SceneFrame();
    // Healing brings the hero back to life. Any push that outlived the death would show in the 30
    // frames that follow.
    health.Heal(50.0f, true);
    for (int i = 0; i < 30; ++i) SceneFrame();
    EXPECT_EQ(Vector2(player.Node().Position()), Vector2());
}

TEST_F(PlayerTest, OnlySomeKindsOfCharactersBlockEachOther) {
    using enum CharacterBlockerIdentity::Kind;
    // Whether the first is stopped by the second. Ordinary monsters pass each other and bosses
    // pass them, but a boss stops a boss. Turrets stop monsters, yet not the hero.
    const struct {
        Kind mover, other;
        bool blocks;
    } cases[] = {
        {Player, MeleeMonster, true},  {Player, Turret, false},      {MeleeMonster, RangedMonster, false},
        {RangedMonster, Player, true}, {MeleeMonster, Turret, true}, {Boss, Boss, true},
        {Boss, MeleeMonster, false},   {Turret, MeleeMonster, true}, {Turret, Turret, false},
        {Companion, Player, false},    {Player, Companion, false},
    };
    // Characters of earlier rows stay where they are. That doesn't matter, as each check is given
    // the one collider it asks about.
    for (const auto& c : cases) {
        SceneNode& mover = MakeCharacter(c.mover, {});
        SceneNode& other = MakeCharacter(c.other, {1.0f, 0.0f});
        EXPECT_EQ(BattleCharacterColliderBlocker::IsOtherCharacterBlocker(other.Get<Collider>(), &mover), c.blocks)
            << static_cast<int>(c.mover) << " against " << static_cast<int>(c.other);
    }
}

// Monsters let each other pass, so dozens of them stand in one place. None gets through the hero because of that.
TEST_F(PlayerTest, ManyMonstersInOnePlaceDontHideAnotherBlocker) {
    // Twice as many as one cast can report, so they could fill the result and crowd out the hero
    // behind them.
    for (int i = 0; i < 2 * Physics::MaxCastHits; ++i) MakeCharacter(Kind::MeleeMonster, {0.5f, 0.0f});
    SceneNode& monster = MakeCharacter(Kind::MeleeMonster, {});
    SceneNode& hero = MakeCharacter(Kind::Player, {1.5f, 0.0f});
    const auto free = [&] {
        return BattleCharacterColliderBlocker::ClipDeltaAgainstCharacters({1.0f, 0.0f}, monster.Get<Collider>(),
                                                                          &monster);
    };
    // Both boxes are 1 wide, so centres 1.5 apart leave 0.5 free, and 0.03 of that is kept as a
    // gap. The move of 1 is cut to 0.47.
    EXPECT_NEAR(free().x, 0.5f - 0.03f, 1e-4f);
    MakeCharacter(Kind::Turret, {1.3f, 0.0f});
    EXPECT_NEAR(free().x, 0.3f - 0.03f, 1e-4f) << "the nearest counts, not the first that came";
    // The companion would leave only 0.1, but it doesn't stop a monster. With the hero switched
    // off, the turret alone sets the limit.
    hero.SetActive(false);
    MakeCharacter(Kind::Companion, {1.1f, 0.0f});
    EXPECT_NEAR(free().x, 0.3f - 0.03f, 1e-4f);
}

TEST_F(PlayerTest, TheHeroIsDrawnTwiceAsLargeAndBlinksWhenHit) {
    PlayerController& player = MakePlayer();
    auto& visual = player.Node().Add<PlayerBattleVisual>();
    ASSERT_EQ(visual.Mode(), PlayerBattleVisual::VisualMode::PixelPackAnimated);
    EXPECT_EQ(player.Node().LocalScale(), Vector2(2.0f, 2.0f));
    EXPECT_FLOAT_EQ(visual.GetDefeatOutroHoldSeconds(), 0.98f);
    EXPECT_EQ(EightWays::Of({1.0f, 1.0f}), 3);
    EXPECT_EQ(EightWays::Of({}), 0);

    // Draws one character per frame of 0.05 s, a dot for the plain figure and R for a tinted one,
    // so that a whole blink can be compared as text.
    const auto watch = [&](int frames, bool isHitInEach) {
        std::string shown;
        for (int i = 0; i < frames; ++i) {
            if (isHitInEach) visual.FlashRed(0.28f);
            SceneFrame(0.05);
            shown += visual.Get<SpriteView>()->GetColor() == Color::White ? '.' : 'R';
        }
        return shown;
    };
    visual.FlashRed(0.28f);
    // The flash of 0.28 s blinks instead of staying on: red up to 0.10 s, plain up to 0.20 s, red
    // again at 0.25 s and over from 0.30 s.
    EXPECT_EQ(watch(9, false), "RR..R....");
    EXPECT_EQ(watch(12, true), "RR..RRR..RR.") << "steady hits leave the figure visible";
}

// The defeat and the revival run on real time, also while a boss's entrance or death slows or pauses the game.
TEST_F(PlayerTest, TheDeathAnimationIsOverWhenDefeatOrRevivalGoesOn) {
    PlayerController& player = MakePlayer();
    auto& health = player.Node().Add<PlayerHealth>();
    const auto& visual = player.Node().Add<PlayerBattleVisual>();
    // The first slows the game to a third and the second stops it. An animation on game time would
    // be late in one case and stand still in the other.
    const std::function<void()> events[] = {[] { BattleGameplayPause::SetSlowMo(1.0f / 3.0f); },
                                            [] { BattleGameplayPause::Push(BattleGameplayPause::BossKillCinematic); }};
    for (const auto& begin : events) {
        begin();
        SceneFrame();
        health.TakeDamage(1e6f, DamageType::Physical, false);
        // Waits as long as the visual says the defeat takes. The last picture of the animation
        // must be showing by then.
        for (float t = 0.0f; t < visual.GetDefeatOutroHoldSeconds(); t += 0.02f) SceneFrame();
        EXPECT_EQ(visual.Get<SpriteView>()->GetSprite(),
                  Resources::LoadSprite("Art/Characters/Hero/pixelpack_a6/gameover_south_06"));
        BattleGameplayPause::ClearAll();
        // The same player dies again in the next round, so it is brought back to life and gets two
        // frames to leave the final pose.
        health.Heal(health.MaxHp(), true);
        SceneFrame(), SceneFrame();
    }
}

TEST_F(PlayerTest, GatesOfferThemselvesOncePerVisit) {
    ProximityInteractGate gate;
    // Outside its range a gate can't be used.
    EXPECT_FALSE(gate.TryActivate());
    gate.EnterRange();
    EXPECT_TRUE(gate.PromptVisible());
    EXPECT_TRUE(gate.TryActivate());
    // The session opened by the first call is still on, so a second one is refused.
    EXPECT_FALSE(gate.TryActivate());
    gate.ExitRange();
    // Closing the session after the player has left must not bring the prompt back.
    gate.CloseSession();
    EXPECT_FALSE(gate.PromptVisible());
    gate.EnterRange();
    // A consumed gate stays shut, even for a new visit.
    gate.Consume();
    gate.EnterRange();
    EXPECT_FALSE(gate.PromptVisible());
    EXPECT_FALSE(gate.TryActivate());
}

TEST_F(PlayerTest, TheCameraFramesLongSpells) {
    Screen::SetSize(1920, 1080);
    SceneNode& node = SceneNode::Create("Main Camera");
    node.Add<Camera>();
    auto& follow = node.Add<CameraFollow>();
    // On a 16:9 screen a sideways range of 30 needs 30 / (16 / 9) = 16.875 of half height, an
    // upward one the full 30. Both get 2.8 on top.
    EXPECT_NEAR(follow.ComputeOrthoForDirectionalRange({1.0f, 0.0f}, 30.0f, 1.35f), 19.675f, 0.001f);
    EXPECT_NEAR(follow.ComputeOrthoForDirectionalRange({0.0f, 1.0f}, 30.0f, 1.35f), 32.8f, 0.001f);

    SceneNode& target = SceneNode::Create("target");
    target.SetPosition(Vector2{10.0f, 0.0f});
    follow.SetTarget(&target);
    follow.SnapToTarget();
    EXPECT_EQ(node.Position(), Vector3(10.0f, 0.0f, -10.0f));
    // Far more trauma than a usual hit, yet the camera must stay within 1.4 of its target and be
    // back in place after 2 s.
    follow.AddTrauma(3.0f, {});
    for (int i = 0; i < 100; ++i) {
        SceneFrame();
        EXPECT_LE(Distance(node.Position(), target.Position()), 1.4f);
    }
    EXPECT_NEAR(node.Position().x, 10.0f, 1e-3f);

    // The snap falls into the middle of this shake of 0.05 s, and the four frames after it outlast
    // the rest.
    follow.Punch(50.0f, 0.05f);
    SceneFrame();
    follow.SnapToTarget();
    for (int i = 0; i < 4; ++i) SceneFrame();
    EXPECT_LE(Distance(node.Position(), target.Position()), 1e-3f) << "a shake that was on is not taken off twice";
}

}  // namespace
