/*
 * Tests the teacher's shop from its price formulas up to a visit by a hero. The fixture replaces
 * the books with small ones in which several words are barred for different reasons, then places a
 * hero out of reach of the shop. Open walks the hero up and taps the button, after which purchases
 * go through TryBuy and the run's gold. Two counters record the notices for opening and leaving.
 */
#include <gtest/gtest.h>

#include <set>

#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Features/NpcShopPricing.h"
#include "Battle/Features/NpcShopStock.h"
#include "Battle/Feedback/EightWays.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"
#include "Word/RelicCapacityRules.h"

namespace {

// The price grows faster than the length: with one use, 1 letter costs 28 and 10 letters cost 897.
// A further use adds about 15 percent, so 607 becomes 698 for 8 letters. A word without letters
// still costs 1.
TEST(NpcShopPricingTest, EachLetterCostsMoreThanTheOneBefore) {
    const struct {
        int letters, uses, price;
    } rows[] = {{1, 1, 28},  {1, 3, 37},  {3, 2, 143},  {5, 1, 276},   {5, 3, 365},
                {8, 1, 607}, {8, 2, 698}, {10, 1, 897}, {10, 3, 1186}, {0, 1, 1}};
    for (const auto& row : rows) {
        EXPECT_EQ(NpcShopWordPricing::ComputeListPrice(row.letters, row.uses), row.price) << row.letters << row.uses;
    }
    // Results are rounded to whole gold: 15 × 0.9 = 13.5 gives 14. A discount never makes goods
    // free, so 1 × 0.1 is raised to 1.
    EXPECT_EQ(NpcShopPricing::ApplyConsumableVariance(15, 0.9f), 14);
    EXPECT_EQ(NpcShopPricing::ApplyConsumableVariance(35, 0.9f), 32);
    EXPECT_EQ(NpcShopPricing::ApplyInterjectionDiscount(28, 0.5f), 14);
    EXPECT_EQ(NpcShopPricing::ApplyInterjectionDiscount(1, 0.1f), 1);
    EXPECT_EQ(NpcShopWordPricing::EffectivePosCount({}), 1);
}

class TeacherShopTest : public SaveFolder {
protected:
    // Books are written before Start, and the hero comes after the game driver. The words are
    // picked for their cases: "Cat" and "cat" differ only in case, "table" is in three books, and
    // "12" has no letters.
    void SetUp() override {
        SaveFolder::SetUp();
        ShipNoBooks();
        PutBook(1, {"ox", "Cat", "known", "worn", "carried", "bagful", "house", "garden", "window", "12"});
        PutBook(2, {"cat", "strawberry", "responsibility", "table", "chair", "river", "bread"});
        for (const int book : {3, 4}) PutBook(book, {"table"});
        IDataService& data = Start();
        // The 2 is the place of "known" in book 1 counted from 0, just as the 4 below is that of
        // "carried".
        data.UpsertVocabProgress(2, 1, VocabProgressStatus::Mastered);
        _game = std::make_unique<GameDriver>();
        SceneNode& eye = SceneNode::Create("Camera");
        eye.SetPosition({0.0f, 0.0f, -10.0f});
        eye.Add<Camera>();
        hero.emplace(Vector2{20.0f, 0.0f});
        hero->node.Add<PlayerInventory>();
        hero->Arm({"worn"});
        // The relic is in capitals while the book has "carried" in small letters; the word must
        // still not be offered.
        hero->node.GetOrAdd<RelicBag>().PickUp(RunRelicItem::Create(4, "CARRIED", 1, false, 1));
        shop = SceneNode::Create("NpcShop_0").Add<NpcShopBehaviour>();
        BattleNotices::ShopOpened.Add(shop.Get(), [this](NpcShopBehaviour&) { ++opened; });
        BattleNotices::ShopLeft.Add(shop.Get(), [this] { ++left; });
    }
    void TearDown() override {
        // The hero is released before the driver, the reverse of the order in SetUp.
        hero.reset();
        _game = nullptr;
        SaveFolder::TearDown();
    }

    GameDriver& Game() { return *_game; }
    // At a distance of 4 the button is there to be tapped. A failed assertion leaves only this
    // method and not the test that called it, so a test that depends on the open shop should check
    // the counter as well.
    void Open() {
        hero->node.SetPosition(Vector2{4.0f, 0.0f});
        Game().Run(0.1);
        ASSERT_TRUE(Game().Tap("Btn"));
    }
    // If no goods are of this kind, the result is the size of the shelf, one past the last valid
    // index.
    int IndexOf(ShopGoodsKind kind) const {
        const auto found = std::ranges::find(shop->Goods(), kind, &ShopGoodsEntry::Kind);
        return static_cast<int>(found - shop->Goods().begin());
    }

    std::optional<ArmedHero> hero;
    Ref<NpcShopBehaviour> shop;
    int opened = 0, left = 0;

private:
    std::unique_ptr<GameDriver> _game;
};

TEST_F(TeacherShopTest, OffersWhatThePlayerNeitherKnowsNorCarries) {
    std::set<std::string> ever;
    // The shelf is filled anew on each visit, so limits are checked per visit and the full choice
    // only over all 40.
    for (int visit = 0; visit < 40; ++visit) {
        std::set<std::string> words;
        int consumables = 0, shortOnes = 0;
        for (const ShopGoodsEntry& goods : NpcShopStock::Fill(&hero->node)) {
            EXPECT_GE(goods.Price, 10) << EnumNames::Of(goods.ItemType) << " " << goods.English;
            if (goods.Kind == ShopGoodsKind::Consumable) {
                // Consumables must come before the first word. The sale test relies on this when
                // it keeps a potion's index after a word is gone.
                EXPECT_TRUE(words.empty()) << "they lie in front";
                EXPECT_NE(goods.ItemType, ItemType::GoldBag);
                ++consumables;
                continue;
            }
            EXPECT_TRUE(words.insert(goods.English).second) << goods.English;
            shortOnes += goods.LetterCount <= 3;
        }
        EXPECT_TRUE(consumables == 3 || consumables == 4);
        EXPECT_GE(words.size(), 7u);
        EXPECT_LE(words.size(), 10u);
        // "ox" and "Cat" are the only words on offer with at most 3 letters, so both are expected
        // on every visit.
        EXPECT_EQ(shortOnes, 2);
        for (const char* word : {"strawberry", "responsibility"}) EXPECT_TRUE(words.contains(word)) << word;
        // This moves the words out of the visit's set, so it has to come after the checks on that
        // set.
        ever.merge(words);
    }
    EXPECT_EQ(ever, (std::set<std::string>{"ox", "Cat", "bagful", "house", "garden", "window", "strawberry",
                                           "responsibility", "table", "chair", "river", "bread"}));
}

TEST_F(TeacherShopTest, SellsForTheRunsGold) {
    Open();
    ASSERT_EQ(opened, 1);
    int& gold = GameManager::Instance().RunGold;
    const size_t offers = shop->Goods().size();
    const int potion = IndexOf(ShopGoodsKind::Consumable), word = IndexOf(ShopGoodsKind::WordRelic);
    // A copy, because the purchase takes the entry off the shelf while its price and word are
    // still needed.
    const ShopGoodsEntry wanted = shop->Goods()[static_cast<size_t>(word)];

    TotalsOf(*hero->stats).ShopPriceMultiplier = 0.5f;
    const int price = NpcShopBehaviour::PriceOf(wanted);
    EXPECT_EQ(price, NpcShopPricing::ApplyInterjectionDiscount(wanted.Price, 0.5f));
    // One gold short must fail and take nothing; the exact price must succeed and leave 0.
    gold = price - 1;
    EXPECT_FALSE(shop->TryBuy(word));
    EXPECT_EQ(gold, price - 1);
    gold = price;
    EXPECT_TRUE(shop->TryBuy(word));
    EXPECT_EQ(gold, 0);
    EXPECT_EQ(shop->Goods().size(), offers - 1);
    const auto& bag = hero->node.Get<RelicBag>()->Relics();
    EXPECT_NE(std::ranges::find(bag, wanted.English, &RunRelicItem::English), bag.end());

    // Potions never run out.
    gold = 1000;
    const ItemType type = shop->Goods()[static_cast<size_t>(potion)].ItemType;
    // The potion lies in front of the word that was sold, so its index still holds. Buying it
    // twice raises the count to 2 and leaves the shelf as long as before.
    EXPECT_TRUE(shop->TryBuy(potion) && shop->TryBuy(potion));
    EXPECT_EQ(hero->node.Get<PlayerInventory>()->GetCount(type), 2);
    EXPECT_EQ(shop->Goods().size(), offers - 1);
    // Indices below and beyond the shelf are refused.
    EXPECT_FALSE(shop->TryBuy(-1) || shop->TryBuy(99));
}

TEST_F(TeacherShopTest, ClosesWhenThePlayerWalksAway) {
    Open();
    const auto offers = shop->Goods();
    EXPECT_FALSE(GameDriver::FindElement("Btn"));
    // Closing by the HUD brings the button back but does not count as leaving: the counter is 1
    // only after the walk to a distance of 6.
    shop->NotifyClosedByHud();
    EXPECT_TRUE(Game().Tap("Btn"));
    EXPECT_EQ(opened, 2);
    hero->node.SetPosition(Vector2{6.0f, 0.0f});
    Game().Run(0.1);
    EXPECT_EQ(left, 1);
    Open();
    EXPECT_EQ(shop->Goods().front().Price, offers.front().Price) << "the shelf stays as it is";
}

TEST_F(TeacherShopTest, TheTeacherTurnsToThePlayer) {
    for (int octant = 0; octant < 8; ++octant) {
        // Directions are numbered counterclockwise from the south: -90 degrees is 0, 0 degrees is
        // 2 and 90 degrees is 4.
        EXPECT_EQ(EightWays::Of(Math::DirectionOf(-90.0f + 45.0f * static_cast<float>(octant))), octant);
    }
    const auto picture = [this] { return shop->Get<SpriteView>()->GetSprite(); };
    Game().Step();
    // The hero still stands 20 units to the east, so the south picture is the resting one and not
    // a look at the hero.
    const SpritePtr south = picture();
    hero->node.SetPosition(Vector2{0.0f, 7.5f});
    Game().Step();
    EXPECT_NE(picture(), south);
    // The limit lies between 7.5 and 8.5 units; beyond it the teacher goes back to the resting
    // picture.
    hero->node.SetPosition(Vector2{0.0f, 8.5f});
    Game().Step();
    EXPECT_EQ(picture(), south);
}

}  // namespace
