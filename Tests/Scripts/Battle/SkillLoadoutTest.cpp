/*
 * Checks a loadout of four skill slots: how it holds skills, what levels and cooldown reduction do
 * to their prices, and how cooldowns run down. Every test gets a new player in an emptied World,
 * fills the slots and reads the results back. Time passes only through SceneFrame.
 */
#include "Battle/Player/SkillLoadout.h"

#include <gtest/gtest.h>

#include "Tests/Support/SceneFrame.h"

namespace {

using enum SkillId;

class SkillLoadoutTest : public testing::Test {
protected:
    static SkillLoadout& CreatePlayer() {
        World::Reset();
        return SceneNode::Create("Player").Add<SkillLoadout>();
    }
    ~SkillLoadoutTest() override { World::Reset(); }

    // The initializer empties the World before it makes the player. The World owns the component,
    // so this reference ends with the reset in the destructor.
    SkillLoadout& skills = CreatePlayer();
};

TEST_F(SkillLoadoutTest, KeepsSkillsInTheirSlotsAndEmptySlotsEmpty) {
    using Entries = std::vector<EquippedSkillEntry>;
    // Level 9 is cut to 6 and level 0 raised to 1. The fifth and sixth entries have no slot and
    // are dropped.
    skills.FromEntries({{Fireball, 9}, {}, {IceDrop, 0}, {}, {StunHammer, 1}, {CharmKiss, 1}});
    EXPECT_EQ(skills.ToEntries(), (Entries{{Fireball, 6}, {}, {IceDrop, 1}, {}}));
    EXPECT_EQ(skills.FindEmptySlot(), 1);
    skills.SetLevel(1, 3);
    EXPECT_EQ(skills.GetLevel(1), 1) << "there is no skill to raise";
    for (const int outside : {-1, 4}) {
        EXPECT_FALSE(skills.SetSlot(outside, Fireball, 1));
        EXPECT_EQ(skills.GetSkill(outside), None);
        skills.StartCooldown(outside, 5.0f);
        EXPECT_FALSE(skills.IsOnCooldown(outside));
    }
    // One skill may sit in several slots.
    skills.SetSlot(1, Fireball, 1), skills.SetSlot(3, Fireball, 1);
    EXPECT_EQ(skills.FindEmptySlot(), -1);
    skills.FromEntries({});
    EXPECT_EQ(skills.ToEntries(), Entries(4));
}

TEST_F(SkillLoadoutTest, LevelsMakeSkillsCheaper) {
    skills.FromEntries({{AuraFocus, 1}, {Fireball, 3}, {PhaseDash, 4}, {Fireball, 6}});
    skills.SetCooldownReductionFraction(0.2f);
    EXPECT_FLOAT_EQ(skills.GetCooldownForSkill(Fireball), 5.0784f) << "by the first slot that holds it";
    EXPECT_FLOAT_EQ(skills.GetMpCostForSkill(Fireball), 21.0f);
    // This equals 13.5 × 0.92³, for the three steps from level 1 to 4.
    EXPECT_FLOAT_EQ(skills.GetMpCostForSkill(PhaseDash), 10.512288f);
    EXPECT_FLOAT_EQ(skills.GetCooldownForSkill(IceDrop), 15.0f * 0.8f * 0.75f) << "in no slot: as at level 1";
    EXPECT_EQ(skills.GetCooldownForSkill(AuraFocus), 0.0f);
    EXPECT_EQ(skills.GetMpCostForSkill(None), 0.0f);
    // At least 5 percent of a cooldown remains, however large the reduction. A negative one counts
    // as none: 15 × 0.75 = 11.25.
    skills.SetCooldownReductionFraction(1.3f);
    EXPECT_NEAR(skills.GetCooldownForSkill(IceDrop), 15.0f * 0.05f * 0.75f, 1e-5f);
    skills.SetCooldownReductionFraction(-1.0f);
    EXPECT_FLOAT_EQ(skills.GetCooldownForSkill(IceDrop), 11.25f);
}

TEST_F(SkillLoadoutTest, CooldownsRunOnGameTime) {
    skills.FromEntries({{Fireball, 1}, {IceDrop, 1}, {AuraPulse, 1}, {}});
    skills.StartCooldown(0, 5.0f);
    skills.StartCooldown(1, 1.5f);
    Clock::SetScale(0.0f);
    SceneFrame(0.1);
    EXPECT_EQ(skills.GetCooldownRemaining(0), 5.0f);
    Clock::SetScale(1.0f);
    SceneFrame(0.1);
    EXPECT_NEAR(skills.GetCooldownRemaining(0), 4.9f, 1e-5f);

    // A negative trim is ignored; if it counted, 3.9 seconds would be left below instead of 2.9.
    skills.TrimActiveCooldowns(-1.0f);
    skills.TrimActiveCooldowns(2.0f);
    EXPECT_NEAR(skills.GetCooldownRemaining(0), 2.9f, 1e-5f);
    // Slot 1 had only 1.4 seconds left, so a trim of 2 ends it.
    EXPECT_FALSE(skills.IsOnCooldown(1));
    EXPECT_EQ(skills.GetCooldownTotal(1), 1.5f) << "so that the cooldown's picture jumps forward";
    skills.ResetAllCooldowns();
    EXPECT_EQ(skills.GetCooldownRemaining(0) + skills.GetCooldownTotal(0), 0.0f);
}

}  // namespace
