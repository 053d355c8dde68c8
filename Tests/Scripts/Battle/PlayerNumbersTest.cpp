/*
 * Pins down the numbers behind the player: totals from attributes and relics, damage taken, the
 * execute bonus, stuns and slowing auras. One player node carries the real components, and
 * rebuilding the stats hands new maxima to health and mana. Several tests then overwrite a single
 * total, so that the rule under test works with a round number. Timed rules are checked by running
 * frames to just before and just after the moment they change.
 */
#include <gtest/gtest.h>

#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerCombatState.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Core/GameEvents.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"
#include "Tests/Support/TotalsOf.h"

namespace {

class PlayerNumbersTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        SceneNode& player = SceneNode::Create("Player");
        player.SetTag("Player");
        player.Add<BoxCollider>();
        buffs = &player.Add<PlayerCombatBuffs>();
        state = &player.Add<PlayerCombatState>();
        health = &player.Add<PlayerHealth>();
        mana = &player.Add<PlayerMana>();
        stats = &player.Add<PlayerStats>();
        // Rebuilt without relics, once health and mana are on the node to receive their maxima of
        // 210 and 130.
        stats->RebuildFromEquippedRelics({}, 1);
    }
    void TearDown() override { World::Reset(); }
    // Counts down in frames of 0.02 s. The 0.001 absorbs rounding, so 1.1 s gives 55 frames.
    static void Wait(double seconds) {
        for (; seconds > 0.001; seconds -= 0.02) SceneFrame();
    }

    PlayerCombatBuffs* buffs;
    PlayerCombatState* state;
    PlayerHealth* health;
    PlayerMana* mana;
    PlayerStats* stats;
};

TEST_F(PlayerNumbersTest, FollowFromAttributesAndRelics) {
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalAtk, 32);
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalMaxHp, 210);
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalDef, 14);
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalAttackSpeed, 1.27f);
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalMoveSpeed, 6.5f);
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalMaxMana, 130);
    EXPECT_EQ(health->Hp(), 210);  // the fill ratios stay
    EXPECT_EQ(mana->Mana(), 130);

    const RunRelicItem summer = RunRelicItem::Create(-1, "summer", 1, false, 0);
    stats->RebuildFromEquippedRelics({summer}, 1);
    // The expected bonus comes from the calculator itself, so this checks that the stats add it to
    // the base of 32, whatever its size.
    const RelicStats relic = WordRelicCalculator::Calculate("summer", {PartOfSpeech::Noun}, 1);
    // With a bonus of zero the comparisons below would pass without proving anything.
    EXPECT_GT(relic.Atk, 0);
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalAtk, 32 + relic.Atk);
    stats->RebuildFromEquippedRelics({summer}, 1);
    EXPECT_FLOAT_EQ(TotalsOf(*stats).TotalAtk, 32 + relic.Atk);  // nothing adds up over rebuilds

    // Experience needed to leave levels 1 to 10, with level 1 at index 0. Each step is about 1.58
    // times the one before, as in 72 to 114.
    const int steps[] = {46, 72, 114, 179, 284, 448, 708, 1118, 1767, 2792};
    for (int level = 1; level <= 10; ++level) {
        EXPECT_EQ(LevelProgression::GetExpNeededForLevel(level), steps[level - 1]);
    }
}

TEST_F(PlayerNumbersTest, ExecutesTheWeakButNeitherBossesNorCrystals) {
    // At a threshold of 0.3 a monster with 31 hp keeps taking the plain 5 damage, while one with
    // 25 hp takes the execute damage instead.
    TotalsOf(*stats).TotalHarvestThreshold = 0.3f;
    TestUnit& monster = TestUnit::Enemy({});
    monster.hp = 31;
    EXPECT_EQ(stats->ApplyHarvestBonus(5, monster), 5);
    monster.hp = 25;
    EXPECT_EQ(stats->ApplyHarvestBonus(5, monster), PlayerStats::HarvestExecuteDamage);
    // The hp stays at 25, so only the kind can be what prevents the execution.
    monster.kind = BattleUnit::Kind::Boss;
    EXPECT_EQ(stats->ApplyHarvestBonus(5, monster), 5);
    monster.kind = BattleUnit::Kind::Crystal;
    EXPECT_EQ(stats->ApplyHarvestBonus(5, monster), 5);
}

TEST_F(PlayerNumbersTest, HitsAreReducedByDefenceAndStoppedByInvulnerability) {
    TestUnit& monster = TestUnit::Enemy({1, 0});
    health->TakeThreatDamage(64, DamageType::Physical, DamageElement::None, &monster.Node());
    // Defence of 14 turns the blow of 64 into 50, which leaves 160. No frame has run, so
    // regeneration hasn't touched the value yet.
    EXPECT_FLOAT_EQ(health->Hp(), 210 - 50.0f * 64 / 64);
    buffs->ExtendInvulnerable(1);
    health->TakeDamage(500, DamageType::Physical, false);
    EXPECT_FLOAT_EQ(health->Hp(), 160);
    Wait(1.1);
    EXPECT_GT(health->Hp(), 161);  // regenerated
}

TEST_F(PlayerNumbersTest, DefeatIsDeclaredOnceForADeath) {
    int defeats = 0;
    const Subscription subscription = GameEvents::OnPlayerDefeatPending.Add([&] { ++defeats; });
    health->TakeDamage(1e6f, DamageType::Spell, false);
    // The second blow hits someone already dead and must not announce another defeat.
    health->TakeDamage(1e6f, DamageType::Spell, false);
    EXPECT_TRUE(health->IsDead());
    EXPECT_EQ(defeats, 1);
    // This kind of healing leaves the dead at 0, so it can't revive anyone by accident.
    health->HealLiving(50, true);
    EXPECT_EQ(health->Hp(), 0);
    GameEvents::OnPlayerDefeatPending.Remove(subscription);
}

TEST_F(PlayerNumbersTest, TakingOffARelicKillsNobody) {
    health->SetMaxHp(1000);
    // A negative heal takes health away and leaves 1.5 of 1000. Kept as a ratio, that is only
    // 0.315 of 210, and a remainder below one point must still count as alive.
    health->Heal(-998.5f, true);
    health->SetMaxHp(210);
    EXPECT_FALSE(health->IsDead());
    // The maximum never drops below 1 here, even when 0.5 is asked for. The refused payment of 2
    // takes nothing, or the payment of 1 after it would fail.
    mana->SetMaxMana(0.5f, false);
    EXPECT_EQ(mana->MaxMana(), 1);
    EXPECT_FALSE(mana->TryConsume(2));
    EXPECT_TRUE(mana->TryConsume(1));
}

TEST_F(PlayerNumbersTest, StunsNeitherAddUpNorFollowEachOtherAtOnce) {
    TotalsOf(*stats).TotalResist = 50;  // halves them
    // Halved, the stuns last 1 s and 0.2 s. The hero is still held at 0.9 s, so the short one
    // doesn't cut the long one, and free at 1.1 s, so they don't add up to 1.2 s.
    state->ApplyStun(2, DamageElement::None);
    state->ApplyStun(0.4f, DamageElement::None);
    Wait(0.9);
    EXPECT_TRUE(state->IsMovementBlocked());
    Wait(0.2);
    EXPECT_FALSE(state->IsMovementBlocked());
    // Right after a stun the next one is ignored. One second later the same call works again.
    state->ApplyStun(2, DamageElement::None);
    EXPECT_FALSE(state->IsMovementBlocked());
    Wait(1.0);
    state->ApplyStun(2, DamageElement::None);
    EXPECT_TRUE(state->IsMovementBlocked());
}

TEST_F(PlayerNumbersTest, AWeakAuraTakesOverWhenTheStrongOneIsLeft) {
    for (int i = 0; i < 3; ++i) {
        // Both auras are renewed every 0.1 s and last 0.15 s, so the strong one never lapses. The
        // weaker call comes second and still must not replace it: the factor stays 1 - 0.5.
        buffs->ApplyLetterAuraSlowPenalty(0.5f, 0.15f);
        buffs->ApplyLetterAuraSlowPenalty(0.3f, 0.15f);
        EXPECT_FLOAT_EQ(buffs->LetterAuraSlowMul(), 0.5f);
        Wait(0.1);
    }
    // The strong aura has 0.05 s left here. After the wait it is over, and the weak one gives 1 -
    // 0.3 = 0.7.
    buffs->ApplyLetterAuraSlowPenalty(0.3f, 0.15f);
    Wait(0.1);
    buffs->ApplyLetterAuraSlowPenalty(0.3f, 0.15f);
    EXPECT_FLOAT_EQ(buffs->LetterAuraSlowMul(), 0.7f);
}

}  // namespace
