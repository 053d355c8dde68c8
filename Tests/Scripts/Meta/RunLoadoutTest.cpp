// The loadout and the shop as a player uses them, on a save and books of the test's own.
#include <gmock/gmock.h>

#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Core/SkillId.h"
#include "Data/InMemoryDataService.h"
#include "Data/RunSettlementRules.h"
#include "Data/Words/DictService.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Text/Font.h"
#include "Engine/UI/TextField.h"
#include "Engine/UI/UiText.h"
#include "Meta/Loadout/PrepRelicRules.h"
#include "Meta/Loadout/RunLoadout.h"
#include "Meta/RunLoadoutOverlay.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/Learner.h"
#include "Tutorial/TutorialCoachMark.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/BattleHudFontProvider.h"
#include "Word/RelicDeliveryRules.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Runs the loadout on real rules and two small books, with the data kept in memory. Many expected
// values follow from these words: their letters are what capacity is measured in, and their number
// decides how much room can still be earned. Check the whole fixture before changing a word.
class RunLoadoutTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"head", "cat", "dog", "is", "am", "in", "mr", "bus", "people"});
        PutBook(2, {"stick", "be"});
        DataServiceLocator::Set(std::make_unique<DictService>(), std::make_unique<InMemoryDataService>());
        TutorialConfig::ApplyOpeningSkipTutorial();
        // The game manager is one instance for all tests, so what an earlier one picked or bought
        // would otherwise still be there.
        GameManager::Instance().ResetRunState();
    }
    static IDataService& Data() { return *DataServiceLocator::Data(); }
    static RunLoadout Open() { return RunLoadout(Data(), *DataServiceLocator::Dict()); }
    // Gives the index that TogglePick and MissingCellsFor expect. A word that isn't listed marks
    // the test as failed, and the 0 merely lets it run on, since an ASSERT can't be used in a
    // function that returns a value.
    static int Find(const RunLoadout& loadout, std::string_view english) {
        for (size_t i = 0; i < loadout.Relics().size(); ++i) {
            if (loadout.Relics()[i].word->English == english) return static_cast<int>(i);
        }
        ADD_FAILURE() << english;
        return 0;
    }
};

TEST_F(RunLoadoutTest, LettersUseUpCapacityAndTheLastLoadoutIsRemembered) {
    RunLoadout loadout = Open();
    EXPECT_EQ(loadout.FreeCapacity(), 6);
    // The refusals come in a fixed order: first the missing skill, then, once there is one, the
    // missing relic that fires.
    EXPECT_THAT(loadout.TryHandOver(), HasSubstr("请至少安装一个技能"));
    loadout.AssignSkill(0, SkillId::Fireball);
    ASSERT_TRUE(RelicDeliveryRules::IsPartWord("cat")) << "it has become a weapon: take another word of three letters";
    EXPECT_TRUE(loadout.TogglePick(Find(loadout, "cat")));
    EXPECT_THAT(loadout.TryHandOver(), HasSubstr("请至少装备一件会开火的投放法宝<nobr>（词首 B/D/E/F/I/M/R/T）"));
    EXPECT_FALSE(loadout.TogglePick(Find(loadout, "stick")));
    // Each letter takes one cell. Of 6 cells "cat" uses 3, so "stick" with its 5 letters lacks 2,
    // while "be" still fits and leaves 1 free.
    EXPECT_EQ(loadout.MissingCellsFor(Find(loadout, "stick")), 2);
    EXPECT_TRUE(loadout.TogglePick(Find(loadout, "be")));
    // Order matters: the first pick becomes the starter relic, so "be" has to stand before "cat".
    EXPECT_TRUE(loadout.MovePick(1, 0));
    EXPECT_EQ(loadout.TryHandOver(), "");

    const GameManager& game = GameManager::Instance();
    EXPECT_EQ(game.StarterRelicEnglish, "be");
    EXPECT_EQ(game.PrepRelicPicks.size(), 2u);
    // All four slots are handed over, including the empty ones.
    ASSERT_EQ(game.EquippedSkills.size(), 4u);
    EXPECT_EQ(game.EquippedSkills[0], EquippedSkillEntry(SkillId::Fireball, 1));

    const RunLoadout next = Open();
    EXPECT_THAT(next.PickedWords(), ElementsAre("be", "cat"));
    EXPECT_EQ(next.SkillIn(0), SkillId::Fireball);
}

// The lesson's words need the whole capacity. It can be due again when another device has reset the lessons.
TEST_F(RunLoadoutTest, TheLessonBeginsWithAnEmptyLoadout) {
    // A reference into the stored player data, so assigning to it changes what the next loadout
    // sees.
    bool& isTaught = Data().GetOrCreatePlayerData().LoadoutCapacityTeachCompleted;
    for (const bool isTaughtNow : {true, false}) {
        // The first loadout must be an ordinary one, or there would be nothing to keep. "people"
        // has six letters and fills the whole capacity.
        isTaught = true;
        RunLoadout loadout = Open();
        loadout.TogglePick(Find(loadout, "people"));
        loadout.AssignSkill(0, SkillId::Fireball);
        loadout.KeepForNext();
        isTaught = isTaughtNow;
        const RunLoadout next = Open();
        EXPECT_EQ(next.Picks().size(), isTaughtNow ? 1u : 0u);
        EXPECT_EQ(next.SkillIn(0), isTaughtNow ? SkillId::Fireball : SkillId::None);
    }
    isTaught = true;
    // The last round opened a loadout for the lesson, which didn't use what was kept but still
    // used it up. Otherwise "people" would turn up here.
    EXPECT_TRUE(Open().Picks().empty()) << "what was kept is for the next one only";
}

TEST_F(RunLoadoutTest, PaidSlotsAndSkillsStayAfterARefusedStart) {
    Data().GetOrCreatePlayerData().Diamond = 100;
    RunLoadout loadout = Open();
    EXPECT_TRUE(loadout.TryBuyNextSlot());
    EXPECT_FALSE(loadout.TryBuyNextSlot());  // 80 more
    EXPECT_TRUE(loadout.TryBuySkill(SkillId::StunHammer));
    // The slot and the hammer cost 78 together. The refused second slot has taken nothing.
    EXPECT_EQ(Data().GetOrCreatePlayerData().Diamond, 22);
    loadout.AssignSkill(1, SkillId::StunHammer);
    loadout.TogglePick(Find(loadout, "be"));

    Data().AddMetaInventoryCount("SmallHpPotion", 2);
    EXPECT_EQ(loadout.quickSlots.TryAssignToSlot(0, ItemType::SmallHpPotion, 2, Data()), "");
    // An item can't be spread over two slots. The message counts from 1, so it names the slot with
    // index 0 as the first.
    EXPECT_THAT(loadout.quickSlots.TryAssignToSlot(1, ItemType::SmallHpPotion, 1, Data()), HasSubstr("第 1 格"));
    Data().AddMetaInventoryCount("SmallHpPotion", -1);  // by another device
    // Two potions are assigned but only one is left. The start is refused, yet the slot that was
    // paid for has to stay recorded for the session.
    EXPECT_THAT(loadout.TryHandOver(), HasSubstr("数量不足"));
    EXPECT_EQ(GameManager::Instance().PrepSessionSkillSlots, 2);

    Data().AddMetaInventoryCount("SmallHpPotion", 1);
    EXPECT_EQ(loadout.TryHandOver(), "");
    // Only a successful handover takes the potions out of the warehouse.
    EXPECT_EQ(Data().GetMetaInventoryCount("SmallHpPotion"), 0);
    EXPECT_TRUE(GameManager::Instance().RunSessionUnlockedSkills.contains(SkillId::StunHammer));

    // Everything that went into the run comes back: the 2 potions, and the 78 diamonds for the
    // slot and the skill.
    RunSettlementRules::PayUnfinishedRun(&Data());  // the game was killed before the run began
    EXPECT_EQ(Data().GetMetaInventoryCount("SmallHpPotion"), 2);
    EXPECT_EQ(Data().GetOrCreatePlayerData().Diamond, 100);
}

TEST_F(RunLoadoutTest, AGrownCapacityIsShownOnce) {
    EXPECT_FALSE(Open().NoteFreeCapacity()) << "the first visit";
    // The stored 5 is below the present 6, so growth is reported and 6 is stored, which makes the
    // next call return false.
    Data().GetOrCreatePlayerData().LastSeenPrepFreeCap = 5;
    EXPECT_TRUE(Open().NoteFreeCapacity());
    EXPECT_FALSE(Open().NoteFreeCapacity());
    // A stored value above the present one isn't growth, but it must still be lowered to 6. If 9
    // stayed, a later growth to 7 would go unnoticed.
    Data().GetOrCreatePlayerData().LastSeenPrepFreeCap = 9;
    EXPECT_FALSE(Open().NoteFreeCapacity());
    EXPECT_EQ(Data().GetOrCreatePlayerData().LastSeenPrepFreeCap, 6);
}

TEST_F(RunLoadoutTest, MoreRoomIsPromisedWhileThereAreWordsForIt) {
    // Leaves just the 11 words of the two test books to count on. With 5 of them mastered 6
    // remain, and 0 then means that no further cell can be promised.
    ShipNoBooks();
    EXPECT_EQ(Open().WordsToNextCell(), 9);
    Data().SetVocabProgressStatusBatch(1, {1, 2, 3, 4, 5}, VocabProgressStatus::Mastered);
    EXPECT_EQ(Open().WordsToNextCell(), 0) << "eight are needed, and six are left";
}

TEST_F(RunLoadoutTest, ListsSortAndSearch) {
    const RunLoadout loadout = Open();
    std::vector<std::string> words;
    for (const LoadoutRelic& relic : loadout.Relics()) words.push_back(relic.word->English);
    // Shorter words come first, and words of equal length are in alphabetical order, with both
    // books mixed. "bus" isn't listed, as nobody has mastered it here.
    EXPECT_THAT(words, ElementsAre("am", "be", "in", "is", "mr", "cat", "dog", "head", "stick", "people"));

    std::vector<int> ranks;
    for (const char* word : {"bus", "Tree", "apple", "3d", "123", ""}) {
        // The rank follows the first letter, without regard to case, in the order B/D/E/F/I/M/R/T:
        // "bus" gets 0 and "Tree" 7. Leading digits are skipped, so "3d" counts as D with 1. Other
        // letters get 8, and text without letters gets 9.
        ranks.push_back(PrepRelicLoadoutRules::TypeSortRank(word));
    }
    EXPECT_THAT(ranks, ElementsAre(0, 7, 8, 1, 9, 9));
    // Blanks around the search text and its case don't matter. A search for blanks alone matches
    // everything, even an empty text.
    EXPECT_TRUE(PrepRelicSearch::Matches(" CAT ", "the cat"));
    EXPECT_TRUE(PrepRelicSearch::Matches("  ", ""));
    EXPECT_FALSE(PrepRelicSearch::Matches("x", "a"));
}

TEST_F(RunLoadoutTest, TheSameWordFromSeveralBooksCanBeToldApart) {
    // Replaces the second book, so that "bus" now stands in both.
    PutBook(2, {"stick", "be", "bus"});
    for (const int book : {2, 1}) {
        const WordEntry* bus = DataServiceLocator::Dict()->FindByEnglish(book, "bus");
        Data().UpsertVocabProgress(bus->WordId, book, VocabProgressStatus::Mastered);
    }
    GameDriver game;
    RunLoadoutOverlay::Show("Battle");
    game.Run(0.2);
    std::vector<std::string> heads;
    // Both rows have the same name, and a lookup by name would find only one of them. So every
    // text in the scene is examined.
    for (const UiText* text : Scene::FindAll<UiText>()) {
        if (text->Node().Parent()->Name() == "Tut_RelicRow_bus" && text->Node().Name() == "Head") {
            heads.push_back(text->Text());
        }
    }
    EXPECT_THAT(heads, ElementsAre(HasSubstr("小学词库"), HasSubstr("初中词库")));
    // "be" is in one book only, and its row therefore needs no book name.
    EXPECT_THAT(GameDriver::TextOf("Tut_RelicRow_be", "Head"), Not(HasSubstr("词库")));
}

TEST_F(RunLoadoutTest, WhatBelongsTogetherStandsInOneLine) {
    // This book isn't one of the two that the fixture writes. The test needs a long word with a
    // high tier to make the row as full as possible.
    const WordEntry* word = DataServiceLocator::Dict()->FindByEnglish(4, "straightforward");
    ASSERT_TRUE(word);
    Data().UpsertVocabProgress(word->WordId, 4, VocabProgressStatus::Mastered);
    Data().SetRelicMetagameTier(word->Identity, 8);
    GameDriver game({.width = 1024, .height = 768});
    // Where lines break depends on the widths of the glyphs, so the game's own font must be set
    // before the overlay is built.
    Font::SetDefault(BattleHudFontProvider::Get());
    RunLoadoutOverlay::Show("Battle");
    game.Run(0.2);
    for (UiText* text : Scene::FindAll<UiText>()) {
        if (text->Text().find("◆") != std::string::npos) {
            EXPECT_EQ(text->LineCount(), 1) << text->Text();
        }
    }
    // The search brings the row into the list, where it can be measured.
    game.Tap("RelicSearchBg");
    game.Type("straightforward");
    game.Run(0.2);
    const std::string row = "Tut_RelicRow_straightforward";
    EXPECT_THAT(GameDriver::TextOf(row, "Stats"), HasSubstr("<nobr>拼写挑战概率 +"));
    for (const char* text : {"Head", "Stats"}) EXPECT_TRUE(GameDriver::ShowsAllOf(row, text)) << text;
}

TEST_F(RunLoadoutTest, ThreeTapsLeadIntoTheBattle) {
    GameDriver game;
    bool hasBegun = false;
    // Stands in for the battle and only notes that the loadout has led there.
    Scenes::Define("Battle", [&] { hasBegun = true; });
    Data().GetOrCreatePlayerData().Diamond = 50;
    RunLoadoutOverlay::Show("Battle");
    game.Run(0.2);
    game.Tap("Tut_ReadyConfirm");
    game.Run(0.2);
    EXPECT_THAT(GameDriver::TextOf("Box", "Text"), HasSubstr("请至少安装一个技能"));
    game.Tap("知道了");
    game.Tap("Tut_SkillSlotEmpty_0");
    game.Run(0.1);
    game.Tap("Tut_SkillRow_PhaseDash");
    game.Run(0.1);
    EXPECT_TRUE(GameDriver::FindElement("Tut_SkillSlotFilled_0"));
    game.Tap("Tut_RelicRow_be");
    game.Run(0.1);

    game.Tap("QuickSlot0");  // an empty warehouse leads to the shop
    game.Run(0.1);
    const SceneNode* product = GameDriver::FindElement("Product_SmallHpPotion");
    ASSERT_TRUE(product);
    game.Tap(product->FindChild("Buy")->Rect()->ScreenRect().Center());
    game.Run(0.1);
    // The potion has cost 13 of the 50 diamonds.
    EXPECT_EQ(Data().GetOrCreatePlayerData().Diamond, 37);
    EXPECT_EQ(Data().GetMetaInventoryCount("SmallHpPotion"), 1);
    game.Tap("关闭");
    game.Run(0.1);
    game.Tap("Tut_ReadyConfirm");
    game.Run(0.2);
    EXPECT_TRUE(hasBegun);
}

// --- The lesson of the first loadout ---

// How high on the screen the list shows the word: 0 where the list doesn't reach.
float HeightOf(const std::string& word) {
    // Screen y grows upwards, so a larger value means nearer to the top of the list. A missing row
    // compares as the lowest, which suits the checks that one word comes after another.
    const SceneNode* row = GameDriver::FindElement("Tut_RelicRow_" + word);
    return row ? row->Rect()->ScreenRect().y : 0.0f;
}

// A player who opens the loadout for the first time.
class FirstVisit {
public:
    GameDriver game;
    bool hasDeparted = false;

    FirstVisit() {
        // The scene keeps a pointer to this object, so it must not be moved, and must live as long
        // as the scene can be loaded.
        Scenes::Define("Battle", [this] { hasDeparted = true; });
    }
    // Can be called repeatedly on the same object: the skip test does so for each step. The
    // lessons are marked as not done before the overlay opens, since that is when it has to decide
    // whether to teach.
    void Open() {
        hasDeparted = false;
        PlayerData& player = DataServiceLocator::Data()->GetOrCreatePlayerData();
        player.LoadoutCapacityTeachCompleted = player.InRunTeachCompleted = false;
        RunLoadoutOverlay::Show("Battle");
        game.Run(0.2);
    }
    // Returns whether there was a tip to follow, so false means that the lesson isn't leading any
    // more.
    bool FollowTip() {
        const bool isLed = _learner.FollowTip();
        game.Run(0.4);  // what has just appeared can't be tapped for 0.25 s
        return isLed;
    }

private:
    // Has to be declared after the driver: members are initialized in this order, and the learner
    // is given the driver.
    Learner _learner{game};
};

TEST_F(RunLoadoutTest, FollowingTheLessonEndsWithAWorkingLoadout) {
    // A player who repeats the lesson may know many words.
    std::vector<std::string> words = {"head", "cat", "dog", "is", "am", "in", "mr", "people"};
    // Adds the 26 words "ca" to "cz". In the usual order they come between "be" and "in", so the
    // position of "in" tells whether the lesson's order is in force.
    for (char letter = 'a'; letter <= 'z'; ++letter) words.push_back(std::string("c") + letter);
    PutBook(1, words);
    for (const WordEntry& word : DataServiceLocator::Dict()->GetVocabEntries(1)) {
        Data().UpsertVocabProgress(word.WordId, 1, VocabProgressStatus::Mastered);
    }
    FirstVisit visit;
    visit.Open();
    EXPECT_GT(HeightOf("am"), HeightOf("be"));
    EXPECT_GT(HeightOf("be"), HeightOf("in"));
    EXPECT_GT(HeightOf("in"), HeightOf("ca")) << "the others come after the lesson's";
    // The lesson takes 19 taps: these 18 must not start the battle, and the next one must.
    for (int taps = 0; taps < 18; ++taps) ASSERT_TRUE(visit.FollowTip());
    EXPECT_LT(HeightOf("in"), HeightOf("ca")) << "with the lesson its order ends";
    EXPECT_FALSE(visit.hasDeparted);
    visit.FollowTip();
    ASSERT_TRUE(visit.hasDeparted);

    const GameManager& run = GameManager::Instance();
    EXPECT_EQ(run.PrepRelicPicks.size(), 3u);
    EXPECT_THAT(run.PrepSkillPicks, ElementsAre(SkillId::Fireball));
    EXPECT_EQ(run.StarterItemStacks.size(), 2u);
    EXPECT_TRUE(Data().GetOrCreatePlayerData().LoadoutCapacityTeachCompleted);
}

TEST_F(RunLoadoutTest, PressingOtherThingsNeverBlocksTheLesson) {
    FirstVisit visit;
    visit.Open();
    // A fixed seed makes the same taps come again, so a failure can be repeated.
    Random::Seed(5);
    // Every twelfth round follows the tip, so the disturbance reaches later steps of the lesson
    // too. The window also changes its width now and then: 1329 after round 49, 1379 after round
    // 99.
    for (int taps = 0; !visit.hasDeparted && taps < 400; ++taps) {
        if (taps % 12 == 0) visit.FollowTip();
        if (taps % 50 == 49) visit.game.Resize(1280 + taps, 720);
        visit.game.Tap(Vector2{Random::Range(0.0f, 1280.0f), Random::Range(0.0f, 660.0f)});
        visit.game.Tap("知道了");
    }
    // Whatever state the random taps have left behind, following the tips alone must lead out
    // within 30 more.
    for (int taps = 0; !visit.hasDeparted && taps < 30; ++taps) visit.FollowTip();
    ASSERT_TRUE(visit.hasDeparted);
    std::vector<std::string> words;
    for (const PrepRelicPick& pick : GameManager::Instance().PrepRelicPicks) words.push_back(pick.English);
    // The stray taps must not have changed which words the lesson ends with, nor their order.
    EXPECT_THAT(words, ElementsAre("am", "be", "in"));
}

TEST_F(RunLoadoutTest, ARunCanBeStartedAfterSkippingTheLessonAtAnyStep) {
    // Sorting by type puts "be" before "am", the opposite of the lesson's order. This shows below
    // whether the player's own sorting is back after the skip.
    PrepRelicListSortSettings::Write(PrepRelicListSortMode::Type);
    FirstVisit visit;
    // Steps 0 to 18 cover every point of the 19 taps, from before the first to just before the
    // departure.
    for (int step = 0; step < 19; ++step) {
        SCOPED_TRACE(step);
        visit.Open();
        for (int i = 0; i < step; ++i) visit.FollowTip();
        TutorialSkipChrome::ApplySkip();
        visit.game.Run(0.3);
        EXPECT_GT(HeightOf("be"), HeightOf("am")) << "weapons come first, as the player sorts them";
        EXPECT_FALSE(visit.FollowTip());
        // The warehouse is open only at some steps. At the others there is nothing to tap and the
        // call does nothing.
        visit.game.Tap("Tut_WarehouseClose");
        visit.game.Step();
        // Depending on the step, the lesson has already filled the skill slot. No relic is picked
        // here at all, although a start needs one that fires: the loadout must have it after the
        // skip.
        if (GameDriver::FindElement("Tut_SkillSlotEmpty_0")) {
            // The row may lie outside the visible part of the list, where a tap wouldn't reach it.
            TutorialCoachMark::ScrollToReveal(GameDriver::FindElement("Tut_SkillRow_PhaseDash")->Rect(), 0.0f);
            visit.game.Tap("Tut_SkillRow_PhaseDash");
            visit.game.Step();
            visit.game.Tap("Tut_SkillSlotEmpty_0");  // not there any more if it was chosen before
            visit.game.Step();
        }
        visit.game.Tap("Tut_ReadyConfirm");
        visit.game.Step();
        EXPECT_TRUE(visit.hasDeparted);
    }
}

}  // namespace
