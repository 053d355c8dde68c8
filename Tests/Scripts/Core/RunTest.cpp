// The state and the balance values with which a run starts.
#include <gtest/gtest.h>

#include <climits>

#include "Core/GameManager.h"
#include "Core/RunRecords.h"
#include "Core/VocabEconomyProfile.h"
#include "Engine/Base/Random.h"

namespace {

TEST(Economy, DependsOnTheBooksLevel) {
    using namespace VocabEconomyProfile;
    EXPECT_FLOAT_EQ(GetKDiff(-5), 0.72f);
    EXPECT_FLOAT_EQ(GetKDiff(9), 6.60f);
    // Levels above MaxLevel take the value of MaxLevel, so a lookup never runs past the end of the
    // list.
    EXPECT_FLOAT_EQ(GetKDiff(MaxLevel + 3), GetKDiff(MaxLevel));
    EXPECT_STREQ(GetDifficultyLabel(0), "新手");
    EXPECT_FLOAT_EQ(GetTaskSeconds(1, 0), 220.0f);
    EXPECT_FLOAT_EQ(GetTaskSeconds(1, 2), 300.0f);
    // A negative task counts as the first one. Level 3 stretches its 220 s by 1.1 to 242 s.
    EXPECT_FLOAT_EQ(GetTaskSeconds(3, -4), 220.0f * 1.1f);
    EXPECT_FLOAT_EQ(GetTierAmp(7), 1.28f);
    EXPECT_FLOAT_EQ(GetTempRelicDropChance(-1), 0.015f);
    // Tier -1 gets the band of tier 0. Both ends belong to a band, so 11 letters fit tier 2 as
    // well as tier 3, which has no upper limit.
    const struct { int tier, low, high; } bands[] = {{-1, 1, 5}, {0, 1, 5}, {1, 6, 8}, {2, 9, 11}, {3, 11, INT_MAX}};
    for (const auto& band : bands) {
        EXPECT_EQ(GetTempRelicLetterBand(band.tier).minInclusive, band.low);
        EXPECT_EQ(GetTempRelicLetterBand(band.tier).maxInclusive, band.high);
    }
    EXPECT_FLOAT_EQ(GetCurrencyDropScale(1, 0.0f), 0.583f);
    EXPECT_FLOAT_EQ(GetCurrencyDropScale(9, 1.0f), 1.28f);
    EXPECT_FLOAT_EQ(GetLetterUnlockT(0.1f), 0.4f);
    // A low risk takes one tier off, at 0.2 but no longer at 0.35. Even a risk of -1 takes off
    // just one, and tier 1 is never lowered.
    EXPECT_EQ(ApplyMapRiskToQualityTier(3, 0.2f), 2);
    EXPECT_EQ(ApplyMapRiskToQualityTier(3, 0.35f), 3);
    EXPECT_EQ(ApplyMapRiskToQualityTier(3, -1.0f), 2);
    EXPECT_EQ(ApplyMapRiskToQualityTier(1, 0.0f), 1);
    EXPECT_EQ(GetUnlockDiamondCost(5), 20000);
    EXPECT_EQ(GetUnlockDiamondCost(MaxLevel + 1), 0);
    EXPECT_FALSE(IsFreeVocab(0));
}

TEST(Economy, LaterTasksBringBetterMonsters) {
    // The fixed seed gives the same rolls in each run, so the test can't fail by chance.
    Random::Seed(5);
    const float tintedShares[] = {0.13f, 0.1506f, 0.1597f, 0.1597f};  // of tier 1 in book 9, by task
    for (int task = 0; task < 4; ++task) {
        constexpr int Rolls = 50'000;
        int tinted = 0;
        for (int i = 0; i < Rolls; ++i) tinted += VocabEconomyProfile::RollQualityTier(9, task, 1.0f) == 1;
        // The tolerance keeps even the closest differing shares apart: 0.1506 reaches up to
        // 0.1546, and 0.1597 starts at 0.1557. From the third task on the share no longer grows.
        EXPECT_NEAR(static_cast<float>(tinted) / Rolls, tintedShares[task], 0.004f) << task;
    }
}

TEST(RunRecordsTest, HaveAValidTierAndAnIdOfTheirOwn) {
    // The tier is held between 1 and 8, so 0 becomes 1 and 12 becomes 8. Nothing may be created
    // between these two items, because their ids are expected to follow each other.
    const RunRelicItem low = RunRelicItem::Create(1, "cat", 0, false, 1);
    const RunRelicItem high = RunRelicItem::Create(1, "cat", 12, false, 1);
    EXPECT_EQ(low.QualityTier, 1);
    EXPECT_EQ(high.QualityTier, 8);
    EXPECT_EQ(high.InstanceId, low.InstanceId + 1);
}

TEST(RunSetUp, AResetKeepsTheBookAndReopensTheLoadout) {
    GameManager& game = GameManager::Instance();
    game.CurrentVocabId = 2;
    game.EquippedRelicSourceVocabId = 3;
    // The book from which the relics were equipped goes before the current book 2. The reset drops
    // it, and then book 2 counts. Without a current book the lookup falls back to book 1.
    EXPECT_EQ(game.ResolveEquippedRelicLookupVocabId(), 3);
    game.RunWrongWordIds = {9};
    game.PendingOpenRunLoadout = true;
    game.ResetRunState();
    EXPECT_TRUE(game.RunWrongWordIds.empty());
    EXPECT_TRUE(game.PendingOpenRunLoadout);
    EXPECT_EQ(game.ResolveEquippedRelicLookupVocabId(), 2);
    game.CurrentVocabId = 0;
    EXPECT_EQ(game.ResolveEquippedRelicLookupVocabId(), 1);
}

}  // namespace
