// What a run pays when it ends, and the rows that tell the player.
#include <gmock/gmock.h>

#include "Battle/Hud/Windows/RunSettlementRules.h"
#include "Core/RunRecords.h"
#include "Data/InMemoryDataService.h"

namespace {

using namespace RunSettlementRules;

// A run settles to zero if it is too short or brought nothing. Exactly 45.0 seconds with 3
// diamonds still counts as too short, while 45.1 seconds with a single diamond or relic pays.
TEST(RunSettlement, ShortOrEmptyRunsSettleToZero) {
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
    // The first flag is needed for a preview, and the third one cancels it.
    EXPECT_TRUE(IsFragmentPreviewOnly(true, false, false, false));
    EXPECT_FALSE(IsFragmentPreviewOnly(true, false, true, false));
    EXPECT_FALSE(IsFragmentPreviewOnly(false, false, false, false));
}

TEST(RunSettlement, RelicsPayTheirTierInFragments) {
    const auto relic = [](const char* english, int tier) {
        return RunRelicItem{.English = english, .QualityTier = tier};
    };
    const std::vector<RunRelicItem> equipped = {relic(" Apple", 2), relic("  ", 5)};
    const std::vector<RunRelicItem> bag = {relic("book", 0), relic("apple", 3), relic("cat", 11)};
    const auto lines = RunRelicFragmentSettlement::Collect(equipped, bag);
    // Equipped relics come before the bag, and the blank name gives no line, so five relics make
    // four lines. The key is trimmed and in lower case, while the English text stays as it was.
    ASSERT_EQ(lines.size(), 4u);
    EXPECT_EQ(lines[0].English, " Apple");
    EXPECT_EQ(lines[0].RelicKey, "apple");
    EXPECT_EQ(lines[3].RunTier, 11);

    InMemoryDataService service;
    IDataService& data = service;
    data.SetRelicFragmentCount("apple", 10);
    RunRelicFragmentSettlement::Apply(&data, lines);
    RunRelicFragmentSettlement::Apply(nullptr, lines);
    // 10 + 2 + 3: both apples pay into one key, and the call without a service adds nothing. Tier
    // 0 is raised to 1 for the book, and tier 11 is cut to 8 for the cat.
    EXPECT_EQ(data.GetRelicFragmentCount("apple"), 15);
    EXPECT_EQ(data.GetRelicFragmentCount("book"), 1);
    EXPECT_EQ(data.GetRelicFragmentCount("cat"), 8);
}

TEST(RunSettlement, ThePlayerRecordCountsRunsAndTakesDiamondsBack) {
    InMemoryDataService data;
    PlayerData& player = data.GetOrCreatePlayerData();
    // A negative count is taken as zero before the run is added, so -3 becomes 1 and not -2.
    player.TotalRuns = -3;
    RecordCompletedRun(&data);
    EXPECT_EQ(player.TotalRuns, 1);
    player.Diamond = 70;
    RestoreDiamondBalance(&data, 40);
    EXPECT_EQ(player.Diamond, 40);
    RestoreDiamondBalance(&data, -5);
    EXPECT_EQ(player.Diamond, 0);
    RecordCompletedRun(nullptr);
    RestoreDiamondBalance(nullptr, 1);
}

TEST(RunSettlement, ListsEachWordOnce) {
    // Rows with the same key are added up under the first name: 2 + 3 gives Apple x5. A count of 0
    // drops the row, an empty name falls back to the key, and a row with neither is left out.
    EXPECT_EQ(FormatFragmentRewardText({{"Apple", "apple", 2, 2},
                                        {"book", "book", 1, 1},
                                        {"nothing", "nothing", 1, 0},
                                        {"apple", "apple", 3, 3},
                                        {"", "cat", 4, 4},
                                        {"", "", 4, 4}}),
              "<Apple碎片 x5>  <book碎片 x1>  <cat碎片 x4>");
    EXPECT_EQ(FormatFragmentRewardText({}), "");
}

TEST(RunSettlement, BreaksLinesOnlyBetweenGroups) {
    const struct {
        const char* text;
        float width;
        const char* wrapped;
    } cases[] = {
        {"<abcd>  <efgh>", 230.0f, "<abcd>\n<efgh>"},  // ten characters to a line
        {"<ab>  <cd>", 230.0f, "<ab>  <cd>"},
        {"<a b c d e f g> x", 230.0f, "<a b c d e f g>\nx"},  // too long for any line
        {"<a> \t\n b\tc<d>", 900.0f, "<a>  b\tc  <d>"},
        {"a <b c  d", 900.0f, "a  <b c  d"},  // never closed
        {"<苹果碎片>  <书>", 230.0f, "<苹果碎片>\n<书>"},
        {"ab", 1.0f, "ab"},
        {"  ", 230.0f, "  "},
    };
    // Ten characters still fit, as in "<ab>  <cd>", but 6 + 2 + 3 = 11 in the Chinese case do not.
    for (const auto& c : cases) EXPECT_EQ(WrapFragmentTokensKeepGroups(c.text, 28.0f, c.width), c.wrapped) << c.text;
}

TEST(RunSettlement, RowsAreAsHighAsTheirText) {
    EXPECT_FLOAT_EQ(RewardIconHeightPx, 54.72f);
    // Text height plus 40, but at least 216: 37.8 would give only 77.8, while 226.8 gives 266.8.
    EXPECT_FLOAT_EQ(FragmentRewardPreferredHeight(37.8f), 216.0f);
    EXPECT_FLOAT_EQ(FragmentRewardPreferredHeight(226.8f), 266.8f);

    // Scrolling starts at an overflow of 24.
    EXPECT_TRUE(ShouldAutoScrollSettlement(524.0f, 500.0f));
    EXPECT_FALSE(ShouldAutoScrollSettlement(523.0f, 500.0f));
    EXPECT_FLOAT_EQ(SettlementAutoScrollDurationSeconds(104.0f), 2.0f);
    EXPECT_FLOAT_EQ(SettlementAutoScrollDurationSeconds(-1.0f), 0.01f);
    // The position runs from 1 down to 0 while progress rises, and progress past 1 stays at 0.
    EXPECT_FLOAT_EQ(SettlementAutoScrollNormalized(0.25f), 0.75f);
    EXPECT_FLOAT_EQ(SettlementAutoScrollNormalized(3.0f), 0.0f);
}

}  // namespace
