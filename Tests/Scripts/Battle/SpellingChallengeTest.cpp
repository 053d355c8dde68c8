/*
 * Plays the spelling overlay the way a player does, with key presses and taps, and checks cells,
 * texts, gold, stored mistakes and reported outcomes. The fixture writes a small book, starts the
 * data services and builds a canvas; Show then opens a challenge for one entry and collects what
 * it reports in a vector. Solved and failed challenges close only after a delay, so the tests have
 * to run game time before they look at the outcome.
 */
#include "Battle/Spelling/SpellingChallengeOverlay.h"

#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/Letters.h"
#include "Data/Words/WordEntry.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/UiText.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"

namespace {

using SpellingChallengeOverlay::Outcome;

class SpellingChallengeTest : public SaveFolder {
protected:
    // The order matters: the book is written before Start, and the id of "ox" can be looked up
    // only once the dictionary is there.
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"cat", "ox"});
        Start();
        _game = std::make_unique<GameDriver>();
        _canvas = Canvas::Create("BattleCanvas", 100).Node();
        _ox.WordId = DataServiceLocator::Dict()->FindByEnglish(1, "ox")->WordId;
        _ox.English = "ox";  // both letters are missing
        _ox.Definition = "公牛";
        _ox.PartOfSpeechRaw = "n.";
        _ox.PhraseExample = " as strong as an <b>ox ";
        Clock::SetScale(0.0f);  // as the battle does while a challenge is open
    }
    // The time scale outlives the fixture, so it goes back to 1 here; otherwise the tests that
    // follow would run with a stopped clock.
    void TearDown() override {
        Clock::SetScale(1.0f);
        _game = nullptr;
        SaveFolder::TearDown();
    }

    // The callback appends instead of overwriting, so a second report would show up as an extra
    // element. The step gives the overlay a frame before a test reads or taps it.
    void Show(const SpellingChallengeOverlay::Settings& settings = {}) {
        SpellingChallengeOverlay::Show(
            _canvas.Get(), &_ox, 1, [this](Outcome outcome) { outcomes.push_back(outcome); }, "", "", settings);
        Game().Step();
    }
    // Only the spelling changes; the id stays that of "ox", so a wrong answer would still be
    // booked on that word.
    void Ask(const char* english) {
        _ox.English = english;
        Show();
    }
    GameDriver& Game() { return *_game; }
    // Reads the labels on screen rather than the overlay's state. An empty label counts as an
    // underscore, so two open cells give "__".
    static std::string Cells() {
        std::string cells;
        const SceneNode& row = *GameDriver::FindElement("LettersRow");
        for (int i = 0; i < row.ChildCount(); ++i) {
            const std::string& letter = row.Child(i).FindChild("T")->Get<UiText>()->Text();
            cells += letter.empty() ? "_" : letter;
        }
        return cells;
    }
    // Looks at the first entry only, which is enough because the fixture asks with a single word
    // id. No entry at all means 0.
    static int TimesWrong() {
        const auto wrong = DataServiceLocator::Data()->QueryWrongWords(1);
        return wrong.empty() ? 0 : wrong.front()->WrongCount;
    }

    std::vector<Outcome> outcomes;

private:
    std::unique_ptr<GameDriver> _game;
    Ref<SceneNode> _canvas;
    WordEntry _ox;
};

TEST_F(SpellingChallengeTest, KeysAndFingersFillTheSameCells) {
    Show();
    EXPECT_EQ(GameDriver::TextOf("Definition"), "公牛 [n.]");
    Game().Tap("Key_O");
    Game().Press(Key::Y);
    Game().Press(Key::Z);  // the last cell takes whatever comes last
    EXPECT_EQ(Cells(), "oz");
    Game().Press(Key::Backspace);
    Game().Press(Key::Delete);
    EXPECT_EQ(Cells(), "__");
    // Backspace on empty cells, a digit and Enter on an unfinished word must all pass without
    // being counted as a mistake.
    Game().Press(Key::Backspace);
    Game().Press(Key::Digit1);
    Game().Press(Key::Return);
    EXPECT_EQ(TimesWrong(), 0) << "Enter on an unfinished word is a slip";

    Game().Press(Key::A);
    Game().Press(Key::X);
    Game().Tap("删");
    EXPECT_EQ(Cells(), "a_");
    Game().Press(Key::X);
    Game().Tap("Blank");  // the topmost of that name is the last one
    Game().Press(Key::X);
    // The lookup by name reaches only the last cell, so the first one is tapped at its place on
    // the screen. The O then replaces the "a" there and "ax" becomes "ox".
    Game().Tap(GameDriver::FindElement("LettersRow")->Child(0).Rect()->ScreenRect().Center());
    Game().Press(Key::O);
    EXPECT_EQ(Cells(), "ox");
    Game().Press(Key::Return);
    // The example loses its outer spaces here, while its tag is shown as plain text.
    EXPECT_EQ(GameDriver::TextOf("Example"), "例句：as strong as an <b>ox");
    // A solved challenge takes no more input, although it stays open for a while.
    Game().Press(Key::Backspace);
    EXPECT_FALSE(Game().FindElement("Key_A")->Get<Button>()->IsInteractable());
    EXPECT_EQ(Cells(), "ox");

    // The two runs put the closing between 1.9 and 2.1 seconds after the right answer. The game
    // clock is stopped by the fixture, so the delay must not depend on the time scale.
    Game().Run(1.9);
    EXPECT_TRUE(outcomes.empty());
    EXPECT_TRUE(SpellingChallengeOverlay::IsBlockingGameHotkeys());
    Game().Run(0.2);
    EXPECT_EQ(outcomes, std::vector{Outcome::Success});
    EXPECT_FALSE(SpellingChallengeOverlay::IsBlockingGameHotkeys());
    EXPECT_FALSE(GameDriver::FindElement("SpellingChallenge"));
    EXPECT_EQ(TimesWrong(), 0);
}

// Letters are typed without capitals, but the solved word is what the learner remembers.
TEST_F(SpellingChallengeTest, ASolvedWordHasItsCapitals) {
    for (const char* word : {"TV", "Mr"}) {
        Ask(word);
        // The key is found by counting on from A by the letter's index, which drops the case: "TV"
        // is typed as "tv" and gets its capitals only when Enter accepts it.
        for (const int i : {0, 1}) Game().Press(static_cast<Key>(static_cast<int>(Key::A) + Letters::Index(word[i])));
        EXPECT_EQ(Cells(), Text::Lower(word));
        Game().Press(Key::Return);
        EXPECT_EQ(Cells(), word);
    }
}

TEST_F(SpellingChallengeTest, EveryWrongAnswerIsRemembered) {
    const auto submit = [this] {
        Game().Run(0.4);  // no double tap
        Game().Tap("Tut_SpellingSubmit");
    };
    Show();
    EXPECT_EQ(GameDriver::TextOf("Attempts"), "剩余尝试：3/3");
    // Unlike Enter, the button submits unfinished cells too, and that costs an attempt.
    submit();
    EXPECT_EQ(GameDriver::TextOf("Attempts"), "剩余尝试：2 / 3");
    Game().Tap("Key_A");
    Game().Tap("Key_X");
    submit();
    EXPECT_EQ(Cells(), "__");
    submit();
    // The third wrong answer has already ended the challenge, so this fourth submit must change
    // nothing: attempts stay at 0 and the count at 3.
    submit();
    EXPECT_EQ(GameDriver::TextOf("Feedback"), "挑战失败：未能获得额外奖励。");
    EXPECT_EQ(GameDriver::TextOf("Attempts"), "剩余尝试：0 / 3");
    EXPECT_EQ(TimesWrong(), 3);
    // Three mistakes with the same word leave a single id in the run's list.
    EXPECT_EQ(GameManager::Instance().RunWrongWordIds.size(), 1u);
    Game().Run(1.4);
    EXPECT_EQ(outcomes, std::vector{Outcome::Failed});
}

TEST_F(SpellingChallengeTest, HintsCostGold) {
    int& gold = GameManager::Instance().RunGold;
    // One short of the 30 that the example costs for two missing letters. The refused tap takes
    // nothing; the pronunciation then takes 3, and 26 are left.
    gold = 29;
    Show();
    EXPECT_EQ(GameDriver::TextOf("Example"), "");
    Game().Tap("ExampleHintBtn");
    EXPECT_EQ(GameDriver::TextOf("Feedback"), "金币不足，查看例句需要 30 金币（待填 2 个字母 × 15）。");
    Game().Tap("PronounceHintBtn");
    EXPECT_EQ(gold, 26);
    // 32 pays for one example and leaves 2. The second tap on the example must not charge again,
    // and the last pronunciation tap must leave these 2 alone, being less than the 3 it took
    // before.
    gold = 32;
    Game().Tap("ExampleHintBtn");
    Game().Tap("ExampleHintBtn");
    EXPECT_EQ(GameDriver::TextOf("Example"), "例句： as strong as an <b>ox ");
    Game().Tap("PronounceHintBtn");
    EXPECT_EQ(gold, 2);
    Game().Tap("放弃挑战");
    EXPECT_EQ(outcomes, std::vector{Outcome::Skipped});
}

// Follows a solved challenge that is replaced before it reports, then a call without canvas and
// word, then a dismissal. Only the call without canvas and word may add an outcome.
TEST_F(SpellingChallengeTest, OneIsOpenAtATimeAndAReplacedOneNeverReports) {
    int lessons = 0;
    const Subscription lesson = GameEvents::OnSpellingChallengeOpened.Add([&lessons] { ++lessons; });
    Show();
    Game().Press(Key::O);
    Game().Press(Key::X);
    Game().Press(Key::Return);
    Game().Run(2.0);
    // Replaced in the moment in which it would have closed.
    Show({.SortingOrder = 50010, .Title = "掌握验证"});
    Game().Run(2.0);
    EXPECT_TRUE(outcomes.empty());
    EXPECT_TRUE(SpellingChallengeOverlay::IsBlockingGameHotkeys());
    EXPECT_EQ(GameDriver::TextOf("Header", "Title"), "掌握验证");
    EXPECT_EQ(lessons, 1) << "none on the load screen";
    // The handler refers to a local variable, so it has to be removed before the test returns.
    GameEvents::OnSpellingChallengeOpened.Remove(lesson);

    SpellingChallengeOverlay::Show(nullptr, nullptr, 1, [this](Outcome outcome) { outcomes.push_back(outcome); });
    EXPECT_EQ(outcomes, std::vector{Outcome::Skipped});
    EXPECT_TRUE(SpellingChallengeOverlay::IsBlockingGameHotkeys()) << "the open one stays";
    SpellingChallengeOverlay::DismissActive();
    EXPECT_FALSE(SpellingChallengeOverlay::IsBlockingGameHotkeys());
    // Longer than the closing delay, so a late report from either the replaced or the dismissed
    // challenge would be noticed.
    Game().Run(2.5);
    EXPECT_EQ(outcomes.size(), 1u);
}

}  // namespace
