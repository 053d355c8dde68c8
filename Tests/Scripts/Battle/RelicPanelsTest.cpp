// Where the player deals with relics and goods during a fight: the lane, a relic's card, the backpack and the shop.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Hud/Windows/BackpackPanel.h"
#include "Battle/Hud/Windows/RelicDetail.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Input/Input.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"
#include "UI/RelicTierColors.h"

namespace {

// Drives the real hud as a player would, by taps, drags and keys, and finds its elements by name.
// The members are built from the top down and destroyed the other way round, so the driver exists
// before the hero and outlives it. The hero is optional because it is made in SetUp. The pointers
// below it belong to components of scene nodes, not to the fixture.
class RelicPanelsTest : public testing::Test {
protected:
    void SetUp() override {
        hero.emplace();
        inventory = &hero->node.Add<PlayerInventory>();
        bag = hero->node.Get<RelicBag>();
        hud = &SceneNode::Create("Director").Add<BattleHud>();
        // In place of the battle that would otherwise settle the pause, the command calls straight
        // back into the hud. So the mask that Paused() reads follows the windows that are open.
        hud->SetCommands({.SyncGameplayPause = [this] { hud->ApplyCombatPauseFromUi(false, false); }});
        hud->RegisterPlayer(hero->node);
        game.Step();
    }
    static bool Shows(const char* name) { return GameDriver::FindElement(name) != nullptr; }
    // This and CentreOf use the element without a check, so it has to be on the screen; Shows is
    // the one to ask whether it is.
    static bool CanPress(const char* name) { return GameDriver::FindElement(name)->Get<Button>()->IsInteractable(); }
    static Vector2 CentreOf(const char* name) { return GameDriver::FindElement(name)->Rect()->ScreenRect().Center(); }
    // One bit for each kind of window that holds the game, so that several can pause it at once; 0
    // means that it runs.
    static uint32_t Paused() { return BattleGameplayPause::CurrentMask(); }
    RunRelicItem Relic(const char* word) { return RunRelicItem::Create(-1, word, 3, false, 0); }
    RunRelicItem Worn(int index) { return *hero->relics->GetEquipped(index); }

    GameDriver game;
    std::optional<ArmedHero> hero;
    PlayerInventory* inventory = nullptr;
    RelicBag* bag = nullptr;
    BattleHud* hud = nullptr;
};

// --- The lane and the card ---

TEST_F(RelicPanelsTest, TheLaneListsAsManyRelicsAsThereIsRoomFor) {
    // 3 + 2 + 1 letters fill the six cells. The name of a chip holds the index of the relic and
    // then its word.
    hero->Arm({"owl", "to", "a"});
    game.Step();
    EXPECT_EQ(GameDriver::TextOf("RelicPanelHeader"), "<color=#F5C842>6/6</color>");
    EXPECT_EQ(GameDriver::TextOf("HudRelicChip_0_owl", "Word"), "owl");

    GameManager::Instance().RunGold = 100000;
    // There is gold enough for every step, so the loop ends at the highest capacity. That leaves
    // room for twelve words of two letters; the same word may be worn more than once.
    while (hero->relics->TryExpandNextTier()) {
    }
    hero->Arm(std::vector<std::string>(11, "at"));
    game.Step();
    EXPECT_TRUE(Shows("HudRelicChip_10_at"));
    EXPECT_FALSE(Shows("HudRelicOverflow"));
    // Eleven chips just fit. With a twelfth relic the last place goes to the overflow mark, so ten
    // chips stay and the mark stands for two relics, not one.
    hero->relics->TryEquipDirect(Relic("at"));
    game.Step();
    EXPECT_TRUE(Shows("HudRelicChip_9_at"));
    EXPECT_FALSE(Shows("HudRelicChip_10_at"));
    EXPECT_EQ(GameDriver::TextOf("HudRelicOverflow"), "+2");
}

TEST_F(RelicPanelsTest, TheLanesBarHasTheColoursOfItsRelics) {
    ASSERT_TRUE(game.CanDraw());
    const int tier = 4;
    hero->Arm({"owl", "to", "a"}, tier);
    game.Step();
    const TexturePtr picture = game.Picture();
    const Color color = RelicTierColors::GetColor(tier);
    for (const char* name : {"Seg_0", "Seg_1", "Seg_2"}) {
        const Rect segment = GameDriver::FindElement(name)->Rect()->ScreenRect();
        float green = 0.0f;  // the average, since a frame would darken all but the middle
        // The near edges are rounded up, so that the first row and column lie inside the segment
        // and not on its neighbour.
        const int left = Math::CeilToInt(segment.x), width = Math::ToInt(segment.width);
        const int bottom = Math::CeilToInt(segment.y), height = Math::ToInt(segment.height);
        for (int y = bottom; y < bottom + height; ++y) {
            for (int x = left; x < left + width; ++x) green += picture->Get(x, y).ToColor().g;
        }
        EXPECT_GT(green / static_cast<float>(width * height), 0.5f * color.g) << name;
    }
}

TEST_F(RelicPanelsTest, TheCardMakesAnotherWeaponTheMainOne) {
    const std::vector<std::string> weapons = {"me", "be", "at"};
    hero->Arm(weapons);
    game.Step();
    // The index is negative if there are fewer than two weapons, and it would then be no use for
    // the name of the chip or for the list.
    const int second = RelicDeliveryRules::IndexOfNthDelivery(weapons, 2);
    ASSERT_GE(second, 0) << "two of them are weapons";
    const std::string chip = fmt::format("HudRelicChip_{}_{}", second, weapons[static_cast<size_t>(second)]);
    // The character means secondary: before the tap, the chip already names the role that the
    // relic is about to lose.
    ASSERT_NE(GameDriver::TextOf(chip, "Role").find("副"), std::string::npos);

    game.Tap(CentreOf(chip.c_str()));
    EXPECT_EQ(Paused(), BattleGameplayPause::RelicDetail);
    EXPECT_EQ(hud->Panel<RelicDetail>()->EquippedIndex(), second);
    EXPECT_FALSE(CanPress("RelicSetSecondaryBtn")) << "it is the secondary weapon already";
    // The button reads "make it the main weapon". It also closes the card, so nothing pauses the
    // game afterwards.
    EXPECT_TRUE(game.Tap("设为主武器"));
    EXPECT_EQ(Paused(), 0u);
    EXPECT_EQ(RelicDeliveryRules::RoleAt(0, hero->relics->Englishes()), RelicEquipRole::MainWeapon);
    EXPECT_EQ(Worn(0).English, weapons[static_cast<size_t>(second)]);
}

TEST_F(RelicPanelsTest, ARelicOnTheGroundIsTakenLeftOrPutOn) {
    const auto isOffered = [] { return Shows("RelicDetailPopup"); };
    // The relic lies at the origin, where the hero stands, so it is offered without a step being
    // taken.
    RelicPickup::Spawn(Relic("owl"), {});
    ASSERT_TRUE(game.RunUntil(isOffered));
    EXPECT_EQ(Paused(), BattleGameplayPause::RelicDetail);

    // After the card was closed, the relic is offered again only once the player has left it and come back.
    EXPECT_TRUE(game.Tap("Close"));
    EXPECT_EQ(Paused(), 0u);
    EXPECT_FALSE(game.RunUntil(isOffered, 0.5));
    // Far enough away to leave the relic. The short run lets the pickup notice that before the
    // hero returns.
    hero->node.SetPosition(Vector2{50.0f, 0.0f});
    game.Run(0.2);
    hero->node.SetPosition(Vector2{});
    ASSERT_TRUE(game.RunUntil(isOffered));
    // The button reads "pick up": it puts the relic into the bag and takes it off the ground.
    EXPECT_TRUE(game.Tap("拾取"));
    EXPECT_EQ(bag->Relics().size(), 1u);
    EXPECT_FALSE(Scene::Find<RelicPickup>());

    // Nine letters for six empty cells: three are missing, as the text beside the locked button
    // says. The owl in the bag takes no room.
    RelicPickup::Spawn(Relic("president"), {});
    ASSERT_TRUE(game.RunUntil(isOffered));
    EXPECT_FALSE(CanPress("RelicPickupEquipBtn"));
    EXPECT_EQ(GameDriver::TextOf("PickupActions", "Missing"), "差 3 容量可装配");
    game.Press(Key::Escape);
    EXPECT_FALSE(isOffered());
    // Closing the card leaves the relic where it is. It is removed so that the next offer can come
    // from the next relic alone.
    Scene::Find<RelicPickup>()->Node().Destroy();

    RelicPickup::Spawn(Relic("to"), {});
    ASSERT_TRUE(game.RunUntil(isOffered));
    // The button reads "equip": this relic is worn at once.
    EXPECT_TRUE(game.Tap("装配"));
    EXPECT_EQ(Worn(0).English, "to");
    EXPECT_EQ(Paused(), 0u);
}

// --- The backpack ---

TEST_F(RelicPanelsTest, ItemsAreUsedAndPutOnTheQuickBar) {
    inventory->AddCount(ItemType::SmallHpPotion, 2);
    inventory->AddCount(ItemType::HintScroll, 1);
    game.Press(Key::I);
    EXPECT_EQ(Paused(), BattleGameplayPause::Backpack);

    // First the slot, then the item; first the item, then the slot.
    game.Tap("SlotBtn_3");
    game.Tap("BpRow_HintScroll");
    EXPECT_EQ(inventory->GetQuickBarItem(3), ItemType::HintScroll);
    // The scroll is still selected, so the slot tapped now receives it. Dragging needs no
    // selection, and it replaces what the slot held.
    game.Tap("SlotBtn_2");
    EXPECT_EQ(inventory->GetQuickBarItem(2), ItemType::HintScroll);
    game.Drag(CentreOf("BpRow_SmallHpPotion"), CentreOf("SlotBtn_3"));
    EXPECT_EQ(inventory->GetQuickBarItem(3), ItemType::SmallHpPotion);

    // Gives the potion something to heal.
    hero->health->TakeDamage(30.0f, DamageType::Spell, false);
    game.Run(0.5);  // no double tap
    game.Tap("BpRow_SmallHpPotion");
    // The button reads "use now" and acts on the selected row.
    game.Tap("立即使用");
    EXPECT_EQ(inventory->GetCount(ItemType::SmallHpPotion), 1);
    game.Tap("BpRow_SmallHpPotion");
    game.Tap("BpRow_SmallHpPotion");  // a double tap uses it, too
    EXPECT_EQ(inventory->GetCount(ItemType::SmallHpPotion), 0);
    EXPECT_FALSE(Shows("BpRow_SmallHpPotion"));
    // The caption reads "empty": a slot doesn't go on showing an item of which none is left.
    EXPECT_EQ(GameDriver::TextOf("SlotBtn_3", "Caption"), "空");
    game.Tap("立即使用");
    EXPECT_EQ(inventory->GetCount(ItemType::HintScroll), 1) << "nothing is selected any more";
    game.Press(Key::Escape);
    EXPECT_EQ(Paused(), 0u);

    // The word that a hint scroll shows outlives other notices, while the backpack is open and after that.
    WordEntry ox;
    ox.English = "ox";
    // The task keeps a pointer to the word, so the entry has to live as long as the scroll may ask
    // for it. The scroll shows its English text.
    hud->BindTask({.word = &ox, .total = 1});
    game.Press(Key::I);
    game.Run(0.4);
    game.Tap("BpRow_HintScroll");
    game.Tap("立即使用");
    const auto isTold = [] { return GameDriver::TextOf("PanelNoticeBeside", "Text") == "ox"; };
    game.Run(0.1);
    EXPECT_TRUE(isTold());
    game.Tap("Tab_法宝");
    // The new potions and the label with a text of its own are the other notices. Neither may take
    // the place of the word.
    inventory->AddCount(ItemType::SmallHpPotion, 2);
    FloatingLabel::Create(&hero->node, "别的", {.lifetimeSeconds = 1.0f});
    game.Run(12.0);
    EXPECT_TRUE(isTold());
    game.Press(Key::I);
    // With the backpack closed, the word moves from the place beside the panel to an element of
    // its own. About 21 seconds after the scroll was used it is still there; a second and a half
    // later it is gone.
    game.Run(9.0);
    EXPECT_FALSE(isTold());
    EXPECT_TRUE(Shows("ox"));
    game.Run(1.5);
    EXPECT_FALSE(Shows("ox"));

    // A digit uses its potion, whatever window is open, and closes the backpack.
    inventory->AssignToQuickBar(ItemType::SmallHpPotion, 2);
    game.Press(Key::I);
    // Slots count from 0 and keys from 1, so the third key uses slot 2. One potion goes here and
    // the other below, under the upgrade panel.
    game.Press(Key::Digit3);
    EXPECT_EQ(inventory->GetCount(ItemType::SmallHpPotion), 1);
    EXPECT_FALSE(hud->IsOpen(BattleGameplayPause::Backpack));
    hud->ShowUpgradePanel(2);
    game.Press(Key::Digit3);
    EXPECT_EQ(inventory->GetCount(ItemType::SmallHpPotion), 0);
}

// Items that were used up before the backpack is first opened leave an empty slot before the others.
TEST_F(RelicPanelsTest, TheBackpackListsAllThatIsLeft) {
    for (const ItemType type : {ItemType::SmallManaPotion, ItemType::HintScroll, ItemType::RevivalPotion}) {
        inventory->Add(type);
    }
    ASSERT_TRUE(inventory->TryConsume(ItemType::SmallManaPotion));
    game.Press(Key::I);
    std::vector<std::string> rows;
    for (const SceneNode* row : GameDriver::FindElement("ItemList")->FindDescendant("Content")->Children()) {
        // A row that isn't in use stays among the children but is inactive, so it has to be left
        // out.
        if (row->IsActive()) rows.push_back(row->Name());
    }
    EXPECT_EQ(rows, (std::vector<std::string>{"BpRow_HintScroll", "BpRow_RevivalPotion"}));
}

TEST_F(RelicPanelsTest, TwoFingersAtOnceActOnTheRelicsThatTheyPressed) {
    game.Press(Key::I);
    EXPECT_TRUE(Shows("EmptyHint"));
    EXPECT_FALSE(CanPress("UseNowBtn"));
    game.Tap("Tab_法宝");
    for (const char* word : {"at", "be", "is"}) bag->PickUp(Relic(word));
    // Letting go of the first relic moves the others up, under the second finger.
    const auto tapBoth = [this](Vector2 first, Vector2 second, bool isTogether) {
        // Long enough for rows that have just moved to accept taps again, and for two rounds not
        // to count as a double tap.
        game.Run(1.0);
        game.Touch(first, 1);
        game.Touch(second, 2);
        // Fed straight to the input, without a frame of its own, so that both fingers are let go
        // in the same frame. With Lift the list has time to move before the second finger goes up.
        if (isTogether) Input::FeedPointer({Input::PointerChange::Kind::Release, 1, first});
        else game.Lift(1);
        game.Lift(2);
        game.Step();
    };
    const auto buttonOf = [](const char* row) {
        return GameDriver::FindElement(row)->FindChild("EquipBtn")->Rect()->ScreenRect().Center();
    };
    for (const bool isTogether : {true, false}) {
        game.Run(0.1);
        tapBoth(buttonOf("BpRow_at"), buttonOf("BpRow_be"), isTogether);
        // When at has left, be moves up and is comes to lie under the second finger. What counts
        // is where that finger went down, so be is worn and is stays in the bag.
        EXPECT_EQ(hero->relics->Englishes(), (std::vector<std::string>{"at", "be"}));
        // Both relics go back into the bag, which gives the second round the same list to start
        // from.
        tapBoth(CentreOf("Tut_CapChip_at"), CentreOf("Tut_CapChip_be"), isTogether);
        EXPECT_EQ(hero->relics->EquippedCount(), 0);
    }
}

TEST_F(RelicPanelsTest, RelicsAreWornTakenOffAndGivenRoom) {
    bag->PickUp(Relic("wonder"));
    bag->PickUp(Relic("owl"));
    game.Press(Key::I);
    game.Tap("Tab_法宝");
    const auto putOn = [this](const char* row) {
        game.Run(0.4);  // other relics have moved up: for 0.25 s they can't be tapped
        game.Tap(GameDriver::FindElement(row)->FindChild("EquipBtn")->Rect()->ScreenRect().Center());
    };
    putOn("BpRow_owl");
    // Three of six cells are taken now, so wonder with its six letters is three short.
    ASSERT_EQ(hero->relics->EquippedCount(), 1);
    EXPECT_FALSE(Shows("BpRow_owl"));

    // Without gold there is nothing to buy; with it, two cells at a time.
    putOn("BpRow_wonder");
    EXPECT_TRUE(Shows("RelicCapacityGoldInsufficient"));
    game.Tap("知道了");
    // Exactly the price of the first two steps, 100 and 130. They lift the limit from 6 to 10,
    // enough for 3 + 6 letters; a single step would end at 8.
    GameManager::Instance().RunGold = 230;
    for (int bought = 0; bought < 2; ++bought) {
        putOn("BpRow_wonder");
        EXPECT_TRUE(game.Tap("确认扩展"));
    }
    EXPECT_EQ(GameManager::Instance().RunGold, 0);
    EXPECT_EQ(hero->relics->CapacityLimit(), 10);
    // Buying room doesn't put the relic on: it has to be tapped once more.
    putOn("BpRow_wonder");
    ASSERT_EQ(hero->relics->EquippedCount(), 2) << "part of it lies in the second row";

    EXPECT_TRUE(game.Tap("Tut_CapChip_owl"));
    EXPECT_EQ(Worn(0).English, "wonder");
    EXPECT_TRUE(Shows("BpRow_owl"));

    game.Tap("ExpandBtn");
    // All the gold is spent, so the button has opened the dialog about missing gold. Escape goes
    // to the dialog alone and leaves both windows beneath it open.
    hud->ShowUpgradePanel(2);  // which comes under the dialog
    game.Press(Key::Escape);
    EXPECT_FALSE(Shows("RelicCapacityGoldInsufficient"));
    EXPECT_EQ(Paused(), BattleGameplayPause::Backpack | BattleGameplayPause::UpgradePanel) << "the choice isn't lost";
    game.Press(Key::Escape);
    // Asked once more without the upgrade panel, the question takes the backpack along when Escape
    // closes it. The backpack's own key does the same below.
    game.Tap("ExpandBtn");
    game.Press(Key::Escape);
    EXPECT_FALSE(Shows("RelicCapacityGoldInsufficient"));
    EXPECT_EQ(Paused(), 0u) << "the backpack is closed with its question";
    game.Press(Key::I);
    game.Tap("ExpandBtn");
    game.Press(Key::I);
    EXPECT_FALSE(Shows("RelicCapacityGoldInsufficient"));
    EXPECT_EQ(Paused(), 0u);
    game.Press(Key::I);
    EXPECT_TRUE(Shows("RelicCapacityBar")) << "it opens where it was closed";
}

// --- The shop ---

TEST_F(RelicPanelsTest, TheTeacherSellsForGold) {
    auto& shop = SceneNode::Create("Teacher").Add<NpcShopBehaviour>();
    // Time for the teacher to notice the hero and offer the button, which reads "open the shop".
    game.Run(0.2);
    ASSERT_TRUE(game.Tap("打开商店"));
    EXPECT_EQ(Paused(), BattleGameplayPause::Shop);
    ASSERT_FALSE(shop.Goods().empty());
    // A copy, so it stays valid whatever buying does to the list of goods.
    const ShopGoodsEntry potion = shop.Goods()[0];
    ASSERT_EQ(potion.Kind, ShopGoodsKind::Consumable);
    const auto buyFirst = [&] {
        game.Tap(GameDriver::FindElement("ShopRow_" + EnumNames::Of(potion.ItemType))
                     ->FindChild("BuyBtn")
                     ->Rect()
                     ->ScreenRect()
                     .Center());
    };
    buyFirst();
    EXPECT_EQ(inventory->GetCount(potion.ItemType), 0) << "without gold";
    // The notice reads "not enough gold". It has to hang beside the gold display, under the same
    // parent, and vanish by itself.
    const SceneNode* isShort = GameDriver::FindElement("金币不足");
    ASSERT_TRUE(isShort);
    EXPECT_EQ(isShort->Parent(), GameDriver::FindElement("Gold")->Parent());
    game.Run(1.6);
    EXPECT_FALSE(Shows("金币不足"));
    // Just enough for two at the same price. If the first purchase made the second dearer, the
    // count would stop at one.
    GameManager::Instance().RunGold = 2 * NpcShopBehaviour::PriceOf(potion);
    buyFirst();
    buyFirst();
    EXPECT_EQ(inventory->GetCount(potion.ItemType), 2);
    EXPECT_EQ(GameDriver::TextOf("ShopPanel", "Gold"), "持有金币: 0");

    game.Press(Key::I);
    // The mask holds the backpack's bit alone, so the shop has given back its own.
    EXPECT_EQ(Paused(), BattleGameplayPause::Backpack) << "the backpack replaces the shop";
}

}  // namespace
