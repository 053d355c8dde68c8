/*
 * Checks the screen shown before a battle: its progress bar, the rows of words with their weapons,
 * and the question that comes before a word is swapped. The fixture runs a small game, binds words
 * to the screen and reads the elements by name after a step. The screen gets pointers to words, so
 * the fixture owns the one that is shown.
 */
#include "Battle/Flow/BattleLoadScreen.h"

#include <gtest/gtest.h>

#include "Data/Words/WordEntry.h"
#include "Engine/UI/Button.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/WithoutTags.h"
#include "UI/Relics/RelicWeaponTypeChip.h"

namespace {

WordEntry Word(const char* english) {
    WordEntry word;
    word.English = english;
    word.Phonetic = "/tri\u02D0/";
    word.PartOfSpeechRaw = "n.";
    word.Definition = "树";
    return word;
}

class BattleLoadScreenTest : public testing::Test {
protected:
    void Bind(int count, BattleLoadScreen::SwapHandler onSwap = nullptr) {
        // All rows point to the same word, since only their number matters.
        std::vector<const WordEntry*> words(static_cast<size_t>(count), &_tree);
        screen.BindTaskWords(1, words, std::move(onSwap));
        game.Step();
    }
    static const UiRect& Element(const char* name) { return *GameDriver::FindElement(name)->Rect(); }
    // The fill is measured against the bar without 8 units of its width, so that a full bar gives
    // 1.
    float BarShare() {
        game.Step();
        return Element("Fill").Width() / (Element("ProgressBar").Width() - 8.0f);
    }

    // Members are built in the order of their declaration, so the game is there before the screen
    // is created in it.
    GameDriver game;
    BattleLoadScreen& screen = BattleLoadScreen::Create(nullptr);

private:
    WordEntry _tree = Word("tree");
};

TEST_F(BattleLoadScreenTest, ProgressNeverFallsBack) {
    // The steps build on each other: 0.5 after 0.7 leaves the bar at 0.7, and 1.4 is cut to 1.
    const struct {
        float reported, shown;
        const char* status;
    } steps[] = {{0.7f, 0.7f, "正在生成地图…"},
                 {0.5f, 0.7f, "正在生成地图…"},
                 {0.995f, 0.995f, "地图就绪"},
                 {1.4f, 1.0f, "地图就绪"}};
    for (const auto& step : steps) {
        screen.SetProgress(step.reported);
        EXPECT_NEAR(BarShare(), step.shown, 0.001f);
        EXPECT_EQ(GameDriver::TextOf("Status"), step.status);
    }
}

TEST_F(BattleLoadScreenTest, ShowsAtMostFiveWordsWithTheirWeapon) {
    Bind(7);
    EXPECT_TRUE(GameDriver::FindElement("Word_5"));
    EXPECT_FALSE(GameDriver::FindElement("Word_6"));
    Bind(0);
    EXPECT_TRUE(GameDriver::FindElement("Word_5")) << "no words leave the rows as they are";
    Bind(1);
    EXPECT_FALSE(GameDriver::FindElement("Word_2"));
    EXPECT_NEAR(Element("Word_1").Height(), Element("WordList").Height() * 0.988f, 0.1f);
    const auto wordText = [] { return WithoutTags(GameDriver::TextOf("Word")); };
    EXPECT_EQ(wordText(), "tree  【/tri\u02D0/】【n.】\n【树】  【例句: 暂无】");
    EXPECT_EQ(GameDriver::TextOf(RelicWeaponTypeChip::ObjectName, "T"), "挥砍");
    // Bind was given no swap handler, so there is no button for it, and the one for reading takes
    // the place at the right edge.
    EXPECT_FALSE(GameDriver::FindElement("换词Btn"));
    EXPECT_EQ(Element("读音Btn").AnchorMax().x, 0.98f);

    // A word without any data still gets a row, with a question mark for its name.
    WordEntry nameless;
    screen.BindTaskWords(1, {&nameless});
    EXPECT_TRUE(wordText().starts_with("?  "));
    EXPECT_NE(GameDriver::TextOf("Stats").find("（暂无法宝属性）"), std::string::npos);
}

TEST_F(BattleLoadScreenTest, NobodyDepartsWhileASwapIsAsked) {
    std::vector<int> swaps;
    int answers = 0;
    Bind(2, [&](int row) { swaps.push_back(row); });
    screen.ShowDepartButton();
    game.Tap("换词Btn");
    EXPECT_EQ(swaps, std::vector{1}) << "the row's index, counted from 0";

    const auto yes = [&answers] { ++answers; };
    const auto no = [&answers] { --answers; };
    // Asking twice must not stack two questions: a single 取消 below answers once and closes
    // everything.
    for (int i = 0; i < 2; ++i) screen.ShowSwapConfirm("tree", yes, no);
    EXPECT_TRUE(screen.ModalOpen());
    // Calls the button directly instead of tapping on the screen, so the refusal doesn't depend on
    // the question covering it.
    game.FindElement("DepartBtn")->Get<Button>()->Click();
    EXPECT_FALSE(screen.DepartRequested());
    EXPECT_FALSE(game.FindElement("换词Btn")->Get<Button>()->IsInteractable());
    game.Tap("取消");
    EXPECT_EQ(answers, -1);
    EXPECT_FALSE(screen.ModalOpen());

    screen.ShowSwapConfirm("tree", yes, nullptr);
    game.Tap("去验证");
    // Yes raises the count from -1 to 0. Unlike no, it leaves the screen blocked until
    // SetModalOpen releases it.
    EXPECT_EQ(answers, 0);
    EXPECT_TRUE(screen.ModalOpen()) << "until the check has ended";
    screen.SetModalOpen(false);
    game.Tap("DepartBtn");
    EXPECT_TRUE(screen.DepartRequested());
}

}  // namespace
