/*
 * Strikes, stuns and heals units in small scenes and reads the outcome from sprites, scales,
 * recoil, sound history and pause reasons. Whole blows go through CombatImpactFeedback::Notify,
 * which takes the form, contact and direction of the attack from the CombatImpact::Scope that is
 * alive at the time; the flash tests drive EnemyHitFlash directly. Much of this state is global,
 * so the fixture resets it before each test. Animated effects are read after frames of chosen
 * length, so the order and the duration of the frames belong to what is checked.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/CombatImpactSignatures.h"
#include "Battle/Feedback/CombatSoftParticle.h"
#include "Battle/Feedback/CritHitSparkVfx.h"
#include "Battle/Feedback/EnemyHitFlash.h"
#include "Battle/Feedback/HealAuraVfx.h"
#include "Battle/Feedback/SkillVfxArt.h"
#include "Battle/Player/PlayerStunnedStatusEffect.h"
#include "Battle/Units/UnitBody.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/AdditiveSpriteFlash.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"
#include "Word/RelicDeliveryRules.h"

namespace {

using testing::IsEmpty;
using testing::SizeIs;

class FeedbackTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        // A test that ends during a hit-stop or with an open panel would otherwise leave its pause
        // to the next one.
        BattleGameplayPause::ClearAll();
        Resources::Start(Folders::Resources());
    }
    void TearDown() override { World::Reset(); }

    // A unit with a body that can flinch and a bar that can't.
    struct Struck {
        // The references belong to the scene and are valid only until the world is reset or the
        // unit destroyed.
        SceneNode& unit;
        SceneNode& body;
        SpriteView& picture;

        // The bar hangs under the body and has a sprite of its own, so it would flash too if the
        // effect took every picture below the unit. The body needs the name GaitVisualName to be
        // recognised.
        static Struck Create() {
            SceneNode& unit = TestUnit::Enemy({}).Node();
            SceneNode& body = SceneNode::Create(UnitBody::GaitVisualName, &unit);
            auto& picture = body.Add<SpriteView>();
            picture.SetSprite(Pictures::SoftDot(8));
            UnitBody::CreateOverlay("MonsterHpBar", body).Add<SpriteView>().SetSprite(Pictures::SoftDot(8));
            return {unit, body, picture};
        }
        // Call it only once the unit has an EnemyHitFlash, since the overlay is looked up without
        // a check. A hidden overlay counts as 0, whatever its colour still says.
        float FlashAlpha() const {
            const auto* overlay = body.FindChild(AdditiveSpriteFlash::OverlayName)->Get<SpriteView>();
            return overlay->IsVisible() ? overlay->GetColor().a : 0.0f;
        }
    };
};

TEST_F(FeedbackTest, PicturesOfSkillsAreFoundByTheirPhase) {
    using namespace SkillVfxArt;
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "status", 4), SizeIs(4));
    // The number is an upper limit: 99 gives the four frames that exist, and 0 gives none.
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "status", 99), SizeIs(4));
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "status", 0), IsEmpty());
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "Status", 2), SizeIs(2));
    EXPECT_THAT(LoadPhaseFrames(SkillId::UltraSnipe, "cast", 4), IsEmpty());
    EXPECT_EQ(SkillSlug(SkillId::UltraSnipe), "ultrasnipe");
    EXPECT_EQ(SkillSlug(SkillId::CurseArmorBreak), "curse_armor_break");

    EXPECT_EQ(GetSequenceFps(SkillId::MarkReturn, "mark"), 14);
    EXPECT_EQ(GetWorldWidth(SkillId::MarkReturn, "mark"), 2.85f);
    // Loading frames ignores the case of the phase, as "Status" shows above, but the speed and
    // width don't: "bite" runs at 18, while "Bite" gets 14.
    EXPECT_EQ(GetSequenceFps(SkillId::SummonPet, "bite"), 18);
    EXPECT_EQ(GetSequenceFps(SkillId::SummonPet, "Bite"), 14);
    EXPECT_EQ(GetWorldWidth(SkillId::SummonPet, "Bite"), 1.2f);

    // The dog has no picture of its own and stands as it arrived.
    EXPECT_EQ(LoadSummonPetUnit(), LoadPhaseFrames(SkillId::SummonPet, "spawn", 8).back());
    EXPECT_TRUE(LoadSummonTurretUnit());
}

TEST_F(FeedbackTest, AHitFlashesAndSquashesTheBodyButNotItsBar) {
    const Struck struck = Struck::Create();
    auto& flash = EnemyHitFlash::Of(struck.unit);
    EXPECT_FALSE(struck.body.FindChild("MonsterHpBar")->FindChild(AdditiveSpriteFlash::OverlayName));

    Clock::SetScale(0.0f);  // the flash runs on real time, so a hit-stop doesn't hold it
    flash.Play(1.0f, 0.2f, {1, 0}, 0.2f);
    SceneFrame(0.0392);  // the flinch's peak
    // Along the blow the body shrinks by the full flinch of 0.2, and across it grows by 0.17, so
    // it looks squashed and not just smaller.
    EXPECT_NEAR(struck.body.LocalScale().x, 0.8f, 0.001f);
    EXPECT_NEAR(struck.body.LocalScale().y, 1.17f, 0.001f);
    SceneFrame(0.08);
    EXPECT_EQ(struck.FlashAlpha(), 1.0f);

    // A new hit sets the brightness, but doesn't shorten the flash.
    flash.Play(0.5f, 0.05f, {}, 0.0f);
    // The first flash has run for 0.1192 s when the second one comes. After 0.04 s more it shows
    // the new brightness; after another 0.05 s, at 0.2092 s, the 0.2 s of the first are over too
    // and the body has its shape again.
    SceneFrame(0.04);
    EXPECT_EQ(struck.FlashAlpha(), 0.5f);
    SceneFrame(0.05);
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
    EXPECT_EQ(struck.body.LocalScale(), Vector2(1, 1));
}

// The flash moves and scales the same node that other code animates. It must keep its own share
// apart, so that it can take back that share and nothing else.
TEST_F(FeedbackTest, AHitKeepsThePoseThatOtherCodeHasSet) {
    const Struck struck = Struck::Create();
    auto& flash = EnemyHitFlash::Of(struck.unit);
    flash.PlayJitter(0.24f, 0.2f);
    flash.Play(1.0f, 0.2f, {0, 1}, 0.9f);
    SceneFrame(0.04);
    EXPECT_NE(Vector2(struck.body.LocalPosition()), Vector2());
    // A flinch of 0.9 is asked for, but the body loses only 0.42 of its height, so strong blows
    // are capped. The blow is vertical here, so it is y that shrinks.
    EXPECT_NEAR(struck.body.LocalScale().y, 1.0f - 0.42f, 0.01f);

    struck.body.SetLocalPosition(Vector2{0.5f, 0.0f});  // a lunge
    SceneFrame(0.02);
    // Switching the component off in the middle of the effect must undo it at once. Restoring the
    // position from before the hit would lose the lunge.
    flash.SetEnabled(false);
    EXPECT_EQ(Vector2(struck.body.LocalPosition()), Vector2(0.5f, 0.0f));
    EXPECT_EQ(struck.body.LocalScale(), Vector2(1, 1));
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
}

TEST_F(FeedbackTest, ABodyBlinksWhileALaserHoldsIt) {
    const Struck struck = Struck::Create();
    // Switching the glow off on a unit that never had one must not add the component.
    EnemyHitFlash::SetSustainGlowOn(&struck.unit, false);
    EXPECT_FALSE(struck.unit.Get<EnemyHitFlash>());

    EnemyHitFlash::SetSustainGlowOn(&struck.unit, true);
    // The glow alternates between 0.95 and 0.06: bright after 0.05 s, dim after 0.1 s, and bright
    // again after 0.2 s.
    SceneFrame(0.05);
    EXPECT_FLOAT_EQ(struck.FlashAlpha(), 0.95f);
    SceneFrame(0.05);
    EXPECT_FLOAT_EQ(struck.FlashAlpha(), 0.06f);
    SceneFrame(0.1);
    EXPECT_FLOAT_EQ(struck.FlashAlpha(), 0.95f);
    struck.picture.SetVisible(false);  // as when the monster dies
    SceneFrame(0.15);
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
    // The body is shown again first, so the darkness below can come only from the end of the glow.
    struck.picture.SetVisible(true);
    EnemyHitFlash::SetSustainGlowOn(&struck.unit, false);
    SceneFrame(0.15);
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
}

// --- A whole blow ---

using Tier = CombatImpactTier;
using Form = RelicDeliveryForm;
using Contact = CombatImpactContactKind;
using Skill = CombatImpactSkillKind;

// Resolve depends only on its arguments, so this test needs no world. The recipes are compared
// exactly, without tolerance for floats.
TEST(CombatImpactSignaturesTest, EachBlowHasItsRecipe) {
    struct Case {
        CombatImpactContext context;
        Tier tier;
        CombatImpactRecipe recipe;  // flash and its intensity, flinch, jitter and its time, recoil, hit-stop, trauma
    };
    // The rows show which input wins. A kill gets the recipe of a light hit here, a SkillDot
    // contact or the tier None gives nothing at all, and UltraSnipe has its own recipe alone but
    // not together with an instant slash.
    const Case cases[] = {
        {{}, Tier::Light, {0.16f, 1, 0.12f, 0, 0, 1.7f, 0, 0}},
        {{}, Tier::Kill, {0.16f, 1, 0.12f, 0, 0, 1.7f, 0, 0}},
        {{Form::Missile, Contact::Explosion}, Tier::Light, {0.2f, 1, 0.16f, 0.11f, 0.12f, 11, 0, 0.15f}},
        {{Form::Missile, Contact::Instant}, Tier::Crit, {0.2f, 1, 0.2f, 0, 0, 11, 0, 0.24f}},
        {{Form::Boomerang, Contact::SustainTick}, Tier::Light, {0.1f, 0.82f, 0.07f, 0, 0, 0, 0, 0}},
        {{Form::BlackHole, Contact::FirstSustain}, Tier::Light, {0.14f, 1, 0.12f, 0, 0, 0, 0, 0}},
        {{Form::BlackHole, Contact::SustainTick}, Tier::Crit, {0.14f, 1, 0.16f, 0, 0, 0, 0, 0}},
        {{Form::Slash}, Tier::Crit, {0.18f, 1, 0.22f, 0, 0, 2.8f, 0.038f, 0}},
        {{.Skill = Skill::UltraSnipe}, Tier::Light, {0.22f, 1, 0.18f, 0.16f, 0.14f, 3.8f, 0.042f, 0}},
        {{Form::Slash, Contact::Instant, {}, Skill::UltraSnipe}, Tier::Light, {0.16f, 1, 0.16f, 0, 0, 2.2f, 0, 0}},
        {{Form::Mine, Contact::SkillDot}, Tier::Execute, {}},
        {{Form::Mine, Contact::Explosion}, Tier::Execute, {0.24f, 1, 0.18f, 0, 0, 4.4f, 0.065f, 0}},
        {{Form::Mine, Contact::Explosion}, Tier::None, {}},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(CombatImpactSignatures::Resolve(c.context, c.tier), c.recipe)
            << static_cast<int>(c.context.Form) << " " << static_cast<int>(c.tier);
    }
}

TEST_F(FeedbackTest, AllEffectsOfAHitComeInOneFrame) {
    const Struck struck = Struck::Create();
    SceneNode& camera = SceneNode::Create("Camera");
    camera.Add<Camera>();
    camera.Add<CameraFollow>();
    SceneNode::Create("GameAudio").Add<GameAudio>();
    // The history is global, so sounds of earlier tests would be counted below.
    Audio::ClearHistory();
    {
        // The context holds only within these braces. The two hits further down come after its end
        // and therefore without the form of a mine.
        const CombatImpact::Scope blast({.Form = Form::Mine, .Contact = Contact::Explosion, .ImpactDir = {1, 0}});
        CombatImpactFeedback::Notify(*struck.unit.Get<TestUnit>(), Tier::Crit, {}, false);
    }
    SceneFrame(1.0 / 60.0);
    // Notify was given no direction, so the recoil follows the one in the scope.
    EXPECT_EQ(struck.unit.Get<TestUnit>()->recoil, Vector2(13, 0));
    EXPECT_EQ(struck.FlashAlpha(), 1.0f);
    EXPECT_LT(struck.body.LocalScale().x, 0.95f);
    EXPECT_GT(Vector2(camera.Position()).Length(), 0.1f);
    EXPECT_THAT(Scene::FindAll<ParticleSystem>(), SizeIs(1));
    ASSERT_THAT(Audio::History(), SizeIs(1));
    EXPECT_EQ(Audio::History()[0].clip, "combat_crit_layer");

    CombatImpactFeedback::Notify(*struck.unit.Get<TestUnit>(), Tier::Light, {}, false);
    CombatImpactFeedback::Notify(*struck.unit.Get<TestUnit>(), Tier::Kill, {}, true);
    // Two hits without a frame between them add just one sound. The light one stays silent beside
    // the kill.
    ASSERT_THAT(Audio::History(), SizeIs(2));
    EXPECT_EQ(Audio::History()[1].clip, "combat_kill_shatter");
}

// Neither the scope nor the calls give a direction, so the push leads from the player to the
// target: to the right for the monster, up for the boss. The boss gets a quarter of the 13, which
// is 3.25.
TEST_F(FeedbackTest, AMineThrowsMonstersButHardlyABoss) {
    TestUnit& monster = TestUnit::Enemy({2, 0});
    TestUnit& boss = TestUnit::Enemy({0, 3}, 100, BattleUnit::Kind::Boss);
    const CombatImpact::Scope blast({.Form = Form::Mine, .Contact = Contact::Explosion});
    TestUnit::Create(BattleUnit::Kind::Player, {}).Node().SetTag("Player");
    CombatImpactFeedback::Notify(monster, Tier::Light, {}, false);
    CombatImpactFeedback::Notify(boss, Tier::Light, {}, false);
    EXPECT_EQ(monster.recoil, Vector2(13, 0));
    EXPECT_EQ(boss.recoil, Vector2(0, 3.25f));
    EXPECT_EQ(CombatImpactFeedback::ConsumeImpactDir(&boss.Node()), Vector2(0, 1));
    // The direction is handed out once. The second reading finds nothing, so a later effect can't
    // take an old blow for its own.
    EXPECT_EQ(CombatImpactFeedback::ConsumeImpactDir(&boss.Node()), Vector2());

    // The direction is normalised first: with a length of 2 it still gives 3.3 and not 6.6. The
    // strength is capped, so 500 ends as 13.
    CombatImpactFeedback::ApplyRecoil(monster, {0, -2}, 3.3f);
    EXPECT_EQ(monster.recoil, Vector2(0, -3.3f));
    CombatImpactFeedback::ApplyRecoil(monster, {0, -2}, 500);
    EXPECT_EQ(monster.recoil, Vector2(0, -13));
}

// A critical slash stops the game for 0.038 s, so it is still frozen after 0.03 s and free after
// 0.05 s. Another stop needs some time in between.
TEST_F(FeedbackTest, AHeavyBlowStopsTheGameForAMoment) {
    using namespace BattleGameplayPause;
    TestUnit& monster = TestUnit::Enemy({});
    const auto strike = [&] {
        const CombatImpact::Scope slash({.Form = Form::Slash});
        CombatImpactFeedback::Notify(monster, Tier::Crit, {1, 0}, false);
    };
    strike();
    EXPECT_TRUE(IsCombatHitStopOnly());
    SceneFrame(0.03);
    EXPECT_TRUE(IsFrozen());
    SceneFrame(0.02);
    EXPECT_FALSE(IsFrozen());
    strike();  // too soon after the last one
    EXPECT_FALSE(IsFrozen());
    SceneFrame(0.05);
    // While a panel already pauses the game, a blow adds no reason of its own. The blow right
    // after the panel works, so the refused one didn't start a new waiting time.
    Push(UpgradePanel);
    strike();
    EXPECT_FALSE(HasReason(Reason::CombatHitStop));
    Pop(UpgradePanel);
    strike();
    EXPECT_TRUE(IsFrozen());
    // The node carries the stop. If it is destroyed early, it has to withdraw its reason, or the
    // game would stay frozen for good.
    Scene::FindNode("CombatHitStop")->Destroy();
    SceneFrame();
    EXPECT_FALSE(IsFrozen());
}

TEST_F(FeedbackTest, ABarrageDoesntFlashATargetAtEveryHit) {
    const Struck struck = Struck::Create();
    auto& unit = *struck.unit.Get<TestUnit>();
    const auto strike = [&](Tier tier) {
        unit.recoil = {};
        const CombatImpact::Scope shot({.Form = Form::Barrage, .ImpactDir = {1, 0}});
        CombatImpactFeedback::Notify(unit, tier, {}, false);
        // A frame of no length updates the flash without spending time, so the hits are exactly
        // 0.03 s and then 0.04 s apart.
        SceneFrame(0.0);
        return struck.FlashAlpha();
    };
    EXPECT_EQ(strike(Tier::Light), 0.88f);
    SceneFrame(0.03);
    EXPECT_EQ(strike(Tier::Crit), 0.88f);  // a flash of its own would be brighter
    SceneFrame(0.04);
    // By now 0.07 s have passed since the first flash, and the target may flash anew at the full
    // strength of a critical hit.
    EXPECT_EQ(strike(Tier::Crit), 1.0f);
    EXPECT_THAT(Scene::FindAll<ParticleSystem>(), SizeIs(1));  // nor does every critical hit make sparks
}

TEST_F(FeedbackTest, ADeathEffectLearnsHowStrongTheKillWas) {
    TestUnit& monster = TestUnit::Enemy({});
    const SceneNode* node = &monster.Node();
    // With the tier None even a kill leaves nothing behind: the strength stays at the default of
    // 1, and the given direction isn't kept.
    CombatImpactFeedback::Notify(monster, Tier::None, {1, 0}, true);
    EXPECT_EQ(CombatImpactFeedback::ConsumeKillPresentation(node), 1.0f);
    EXPECT_EQ(CombatImpactFeedback::ConsumeImpactDir(node), Vector2());
    CombatImpactFeedback::Notify(monster, Tier::Execute, {}, true);
    CombatImpactFeedback::Notify(monster, CombatImpactFeedback::ResolveTier(true, true), {}, true);
    // Two kills were reported before this reading, and it gives 1.5. Reading clears the value, so
    // the next one is back at 1.
    EXPECT_EQ(CombatImpactFeedback::ConsumeKillPresentation(node), 1.5f);
    EXPECT_EQ(CombatImpactFeedback::ConsumeKillPresentation(node), 1.0f);
}

TEST_F(FeedbackTest, StarsCircleTheHeadWhileAStunLasts) {
    SceneNode& player = SceneNode::Create("Player");
    player.SetPosition(Vector2{5, 1});
    const auto* body = &player.Add<SpriteView>();
    player.Get<SpriteView>()->SetSprite(Pictures::SoftDot(8));
    const auto stars = [&] { return player.FindChild("PlayerStunnedStatus"); };
    // A stun of no length must not even create the stars.
    PlayerStunnedStatusEffect::ApplyOrRefresh(&player, 0.0f);
    EXPECT_EQ(stars(), nullptr);

    PlayerStunnedStatusEffect::ApplyOrRefresh(&player, 0.5f);
    // A shorter stun doesn't cut a longer one: the stars are still there after 0.4 s, although the
    // second call asked for only 0.1 s.
    PlayerStunnedStatusEffect::ApplyOrRefresh(&player, 0.1f);
    ASSERT_NE(stars(), nullptr);
    const auto* view = stars()->Get<SpriteView>();
    const SpritePtr first = view->GetSprite();
    EXPECT_NEAR(view->WorldBounds().Size().x, 2.15f / 3, 1e-5f);
    // The stars hang from the top edge of the body's picture, 0.32 below it, and so fit units of
    // different height.
    EXPECT_NEAR(stars()->Position().y, body->WorldBounds().max.y - 0.32f, 1e-5f);
    SceneFrame(0.1);
    SceneFrame(0.1);
    EXPECT_NE(view->GetSprite(), first);
    SceneFrame(0.1);
    SceneFrame(0.1);
    EXPECT_NE(stars(), nullptr);
    SceneFrame(0.1);
    // The five steps of 0.1 s end right at 0.5 s, where rounding could decide either way. The
    // extra 0.02 s makes the end certain.
    SceneFrame(0.02);
    EXPECT_EQ(stars(), nullptr);
}

// --- Soft light ---

TEST_F(FeedbackTest, HealingMotesStayUntilTheLastAreaIsLeft) {
    SceneNode& unit = SceneNode::Create("Unit");
    // Leaving an area that was never entered must not count. If it took the count to -1, two
    // entries would make 1, and the first exit below would already stop the motes.
    HealAuraVfx::UnregisterOn(&unit);
    HealAuraVfx::RegisterOn(&unit);
    HealAuraVfx::RegisterOn(&unit);
    // The same particle system is stopped and started again, so the pointer stays good for the
    // whole test.
    const auto* motes = unit.GetInChildren<ParticleSystem>();
    HealAuraVfx::UnregisterOn(&unit);
    EXPECT_TRUE(motes->IsPlaying());
    HealAuraVfx::UnregisterOn(&unit);
    EXPECT_FALSE(motes->IsPlaying());
    // One exit too many again, this time after real use. The next entry must still start the
    // motes.
    HealAuraVfx::UnregisterOn(&unit);
    HealAuraVfx::RegisterOn(&unit);
    EXPECT_TRUE(motes->IsPlaying());
}

TEST_F(FeedbackTest, SoftLightHasItsShape) {
    using namespace CombatSoftParticle;
    const Color mass = EvaluateBlackHoleMass(0.5f);
    EXPECT_FLOAT_EQ(mass.r, 0.0025f);
    EXPECT_FLOAT_EQ(mass.b, 0.004f);
    EXPECT_FLOAT_EQ(mass.a, 0.325f);
    // The mass fades to nothing at its edge, so no rim shows where the picture ends.
    EXPECT_EQ(EvaluateBlackHoleMass(1.0f), Color::Clear);
    // The horizon is a narrow ring: 0.22 at 0.875 of the radius, and nothing at 0.84 or 0.92.
    EXPECT_FLOAT_EQ(EvaluateEventHorizon(0.875f).a, 0.22f);
    EXPECT_EQ(EvaluateEventHorizon(0.84f).a, 0.0f);
    EXPECT_EQ(EvaluateEventHorizon(0.92f).a, 0.0f);

    EXPECT_EQ(CritHitSparkVfx::ContactPoint({1, 2, 3}, {}), Vector3(1, 2, 3));
    // The sparks start 0.12 before the centre, on the side the blow comes from. The direction's
    // length of 5 doesn't matter, and without a direction the point stays where it is.
    EXPECT_EQ(CritHitSparkVfx::ContactPoint({1, 2, 3}, {0, -5}), Vector3(1, 2.12f, 3));
}

}  // namespace
