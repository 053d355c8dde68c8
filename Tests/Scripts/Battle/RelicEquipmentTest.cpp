/*
 * Puts relics on and off a player, changes their order and buys room for them, then checks that
 * worn words, bag, stored ids and events agree. A plain letter costs one cell. The fixture fills a
 * book in which cat, dog, tea and bus have the ids 0 to 3, hangs stats and equipment on one scene
 * node and counts the changes of equipment and bag. The tests address relics by index, and an
 * index shifts as soon as a relic before it leaves.
 */
#include "Battle/Player/RelicEquipment.h"

#include <gmock/gmock.h>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicBag.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/SceneFrame.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A new player may wear six letters.
class RelicEquipmentTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"cat", "dog", "tea", "bus"});
        Start();
        game = &GameManager::Instance();
        game->CurrentVocabId = 1;
        SceneNode& player = SceneNode::Create("Player");
        stats = &player.Add<PlayerStats>();
        relics = &player.Add<RelicEquipment>();
        bag = player.Get<RelicBag>();
        relics->OnEquipmentChanged.Add([this] { ++changes; });
        bag->OnChanged.Add([this] { ++bagChanges; });
    }

    static RunRelicItem Relic(const char* english, int wordId = -1) {
        return RunRelicItem::Create(wordId, english, 1, false, 0);
    }
    std::vector<std::string> InBag() const {
        std::vector<std::string> englishes;
        for (const RunRelicItem& relic : bag->Relics()) englishes.push_back(relic.English);
        return englishes;
    }

    GameManager* game = nullptr;
    PlayerStats* stats = nullptr;
    RelicEquipment* relics = nullptr;
    RelicBag* bag = nullptr;
    int changes = 0, bagChanges = 0;
};

// --- The run begins ---

TEST_F(RelicEquipmentTest, WearsThePicksThatFit) {
    DataServiceLocator::Data()->SetRelicMetagameTier("tea", 4);
    // Cat takes three of the six cells. Mango would make eight and is passed over, like the blank
    // pick, without ending the search. Tea fills the rest, so nothing is left for the single
    // letter a.
    game->PrepRelicPicks = {{"cat", 0, 1}, {"mango", 7, 1}, {"  ", 1, 1}, {"tea", 2, 1}, {"a", 3, 1}};
    game->StarterRelicEnglish = "bus";
    relics->ApplyStarterFromGameManager();
    EXPECT_THAT(relics->Englishes(), ElementsAre("cat", "tea"));
    EXPECT_EQ(relics->GetEquipped(1)->QualityTier, 4);
    EXPECT_THAT(game->EquippedRelicWordIds, ElementsAre(0, 2));
    EXPECT_EQ(game->RelicQualityByWordId[2], 4);
    EXPECT_EQ(game->StarterRelicEnglish, "") << "it isn't worn";
    EXPECT_THAT(InBag(), IsEmpty());
}

TEST_F(RelicEquipmentTest, WithoutPicksWearsTheStarterWordOrTheLastRelics) {
    // No word has the id 99: it is skipped with a warning, and the relics on both sides of it are
    // still worn.
    game->EquippedRelicWordIds = {3, 99, 1};
    game->RelicQualityByWordId = {{3, 5}};
    relics->ApplyStarterFromGameManager();
    EXPECT_THAT(relics->Englishes(), ElementsAre("bus", "dog"));
    EXPECT_EQ(relics->GetEquipped(0)->QualityTier, 5);
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "no word 99"));

    game->StarterRelicEnglish = "tree";
    // The starter word goes before the ids of the last relics and replaces what is worn. Tree
    // isn't in the book, so no id is kept.
    relics->ApplyStarterFromGameManager();
    EXPECT_THAT(relics->Englishes(), ElementsAre("tree"));
    EXPECT_EQ(game->StarterRelicEnglish, "tree");
    EXPECT_THAT(game->EquippedRelicWordIds, IsEmpty());
}

// --- Changes ---

TEST_F(RelicEquipmentTest, PutsOnWhatFitsAndRaisesItsEvents) {
    std::vector<int> told;
    const Subscription listening = GameEvents::OnRelicEquipped.Add([&told](int wordId) { told.push_back(wordId); });
    for (const auto& [english, id] : {std::pair{"tree", -1}, {"dog", 1}, {"cat", 0}}) bag->Put(Relic(english, id));
    ASSERT_THAT(InBag(), ElementsAre("cat", "dog", "tree")) << "few letters first, then by the alphabet";

    const float attack = stats->Totals().TotalMaxHp;
    // Index 1 is dog. Once it has left, index 1 is tree, whose four letters don't fit into the
    // three cells that remain, while cat at index 0 fills them exactly.
    EXPECT_TRUE(relics->TryEquipFromBag(1));
    EXPECT_GT(stats->Totals().TotalMaxHp, attack) << "letter d";
    EXPECT_FALSE(relics->TryEquipFromBag(1)) << "a tree is too long";
    EXPECT_TRUE(relics->TryEquipFromBag(0));
    EXPECT_FALSE(relics->TryEquipFromBag(7));
    EXPECT_EQ(relics->RemainingCapacity(), 0);
    EXPECT_THAT(told, ElementsAre(1, 1, 0)) << "all that are worn, each time";
    EXPECT_EQ(changes, 2);
    // These are the two relics put on; the three calls of Put above raise no change.
    EXPECT_EQ(bagChanges, 2);

    EXPECT_TRUE(relics->TryUnequipToBag(0));
    EXPECT_FALSE(relics->TryUnequipToBag(1));
    EXPECT_THAT(InBag(), ElementsAre("dog", "tree"));
    EXPECT_THAT(game->EquippedRelicWordIds, ElementsAre(0));
    // The event is static and outlives this test, while the handler writes to the local list.
    GameEvents::OnRelicEquipped.Remove(listening);
}

TEST_F(RelicEquipmentTest, AWordBringsTheCellsOfItsOwnU) {
    ASSERT_TRUE(relics->TryEquipDirect(Relic("tree")));
    // Tree leaves two cells. Dog needs three; so does sun, but its u in second place brings one
    // more, and 4 + 3 letters fill 7 cells.
    EXPECT_FALSE(relics->CanEquip(Relic("dog")));
    EXPECT_TRUE(relics->TryEquipDirect(Relic("sun"))) << "three letters for two cells and its own";
    EXPECT_EQ(relics->CapacityLimit(), 7);
    EXPECT_TRUE(relics->TryUnequipToBag(1));
    EXPECT_THAT(relics->Englishes(), ElementsAre("tree"));
    EXPECT_EQ(relics->CapacityLimit(), 6);

    ASSERT_TRUE(relics->TryEquipDirect(Relic("be")));
    // Tree and be fill all 6 cells. With sun there would be 9 letters for 7 cells, so 2 are
    // missing.
    EXPECT_EQ(relics->MissingCellsFor(Relic("sun")), RelicCapacityRules::ExpandStep);
    game->RunGold = 100;
    ASSERT_TRUE(relics->TryExpandNextTier());
    EXPECT_TRUE(relics->TryEquipDirect(Relic("sun"))) << "one purchase was enough";
}

TEST_F(RelicEquipmentTest, RelicsThatNoLongerFitGoBackIntoTheBag) {
    // Accented letters cost nothing but count for the place of the u: this word brings three cells for one.
    for (const char* english : {"éééééu", "mango", "be", "a"}) ASSERT_TRUE(relics->TryEquipDirect(Relic(english)));
    // Worn are 1 + 5 + 2 + 1 letters in 9 cells. Without the first word 6 cells remain for 8
    // letters, and relics leave from the end until the rest fits: the a goes first, then be,
    // though the a would have fitted beside mango. The bag sorts by cost, so the accented word
    // comes before be.
    EXPECT_TRUE(relics->TryUnequipToBag(0));
    EXPECT_THAT(relics->Englishes(), ElementsAre("mango"));
    EXPECT_THAT(InBag(), ElementsAre("a", "éééééu", "be"));
    EXPECT_EQ(bagChanges, 1) << "all at once";
}

TEST_F(RelicEquipmentTest, WeaponsChangePlaces) {
    for (const char* english : {"a", "be", "to"}) ASSERT_TRUE(relics->TryEquipDirect(Relic(english)));
    changes = 0;
    // The single letter a is no weapon, so be is the main weapon here. The word to trades places
    // with it, and the a stays in front.
    EXPECT_TRUE(relics->TryAssignMainWeapon(2));
    EXPECT_THAT(relics->Englishes(), ElementsAre("a", "to", "be"));
    EXPECT_FALSE(relics->TryAssignMainWeapon(1));
    EXPECT_FALSE(relics->TryAssignMainWeapon(0));
    // The main weapon, now at index 1, becomes the secondary one by trading places with be. Then
    // the a moves to 3, one past the last index, which means the end.
    EXPECT_TRUE(relics->TryAssignSecondaryWeapon(1));
    EXPECT_TRUE(relics->TryMoveEquipped(0, 3));
    EXPECT_THAT(relics->Englishes(), ElementsAre("be", "to", "a"));
    EXPECT_FALSE(relics->TrySwapEquipped(1, 1));
    EXPECT_EQ(changes, 3);
}

// --- Buying capacity ---

TEST_F(RelicEquipmentTest, CapacityGetsDearerUntilThereIsNone) {
    game->RunGold = 99;
    EXPECT_FALSE(relics->TryExpandNextTier());
    EXPECT_FALSE(relics->ShouldHintExpandCapacity(game->RunGold));
    game->RunGold = 100'000;
    for (int tier = 0; tier < 13; ++tier) EXPECT_TRUE(relics->TryExpandNextTier()) << tier;
    EXPECT_EQ(game->RunGold, 100'000 - 9786);
    EXPECT_EQ(relics->ExtraCapacity(), 26);
    EXPECT_EQ(relics->CapacityLimit(), relics->HardCap());
    EXPECT_FALSE(relics->CanExpandMore());
    EXPECT_FALSE(relics->ShouldHintExpandCapacity(game->RunGold));
    EXPECT_FALSE(relics->TryExpandNextTier());
    EXPECT_EQ(changes, 13);

    // Bought for the run alone: the next one begins with what fits without it.
    game->PrepRelicPicks = {{"mango", -1, 1}, {"tree", -1, 1}};
    // The bought cells have to go before the picks are fitted: with them mango and tree would both
    // be worn, 5 + 4 letters.
    relics->ApplyStarterFromGameManager();
    EXPECT_THAT(relics->Englishes(), ElementsAre("mango"));
    EXPECT_EQ(relics->ExtraCapacity(), 0);
}

}  // namespace
