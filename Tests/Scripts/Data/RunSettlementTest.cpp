// What a run pays when it ends.
#include <gmock/gmock.h>

#include "Core/RunRecords.h"
#include "Data/InMemoryDataService.h"
#include "Data/RunSettlementRules.h"

namespace {

using namespace RunSettlementRules;

TEST(RunSettlement, ShortOrEmptyRunsSettleToZero) {
    // A run of 45 seconds or less pays nothing whatever it holds. A longer one counts if it has a
    // diamond or a relic.
    const struct {
        double seconds;
        int diamonds, relics;
        bool zero;
    } cases[] = {{45.0, 3, 2, true}, {45.1, 0, 1, false}, {45.1, 1, 0, false}, {300.0, 0, 0, true}, {0.0, 9, 9, true}};
    for (const auto& run : cases) {
        EXPECT_EQ(IsZeroSettlement(run.seconds, run.diamonds, run.relics), run.zero) << run.seconds;
    }
    EXPECT_EQ(CountIdsBeyondPrep({1, 2, 3}, {1, 2}), 1);
    EXPECT_EQ(CountIdsBeyondPrep({1, 2, 3}, {}), 3);
}

TEST(RunSettlement, RelicsPayTheirTierInFragments) {
    const auto relic = [](const char* english, int tier) {
        return RunRelicItem{.English = english, .QualityTier = tier};
    };
    const std::vector<RunRelicItem> held = {relic(" Apple", 2), relic("  ", 5), relic("book", 0), relic("apple", 3),
                                            relic("cat", 11)};
    // The blank word is left out, but the two apples stay separate lines. A line keeps the word
    // and tier as they were given, and only its key is normalized.
    const auto lines = CollectFragments(held);
    ASSERT_EQ(lines.size(), 4u);
    EXPECT_EQ(lines[0].English, " Apple");
    EXPECT_EQ(lines[0].RelicKey, "apple");
    EXPECT_EQ(lines[3].RunTier, 11);

    InMemoryDataService service;
    IDataService& data = service;
    data.SetRelicFragmentCount("apple", 10);
    PlayerData& player = data.GetOrCreatePlayerData();
    player.TotalRuns = -3;
    player.Unfinished.HasEnded = true;
    for (const auto& line : lines) player.Unfinished.Fragments.push_back({line.RelicKey, line.Fragments});
    // The first call must clear what it pays, for the second has to change nothing. A relic pays
    // its tier, held within 1 to 8: apple gets 10 + 2 + 3 = 15, book 1 for tier 0, cat 8 for tier
    // 11. A negative TotalRuns counts as 0, hence 1.
    for (int start = 0; start < 2; ++start) PayUnfinishedRun(&data);
    EXPECT_EQ(data.GetRelicFragmentCount("apple"), 15);
    EXPECT_EQ(data.GetRelicFragmentCount("book"), 1);
    EXPECT_EQ(data.GetRelicFragmentCount("cat"), 8);
    EXPECT_EQ(player.TotalRuns, 1);
}

TEST(RunSettlement, DiamondsOfARunThatDoesntCountAreTakenAway) {
    for (const auto& [diamonds, left] : {std::pair(70, 40), std::pair(20, 0)}) {
        InMemoryDataService data;
        PlayerData& player = data.GetOrCreatePlayerData();
        player.Diamond = diamonds;
        // A negative amount takes diamonds back but stops at 0: 70 - 30 = 40, while 20 gives 0.
        // The items are paid all the same, and TotalRuns stays 0 as HasEnded isn't set.
        player.Unfinished = {.Diamonds = -30, .Items = {{"HintScroll", 2}}};
        PayUnfinishedRun(&data);
        EXPECT_EQ(player.Diamond, left);
        EXPECT_EQ(data.GetMetaInventoryCount("HintScroll"), 2);
        EXPECT_EQ(player.TotalRuns, 0);
    }
    PayUnfinishedRun(nullptr);
}

}  // namespace
