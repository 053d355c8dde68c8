#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Battle/Feedback/CritHitSparkVfx.h"
#include "Battle/Feedback/EnemyHitFlash.h"
#include "Battle/Feedback/HealAuraVfx.h"
#include "Battle/Feedback/SkillVfxArt.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/AdditiveSpriteFlash.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"

namespace {

using testing::IsEmpty;
using testing::SizeIs;

class FeedbackTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        Resources::Start(Folders::Resources());
    }
    void TearDown() override { World::Reset(); }

    // A unit with a body that can flinch and a bar that can't.
    struct Struck {
        SceneNode& unit;
        SceneNode& body;
        SpriteView& picture;

        static Struck Create() {
            SceneNode& unit = TestUnit::Enemy({}).Node();
            SceneNode& body = SceneNode::Create(UnitBody::GaitVisualName, &unit);
            auto& picture = body.Add<SpriteView>();
            picture.SetSprite(Pictures::SoftDot(8));
            SceneNode::Create("MonsterHpBar", &body).Add<SpriteView>().SetSprite(Pictures::SoftDot(8));
            return {unit, body, picture};
        }
        float FlashAlpha() const {
            const auto* overlay = body.FindChild(AdditiveSpriteFlash::OverlayName)->Get<SpriteView>();
            return overlay->IsVisible() ? overlay->GetColor().a : 0.0f;
        }
    };
};

TEST_F(FeedbackTest, PicturesOfSkillsAreFoundByTheirPhase) {
    using namespace SkillVfxArt;
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "status", 4), SizeIs(4));
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "status", 99), SizeIs(4));
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "status", 0), IsEmpty());
    EXPECT_THAT(LoadPhaseFrames(SkillId::StunHammer, "Status", 2), SizeIs(2));
    EXPECT_THAT(LoadPhaseFrames(SkillId::UltraSnipe, "cast", 4), IsEmpty());
    EXPECT_EQ(SkillSlug(SkillId::UltraSnipe), "ultrasnipe");
    EXPECT_EQ(SkillSlug(SkillId::CurseArmorBreak), "curse_armor_break");

    EXPECT_EQ(GetSequenceFps(SkillId::MarkReturn, "mark"), 14);
    EXPECT_EQ(GetWorldWidth(SkillId::MarkReturn, "mark"), 2.85f);
    EXPECT_EQ(GetSequenceFps(SkillId::SummonPet, "bite"), 18);
    EXPECT_EQ(GetSequenceFps(SkillId::SummonPet, "Bite"), 14);
    EXPECT_EQ(GetWorldWidth(SkillId::SummonPet, "Bite"), 1.2f);

    // The dog has no picture of its own and stands as it arrived.
    EXPECT_EQ(LoadSummonPetUnit(), LoadPhaseFrames(SkillId::SummonPet, "spawn", 8).back());
    EXPECT_TRUE(LoadSummonTurretUnit());
}

TEST_F(FeedbackTest, ABlowLightsUpAndSquashesTheBodyAlone) {
    const Struck struck = Struck::Create();
    auto& flash = EnemyHitFlash::Of(struck.unit);
    EXPECT_FALSE(struck.body.FindChild("MonsterHpBar")->FindChild(AdditiveSpriteFlash::OverlayName));

    Clock::SetScale(0.0f);  // a hit-stop holds it no longer than a moment
    flash.Play(1.0f, 0.2f, {1, 0}, 0.2f);
    SceneFrame(0.0392);  // the flinch's peak
    EXPECT_NEAR(struck.body.LocalScale().x, 0.8f, 0.001f);
    EXPECT_NEAR(struck.body.LocalScale().y, 1.17f, 0.001f);
    SceneFrame(0.08);
    EXPECT_EQ(struck.FlashAlpha(), 1.0f);

    // The next hit takes over the brightness, not the time.
    flash.Play(0.5f, 0.05f, {}, 0.0f);
    SceneFrame(0.04);
    EXPECT_EQ(struck.FlashAlpha(), 0.5f);
    SceneFrame(0.05);
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
    EXPECT_EQ(struck.body.LocalScale(), Vector2(1, 1));
}

TEST_F(FeedbackTest, WhoeverPosesABodyKeepsItsPlaceThroughHits) {
    const Struck struck = Struck::Create();
    auto& flash = EnemyHitFlash::Of(struck.unit);
    flash.PlayJitter(0.24f, 0.2f);
    flash.Play(1.0f, 0.2f, {0, 1}, 0.9f);
    SceneFrame(0.04);
    EXPECT_NE(Vector2(struck.body.LocalPosition()), Vector2());
    EXPECT_NEAR(struck.body.LocalScale().y, 1.0f - 0.42f, 0.01f);

    struck.body.SetLocalPosition(Vector2{0.5f, 0.0f});  // a lunge
    SceneFrame(0.02);
    flash.SetEnabled(false);
    EXPECT_EQ(Vector2(struck.body.LocalPosition()), Vector2(0.5f, 0.0f));
    EXPECT_EQ(struck.body.LocalScale(), Vector2(1, 1));
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
}

TEST_F(FeedbackTest, ABodyBlinksWhileALaserHoldsIt) {
    const Struck struck = Struck::Create();
    EnemyHitFlash::SetSustainGlowOn(&struck.unit, false);
    EXPECT_FALSE(struck.unit.Get<EnemyHitFlash>());

    EnemyHitFlash::SetSustainGlowOn(&struck.unit, true);
    SceneFrame(0.05);
    EXPECT_FLOAT_EQ(struck.FlashAlpha(), 0.95f);
    SceneFrame(0.05);
    EXPECT_FLOAT_EQ(struck.FlashAlpha(), 0.06f);
    SceneFrame(0.1);
    EXPECT_FLOAT_EQ(struck.FlashAlpha(), 0.95f);
    struck.picture.SetVisible(false);  // burst
    SceneFrame(0.15);
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
    struck.picture.SetVisible(true);
    EnemyHitFlash::SetSustainGlowOn(&struck.unit, false);
    SceneFrame(0.15);
    EXPECT_EQ(struck.FlashAlpha(), 0.0f);
}

TEST_F(FeedbackTest, HealingMotesStayUntilTheLastAreaIsLeft) {
    SceneNode& unit = SceneNode::Create("Unit");
    HealAuraVfx::UnregisterOn(&unit);
    HealAuraVfx::RegisterOn(&unit);
    HealAuraVfx::RegisterOn(&unit);
    const auto* motes = unit.GetInChildren<ParticleSystem>();
    HealAuraVfx::UnregisterOn(&unit);
    EXPECT_TRUE(motes->IsPlaying());
    HealAuraVfx::UnregisterOn(&unit);
    EXPECT_FALSE(motes->IsPlaying());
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
    EXPECT_EQ(EvaluateBlackHoleMass(1.0f), Color::Clear);
    EXPECT_FLOAT_EQ(EvaluateEventHorizon(0.875f).a, 0.22f);
    EXPECT_EQ(EvaluateEventHorizon(0.84f).a, 0.0f);
    EXPECT_EQ(EvaluateEventHorizon(0.92f).a, 0.0f);

    EXPECT_EQ(CritHitSparkVfx::ContactPoint({1, 2, 3}, {}), Vector3(1, 2, 3));
    EXPECT_EQ(CritHitSparkVfx::ContactPoint({1, 2, 3}, {0, -5}), Vector3(1, 2.12f, 3));
}

}  // namespace
