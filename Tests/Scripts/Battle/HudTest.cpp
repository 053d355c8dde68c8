// The shell of the battle's interface: keys, windows, pauses, and the panels that are always there.
#include <gtest/gtest.h>

#include "Battle/Boss/BossHintArrow.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/QuickBar.h"
#include "Battle/Hud/Windows/BackpackSlotUI.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Map/MapLandmark.h"
#include "Battle/Player/ManaInsufficientFeedback.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/World.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestUnit.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"

namespace {

// A hero with a HUD in an otherwise empty scene. The commands of the HUD only count their calls,
// so tests can see what it asked for without a real run behind it.
class HudTest : public testing::Test {
protected:
    void SetUp() override {
        _word.English = "ox";
        _word.Definition = "公牛《<b>》；牛（总称）";
        // The hero and the inventory have to exist before AddHud, which registers the hero's node.
        hero.emplace();
        inventory = &hero->node.Add<PlayerInventory>();
        AddHud();
    }
    // Apart from SetUp because some tests destroy the HUD and build another. Until this is called
    // again, hud points to the destroyed one.
    void AddHud() {
        hud = &SceneNode::Create("Director").Add<BattleHud>();
        // Abandoning counts the call and then answers isRunLive. With true the HUD leaves the rest
        // to the settlement; with false it commits the rewards and goes to the main menu.
        hud->SetCommands({.SyncGameplayPause = [this] { hud->ApplyCombatPauseFromUi(false, false); },
                          .TryAbandonRunToSettlement = [this] { return ++abandoned, isRunLive; },
                          .CommitRunLeaveRewards = [this] { ++committed; }});
        hud->RegisterPlayer(hero->node);
    }
    // The index starts at zero. The step gives the card a frame to show the new task.
    void BindTask(int index = 0, int total = 1) {
        hud->BindTask({.word = &_word, .vocabId = 1, .index = index, .total = total, .timeRemaining = 179.9f});
        game.Step();
    }
    static bool Shows(const char* name) { return GameDriver::FindElement(name) != nullptr; }
    // Needs an element that is there, as the result of the search is dereferenced; ask Shows first
    // when in doubt.
    static UiRect& Element(const char* name) { return *GameDriver::FindElement(name)->Rect(); }
    static Vector2 CentreOf(const char* name) { return Element(name).ScreenRect().Center(); }

    // Declared first, so the driver is made before the hero and outlives it.
    GameDriver game;
    std::optional<ArmedHero> hero;
    PlayerInventory* inventory = nullptr;
    BattleHud* hud = nullptr;
    bool isRunLive = true;
    int abandoned = 0, committed = 0;

private:
    WordEntry _word;
};

TEST_F(HudTest, AfterAResizeTheLayoutIsThatOfAFreshStart) {
    const auto places = [] {
        std::vector<Rect> rects;
        for (const char* name : {"SkillButtonsMobile", "QuitBattleBtn", "TaskPanel", "BottomHud", "VirtualJoystick",
                                 "Knob", "RelicPanel"}) {
            rects.push_back(Element(name).ScreenRect());
        }
        return rects;
    };
    hero->Arm({"at", "be"});
    game.Resize(1440, 1080);
    game.Run(0.1);
    // These are copies, so they remain good after the HUD they were measured on is destroyed.
    const std::vector<Rect> changed = places();
    hud->Node().Destroy();
    // Lets the old HUD disappear, so that the names lead to the new one's elements.
    game.Step();
    AddHud();
    game.Run(0.1);
    const std::vector<Rect> fresh = places();
    for (size_t i = 0; i < fresh.size(); ++i) {
        // The distances of both corners together must stay below one unit, so position and size
        // are compared at once.
        EXPECT_LT(Distance(changed[i].Min(), fresh[i].Min()) + Distance(changed[i].Max(), fresh[i].Max()), 1.0f) << i;
    }
}

TEST_F(HudTest, EscapeOpensAndClosesTheQuitQuestion) {
    BattleGameplayPause::Push(BattleGameplayPause::LoadPreview);
    game.Press(Key::Escape);
    EXPECT_FALSE(Shows("QuitConfirmPanel")) << "the load screen is still open";
    BattleGameplayPause::Pop(BattleGameplayPause::LoadPreview);

    BindTask();
    game.Press(Key::Escape);
    EXPECT_TRUE(Shows("QuitConfirmPanel"));
    EXPECT_TRUE(BattleGameplayPause::HasReason(BattleGameplayPause::QuitConfirm));
    game.Press(Key::Escape);
    EXPECT_FALSE(Shows("QuitConfirmPanel"));
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());

    // The same question, this time opened by its button and answered on the panel. Neither way may
    // count as giving up.
    EXPECT_TRUE(game.Tap("退出本局"));
    EXPECT_TRUE(game.Tap("继续战斗"));
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    EXPECT_EQ(abandoned, 0);
}

TEST_F(HudTest, QuittingEndsTheRunOrLeavesWhenItHasEnded) {
    // Leaving loads this scene, so it has to be defined, even if it is empty.
    Scenes::Define("MainMenu", [] {});
    BindTask();
    game.Press(Key::Escape);
    EXPECT_TRUE(game.Tap("结束本局"));
    EXPECT_EQ(abandoned, 1);
    EXPECT_EQ(committed, 0);
    EXPECT_NE(Scenes::ActiveName(), "MainMenu") << "the settlement comes first";

    // The run is now over, so the same answer has to commit the rewards, once, and leave. The
    // pause of the question mustn't survive the change of scene.
    isRunLive = false;
    game.Press(Key::Escape);
    EXPECT_TRUE(game.Tap("结束本局"));
    game.Step();
    EXPECT_EQ(committed, 1);
    EXPECT_EQ(Scenes::ActiveName(), "MainMenu");
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
}

TEST_F(HudTest, TheFightPausesWhenThePlayerGoesToAnotherWindow) {
    using namespace BattleGameplayPause;
    hero->node.Add<SkillController>();
    hero->mana->SetMaxMana(1000.0f, true);
    hero->skills->FromEntries({{SkillId::Fireball, 1}});
    BindTask();
    // Held keys are let go before the focus is lost, and the game gets a frame to notice both. For
    // a skill being aimed this mustn't count as the release that casts it.
    const auto leave = [this] {
        Input::ReleaseAll();
        World::RaiseFocus(false);
        game.Step();
    };
    game.Hold(Key::V);
    game.Run(0.5);
    EXPECT_TRUE(hero->node.Get<SkillController>()->IsAiming());
    leave();
    EXPECT_EQ(CurrentMask(), QuitConfirm);
    World::RaiseFocus(true);
    game.Step();
    EXPECT_EQ(CurrentMask(), QuitConfirm) << "until the player is ready";
    game.Press(Key::Escape);
    EXPECT_EQ(CurrentMask(), 0u);
    EXPECT_FALSE(hero->skills->IsOnCooldown(0)) << "the aimed skill wasn't cast";

    // What pauses already needs no question, unless it ends while nobody is there.
    Push(LevelUpCeremony);
    leave();
    World::RaiseFocus(true);
    // The focus is back before the pause ends, so no question comes. In the second round the pause
    // ends while the player is still away, and the next step asks.
    Pop(LevelUpCeremony);
    game.Step();
    EXPECT_EQ(CurrentMask(), 0u);
    Push(LevelUpCeremony);
    leave();
    EXPECT_EQ(CurrentMask(), LevelUpCeremony);
    Pop(LevelUpCeremony);
    game.Step();
    EXPECT_EQ(CurrentMask(), QuitConfirm);
    EXPECT_TRUE(game.Tap("继续战斗"));
    game.Run(0.1);
    EXPECT_EQ(CurrentMask(), 0u) << "who goes on playing without the focus isn't asked again";

    hero->health->TakeDamage(1e9f, DamageType::Spell, false);
    leave();
    EXPECT_EQ(CurrentMask(), 0u) << "a fallen hero needs no defence";
}

// Two windows for these tests: one at the backpack's sorting order, and one above it, which has to be answered first.
template <BattleGameplayPause::Reason Why, Key Opens, int SortingLayer>
class TestWindow : public HudWindow {
public:
    // Each window has a reason of its own, so the pause mask alone tells which windows are open.
    BattleGameplayPause::Reason PauseReason() const override { return Why; }
    std::span<const Key> Keys() const override { return s_keys; }

protected:
    // An empty modal is enough: the tests need only its place in the sorting order.
    Image& MakeWindow() override { return Kit::Modal("TestWindow", *this, SortingLayer); }

private:
    static constexpr Key s_keys[] = {Opens};
};
// A separate bit, so that the mask shows LowWindow next to the reasons of the game's own windows.
constexpr auto OwnReason = static_cast<BattleGameplayPause::Reason>(1u << 20);
using LowWindow = TestWindow<OwnReason, Key::L, CanvasOrders::Backpack>;
using HighWindow = TestWindow<BattleGameplayPause::ReviewPrompt, Key::H, CanvasOrders::LevelUp>;

TEST_F(HudTest, AKeyActsOnTheTopmostWindowOnly) {
    using namespace BattleGameplayPause;
    BindTask();
    hud->AddPanel<LowWindow>();
    hud->AddPanel<HighWindow>();

    game.Press(Key::L);
    EXPECT_EQ(CurrentMask(), OwnReason);
    game.Press(Key::L);
    EXPECT_EQ(CurrentMask(), 0u);

    // L opens the lower window and H the one above it. From here on L is ignored, while Escape
    // closes one window at a time from the top.
    game.Press(Key::L);
    game.Press(Key::H);
    EXPECT_EQ(CurrentMask(), OwnReason | ReviewPrompt) << "windows at the backpack's order keep none from opening";
    game.Press(Key::L);
    EXPECT_EQ(CurrentMask(), OwnReason | ReviewPrompt) << "the window above has to be answered first";
    game.Press(Key::Escape);
    EXPECT_EQ(CurrentMask(), OwnReason);
    game.Press(Key::Escape);
    EXPECT_EQ(CurrentMask(), 0u);
    // With nothing left open, Escape asks whether to quit. The L after it must not open a window
    // beneath that question.
    game.Press(Key::Escape);
    game.Press(Key::L);
    EXPECT_EQ(CurrentMask(), QuitConfirm);
}

// After 2000 random keys and taps, closing all windows makes the clock run again.
TEST_F(HudTest, NoOrderOfOpeningAndClosingStopsTheFight) {
    BindTask();
    hud->AddPanel<LowWindow>();
    hud->AddPanel<HighWindow>();
    constexpr Key Keys[] = {Key::Escape, Key::C, Key::I, Key::K, Key::L, Key::H, Key::Digit1, Key::Digit4};
    for (int i = 0; i < 2000; ++i) {
        // The upper bound is excluded, so one action in three is a tap and the index below stays
        // within the array.
        if (Random::Range(0, 3) == 0) {
            game.Tap(Vector2{Random::Range(0.0f, 1280.0f), Random::Range(0.0f, 720.0f)});
        } else {
            game.Press(Keys[Random::Range(0, static_cast<int>(std::size(Keys)))]);
        }
    }
    // Has to stop as soon as nothing is open, since one more Escape would open the quit question.
    // Ten presses are the limit, so a stuck window fails the checks instead of looping.
    for (int i = 0; i < 10 && BattleGameplayPause::IsFrozen(); ++i) game.Press(Key::Escape);
    EXPECT_EQ(BattleGameplayPause::CurrentMask(), 0u);
    EXPECT_EQ(Clock::Scale(), 1.0f);
}

TEST_F(HudTest, TheTaskCardTellsWhatToHuntAndHowLong) {
    BindTask();
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Title"), "任务卡片");
    // Seconds are cut off, not rounded: 179.9 gives 02:59, and 0.4 further down gives 00:00.
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "02:59");
    // No bracket of the book's text may become a tag, its punctuation stays Chinese, and no line ends within a part of it.
    EXPECT_NE(GameDriver::TextOf("TaskPanel", "Definition").find("<nobr>公牛《＜b＞》；</nobr><nobr>牛（总称）</nobr>"),
              std::string::npos);

    // A single task has no counter; index 1 of 3 reads as 2/3.
    BindTask(1, 3);
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Title"), "任务卡片 (2/3)");
    // Minutes go on past 59 instead of turning into hours: 6000 / 60 = 100.
    hud->SetTimeRemaining(6000.0f);
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "100:00");
    hud->SetTimeRemaining(0.4f);
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "00:00");
    hud->OnAllTasksProcessed();
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "--:--");
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Definition"), "所有任务已结束，继续探索或战斗吧！");
    EXPECT_TRUE(hud->Task().word) << "chests still ask for the last word";
}

// --- Life, mana, experience and skills ---

TEST_F(HudTest, BarsFollowThePlayer) {
    BindTask();
    hero->health->SetMaxHp(120.0f);
    hero->health->TakeDamage(1e9f, DamageType::Spell, false);
    game.Step();
    EXPECT_EQ(GameDriver::TextOf("HpBar", "Value"), "0\n<size=66%><color=#AAB6C8>/120</color></size>");
    const SceneNode& bar = Element("HpBar").Node();
    EXPECT_FLOAT_EQ(bar.FindChild("Fill")->Rect()->Height(), 0.0f) << "an empty bar has no content, nor less than that";
    hero->health->Heal(60.0f, true);
    game.Step();
    // 60 of 120 fill half of the height that is left inside the border, which takes 8 units in
    // all.
    EXPECT_NEAR(bar.FindChild("Fill")->Rect()->Height(), (bar.Rect()->Height() - 8.0f) / 2.0f, 0.5f);

    // The first level needs 46, so 23 fill half of the bar. Surplus experience is shown as 46/46,
    // not as 60/46.
    GameManager::Instance().RunExp = 23;
    game.Step();
    EXPECT_EQ(GameDriver::TextOf("ExpLabel"), "Lv.1  23/46");
    EXPECT_NEAR(Element("ExpFill").Width(), (Element("ExpBar").Width() - 8.0f) / 2.0f, 0.5f);
    GameManager::Instance().RunExp = 60;  // more than needed: the level-up has to wait
    game.Step();
    EXPECT_EQ(GameDriver::TextOf("ExpLabel"), "Lv.1  46/46");
    // At the highest level there is no next goal, so the label has no numbers and the bar is full.
    GameManager::Instance().PlayerLevel = LevelProgression::HighestLevel;
    game.Step();
    EXPECT_EQ(GameDriver::TextOf("ExpLabel"), "Lv.20  已满级");
    EXPECT_NEAR(Element("ExpFill").Width(), Element("ExpBar").Width() - 8.0f, 0.5f);
}

TEST_F(HudTest, SkillSlotsShowWhatCoolsDown) {
    hero->skills->FromEntries({{SkillId::Fireball, 1}, {SkillId::AuraPulse, 1}});
    hero->skills->StartCooldown(0, 20.0f);
    BindTask();
    const auto seconds = [](const char* slot) { return GameDriver::TextOf(slot, "CooldownText"); };
    // Shortens the cooldown by just the difference, for example by 7.7 to get from 20 to 12.3. The
    // clock then stands still while the HUD redraws, or the 0.05 seconds would change the value
    // under test. As this can only shorten, the cases must run from long to short.
    const auto show = [this](float wanted) {  // seconds left of the cooldown
        hero->skills->TrimActiveCooldowns(hero->skills->GetCooldownRemaining(0) - wanted);
        Clock::SetScale(0.0f);
        game.Run(0.05);
        Clock::SetScale(1.0f);
    };
    const struct {
        float left;
        const char* text;
    } cases[] = {{12.3f, "13"}, {9.99f, "10.0"}, {2.01f, "2.5"}, {0.06f, "0.5"}, {0.04f, ""}};
    // Above ten, seconds are rounded up to whole ones, so 12.3 reads 13. Below that they are
    // rounded up to halves: 9.99 reads 10.0, 2.01 reads 2.5 and 0.06 reads 0.5. The last trace of
    // 0.04 shows nothing.
    for (const auto& [left, text] : cases) {
        show(left);
        EXPECT_EQ(seconds("SkillSlot_0"), text) << left;
    }
    EXPECT_FALSE(Element("SkillSlot_1").Node().Get<Button>()->IsInteractable()) << "an aura isn't cast";

    // Another skill in the same place brings its own icon.
    const auto icon = [] { return Element("SkillSlot_0").Node().FindChild("SkillIcon")->Get<Image>()->GetSprite(); };
    // Keeps the old sprite itself, to be compared after the slot has changed.
    const SpritePtr before = icon();
    hero->skills->SetSlot(0, SkillId::IceDrop, 1);
    game.Run(0.05);
    EXPECT_NE(icon(), before);
}

TEST_F(HudTest, SkillsAreCastAndAimedFromTheirButtons) {
    const auto& skills = hero->node.Add<SkillController>();
    hero->mana->SetMaxMana(1000.0f, true);
    hero->skills->FromEntries({{SkillId::Fireball, 1}});
    BindTask();
    // Sixty units are far enough from the button to turn a press into aiming.
    const Vector2 button = CentreOf("SkillSlot_0"), aside = button - Vector2{60.0f, 0.0f};
    // A cooldown is the proof of a cast. Asking also resets it, so each of the following attempts
    // starts with the skill ready and can't be mistaken for the one before.
    const auto wasCast = [this] {
        const bool coolsDown = hero->skills->IsOnCooldown(0);
        hero->skills->ResetAllCooldowns();
        return coolsDown;
    };
    game.Tap(button, 1);
    EXPECT_TRUE(wasCast());

    // The press begins in the running fight but ends during a pause, so it must not cast, not even
    // after the pause is over.
    game.Touch(button, 1);
    BattleGameplayPause::Push(BattleGameplayPause::LevelUpCeremony);
    game.Lift(1);
    BattleGameplayPause::Pop(BattleGameplayPause::LevelUpCeremony);
    EXPECT_FALSE(wasCast()) << "the clock stood still";

    game.Touch(button, 1);
    game.Move(aside, 1);
    EXPECT_TRUE(skills.IsAimingSlot(0));
    // Over the cancel zone the aim is still on, and the label says that letting go will end it.
    // Lifting there casts nothing.
    game.Move(CentreOf("SkillAimCancelZone"), 1);
    EXPECT_TRUE(GameDriver::FindElement("松手取消"));
    game.Lift(1);
    EXPECT_FALSE(skills.IsAiming());
    EXPECT_FALSE(wasCast());

    game.Touch(button, 1);
    game.Move(aside, 1);
    // Escape ends the aim while the finger is still down, so the later lift has nothing left to
    // cast.
    game.Press(Key::Escape);
    EXPECT_FALSE(skills.IsAiming());
    EXPECT_FALSE(Shows("QuitConfirmPanel")) << "the press only ended the aim";
    EXPECT_FALSE(Shows("SkillAimCancelZone"));
    game.Lift(1);
    EXPECT_FALSE(wasCast());

    game.Touch(button, 1);
    game.Move(aside, 1);
    // The aim belongs to the first finger: the tap of the second neither casts nor ends it, and
    // lifting the first one casts as usual.
    game.Tap(button, 2);  // a second finger slips onto the button
    EXPECT_TRUE(skills.IsAimingSlot(0));
    EXPECT_FALSE(wasCast());
    game.Lift(1);
    EXPECT_TRUE(wasCast());
    EXPECT_FALSE(skills.IsAiming());
    EXPECT_FALSE(Shows("SkillAimCancelZone"));

    game.Touch(button, 1);
    game.Move(aside, 1);
    // Touches that are taken away end the aim like a cancel, not like a lift.
    Input::ReleaseAll();  // as when a phone call interrupts the game
    game.Step();
    EXPECT_FALSE(skills.IsAiming());
    EXPECT_FALSE(wasCast());
}

TEST_F(HudTest, FlashesLeaveNoTrace) {
    hero->skills->FromEntries({{SkillId::Fireball, 1}});
    BindTask();
    game.Run(0.1);
    // The resting place, to be compared exactly at the end. If a flash took its start from the
    // middle of another, the bar would come to rest beside it.
    const Vector2 barPlace = CentreOf("MpBar");
    GameEvents::RaiseAuraPulseCooldownReset();
    game.Run(0.35);
    EXPECT_GT(Element("SkillSlot_0").Node().LocalScale().x, 1.2f);
    EXPECT_EQ(Element("SkillSlot_1").Node().LocalScale().x, 1.0f) << "there is no skill";
    // Too little mana, three times: each flash begins while the one before and the other one still run.
    for (int i = 0; i < 3; ++i) {
        ManaInsufficientFeedback::NotifyFromSkillInput(0);
        game.Run(0.15);
    }
    EXPECT_NE(CentreOf("MpBar"), barPlace);
    // Long enough for all flashes to run out. Place, scale and colour then have to be back at
    // their exact values.
    game.Run(1.0);
    EXPECT_EQ(CentreOf("MpBar"), barPlace);
    EXPECT_EQ(Element("SkillSlot_0").Node().LocalScale(), Vector2(1.0f, 1.0f));
    for (const char* name : {"SkillSlot_0", "MpBar"}) {
        EXPECT_EQ(Element(name).Node().Get<Image>()->GetColor(), Color::White) << name;
    }
}

// --- Consumables ---

TEST_F(HudTest, QuickSlotsAreUsedByTapAndKey) {
    BindTask();
    inventory->AddCount(ItemType::SpeedPotion, 3);
    game.Step();
    EXPECT_EQ(GameDriver::TextOf("QSlot_1", "Count"), "3");
    // The tap and the key do the same: 3 potions become 2 and then 1. The last one leaves an empty
    // count, not a zero.
    game.Tap(CentreOf("QSlot_1"));
    game.Press(Key::Digit1);
    EXPECT_EQ(GameDriver::TextOf("QSlot_1", "Count"), "1");
    game.Press(Key::Digit1);
    EXPECT_EQ(GameDriver::TextOf("QSlot_1", "Count"), "");
    EXPECT_EQ(inventory->GetCount(ItemType::SpeedPotion), 0);
}

// Adds a window with a list of items and a drop slot over the HUD, so a drag can end on a slot in
// the window or on one of the quick bar behind it.
class BackpackDragTest : public HudTest {
protected:
    void SetUp() override {
        HudTest::SetUp();
        BindTask();
        // The order matters: the potion comes first and belongs to Row_0, the scroll to Row_1 and
        // to index 1 of the quick bar.
        inventory->AddCount(ItemType::SmallHpPotion, 2);
        inventory->AddCount(ItemType::HintScroll, 2);
        // A window over the HUD, with a list and one slot of its own.
        Image& window = Kit::Modal("Window", hud->CanvasNode(), CanvasOrders::Backpack);
        list = Kit::List(Ui::Create("List", window, {0.1f, 0.5f, 0.5f, 0.9f}));
        // Eight rows of 100 are more than the list can show at once, so it has something to
        // scroll.
        for (int i = 0; i < 8; ++i) {
            Image& row = Ui::Panel("Row_" + std::to_string(i), *list->Content(), {}, Color::White);
            Ui::Height(row, 100.0f);
            row.Node().Add<BackpackSlotUI>().Bind(i, *inventory);
            Ui::Picture("Icon", row, {0.0f, 0.0f, 0.2f, 1.0f}, nullptr);
        }
        // SlotBtn_2 is named by its index, which starts at zero, whereas QSlot_4 of the quick bar
        // is index 3.
        Image& slot = Ui::Panel("SlotBtn_2", window, {0.6f, 0.5f, 0.7f, 0.6f}, Color::White);
        slot.Node().Add<QuickSlotDrop>().SlotIndex = 2;
        game.Step();
    }

    Ref<ScrollView> list;
};

TEST_F(BackpackDragTest, OnlyAVisibleSlotTakesADrop) {
    ASSERT_EQ(inventory->GetQuickBarItem(1), ItemType::HintScroll);
    game.Drag(CentreOf("Row_1"), CentreOf("QSlot_4"));  // which lies behind the window
    EXPECT_EQ(inventory->GetQuickBarItem(3), std::nullopt);
    game.Drag(CentreOf("Row_1"), CentreOf("SlotBtn_2"));
    // The item moves rather than being copied: it takes index 2 and leaves index 1 empty.
    EXPECT_EQ(inventory->GetQuickBarItem(2), ItemType::HintScroll);
    EXPECT_EQ(inventory->GetQuickBarItem(1), std::nullopt);
    EXPECT_FALSE(Shows("DragGhost"));

    // Puts the window behind the HUD and lets touches pass through it. The drag that failed above
    // now reaches QSlot_4.
    Element("Window").Node().Get<Canvas>()->SetSortingOrder(0);
    Element("Window").Node().Get<Image>()->SetHitTarget(false);
    Element("Window").Node().MoveToFirst();
    game.Drag(CentreOf("Row_1"), CentreOf("QSlot_4"));
    EXPECT_EQ(inventory->GetQuickBarItem(3), ItemType::HintScroll);
}

TEST_F(BackpackDragTest, AVerticalDragScrollsTheList) {
    const Vector2 row = CentreOf("Row_1");
    // Mostly vertical, 120 against 20, so the list takes the drag and leaves its top position of
    // 1.
    game.Drag(row, row + Vector2{20.0f, 120.0f});
    EXPECT_LT(list->Position(), 0.9f);
    EXPECT_FALSE(Shows("DragGhost"));
}

TEST_F(BackpackDragTest, HeldByItsIconAnItemMovesInAnyDirection) {
    const Vector2 icon = Element("Row_1").Node().FindChild("Icon")->Rect()->ScreenRect().Center();
    // The way to the slot now leads downwards, a direction that scrolls the list when the drag
    // begins elsewhere on the row. Beginning at the icon, it carries the item and the list stays
    // at 1.
    Element("SlotBtn_2").SetAnchors({0.1f, 0.2f}, {0.2f, 0.3f});  // below it
    game.Step();
    game.Drag(icon, CentreOf("SlotBtn_2"));
    EXPECT_EQ(inventory->GetQuickBarItem(2), ItemType::HintScroll);
    EXPECT_EQ(list->Position(), 1.0f);
}

TEST_F(BackpackDragTest, ClosingTheWindowEndsTheDrag) {
    game.Touch(CentreOf("Row_0"));
    game.Move(CentreOf("Row_0") + Vector2{100.0f, 0.0f});
    game.Step();
    ASSERT_TRUE(Shows("DragGhost"));
    SceneNode& window = Element("Window").Node();
    // The window closes while the finger is still down. The finger then goes on to a quick slot
    // that nothing covers any more, and lifting it there must not drop the item.
    window.SetActive(false);
    game.Step();
    game.Move(CentreOf("QSlot_4"));
    game.Lift();
    game.Step();
    EXPECT_EQ(inventory->GetQuickBarItem(3), std::nullopt);
    window.SetActive(true);
    game.Step();
    EXPECT_FALSE(Shows("DragGhost"));
    // The row must also be fully opaque again, or it would look as if it were still being dragged.
    EXPECT_EQ(Element("Row_0").Node().Get<UiGroup>()->Alpha(), 1.0f);
}

TEST_F(BackpackDragTest, ASecondFingerDoesntDragItAgain) {
    const Vector2 row = CentreOf("Row_0");
    // Separate loops put both fingers down before either moves, and let both move before either
    // lifts.
    for (const int finger : {1, 2}) game.Touch(row, finger);
    for (const int finger : {1, 2}) game.Move(row + Vector2{100.0f, 0.0f}, finger);
    for (const int finger : {1, 2}) game.Lift(finger);
    game.Step();
    EXPECT_FALSE(Shows("DragGhost"));
}

TEST_F(BackpackDragTest, ADoubleTapUsesTheItem) {
    // A single tap leaves the item alone; the second one soon after uses it.
    game.Tap(CentreOf("Row_0"));
    EXPECT_EQ(inventory->GetCount(ItemType::SmallHpPotion), 2);
    game.Tap(CentreOf("Row_0"));
    EXPECT_EQ(inventory->GetCount(ItemType::SmallHpPotion), 1);
}

// --- Loot ---

TEST_F(HudTest, LootFliesIntoTheBackpackAndTellsWhatCame) {
    BindTask();
    int arrived = 0;
    const auto fly = [&arrived](LootVacuumKind kind, int amount) {
        const LootFlight flight{.kind = kind, .amount = amount, .onArrived = [&arrived] { ++arrived; }};
        BattleNotices::LootFlies(flight);
        // Read after the notice has gone out: it tells whether the HUD took the loot.
        return flight.taken;
    };
    EXPECT_TRUE(fly(LootVacuumKind::Gold, 25));
    EXPECT_TRUE(fly(LootVacuumKind::Diamond, 0));
    game.Run(0.3);
    EXPECT_TRUE(Shows("LootFlyIcon"));
    // The icons are on their way for 0.3 seconds. A second with the clock at zero brings them no
    // nearer, and 0.2 more of running time let both arrive.
    Clock::SetScale(0.0f);
    game.Run(1.0);
    EXPECT_EQ(arrived, 0) << "it stops while the game is paused";
    Clock::SetScale(1.0f);
    game.Run(0.2);
    EXPECT_EQ(arrived, 2);
    EXPECT_FALSE(Shows("LootFlyIcon"));
    EXPECT_EQ(GameDriver::TextOf("LootArrivalHint"), "+25");
    game.Run(0.7);
    // The hints wait for each other, so the diamond's follows the gold's although both arrived
    // together. An amount of 0 shows the name without a number.
    EXPECT_EQ(GameDriver::TextOf("LootArrivalHint"), "+钻石");
    game.Run(0.8);
    EXPECT_FALSE(Shows("LootArrivalHint"));
    EXPECT_EQ(Element("BackpackBtn").Node().LocalScale(), Vector2(1.0f, 1.0f));
}

TEST_F(HudTest, EachPieceOfLootIsTold) {
    BindTask();
    // The two equal amounts must appear as two hints, not as one or as +10.
    for (const int amount : {5, 5, 7}) BattleNotices::LootFlies({.kind = LootVacuumKind::Gold, .amount = amount});
    BattleNotices::LootFlies({.kind = LootVacuumKind::Item, .itemLabel = "小血瓶"});
    BattleNotices::LootFlies({.kind = LootVacuumKind::Item});
    game.Run(0.5);
    // Steps of 0.72 seconds meet each of the five hints in turn, in the order in which the loot
    // was announced. The item without a label is told by a general word.
    for (const char* hint : {"+5", "+5", "+7", "+小血瓶", "+物品"}) {
        EXPECT_EQ(GameDriver::TextOf("LootArrivalHint"), hint);
        game.Run(0.72);
    }
    EXPECT_FALSE(Shows("LootArrivalHint"));
}

TEST_F(HudTest, HintScrollsLeadToTheBossAndAddUp) {
    BindTask();
    // Without a boss the scroll still shows the word and says that there is nobody to lead to.
    BattleNotices::HintScrollUsed();
    EXPECT_TRUE(Shows("ox"));
    EXPECT_TRUE(Shows("当前还没有可指引的 BOSS"));
    hud->SetCurrentBoss(&TestUnit::Create(BattleUnit::Kind::Boss, {60.0f, 0.0f}));
    BattleNotices::HintScrollUsed();
    BattleGameplayPause::Push(BattleGameplayPause::Backpack);
    // A scroll gives ten seconds, of which four pass during the pause, leaving 6. The next scroll
    // adds ten to that, 6 + 10 = 16, on the same guide instead of making a second one.
    game.Run(4.0);
    BattleGameplayPause::Pop(BattleGameplayPause::Backpack);
    EXPECT_NEAR(Scene::Find<BossPathGuideLifetime>()->Remain, 6.0f, 0.1f) << "it runs down in pauses, too";
    BattleNotices::HintScrollUsed();
    EXPECT_NEAR(Scene::Find<BossPathGuideLifetime>()->Remain, 16.0f, 0.1f);
    EXPECT_EQ(Scene::FindAll<BossPathGuideLifetime>().size(), 1u);

    BattleNotices::HintScrollUsed();
    ASSERT_TRUE(Shows("ox"));
    // The word vanishes with the event itself; no step lies between.
    GameEvents::RaiseTaskCompleted(1);
    EXPECT_FALSE(Shows("ox")) << "another word is hunted now";
}

// --- The minimap ---

TEST_F(HudTest, TheMinimapShowsWhatWasExplored) {
    auto& map = SceneNode::Create("BattleMap").Add<BattleMap>();
    const RoutineHandle making = map.Start(map.GenerateWithProgress([](float) {}));
    // The map is generated by a routine over many frames, and only a finished one becomes the
    // current map.
    ASSERT_TRUE(game.RunUntil([&] { return !making.IsRunning(); }));
    BattleMapCache::SetCurrent(&map);
    ASSERT_TRUE(map.HasCaveMovementGrid());
    const Vector2 start = map.GetStartPosition();
    const float inward = start.x > 0.0f ? -1.0f : 1.0f;  // where the map goes on
    hero->node.SetPosition(start);
    const auto addChest = [](Vector2 place) -> MapLandmark& {
        SceneNode& chest = SceneNode::Create("Chest");
        chest.SetPosition(place);
        auto& landmark = chest.Add<MapLandmark>();
        landmark.What = MapLandmark::Kind::Chest;
        return landmark;
    };
    hud->Node().Destroy();  // its minimap has explored the player's old place
    AddHud();
    // One chest lies within the explored disc, the other at 60 far beyond it. Both are placed
    // inward, so they don't fall off the map.
    MapLandmark& near = addChest(start + Vector2{20.0f * inward, 0.0f});
    addChest(start + Vector2{60.0f * inward, 0.0f});
    const auto chests = [] { return Element("MiniMapFeatures").Node().ChildrenByPrefix("FeatureMarker"); };
    BindTask();
    game.Run(0.1);
    ASSERT_EQ(chests().size(), 1u) << "the place of the other one isn't explored";
    const Rect view = Element("MiniMapView").ScreenRect();
    // The view's height covers 140 units of the world, so a chest 20 away stands a seventh of that
    // height from the centre.
    EXPECT_NEAR(chests()[0]->Rect()->ScreenRect().Center().x, view.Center().x + inward * view.height * 20.0f / 140.0f,
                0.5f);

    // A disc of ten cells.
    const TexturePtr terrain = Element("MiniMapTerrain").Node().Get<TextureImage>()->GetTexture();
    const Pixel fog{36, 44, 58, 220};
    const CaveCell centre = *map.TryWorldToCaveCell(start);
    // Turns the offsets towards the inside of the map on both axes, so the samples below don't
    // cross its border.
    const int right = static_cast<int>(inward), up = start.y > 0.0f ? -1 : 1;
    const auto at = [&](int x, int y) { return terrain->Get(centre.x + x * right, centre.y + y * up); };
    EXPECT_NE(at(10, 0), fog);
    EXPECT_EQ(at(11, 0), fog);
    // Eight cells both ways are further than ten in a straight line: 64 + 64 = 128 is more than 10
    // * 10. A square of explored cells would fail here.
    EXPECT_EQ(at(8, 8), fog);

    // The boss is far away: at the edge, in its direction.
    hud->SetCurrentBoss(&TestUnit::Create(BattleUnit::Kind::Boss, start + Vector2{500.0f, 10.0f}));
    near.Destroy();
    game.Run(1.2);
    const Vector2 boss = CentreOf("BossMarker");
    // Only the x is held at the edge, as 500 is far outside the view. The 10 units of height keep
    // their true scale.
    EXPECT_NEAR(boss.x, view.Max().x, 0.5f);
    EXPECT_NEAR(boss.y, view.Center().y + view.height * 10.0f / 140.0f, 0.5f);
    EXPECT_FALSE(chests()[0]->IsActive()) << "opened";

    // The player now stands 20 from the second chest and explores its place. The marker that the
    // first chest left inactive is used again for it.
    hero->node.SetPosition(start + Vector2{40.0f * inward, 0.0f});
    game.Run(0.1);
    EXPECT_TRUE(chests()[0]->IsActive());

    // So close to the corner the disc reaches past the map's border. The outermost column has to
    // stay fog even then, while the one next to it is uncovered.
    hero->node.SetPosition(map.GetCaveCellWorld(2, 2));
    game.Run(0.3);
    EXPECT_EQ(terrain->Get(0, 2), fog) << "the colour of the outermost cell is repeated beyond the map";
    EXPECT_NE(terrain->Get(1, 2), fog);
}

}  // namespace
