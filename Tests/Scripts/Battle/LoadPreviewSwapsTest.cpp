/*
 * Plays the word swap on the load screen as a user does, with taps and keys. Each test sets the
 * tasks of a run, attaches the component under test to the screen and asks for a swap, which a
 * spelling challenge has to confirm. The results are read from the screen's texts, from the task
 * list in the game manager and from the saved progress.
 */
#include "Battle/Flow/LoadPreviewSwaps.h"

#include "Battle/Flow/BattleLoadScreen.h"
#include "Core/GameManager.h"
#include "Data/Words/WordEntry.h"
#include "Engine/UI/Button.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/WithoutTags.h"

namespace {

// Starts with a book of four two-letter words. The book has to be in place before the services
// start, and the game driver has to exist before the screen is made.
class LoadPreviewSwapsTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"ox", "go", "up", "we"});
        Start();
        _game = std::make_unique<GameDriver>();
        _screen = BattleLoadScreen::Create(nullptr);
    }
    void TearDown() override {
        // The driver has to go while the services and the folder are still there.
        _game = nullptr;
        SaveFolder::TearDown();
    }
    // The word has to be in the book, as the result is used unchecked.
    static int IdOf(const char* english) { return DataServiceLocator::Dict()->FindByEnglish(1, english)->WordId; }
    void Show(std::vector<int> tasks) {
        GameManager::Instance().CurrentVocabId = 1;
        // The tasks are set before the component joins the screen, so that it finds them.
        Tasks() = std::move(tasks);
        _screen->Node().Add<LoadPreviewSwaps>();
    }
    static std::vector<int>& Tasks() { return GameManager::Instance().RunTaskWordIds; }

    void OpenCheck(const char* row) {
        // The buttons of the rows share one name, so the right one is found through its row and
        // tapped at its centre.
        _game->Tap(GameDriver::FindElement(row)->FindChild("换词Btn")->Rect()->ScreenRect().Center());
        EXPECT_TRUE(_game->Tap("去验证"));
    }
    void Answer(Key first, Key second) {
        for (const Key key : {first, second, Key::Return}) _game->Press(key);
    }
    // Cuts off whatever follows the word, which works because the words here have two letters.
    static std::string Word(const char* row) { return WithoutTags(GameDriver::TextOf(row, "Word")).substr(0, 2); }

    GameDriver& Game() { return *_game; }
    BattleLoadScreen& Screen() { return *_screen; }

private:
    std::unique_ptr<GameDriver> _game;
    Ref<BattleLoadScreen> _screen;
};

TEST_F(LoadPreviewSwapsTest, SpellingAWordSwapsItForAnother) {
    constexpr int Unknown = 99;  // has no row: the second row is the third task
    Show({IdOf("ox"), Unknown, IdOf("go")});
    OpenCheck("Word_2");
    // It stays away for as long as the challenge is open.
    EXPECT_FALSE(GameDriver::FindElement("WordList")) << "the answer stands in it";
    EXPECT_FALSE(GameDriver::FindElement("PronounceHintBtn"));
    Answer(Key::G, Key::O);
    const auto mastered = DataServiceLocator::Data()->QueryVocabProgress(1, VocabProgressStatus::Mastered);
    ASSERT_EQ(mastered.size(), 1u) << "whatever happens while the challenge is still open";
    EXPECT_EQ(mastered.front()->English, "go");
    // Gives the screen time to show the result and close the challenge.
    Game().Run(2.2);

    EXPECT_FALSE(Screen().ModalOpen());
    EXPECT_EQ(GameManager::Instance().RunVerifiedWordIds, std::vector{IdOf("go")}) << "the settlement lists it";
    EXPECT_TRUE(GameDriver::FindElement("WordList"));
    const std::string next = Word("Word_2");
    // One word is a task already and one has just been mastered, so two of the four are left.
    EXPECT_TRUE(next == "up" || next == "we") << next;
    // The new word takes the third place, and the unknown task keeps its own.
    EXPECT_EQ(Tasks(), (std::vector{IdOf("ox"), Unknown, IdOf(next.c_str())}));
    EXPECT_EQ(GameDriver::TextOf("Hint"), "已掌握「go」，本局换成「" + next + "」。");
}

TEST_F(LoadPreviewSwapsTest, WhoFailsKeepsTheWord) {
    Show({IdOf("ox")});
    OpenCheck("Word_1");
    for (int attempt = 0; attempt < 3; ++attempt) Answer(Key::A, Key::X);
    Game().Run(1.5);
    EXPECT_FALSE(Screen().ModalOpen());
    EXPECT_EQ(Word("Word_1"), "ox");
    EXPECT_EQ(GameDriver::TextOf("Hint"), "验证未通过，「ox」仍为本局任务。");
    // Every wrong answer is recorded, not just the failed challenge.
    EXPECT_EQ(DataServiceLocator::Data()->QueryWrongWords(1).front()->WrongCount, 3);

    // The word can be tried again after a failure, and giving up closes the challenge at once.
    OpenCheck("Word_1");
    Game().Tap("放弃挑战");
    EXPECT_FALSE(Screen().ModalOpen());
}

TEST_F(LoadPreviewSwapsTest, EscapeCancelsTheQuestion) {
    Show({IdOf("ox")});
    Game().Tap("换词Btn");
    ASSERT_TRUE(GameDriver::FindElement("SwapConfirm"));
    Game().Press(Key::Escape);
    EXPECT_FALSE(GameDriver::FindElement("SwapConfirm"));
    EXPECT_FALSE(Screen().ModalOpen());
}

TEST_F(LoadPreviewSwapsTest, ABookCanRunOut) {
    // All four words are tasks, so nothing is left to swap in. A hint has to say so instead of
    // opening the question.
    Show({IdOf("ox"), IdOf("go"), IdOf("up"), IdOf("we")});
    Game().Tap("换词Btn");
    EXPECT_FALSE(Screen().ModalOpen());
    EXPECT_EQ(GameDriver::TextOf("Hint"), "本词库已没有可替换的新词。");
}

}  // namespace
