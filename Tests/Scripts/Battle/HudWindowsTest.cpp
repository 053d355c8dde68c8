// The windows that a run opens by itself: the choice after a level, the sheet on which points are spent, the settlement.
#include <gtest/gtest.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/Windows/CharacterPanel.h"
#include "Battle/Hud/Windows/SkillOffers.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/GameManager.h"
#include "Core/SkillCatalog.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Text/Font.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"
#include "UI/BattleHudFontProvider.h"

namespace {

// The vocabulary id used throughout: the words are written under it, looked up under it, and
// handed to tasks, challenges and settlements with it.
constexpr int Book = 1;

// Builds a running game without a battle scene: an armed hero and a BattleHud on a node of its
// own. No task is bound, so a chosen skill leads to no spelling challenge unless a test calls
// BindTask. Pause reasons and run state live outside the fixture, in BattleGameplayPause and
// GameManager, and the tests read them there.
class HudWindowsTest : public SaveFolder {
protected:
    // The book is written before the data is started and the game is made. MainMenu is an empty
    // scene, enough for a restart to arrive at. The hero is registered last, when the hud already
    // has its commands.
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(Book, {"cat", "ox"});
        Start();
        game.emplace();
        Scenes::Define("MainMenu", [] {});
        GameManager::Instance().ResetRunState();
        hero.emplace();
        hud = &SceneNode::Create("Director").Add<BattleHud>();
        // These callbacks stand in for the battle's director: the pause is applied by the hud
        // itself, and skillChanges counts how often the equipped skills were reported as changed.
        hud->SetCommands({.SyncGameplayPause = [this] { hud->ApplyCombatPauseFromUi(false, false); },
                          .SyncEquippedSkillsFromPlayer = [this] { ++skillChanges; }});
        hud->RegisterPlayer(hero->node);
    }
    // A restart from the settlement leaves PendingOpenRunLoadout set, and GameManager is shared
    // between tests, so the flag is cleared here by hand.
    void TearDown() override {
        GameManager::Instance().ResetRunState();
        GameManager::Instance().PendingOpenRunLoadout = false;
        game.reset();
        SaveFolder::TearDown();
    }

    // The result of the lookup is dereferenced unchecked, so the word must be one that SetUp put
    // into the book. Tests pass on the address of the entry, hence a reference and not a copy.
    static const WordEntry& Word(const char* english) {
        return *DataServiceLocator::Dict()->FindByEnglish(Book, english);
    }
    // Serves for names of elements and for visible text alike: some tests pass a whole sentence.
    static bool Shows(const char* name) { return GameDriver::FindElement(name) != nullptr; }
    // Gives an empty list when the panel is not there, so that a test fails on the size and does
    // not crash on a null pointer.
    static std::vector<SceneNode*> Cards() {
        const SceneNode* offers = GameDriver::FindElement("UpgradeSub");
        return offers ? offers->ChildrenByPrefix("SkillOfferCard_") : std::vector<SceneNode*>{};
    }
    // A level also brings five points, whether or not a skill is chosen or even offered: three
    // calls leave 15 pending in AFullLoadoutOnlyImproves.
    void LevelUp(int level = 2) {
        hud->ShowUpgradePanel(level);
        game->Step();
    }
    // Can be asked while the sheet is closed: the panel keeps the count, not its visible window.
    int PendingPoints() const { return hud->Panel<CharacterPanel>()->PendingPoints(); }

    std::optional<GameDriver> game;
    std::optional<ArmedHero> hero;
    BattleHud* hud = nullptr;
    int skillChanges = 0;
};

// --- Levels ---

TEST_F(HudWindowsTest, AFreeSlotTakesTheChosenSkill) {
    // Slot 0 is taken by a skill at level 6, the highest, so slot 1 is the first free one and the
    // choice must come from other skills.
    hero->skills->FromEntries({{SkillId::PhaseDash, 6}});
    LevelUp();
    EXPECT_EQ(GameDriver::TextOf("Header", "Title"), "升级！技能三选一");
    EXPECT_EQ(BattleGameplayPause::CurrentMask(), BattleGameplayPause::UpgradePanel);
    ASSERT_EQ(Cards().size(), 3u);
    EXPECT_FALSE(Shows("SkillOfferCard_PhaseDash")) << "it has its highest level";
    // Which skills are offered is not fixed, so the test remembers the name of the middle card and
    // compares it with the skill that lands in slot 1. The name is copied before the tap closes
    // the panel.
    const std::string card = Cards()[1]->Name();
    game->Tap(card);
    EXPECT_EQ("SkillOfferCard_" + EnumNames::Of(hero->skills->GetSkill(1)), card);
    EXPECT_EQ(hero->skills->GetLevel(1), 1);
    EXPECT_EQ(skillChanges, 1);
    EXPECT_FALSE(BattleGameplayPause::IsFrozen()) << "without a task there is no word to ask for";
    EXPECT_EQ(PendingPoints(), 5);
}

TEST_F(HudWindowsTest, AFullLoadoutOnlyImproves) {
    using enum SkillId;
    // Four filled slots, two of them below level 6: Fireball and ManaSurge can still grow, which
    // makes two cards instead of three.
    hero->skills->FromEntries({{PhaseDash, 6}, {Fireball, 5}, {IceDrop, 6}, {ManaSurge, 1}});
    LevelUp();
    ASSERT_EQ(Cards().size(), 2u);
    EXPECT_TRUE(Shows("技能槽已满：本轮只会出现已装技能升级"));
    EXPECT_EQ(GameDriver::TextOf("SkillOfferCard_Fireball", "T"), "Lv.5  ->  Lv.6");
    // Escape gives up the choice: Fireball stays at 5 and is offered again at the next level.
    game->Press(Key::Escape);
    EXPECT_EQ(hero->skills->GetLevel(1), 5);
    LevelUp(3);
    game->Tap("SkillOfferCard_Fireball");
    EXPECT_EQ(hero->skills->GetLevel(1), 6);

    // ManaSurge was the last skill below 6. With nothing left to offer, the panel must not open
    // and freeze the game, yet the points of this level still count: 3 x 5 = 15.
    hero->skills->SetLevel(3, 6);
    LevelUp(4);
    EXPECT_FALSE(hud->IsUpgradePanelVisible()) << "there is nothing to choose";
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    EXPECT_EQ(PendingPoints(), 15);
}

TEST_F(HudWindowsTest, ASolvedWordPaysOneMoreChoiceEvenWhenThePanelWasClosed) {
    const WordEntry& ox = Word("ox");
    hud->BindTask({.word = &ox, .vocabId = Book, .total = 1, .timeRemaining = 100.0f});
    hero->stats->AddBonus(&PlayerTotals::TotalSpellingChallengeChanceBonus, 0.8f);  // a challenge for certain
    LevelUp();
    game->Tap(Cards()[0]->Name());
    ASSERT_TRUE(SpellingChallengeOverlay::IsBlockingGameHotkeys());
    // The challenge has begun from the choice just made. Closing the panel under it must neither
    // end the challenge nor lift its pause.
    hud->Close(BattleGameplayPause::UpgradePanel);
    game->Step();
    EXPECT_TRUE(BattleGameplayPause::HasReason(BattleGameplayPause::SpellingChallenge));

    // Spells the bound word and submits it. The 2.5 seconds after it let the overlay finish and
    // hand over to the extra choice.
    for (const Key key : {Key::O, Key::X, Key::Return}) game->Press(key);
    game->Run(2.5);
    ASSERT_FALSE(SpellingChallengeOverlay::IsBlockingGameHotkeys());
    EXPECT_EQ(GameDriver::TextOf("Header", "Title"), "挑战成功：追加一次三选一");
    EXPECT_TRUE(BattleGameplayPause::HasReason(BattleGameplayPause::UpgradePanel));
    game->Tap(Cards()[0]->Name());
    EXPECT_FALSE(hud->IsUpgradePanelVisible());
    EXPECT_FALSE(SpellingChallengeOverlay::IsBlockingGameHotkeys()) << "the extra choice leads to no further challenge";
    EXPECT_EQ(skillChanges, 2);
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
}

TEST_F(HudWindowsTest, UpgradesTellWhatChanges) {
    // The percentages do not follow from the rounded figures beside them: 14 to 12 would be a drop
    // of 14%, but the text says 8%. Only the cooldown is told as a plain difference.
    EXPECT_EQ(SkillOffers::DescribeUpgrade(SkillId::PhaseDash, 1, nullptr),
              "<nobr>CD 2.6s -> 2.4s（减少0.2s）</nobr>\n<nobr>耗蓝 14 -> 12（减少8%）</nobr>\n"
              "<nobr>位移 3.4u -> 3.8u（增加10%）</nobr>\n<nobr>穿怪 0.25s -> 0.28s（增加10%）</nobr>");
    // From level 6 there is no next level to compare with, so the catalog's description is given
    // unchanged.
    EXPECT_EQ(SkillOffers::DescribeUpgrade(SkillId::AuraFocus, 6, nullptr),
              SkillCatalog::GetOrDefault(SkillId::AuraFocus).Description);
}

// All four skills are at level 2, but the growth factor differs by skill, is left out for
// MarkReturn, and a passive skill shows neither cooldown nor mana.
TEST_F(HudWindowsTest, CardsTellWhatACastCostsAndHowASkillHasGrown) {
    const struct {
        SkillId skill;
        const char* begins;
    } cards[] = {{SkillId::MarkReturn, "CD 6.9s   耗蓝 14\n"},
                 {SkillId::StunHammer, "CD 8.3s   耗蓝 20   Lv2×1.18\n"},
                 {SkillId::CharmKiss, "CD 9.7s   耗蓝 23   Lv2×1.10\n"},
                 {SkillId::AuraPulse, "无冷却   被动\n"}};
    hero->node.Add<SkillController>();
    for (int slot = 0; slot < 4; ++slot) hero->skills->SetSlot(slot, cards[slot].skill, 2);
    game->Press(Key::C);
    for (int slot = 0; slot < 4; ++slot) {
        const std::string summary = GameDriver::TextOf(fmt::format("SkCard_{}", slot), "Summary");
        // Compares the first line with its line break. Without a break, npos + 1 wraps to 0 and
        // the empty string fails the comparison.
        EXPECT_EQ(summary.substr(0, summary.find('\n') + 1), cards[slot].begins);
    }
}

// --- Points ---

TEST_F(HudWindowsTest, PointsAreStagedBeforeTheyCount) {
    const auto text = [](const char* element, const char* part) { return GameDriver::TextOf(element, part); };
    // Reads the hero's real attack at the moment of the call. Staged points do not change it, so
    // the extra is exactly what the preview must add.
    const auto atLevel = [&](float extra) { return Numbers::Fixed(TotalsOf(*hero->stats).TotalAtk + extra, 1); };
    hud->Panel<CharacterPanel>()->AddPoints(5);
    EXPECT_TRUE(Shows("Highlight")) << "the button blinks";
    EXPECT_TRUE(game->Tap("BtnCharacter"));
    EXPECT_EQ(text("Stat_攻击", "Value"), atLevel(0.0f));
    // Five points and six taps: the last one finds nothing left. Strength is previewed as 15 + 5 =
    // 20 and attack 6 higher, while the hero still has 15.
    for (int i = 0; i < 6; ++i) game->Tap("+力量");
    EXPECT_EQ(text("AttrAllocBar", "Header"), "属性分配  剩余 0 点");
    EXPECT_EQ(text("Stat_攻击", "Value"), atLevel(6.0f));
    EXPECT_EQ(text("Attr_力量", "Value"), "20");
    EXPECT_EQ(hero->stats->Strength(), 15);

    // Reset gives back the five points, then two are staged. Closing the sheet with C and opening
    // it with K must keep them.
    game->Tap("重置");
    game->Tap("+敏捷");
    game->Tap("+智力");
    game->Press(Key::C);
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    game->Press(Key::K);
    EXPECT_EQ(text("AttrAllocBar", "Staged"), "已分配：敏捷 +1 / 智力 +1 / 力量 +0") << "after closing";
    // Confirming spends only what is staged: 5 - 2 leaves 3, and the sheet stays open. The next
    // confirmation spends the rest and closes it.
    game->Tap("确认");
    EXPECT_EQ(hero->stats->Agility(), 16);
    EXPECT_EQ(PendingPoints(), 3);
    for (int i = 0; i < 3; ++i) game->Tap("+力量");
    game->Tap("确认");
    EXPECT_EQ(hero->stats->Strength(), 18);
    EXPECT_FALSE(Shows("CharacterPanel")) << "all is spent";
    EXPECT_FALSE(Shows("Highlight"));

    game->Press(Key::C);
    EXPECT_FALSE(Shows("AttrAllocBar"));
}

TEST_F(HudWindowsTest, PointsCanBeSpentOverTheChoiceOfSkills) {
    LevelUp();
    // The sheet may cover the choice because five points are pending. Once they are spent it
    // closes itself, and only the pause of the choice remains.
    game->Press(Key::C);
    ASSERT_TRUE(Shows("CharacterPanel"));
    EXPECT_TRUE(game->Tap("+力量"));
    EXPECT_EQ(GameDriver::TextOf("Attr_力量", "Value"), "16");
    for (int i = 0; i < 4; ++i) game->Tap("+力量");
    game->Tap("确认");
    EXPECT_FALSE(Shows("CharacterPanel"));
    EXPECT_EQ(BattleGameplayPause::CurrentMask(), BattleGameplayPause::UpgradePanel);
    game->Press(Key::C);
    EXPECT_FALSE(Shows("CharacterPanel")) << "there is nothing to spend: the choice comes first";

    // With the choice dismissed, the sheet opens even without points. The new level then puts its
    // choice in front, so the first C brings the open sheet forward and the second closes it.
    game->Press(Key::Escape);
    game->Press(Key::C);
    LevelUp(3);  // over the open sheet
    game->Press(Key::C);
    EXPECT_EQ(hud->FrontWindow(), BattleGameplayPause::CharacterPanel);
    game->Press(Key::C);
    EXPECT_EQ(BattleGameplayPause::CurrentMask(), BattleGameplayPause::UpgradePanel);
}

TEST_F(HudWindowsTest, TheSheetTellsWhatSkillsDo) {
    // The empty entry leaves a gap in slot 1. Slots count from 0, the text on the card from 1.
    hero->skills->FromEntries({{SkillId::Fireball, 3}, {}, {SkillId::AuraFocus, 1}});
    hero->skills->StartCooldown(0, 3.0f);
    game->Press(Key::C);
    EXPECT_EQ(GameDriver::TextOf("SkCard_1", "Empty"), "— 第 2 个技能槽（空）—");
    const std::string fireball = GameDriver::TextOf("SkCard_0", "Summary");
    EXPECT_NE(fireball.find("Lv3×1.30\n灼烧3s  <nobr>伤害 "), std::string::npos) << fireball;
    EXPECT_TRUE(GameDriver::FindElement("SkCard_0")->FindChild("CdStrip"));
    // Position 0 means that the summary begins with this text.
    EXPECT_EQ(GameDriver::TextOf("SkCard_2", "Summary").find("无冷却   被动\n跟随玩家"), 0u);
    EXPECT_EQ(GameDriver::TextOf("Cat", "T"), "被动光环");

    // The other three are at their highest level, so Fireball is sure to be offered. The sheet
    // below must show its new level without being reopened.
    hero->skills->FromEntries(
        {{SkillId::Fireball, 5}, {SkillId::IceDrop, 6}, {SkillId::PhaseDash, 6}, {SkillId::AuraFocus, 6}});
    LevelUp();  // over the open sheet
    game->Tap("SkillOfferCard_Fireball");
    EXPECT_NE(GameDriver::TextOf("SkCard_0", "Summary").find("Lv6×"), std::string::npos);
}

// --- The end ---

class SettlementTest : public HudWindowsTest {
protected:
    RunSettlement Run() {
        return {.vocabId = Book, .onContinueExplore = [this] { ++explored; }, .onCommitLeave = [this] { ++committed; }};
    }
    // Counts rows by the start of their name; an empty name counts them all.
    static int RowCount(const char* name) {
        return static_cast<int>(
            GameDriver::FindElement("SettlementScroll")->FindDescendant("Content")->ChildrenByPrefix(name).size());
    }
    int explored = 0, committed = 0;
};

TEST_F(SettlementTest, TheSecondButtonDependsOnHowItEnded) {
    // Disabling wins over everything, even over defeat, where the label changes back. A run that
    // counts for nothing blocks only continuing after a victory, not a new start after a defeat.
    const struct {
        bool victory, zero, disabled;
        const char* label;
        bool works;
    } cases[] = {{true, false, false, "继续探索", true}, {true, true, false, "继续探索", false},
                 {true, false, true, "继续探索", false}, {false, false, false, "重新开始", true},
                 {false, true, false, "重新开始", true}, {false, false, true, "继续探索", false}};
    for (const auto& [victory, zero, disabled, label, works] : cases) {
        RunSettlement run = Run();
        run.victory = victory, run.zeroSettlement = zero, run.disableContinueExplore = disabled;
        // Shown again and again without closing, so rows of the showing before must be gone for
        // the count to be right.
        hud->ShowSettlement(run);
        EXPECT_EQ(GameDriver::TextOf("ContinueButton", "T"), label) << victory << zero << disabled;
        EXPECT_EQ(GameDriver::FindElement("ContinueButton")->Get<Button>()->IsInteractable(), works);
        EXPECT_EQ(RowCount("") == 1, zero) << "a run that counts for nothing only says so";
    }
}

TEST_F(SettlementTest, ItsButtonsContinueTheRunOrBeginAnother) {
    RunSettlement run = Run();
    run.victory = true;
    hud->ShowUpgradePanel(2);
    hud->Toggle(BattleGameplayPause::Backpack);
    hud->Toggle(BattleGameplayPause::QuitConfirm);
    SpellingChallengeOverlay::Show(&hud->CanvasNode(), &Word("ox"), Book, {});  // of a chest
    hud->ShowSettlement(run);
    game->Press(Key::Escape);
    game->Press(Key::C);
    EXPECT_EQ(BattleGameplayPause::CurrentMask(), BattleGameplayPause::Settlement)
        << "all others are closed, and no key opens one";
    EXPECT_FALSE(Shows("TaskPanel"));
    game->Tap("继续探索");
    EXPECT_EQ(explored, 1);
    EXPECT_EQ(committed, 0);
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    // The task panel was hidden by the settlement and is looked for one frame after it closes.
    game->Step();
    EXPECT_TRUE(Shows("TaskPanel"));

    run.victory = false;
    hud->ShowSettlement(run);
    // Given after the settlement is shown, so that the 0 below proves that the restart itself
    // clears the run.
    GameManager::Instance().RunGold = 7;
    game->Tap("重新开始");
    game->Step();
    EXPECT_EQ(committed, 1);
    EXPECT_EQ(GameManager::Instance().RunGold, 0);
    EXPECT_TRUE(GameManager::Instance().PendingOpenRunLoadout);
    EXPECT_EQ(Scenes::ActiveName(), "MainMenu");
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
}

TEST_F(SettlementTest, WordsAreListedAndALongListScrollsUntilItIsTouched) {
    // 777 is in no book: it gets a line with its number instead of a WordRow. The twelve equal
    // words below are not merged, so 12 + 1 = 13 rows are expected.
    GameManager::Instance().RunWrongWordIds = {Word("ox").WordId, 777};
    GameManager::Instance().RunDiamonds = 12;
    // The sizes checked below depend on the letters, so the hud's own font is needed.
    Font::SetDefault(BattleHudFontProvider::Get());
    RunSettlement run = Run();
    run.masteredWordIds.assign(12, Word("cat").WordId);
    for (int i = 0; i < 30; ++i) {
        run.fragmentLines.push_back({.English = "relic" + std::to_string(i), .Fragments = 1234});
    }
    hud->ShowSettlement(run);
    game->Step();
    EXPECT_EQ(RowCount("WordRow"), 13);
    EXPECT_TRUE(Shows("word_id=777（词条缺失）"));
    EXPECT_TRUE(Shows("钻石    +12"));
    const UiRect& fragments = *GameDriver::FindElement("FragmentReward")->Rect();
    // Leaves time for the layout: the box must have grown with its 30 lines, with 24 units to
    // spare in height and no line wider than its place.
    game->Run(0.2);
    const auto* text = fragments.Node().FindChild("Text")->Get<UiText>();
    EXPECT_GT(fragments.Height(), 216.0f);
    EXPECT_LE(text->PreferredSize().y, fragments.Height() - 24.0f);
    EXPECT_LE(text->PreferredSize().x, text->Rect().Width());

    auto& list = *GameDriver::FindElement("SettlementScroll")->Get<ScrollView>();
    // The reason is pushed before the list is shown anew, so scrolling has no chance to begin.
    // Position 1 is the top.
    BattleGameplayPause::Push(BattleGameplayPause::ReviewPrompt);
    hud->ShowSettlement(run);
    game->Run(2.0);
    EXPECT_EQ(list.Position(), 1.0f) << "a question covers it";
    BattleGameplayPause::Pop(BattleGameplayPause::ReviewPrompt);
    game->Run(0.1);
    // Position is a share of the hidden height, so the difference is multiplied by it to get
    // units: 2 seconds at 52 make 104. With 1040 hidden units, Position would fall by 0.1.
    const float overflow = list.Content()->Height() - list.Viewport()->Height();
    const float before = list.Position();
    game->Run(2.0);
    EXPECT_NEAR((before - list.Position()) * overflow, 104.0f, 3.0f)
        << "52 units a second, though the game stands still";
    const Vector2 middle = list.Viewport()->ScreenRect().Center();
    game->Drag(middle, middle + Vector2{0.0f, 30.0f});
    // Read after the drag, which moves the list itself. From then on it must stay where the player
    // left it.
    const float left = list.Position();
    game->Run(1.0);
    EXPECT_EQ(list.Position(), left);
}

}  // namespace
