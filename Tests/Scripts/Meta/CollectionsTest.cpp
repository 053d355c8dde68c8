// What the menu shows of a player's collections.
#include <gmock/gmock.h>

#include "Audio/AudioSettings.h"
#include "Data/Codex/MonsterCodexProgress.h"
#include "Data/InMemoryDataService.h"
#include "Data/Words/DictService.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Text/Font.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/ScrollView.h"
#include "Meta/MainMenuController.h"
#include "Meta/RelicCabinetCatalog.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/RelicTierColors.h"

namespace {

using testing::HasSubstr;

class CollectionsTest : public SaveFolder {
protected:
    // The order matters: the folder comes first, then the books in it, then the services that read
    // them, and last the game and its menu, which show what the services hold.
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"cat", "egg", "banana"});
        // "egg" is in both books on purpose, to show that a word mastered twice is listed once.
        PutBook(2, {"egg"});
        DataServiceLocator::Set(std::make_unique<DictService>(), std::make_unique<InMemoryDataService>());
        // Without this the lessons would keep parts of the menu locked.
        TutorialConfig::ApplyOpeningSkipTutorial();
        _game.emplace();
        Scenes::Define("MainMenu", [] { SceneNode::Create("MainMenuController").Add<MainMenuController>(); });
        Scenes::Load("MainMenu");
        _game->Run(0.1);
    }
    void TearDown() override {
        // The game goes first, while the folder and the services it may still use are there.
        _game.reset();
        SaveFolder::TearDown();
    }
    static IDataService& Data() { return *DataServiceLocator::Data(); }
    static void Master(int book) {
        for (const WordEntry& word : DataServiceLocator::Dict()->GetVocabEntries(book)) {
            Data().UpsertVocabProgress(word.WordId, book, VocabProgressStatus::Mastered);
        }
    }
    void Tap(const char* element) {
        ASSERT_TRUE(_game->Tap(element)) << element;
        _game->Run(0.1);
    }

    // Optional, because it can only be built in SetUp after the services, and has to be gone
    // before the folder is cleaned up.
    std::optional<GameDriver> _game;
};

TEST_F(CollectionsTest, FragmentsRaiseAWord) {
    Master(1);
    Master(2);
    // Six fragments are one more than the first raise costs: below, tier 2 is reached and one
    // fragment is left.
    Data().AddRelicFragments("banana", 6);
    const auto relics = RelicCabinetCatalog::CollectMastered(Data(), DataServiceLocator::Dict());
    // The books hold four entries but three different words.
    ASSERT_EQ(relics.size(), 3u);            // "egg" once
    EXPECT_EQ(relics[0].English, "banana");  // it can be raised
    EXPECT_EQ(relics[1].English, "cat");

    Font::SetDefault(BattleHudFontProvider::Get());
    Tap("Menu_局外背包");
    EXPECT_TRUE(GameDriver::ShowsAllOf("Relic_banana", "RelicHead")) << "its example, too";
    Tap("可升阶");
    EXPECT_EQ(Data().GetRelicMetagameTier("banana"), 2);
    EXPECT_EQ(Data().GetRelicFragmentCount("banana"), 1);
    EXPECT_THAT(GameDriver::TextOf("Relic_banana", "RelicStats"), HasSubstr("品阶 2/8"));
    EXPECT_THAT(GameDriver::TextOf("Relic_banana", "RelicHead"),
                HasSubstr("<color=" + RelicTierColors::ToRichTextHex(2) + "><nobr>【"))
        << "what the word means has the tier's colour";
    // The effect of the raise has to remove itself once it has played.
    _game->Run(2.0);
    EXPECT_FALSE(GameDriver::FindElement("TierUpSweep"));
}

TEST_F(CollectionsTest, ABeatenFormPaysOnce) {
    // Form 2 of the monster 'b' is the entry "B2" that is tapped below.
    MonsterCodexProgress::TryRevealOnKill('b', 2, false);
    Tap("Menu_怪物图鉴");
    Tap("B2");
    Tap("ClaimBtn");
    EXPECT_EQ(Data().GetOrCreatePlayerData().Diamond, 50);
    Tap("B2");
    // After the claim the button is still shown but takes no more presses, so the 50 diamonds
    // can't be had again.
    EXPECT_FALSE(GameDriver::FindElement("ClaimBtn")->Get<Button>()->IsInteractable());
}

TEST_F(CollectionsTest, WrongWordsCanBeTakenOffTheList) {
    // The id is looked up by spelling, so the test doesn't depend on how the dictionary numbers
    // its words.
    const int egg = DataServiceLocator::Dict()->FindByEnglish(1, "egg")->WordId;
    Data().RecordWrongWord(egg, 1);
    Tap("Menu_错词管理");
    EXPECT_THAT(GameDriver::TextOf("FilterLabel"), HasSubstr("共 1 条"));
    Tap("Remove");
    EXPECT_THAT(GameDriver::TextOf("FilterLabel"), HasSubstr("共 0 条"));
    // The label could be right while the record stayed, so the stored list is checked as well.
    EXPECT_TRUE(Data().QueryWrongWords().empty());
}

TEST_F(CollectionsTest, ChoosingABookScrollsToItsFirstWrongWord) {
    // Many records, so that the list has something to scroll.
    for (int word = 1; word <= 30; ++word) Data().RecordWrongWord(word, 1);
    Tap("Menu_错词管理");
    auto& list = *GameDriver::FindElement("WrongWordsPanel")->FindChild("Scroll")->Get<ScrollView>();
    list.SetPosition(0.5f);
    Tap("Remove");
    // Removing a row must not make the list jump. The tolerance allows for the list being one row
    // shorter.
    EXPECT_NEAR(list.Position(), 0.5f, 0.05f);
    Tap("CycleFilter");
    // 1 is the top of the list, where the first wrong word stands.
    EXPECT_NEAR(list.Position(), 1.0f, 0.001f);
}

TEST_F(CollectionsTest, SettingsTakeEffectAtOnce) {
    Tap("Menu_游戏设置");
    EXPECT_EQ(GameDriver::TextOf("SettingCard_ResetProgress", "Title"), "重置进度") << "there is no cloud";
    const UiRect& slider = *GameDriver::FindElement("SettingCard_音效音量")->FindChild("Slider")->Rect();
    const Rect place = slider.ScreenRect();
    // A tap at four fifths of the slider's width means about 80 percent. Two percent either way
    // are allowed, since the slider's ends needn't match its outline exactly.
    _game->Tap(Vector2{place.x + 0.8f * place.width, place.Center().y});
    EXPECT_NEAR(AudioSettings::SfxVolumePercent(), 80, 2);
    Tap("Btn_重置默认值");
    EXPECT_EQ(AudioSettings::SfxVolumePercent(), 50);
}

}  // namespace
