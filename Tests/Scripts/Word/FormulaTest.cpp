// Balance numbers against values worked out by hand.
#include <gtest/gtest.h>

#include "Engine/Base/Random.h"
#include "Word/BossStatsCalculator.h"
#include "Word/LetterPartitionService.h"
#include "Word/RelicQualityHelper.h"
#include "Word/WordRelicCalculator.h"

namespace {

using LetterPartitionService::CapacityBonusFromWord;
using LetterPartitionService::SumWeightsByAbility;
using WordRelicCalculator::Calculate;

// The ability's enum value is the index into the sums, so the order of the enum has to fit what
// SumWeightsByAbility returns.
float Sum(const char* word, LetterAbilityType ability) {
    return SumWeightsByAbility(word)[static_cast<size_t>(ability)];
}

TEST(LetterPartition, WeighsLettersByPosition) {
    // Capitals weigh the same. Weights start at 1 and grow by 0.12 a place: the a's at 1 and 4
    // give 1 + 1.36, the k at 6 gives 1.6.
    for (const char* word : {"attack", "ATTACK"}) {
        EXPECT_FLOAT_EQ(Sum(word, LetterAbilityType::Scale), 2.36f);
        EXPECT_FLOAT_EQ(Sum(word, LetterAbilityType::CritBundle), 1.6f);
        // The t's are counted and not weighed: there are two of them, yet their sum is 0.
        EXPECT_FLOAT_EQ(Sum(word, LetterAbilityType::SpellingChallengeChance), 0.0f);
        EXPECT_EQ(LetterPartitionService::CountMechanismLetters(word, LetterAbilityType::SpellingChallengeChance), 2);
        EXPECT_FLOAT_EQ(LetterPartitionService::HitCooldownCutSecondsFromWord(word), 0.3f);
    }
    // The hyphen takes no position: the second c stands at 4.
    EXPECT_FLOAT_EQ(LetterPartitionService::HitCooldownCutSecondsFromWord("ice-cream"), 0.15f + 0.25f);
    // Growth ends at 3.5: by the same step, place 30 would weigh 1 + 29 × 0.12 = 4.48.
    EXPECT_FLOAT_EQ(LetterPartitionService::GetPositionWeight(30), 3.5f);
    const std::pair<const char*, int> bonuses[] = {{"bus", 1}, {"unusual", 2}, {"u", 0}, {"", 0}, {"cat", 0}};
    for (const auto& [word, bonus] : bonuses) EXPECT_EQ(CapacityBonusFromWord(word), bonus) << word;
}

TEST(WordRelics, TakeTheirPowerFromTheWord) {
    RelicStats expected;
    EXPECT_EQ(Calculate("", {PartOfSpeech::Noun}, 3), expected);
    // The m's at 1 and 3 weigh 1 + 1.24, the o at 2 weighs 1.12. Whole structs are compared, so a
    // bonus that slips into another field shows as well.
    expected.Atk = 6.3f * 2.24f;
    expected.SkillRange = 0.028f * 1.12f;
    EXPECT_EQ(Calculate("mom", {}, 1), expected);
    // Tiers below 1 count as 1, and 12 further down counts as 8.
    EXPECT_EQ(Calculate("mom", {}, -3), expected);
    // Two tiers up, attack has grown by 1.3 × 1.3 = 1.69 and range by 1 + 2 × 0.08 = 1.16.
    EXPECT_FLOAT_EQ(Calculate("mom", {}, 3).Atk, 14.112f * 1.69f);
    EXPECT_FLOAT_EQ(Calculate("mom", {}, 3).SkillRange, 0.03136f * 1.16f);
    EXPECT_EQ(Calculate("mom", {}, 12), Calculate("mom", {}, 8));
    EXPECT_FLOAT_EQ(Calculate("ttttt", {}, 1).SpellingChallengeChanceBonus, 0.2f);

    using enum PartOfSpeech;
    EXPECT_FLOAT_EQ(Calculate("x", {Noun, Noun}, 2).GoldBonusPercent, 1.3f * 0.036f);
    EXPECT_FLOAT_EQ(Calculate("x", {Prep}, 2).KnockbackBonus, 1.1f * 0.05f);
    EXPECT_FLOAT_EQ(Calculate("x", {Adj, Adv, Adv}, 8).Penetrate, 2.0f);
    EXPECT_FLOAT_EQ(Calculate("x", {Adj}, 8).DebuffBurdenReduction, 0.2f);
    EXPECT_EQ(Calculate("x", {Conj, Conj}, 1).ConjunctionProjectileMul, 4);
    EXPECT_FLOAT_EQ(Calculate("x", {Int, Int}, 1).ShopPriceMultiplier, 0.25f);
}

TEST(WordRelics, BossesNeverDropBelowThePermanentTier) {
    Random::Seed(5);
    // 11 and 5 share no factor, so 200 turns go through all 55 pairs of arguments at least three
    // times.
    for (int i = 0; i < 200; ++i) {
        const int tier = RelicQualityHelper::RollBossRelicQuality(i % 11, static_cast<float>(i % 5) / 4.0f, 6);
        EXPECT_GE(tier, 6);
        EXPECT_LE(tier, 8);
    }
    int good = 0;
    // Each true adds 1: fewer than 25 of 500 rolls, under 5 %, may reach tier 3 with these
    // arguments.
    for (int i = 0; i < 500; ++i) good += RelicQualityHelper::RollBossRelicQuality(1, 0.0f, 1) >= 3;
    EXPECT_LT(good, 25);
}

TEST(WordBosses, AreAsStrongAsTheirWord) {
    using namespace BossStatsCalculator;
    EXPECT_FLOAT_EQ(CalculateBossHp("cat", 1), 2400.0f);
    EXPECT_FLOAT_EQ(CalculateBossAtk("cat", 1), 10.08f);
    EXPECT_NEAR(CalculateBossDef("cat", 1), 3.659f, 0.001f);
    EXPECT_NEAR(CalculateBossResist("cat", 1), 3.049f, 0.001f);
    // The hyphen makes the word longer but takes no position.
    EXPECT_FLOAT_EQ(CalculateBossResist("x-d", 1), 10.0f * 1.12f * GetKLen(3) * 0.72f);
    EXPECT_FLOAT_EQ(CalculateBossHp("", 3), 2400.0f);
    EXPECT_FLOAT_EQ(CalculateBossAtk("", 3), 1.4f * 14.0f);
    EXPECT_FLOAT_EQ(CalculateBossDef("", 3), 8.0f);
    EXPECT_FLOAT_EQ(CalculateBossResist("", 3), 6.0f);
}

}  // namespace
