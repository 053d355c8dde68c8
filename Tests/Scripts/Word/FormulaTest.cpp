// Balance numbers against values worked out by hand.
#include <gtest/gtest.h>

#include <climits>

#include "Core/RunRecords.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/GameConfig.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Word/BossStatsCalculator.h"
#include "Word/LetterPartitionService.h"
#include "Word/WordRelicCalculator.h"

namespace {

using LetterPartitionService::CapacityBonusFromWord;
using LetterPartitionService::SumWeightsByAbility;
using WordRelicCalculator::Calculate;

float Sum(const char* word, LetterAbilityType ability) { return SumWeightsByAbility(word)[static_cast<size_t>(ability)]; }

TEST(LetterPartition, WeighsLettersByPosition) {
    for (const char* word : {"attack", "ATTACK"}) {
        EXPECT_FLOAT_EQ(Sum(word, LetterAbilityType::Scale), 2.36f);
        EXPECT_FLOAT_EQ(Sum(word, LetterAbilityType::CritBundle), 1.6f);
        EXPECT_FLOAT_EQ(Sum(word, LetterAbilityType::SpellingChallengeChance), 0.0f);
        EXPECT_EQ(LetterPartitionService::CountMechanismLetters(word, LetterAbilityType::SpellingChallengeChance), 2);
        EXPECT_FLOAT_EQ(LetterPartitionService::HitCooldownCutSecondsFromWord(word), 0.3f);
    }
    // The hyphen takes no position: the second c stands at 4.
    EXPECT_FLOAT_EQ(LetterPartitionService::HitCooldownCutSecondsFromWord("ice-cream"), 0.15f + 0.25f);
    EXPECT_FLOAT_EQ(LetterPartitionService::GetPositionWeight(30), 3.5f);
    const std::pair<const char*, int> bonuses[] = {{"bus", 1}, {"unusual", 2}, {"u", 0}, {"", 0}, {"cat", 0}};
    for (const auto& [word, bonus] : bonuses) EXPECT_EQ(CapacityBonusFromWord(word), bonus) << word;
}

TEST(WordRelics, TakeTheirPowerFromTheWord) {
    RelicStats expected;
    EXPECT_EQ(Calculate("", {PartOfSpeech::Noun}, 3), expected);
    expected.Atk = 6.3f * 2.24f;
    expected.SkillRange = 0.028f * 1.12f;
    EXPECT_EQ(Calculate("mom", {}, 1), expected);
    EXPECT_EQ(Calculate("mom", {}, -3), expected);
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
    for (int i = 0; i < 200; ++i) {
        const int tier = RelicQualityHelper::RollBossRelicQuality(i % 11, static_cast<float>(i % 5) / 4.0f, 6);
        EXPECT_GE(tier, 6);
        EXPECT_LE(tier, 8);
    }
    int good = 0;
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

TEST(Economy, FollowsTheBooksLevel) {
    using namespace VocabEconomyProfile;
    EXPECT_FLOAT_EQ(GetKDiff(-5), 0.72f);
    EXPECT_FLOAT_EQ(GetKDiff(12), 6.60f);
    EXPECT_STREQ(GetDifficultyLabel(0), "新手");
    EXPECT_FLOAT_EQ(GetTaskTimerMul(3), 1.1f);
    EXPECT_FLOAT_EQ(GetTierAmp(7), 1.28f);
    EXPECT_FLOAT_EQ(GetTempRelicDropChance(-1), 0.015f);
    const struct {
        int tier, low, high;
    } bands[] = {{-1, 1, 5}, {0, 1, 5}, {1, 6, 8}, {2, 9, 11}, {3, 11, INT_MAX}};
    for (const auto& band : bands) {
        EXPECT_EQ(GetTempRelicLetterBand(band.tier).minInclusive, band.low);
        EXPECT_EQ(GetTempRelicLetterBand(band.tier).maxInclusive, band.high);
    }
    EXPECT_FLOAT_EQ(GetCurrencyDropScale(1, 0.0f), 0.583f);
    EXPECT_FLOAT_EQ(GetCurrencyDropScale(9, 1.0f), 1.28f);
    EXPECT_FLOAT_EQ(GetLetterUnlockT(0.1f), 0.4f);
    EXPECT_EQ(ApplyMapRiskToQualityTier(3, 0.2f), 2);
    EXPECT_EQ(ApplyMapRiskToQualityTier(3, 0.35f), 3);
    EXPECT_EQ(ApplyMapRiskToQualityTier(3, -1.0f), 2);
    EXPECT_EQ(ApplyMapRiskToQualityTier(1, 0.0f), 1);
    EXPECT_EQ(GetUnlockDiamondCost(5), 20000);
    EXPECT_EQ(GetUnlockDiamondCost(10), 0);
    EXPECT_FALSE(IsFreeVocab(0));
}

TEST(Economy, LaterTasksBringBetterMonsters) {
    Random::Seed(5);
    const float tintedShares[] = {0.13f, 0.1506f, 0.1597f, 0.1597f};    // of level 9, by task
    for (int task = 0; task < 4; ++task) {
        constexpr int Rolls = 50'000;
        int tinted = 0;
        for (int i = 0; i < Rolls; ++i) tinted += VocabEconomyProfile::RollQualityTier(9, task, 1.0f) == 1;
        EXPECT_NEAR(static_cast<float>(tinted) / Rolls, tintedShares[task], 0.004f) << task;
    }
}

TEST(RunRecordsTest, KeepTheirRules) {
    EXPECT_FLOAT_EQ(RunState::GetTaskDuration(0, 1), 220.0f);
    EXPECT_FLOAT_EQ(RunState::GetTaskDuration(2, 1), 300.0f);
    EXPECT_FLOAT_EQ(RunState::GetTaskDuration(-4, 3), 220.0f * 1.1f);
    const RunRelicItem low = RunRelicItem::Create(1, "cat", 0, false, 1);
    const RunRelicItem high = RunRelicItem::Create(1, "cat", 12, false, 1);
    EXPECT_EQ(low.QualityTier, 1);
    EXPECT_EQ(high.QualityTier, 8);
    EXPECT_EQ(high.InstanceId, low.InstanceId + 1);
    EXPECT_EQ(ShopGoodsEntry::WordRelic(1, 1, "a", "", "", 1, 1, 5, 9).QualityTier, 9);
    EXPECT_EQ(ShopGoodsEntry::WordRelic(1, 1, "a", "", "", 1, 1, 5, 0).QualityTier, 1);
}

TEST(RunSetUp, AResetLeavesOldHoldersTheirLists) {
    GameManager& game = GameManager::Instance();
    game.ResetRunState();
    game.CurrentVocabId = 2;
    game.EquippedRelicSourceVocabId = 3;
    EXPECT_EQ(game.ResolveEquippedRelicLookupVocabId(), 3);
    game.EquippedRelicWordIds->push_back(7);
    game.RunWrongWordIds()->push_back(9);
    const SharedIds equipped = game.EquippedRelicWordIds;
    const SharedIds wrong = game.RunWrongWordIds();
    game.PendingOpenRunLoadout = true;
    game.ResetRunState();
    EXPECT_EQ(equipped->size(), 1u);
    EXPECT_TRUE(wrong->empty());
    EXPECT_TRUE(game.PendingOpenRunLoadout);
    EXPECT_EQ(game.ResolveEquippedRelicLookupVocabId(), 2);
    game.CurrentVocabId = 0;
    EXPECT_EQ(game.ResolveEquippedRelicLookupVocabId(), 1);
    game.PendingOpenRunLoadout = false;
}

TEST(BalanceConfiguration, StandsOnItsDefaults) {
    const std::string partial = R"({"bossBase":{"bossBaseHp":300},"later":1})";
    EXPECT_FLOAT_EQ(GameConfig::Parse(&partial).bossBase.bossBaseHp, 300.0f);
    EXPECT_FLOAT_EQ(GameConfig::Parse(&partial).bossBase.bossBaseAtk, 3.0f);
    Log::Clear();
    const std::string broken = "{nonsense";
    EXPECT_FLOAT_EQ(GameConfig::Parse(&broken).relicBase.baseAtk, 6.3f);
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[GameConfig] Parse error: "));
    GameConfig::Parse(nullptr);
    EXPECT_TRUE(Log::Contains(Log::Level::Warning,
                              "[GameConfig] File not found or empty: Config/GameConfig, using defaults."));
}

}  // namespace
