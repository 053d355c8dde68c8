/*
 * Checks how a budget of diamonds is split among crystals by weight.
 */
#include "Battle/Features/MiningZone.h"

#include <gtest/gtest.h>

TEST(MiningZoneTest, BetterCrystalsHoldMoreAndNoneIsEmpty) {
    using Shares = std::vector<int>;
    // Each crystal gets at least 1, even if that exceeds the budget; in the fourth case the 5 left
    // for two equal crystals become 2 and 3.
    const struct {
        Shares weights;
        int budget;
        Shares shares;
    } cases[] = {
        {{1, 2, 7}, 9, {1, 2, 6}}, {{1, 1, 7}, 3, {1, 1, 1}},
        {{1, 1, 7}, 0, {1, 1, 1}}, {{1, 1, 1, 1, 7, 7}, 9, {1, 1, 1, 1, 2, 3}},
        {{4}, 88, {88}},           {{}, 40, {}},
    };
    for (const auto& c : cases) EXPECT_EQ(MiningZone::ShareDiamonds(c.weights, c.budget), c.shares) << c.budget;
}
