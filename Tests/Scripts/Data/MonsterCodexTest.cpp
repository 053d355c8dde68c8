/*
 * Checks the monster codex from the id of a monster to the diamonds paid for it. A letter, a
 * quality tier and the ranged flag are packed into one id. A kill lights the entry with that id,
 * and a lit entry can be claimed once. Lit and claimed ids are both saved, so the tests also start
 * the service again on the files it wrote.
 */
#include <gtest/gtest.h>

#include "Data/Codex/MonsterCodexId.h"
#include "Data/Codex/MonsterCodexLore.h"
#include "Data/Codex/MonsterCodexProgress.h"
#include "Data/Codex/MonsterCodexStories.h"
#include "SaveFolder.h"

namespace {

class MonsterCodex : public SaveFolder {};

// An id is the letter's place times 8, plus twice the tier, plus 1 for a ranged monster. For a
// ranged t of tier 3 that is 19 * 8 + 3 * 2 + 1 = 159. Other characters and tiers above 3 have no
// id, written as -1 here.
TEST_F(MonsterCodex, HasAnIdForEveryMonster) {
    const struct {
        char Letter;
        int Tier;
        bool IsRanged;
        int Id;
    } cases[] = {{'A', 0, false, 0},  {'a', 3, true, 7},   {'t', 0, false, 152}, {'t', 3, true, 159},
                 {'z', 3, true, 207}, {'1', 0, false, -1}, {'a', 4, false, -1}};
    for (const auto& c : cases) {
        EXPECT_EQ(MonsterCodexId::TryPack(c.Letter, c.Tier, c.IsRanged).value_or(-1), c.Id);
        const auto form = MonsterCodexId::TryUnpack(c.Id);
        ASSERT_EQ(form.has_value(), c.Id >= 0);
        if (!form) continue;
        EXPECT_EQ(form->Letter, MonsterCodexId::DisplayLetter(c.Letter, true));
        EXPECT_EQ(std::pair(form->QualityTier, form->IsRanged), std::pair(c.Tier, c.IsRanged));
    }
    EXPECT_TRUE(MonsterCodexId::IsRevealable(159));
    // Ids exist up to z, but entries can only be revealed up to t, and 160 is the first form of u.
    EXPECT_FALSE(MonsterCodexId::IsRevealable(160));
    EXPECT_EQ(MonsterCodexId::DisplayLetter('g', false), 'G');
    EXPECT_EQ(MonsterCodexId::DisplayLetter('G', true), 'g');
    EXPECT_EQ(MonsterCodexId::DiamondClaimLabel(0), "领取 15 钻石");
    EXPECT_EQ(MonsterCodexLore::BuildStory('X', 2, false), MonsterCodexLore::ComingSoonBody);
    // A tier that is too high gets the story of tier 3.
    EXPECT_EQ(MonsterCodexLore::BuildStory('B', 9, true), MonsterCodexStories::Story('b', 3));
}

TEST_F(MonsterCodex, PaysOnceForEveryMonster) {
    JsonFileDataService* data = &Start();
    int changes = 0;
    const Subscription mine = MonsterCodexProgress::ClaimStateChanged.Add([&] { ++changes; });
    EXPECT_TRUE(MonsterCodexProgress::TryRevealOnKill('G', 3, true));
    // Both cases of a letter are the same monster, so the second kill reveals nothing.
    EXPECT_FALSE(MonsterCodexProgress::TryRevealOnKill('g', 3, true));
    EXPECT_FALSE(MonsterCodexProgress::TryRevealOnKill('u', 0, false));
    EXPECT_EQ(MonsterCodexProgress::CountLitRevealable(data), 1);

    const int id = MonsterCodexId::TryPack('g', 3, true).value();
    EXPECT_TRUE(MonsterCodexProgress::IsUnclaimed(data, id));
    // The id before belongs to the form that isn't ranged, which was never lit.
    EXPECT_FALSE(MonsterCodexProgress::TryClaim(id - 1));

    // The first save after the claim has the diamonds as well, should the game be killed before the second one.
    std::vector<std::string> saves;
    const Subscription saved = JsonFileDataService::LocalSaveCommitted.Add([&](bool) { saves.push_back(Saved()); });
    EXPECT_TRUE(MonsterCodexProgress::TryClaim(id));
    JsonFileDataService::LocalSaveCommitted.Remove(saved);
    ASSERT_EQ(saves.size(), 2u);
    EXPECT_NE(saves[0].find(R"("diamond":100,)"), std::string::npos);
    EXPECT_NE(saves[0].find(fmt::format(R"("monsterCodexClaimed":[{}])", id)), std::string::npos);

    // All lit entries are claimed now, as in the list that older versions wrote by mistake. It must count all the same.
    data = &Start();
    EXPECT_FALSE(MonsterCodexProgress::TryClaim(id));
    EXPECT_EQ(data->GetOrCreatePlayerData().Diamond, 100);
    // One for the reveal and one for the claim. The refused attempts raise no event.
    EXPECT_EQ(changes, 2);
    MonsterCodexProgress::ClaimStateChanged.Remove(mine);
}

TEST_F(MonsterCodex, IgnoresTheClaimsOfOlderVersions) {
    const std::set<int> lit = {1, 2, 3};
    const struct {
        std::vector<int> Saved;
        bool IsTracked;
        std::set<int> Claimed;
    } cases[] = {{{3, 2, 1, 1}, false, {}},
                 {{3, 2, 1, 1}, true, {1, 2, 3}},
                 {{1, 3, 99, 200}, false, {1, 3}},
                 {{1, 2, 3, 99}, false, {}},
                 {{}, true, {}}};
    for (const auto& c : cases) {
        EXPECT_EQ(MonsterCodexProgress::ResolveClaimedOnLoad(lit, c.Saved, c.IsTracked), c.Claimed);
    }
}

}  // namespace
