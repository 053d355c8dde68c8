/*
 * Checks what relics keep between runs: how a word becomes the key of its relic, what an upgrade
 * costs and how it is saved, and how mastered words raise the capacity. Plain functions get tables
 * of inputs, and most upgrade cases run on an in-memory service. Tests that need a word book or
 * the text of a save use the SaveFolder fixture, and put their books in place before Start.
 */
#include <gtest/gtest.h>

#include "Core/RelicUpgradeEconomy.h"
#include "Data/InMemoryDataService.h"
#include "Data/RelicCabinetUpgrade.h"
#include "Data/RelicCapacityProgress.h"
#include "Data/RelicMetagameKey.h"
#include "Data/Words/VocabMastery.h"
#include "SaveFolder.h"

namespace {

class RelicMetagame : public SaveFolder {};

TEST_F(RelicMetagame, KeysAreTheWordAndOlderKeysStillWork) {
    PutBook(3, {"Apple", "pear"});
    Start();
    DictService* dict = DataServiceLocator::Dict();
    using namespace RelicMetagameKey;
    EXPECT_EQ(ForEnglish(" Apple "), "apple");
    EXPECT_EQ(ForEnglish("  "), "");
    EXPECT_EQ(ForWord(3, 0), "apple");
    // The book has only two words, so word 9 falls back to a key made of the two numbers.
    EXPECT_EQ(ForWord(3, 9), "3_9");

    const auto legacy = TryParseLegacy("3_127");
    ASSERT_TRUE(legacy);
    EXPECT_EQ(std::pair(legacy->VocabId, legacy->WordId), std::pair(3, 127));
    // Both parts must be there and be plain numbers with nothing after them, and the book numbers
    // 0 and 10 are refused.
    for (const char* key : {"_5", "5_", "0_3", "10_3", "3_-1", "a_b", "3_1_2", "apple", ""}) {
        EXPECT_FALSE(TryParseLegacy(key)) << key;
    }

    Map tiers = {{"Apple", 3}, {"apple", 5}, {"3_0", 12}, {" ", 2}, {"4_7", 2}};
    EXPECT_EQ(LookupTier(tiers, "3_0"), 8);
    EXPECT_EQ(LookupTier(tiers, "plum"), 1);
    // Apple, apple and 3_0 are the same word, so they become one key with the greatest tier, 12
    // cut to 8. The blank key is dropped and 4_7 stays, as there is no book 4 to look it up in. A
    // second migration finds nothing to change.
    EXPECT_TRUE(MigrateTierMap(tiers, dict));
    EXPECT_EQ(tiers.Count(), 2u);
    EXPECT_EQ(LookupTier(tiers, "3_0"), 8);
    EXPECT_EQ(LookupTier(tiers, "4_7"), 2);
    EXPECT_FALSE(MigrateTierMap(tiers, dict));
    WriteAmount(tiers, "3_0", 0, dict);
    EXPECT_EQ(tiers.Count(), 1u);
}

TEST_F(RelicMetagame, UpgradesCostFragments) {
    using RelicCabinetUpgrade::Result;
    // The prices here fit 5 * 2^(tier - 1): 5 from tier 1, 10 from tier 2, 320 from tier 7. So 12
    // fragments at tier 1 leave 7, and 4 at tier 2 lack 6.
    const struct {
        const char* Key;
        int Tier, Fragments;
        Result Outcome;
        int NewTier, Left;
        const char* Error;
    } cases[] = {
        {" Apple ", 7, 320, Result::Success, 8, 0, ""},
        {"apple", 1, 12, Result::Success, 2, 7, ""},
        {"apple", 2, 4, Result::NotEnoughFragments, 2, 4, "碎片不足 · 差 6"},
        {"apple", 8, 999, Result::AlreadyMaxTier, 8, 999, "已满阶，无法再升"},
        {"  ", 1, 5, Result::InvalidKey, 1, 5, "无效法宝"},
    };
    for (const auto& c : cases) {
        InMemoryDataService service;
        IDataService& data = service;
        data.SetRelicMetagameTier("apple", c.Tier);
        data.SetRelicFragmentCount("apple", c.Fragments);
        const auto [outcome, tier, error] = RelicCabinetUpgrade::TryUpgrade(&data, c.Key, nullptr);
        EXPECT_EQ(outcome, c.Outcome) << c.Error;
        EXPECT_EQ(tier, c.NewTier);
        EXPECT_EQ(error, c.Error);
        EXPECT_EQ(data.GetRelicFragmentCount("apple"), c.Left);
        EXPECT_EQ(data.GetRelicMetagameTier("apple"), c.Outcome == Result::Success ? c.NewTier : c.Tier);
    }
    EXPECT_EQ(RelicCabinetUpgrade::TryUpgrade(nullptr, "apple", nullptr).Error, "数据未就绪");

    using namespace RelicUpgradeEconomy;
    EXPECT_EQ(CabinetUpgradeButtonLabel(3, 12), "还差8碎片升阶");
    EXPECT_EQ(CabinetUpgradeButtonLabel(3, 20), "可升阶");
    EXPECT_EQ(CabinetUpgradeButtonLabel(8, 20), "已满阶");
    EXPECT_FALSE(CanAffordUpgrade(0, 99));
    EXPECT_EQ(FragmentsFromRunRelic(11), 8);
}

// The first save that is written has both, should the game be killed before the second one.
TEST_F(RelicMetagame, PriceAndTierAreSavedTogether) {
    IDataService& data = Start();
    data.SetRelicFragmentCount("apple", 5);
    std::vector<std::string> saves;
    const Subscription mine = JsonFileDataService::LocalSaveCommitted.Add([&](bool) { saves.push_back(Saved()); });
    RelicCabinetUpgrade::TryUpgrade(&data, "apple", nullptr);
    // The event is static and the handler refers to the local saves, so it must be removed before
    // the test ends.
    JsonFileDataService::LocalSaveCommitted.Remove(mine);
    ASSERT_EQ(saves.size(), 2u);
    EXPECT_NE(saves[0].find(R"("relicMetagameTiers":[{"key":"apple","tier":2}],"relicFragments":[])"),
              std::string::npos);
}

TEST_F(RelicMetagame, CapacityGrowsWithMasteredWords) {
    using namespace RelicCapacityProgress;
    // The cap rises at 9 words and again at 24, so 9 words lack 15. Counts below 0 are taken as 0,
    // and from 6885 on the cap stays at 26 with nothing remaining.
    const struct {
        int Effective, Cap, Remaining;
    } cases[] = {{-3, 6, 9},     {8, 6, 1},     {9, 7, 15},    {10, 7, 14},   {24, 8, 30},
                 {975, 16, 321}, {6884, 25, 1}, {6885, 26, 0}, {99999, 26, 0}};
    for (const auto& c : cases) {
        EXPECT_EQ(ComputeFreeCap(c.Effective), c.Cap) << c.Effective;
        EXPECT_EQ(RemainingToNextCap(c.Effective), c.Remaining) << c.Effective;
    }

    // The same word in two books counts once, and four words don't count.
    PutBook(1, {"a", "b", "c", "d", "e", "f"});
    PutBook(2, {"E", "x"});
    IDataService& data = Start();
    data.SetVocabProgressStatusBatch(1, {0, 1, 2, 3, 4}, VocabProgressStatus::Mastered);
    data.SetVocabProgressStatusBatch(2, {0, 1}, VocabProgressStatus::Mastered);
    // With E the same as e, six different words are mastered, and 6 - 4 = 2.
    EXPECT_EQ(CountEffectiveMastered(&data, DataServiceLocator::Dict()), 2);
    EXPECT_EQ(CountEffectiveMastered(nullptr, nullptr), 0);

    // A book's share counts only records of this book.
    data.UpsertVocabProgress(5, 1, VocabProgressStatus::Seen);
    EXPECT_FLOAT_EQ(VocabMastery::Of(1).Share(), 5.0f / 6.0f);
    EXPECT_FLOAT_EQ(VocabMastery::Of(3).Share(), 0.0f);

    EXPECT_EQ((VocabMastery{.Mastered = 790, .Total = 791}.Percent()), 99) << "one is missing";
    EXPECT_EQ((VocabMastery{.Mastered = 791, .Total = 791}.Percent()), 100);
    // Percentages are rounded down, 12.5 to 12, so 100 appears only when no word is missing.
    EXPECT_EQ((VocabMastery{.Mastered = 1, .Total = 8}.Percent()), 12);
    EXPECT_EQ(VocabMastery{}.Percent(), 0);
}

}  // namespace
