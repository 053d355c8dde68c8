// A double tap does what one tap does, and a press that was meant for the fight does nothing in a window that opens
// under it.
#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Features/SpellingAltar.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/GameManager.h"
#include "Core/RunRecords.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Graphics/Camera.h"
#include "Meta/RunLoadoutOverlay.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"
#include "Tutorial/TutorialCoachMark.h"

namespace {

constexpr int Book = 1;

// The book is written before a stage is built, because the stage looks up "ox" in it and uses the
// entry without asking whether it was found.
class DoubleTapTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(Book, {"ox", "up", "apple", "banana", "am", "be", "in", "is", "mr"});
    }
};

// A fight with all its screens, and a hero with gold and items.
struct Stage {
    // Declared first, so it is there before any node is created and is torn down after the hero.
    GameDriver game;
    // Optional so that it can be made in the constructor's body, after the run has been reset and
    // the camera exists.
    std::optional<ArmedHero> hero;
    PlayerInventory* items = nullptr;
    BattleHud* hud = nullptr;

    Stage() {
        GameManager& run = GameManager::Instance();
        run.ResetRunState();
        run.CurrentVocabId = Book;
        run.RunTaskWordIds = {0};
        run.RunGold = 10000;
        SceneNode::Create("Camera").Add<Camera>();
        hero.emplace();
        items = &hero->node.Add<PlayerInventory>();
        items->AddCount(ItemType::SpeedPotion, 9);
        hero->node.Add<SkillController>();
        hud = &SceneNode::Create("Director").Add<BattleHud>();
        // The command holds on to this stage, so a stage must stay where it was built and not be
        // copied or moved.
        hud->SetCommands({.SyncGameplayPause = [this] { hud->ApplyCombatPauseFromUi(false, false); }});
        hud->RegisterPlayer(hero->node);
        hud->BindTask({.word = &Ox(), .vocabId = Book, .total = 1, .timeRemaining = 100.0f});
        game.Run(0.2);
    }
    // The manager is shared by the whole program, so gold and tasks would otherwise carry over
    // into the next test.
    ~Stage() { GameManager::Instance().ResetRunState(); }

    static const WordEntry& Ox() { return *DataServiceLocator::Dict()->FindByEnglish(Book, "ox"); }
    // A missing element fails the test and yields the origin, so that the case goes on to its end
    // instead of crashing. With a part, the centre is that of a descendant, such as the button in
    // a row.
    static Vector2 CentreOf(const std::string& name, const char* part = nullptr) {
        const SceneNode* node = GameDriver::FindElement(name);
        if (node && part) node = node->FindDescendant(part);
        EXPECT_TRUE(node) << name;
        return node ? node->Rect()->ScreenRect().Center() : Vector2{};
    }
    void OpenRelics() {
        game.Press(Key::I);
        game.Tap("Tab_法宝");
    }
    size_t Bagged() const { return hero->node.Get<RelicBag>()->Relics().size(); }
    static RunRelicItem Relic(const char* word) { return RunRelicItem::Create(-1, word, 1, false, 0); }
};

// Each opens a screen and gives the place to tap.

Vector2 OpenShop(Stage& stage) {
    const auto& shop = SceneNode::Create("Teacher").Add<NpcShopBehaviour>();
    stage.game.Run(0.2);
    stage.game.Tap("打开商店");
    // The last but one, so that another row comes after it. Should the bought row go, that one
    // could slide under the finger and be bought by the second tap. The list is scrolled first so
    // that the row is in view.
    const ShopGoodsEntry& word = *(shop.Goods().end() - 2);
    GameDriver::FindElement("ShopPanel")->GetInChildren<ScrollView>()->SetPosition(0.0f);
    stage.game.Run(0.1);
    return Stage::CentreOf("ShopRow_" + word.English, "BuyBtn");
}

Vector2 OpenBag(Stage& stage) {
    // Two relics of the same word, so a row for "at" can still be there for the second tap after
    // one of them has been put on.
    for (const char* word : {"at", "at", "in"}) stage.hero->node.Get<RelicBag>()->PickUp(Stage::Relic(word));
    stage.OpenRelics();
    return Stage::CentreOf("BpRow_at", "EquipBtn");
}

Vector2 OpenWornRelics(Stage& stage) {
    // Three are worn, so a second one taken off by mistake would show as 1 instead of 2.
    stage.hero->Arm({"at", "be", "in"});
    stage.OpenRelics();
    return Stage::CentreOf("Tut_CapChip_at");
}

Vector2 OpenChallenge(Stage& stage) {
    SpellingChallengeOverlay::Show(&stage.hud->CanvasNode(), &Stage::Ox(), Book, {});
    stage.game.Run(0.1);
    return Stage::CentreOf("提交答案");
}

// The prompt stands where the challenge will offer its hints.
Vector2 ComeToAltar(Stage& stage) {
    // Opened only to learn where the hint button will be, and closed again before the altar
    // exists.
    OpenChallenge(stage);
    const Vector2 hint = Stage::CentreOf("PronounceHintBtn");
    SpellingChallengeOverlay::DismissActive();
    SceneNode& altar = SceneNode::Create("Altar");
    altar.Add<SpellingAltar>();
    stage.game.Run(0.2);
    const Camera& eye = *Camera::Main();
    // With the altar at the origin, its prompt is off from the hint by this much in the world, so
    // moving the altar by it brings the two together. If the hint is at (2, 1) and the prompt at
    // (0, -1), the altar goes to (2, 2). The hero moves along so that the prompt stays.
    const Vector2 way = eye.ScreenToWorld(hint) - eye.ScreenToWorld(Stage::CentreOf("打开祭坛"));
    altar.SetPosition(way);
    stage.hero->node.SetPosition(way);
    stage.game.Run(0.2);
    EXPECT_LT(Distance(Stage::CentreOf("打开祭坛"), hint), 5.0f);
    return hint;
}

// A tap beside the card of a found relic closes it.
Vector2 FindRelic(Stage& stage) {
    // Index 3 of the quick bar is the slot named QSlot_4. The finger is on it, so a second tap
    // that got through after the card has closed would drink a potion and leave 8.
    stage.items->AssignToQuickBar(ItemType::SpeedPotion, 3);
    RelicPickup::Spawn(Stage::Relic("owl"), {});
    EXPECT_TRUE(stage.game.RunUntil([] { return GameDriver::FindElement("RelicDetailPopup"); }));
    return Stage::CentreOf("QSlot_4");
}

// Another one lies beside it, and is offered as soon as the first one is taken.
Vector2 FindTwoRelics(Stage& stage) {
    RelicPickup::Spawn(Stage::Relic("owl"), {});
    // Close enough to be in reach without a step, so its card can open under the second tap, with
    // its button in the same place.
    RelicPickup::Spawn(Stage::Relic("dog"), {0.3f, 0.0f});
    EXPECT_TRUE(stage.game.RunUntil([] { return GameDriver::FindElement("RelicDetailPopup"); }));
    return Stage::CentreOf("拾取");
}

void OfferSkills(Stage& stage) {
    stage.hero->stats->AddBonus(&PlayerTotals::TotalSpellingChallengeChanceBonus, -1.0f);  // no challenge for certain
    stage.hud->ShowUpgradePanel(2);
}

Vector2 LevelUp(Stage& stage) {
    // The skill sits in slot 0, right where the finger will be. If a tap fell through to it, its
    // cooldown would tell.
    stage.hero->skills->FromEntries({{SkillId::PhaseDash, 1}});
    OfferSkills(stage);
    return Stage::CentreOf("SkillSlot_0");
}

// A solved challenge is about to close, and the cards of its reward will stand in its place.
Vector2 SolveChallenge(Stage& stage) {
    // Makes the challenge certain, the opposite of what OfferSkills does. The tap on the middle
    // card then leads to it, and the keys spell "ox" and submit it.
    stage.hero->stats->AddBonus(&PlayerTotals::TotalSpellingChallengeChanceBonus, 1.0f);
    stage.hud->ShowUpgradePanel(2);
    stage.game.Run(0.1);
    const Vector2 middle = Stage::CentreOf("UpgradeSub");
    stage.game.Tap(middle);
    for (const Key key : {Key::O, Key::X, Key::Return}) stage.game.Press(key);
    EXPECT_TRUE(SpellingChallengeOverlay::IsBlockingGameHotkeys());
    // Together with the half second that the test itself waits, the taps come about 2 seconds
    // after the answer, around the moment when the challenge gives way to the cards.
    stage.game.Run(1.5);
    return middle;
}

// The altar asks for its next word as soon as the first one has been celebrated.
Vector2 SolveFirstOfTwoWords(Stage& stage) {
    const WordEntry* next = DataServiceLocator::Dict()->FindByEnglish(Book, "up");
    // Called when the first word is done, whatever the outcome. It keeps a reference to the stage,
    // which outlives the overlay's use of it here.
    const auto ask = [&stage, next](SpellingChallengeOverlay::Outcome) {
        SpellingChallengeOverlay::Show(&stage.hud->CanvasNode(), next, Book, {});
    };
    SpellingChallengeOverlay::Show(&stage.hud->CanvasNode(), &Stage::Ox(), Book, ask);
    stage.game.Run(0.1);
    const Vector2 submit = Stage::CentreOf("提交答案");
    for (const Key key : {Key::O, Key::X, Key::Return}) stage.game.Press(key);
    stage.game.Run(1.5);
    return submit;
}

Vector2 ReadTips(Stage& stage) {
    const TutorialCoachMark::Targets lit = {GameDriver::FindElement("TaskPanel")->Rect()};
    // The second tip opens from the closing of the first, with its button in the same place. The
    // targets are copied into the callback because it runs after this function has returned.
    TutorialCoachMark::Show(lit, "先说这个。", {.onClosed = [lit] { TutorialCoachMark::Show(lit, "再说那个。", {}); }});
    stage.game.Run(0.1);
    return Stage::CentreOf("下一步");
}

Vector2 OpenLoadout(Stage& stage) {
    RunLoadoutOverlay::Show("Battle");
    stage.game.Run(0.2);
    stage.game.Tap("Tut_ReadyConfirm");  // which says that a skill is missing
    stage.game.Run(0.4);
    return Stage::CentreOf("知道了") + Vector2{60.0f, 0.0f};  // over the list
}

// Counts from the 10000 that the stage hands out, so the two numbers must be changed together.
int GoldSpent(const Stage&) { return 10000 - GameManager::Instance().RunGold; }

TEST_F(DoubleTapTest, DoesWhatOneTapDoes) {
    // Each row opens a screen, taps its place twice and compares one number afterwards. Yes or no
    // questions are counted as 1 or 0. The functions capture nothing, as they are kept as plain
    // pointers, and get all they need from the stage.
    const struct {
        const char* what;
        Vector2 (*open)(Stage&);
        int (*count)(const Stage&);
        int expected;
        // Seconds between the taps. At 0.1 they are one double tap. The row with 0.25 shows the
        // other side: taps that far apart are two, and both must count.
        double pause = 0.1;
    } places[] = {
        {"one word is bought", OpenShop, [](const Stage& stage) { return int(stage.Bagged()); }, 1},
        {"one relic is put on", OpenBag, [](const Stage& stage) { return stage.hero->relics->EquippedCount(); }, 1},
        {"one relic is taken off", OpenWornRelics,
         [](const Stage& stage) { return stage.hero->relics->EquippedCount(); }, 2},
        {"one attempt is spent", OpenChallenge,
         [](const Stage&) { return int(GameDriver::TextOf("Attempts") == "剩余尝试：2 / 3"); }, 1},
        {"the next word keeps its attempts", SolveFirstOfTwoWords,
         [](const Stage&) { return int(GameDriver::TextOf("Attempts") == "剩余尝试：3/3"); }, 1},
        {"the altar sells no hint", ComeToAltar, GoldSpent, 0},
        {"one found relic is taken", FindTwoRelics, [](const Stage& stage) { return int(stage.Bagged()); }, 1},
        {"no potion is drunk", FindRelic,
         [](const Stage& stage) { return stage.items->GetCount(ItemType::SpeedPotion); }, 9},
        {"no skill is cast", LevelUp, [](const Stage& stage) { return int(stage.hero->skills->IsOnCooldown(0)); }, 0},
        {"no bonus is chosen unseen", SolveChallenge,
         [](const Stage& stage) { return int(stage.hud->IsUpgradePanelVisible()); }, 1},
        {"one tip is closed", ReadTips,
         [](const Stage&) { return int(GameDriver::TextOf("TutorialCoachMark", "Tip") == "再说那个。"); }, 1},
        {"who reads fast closes both tips", ReadTips,
         [](const Stage&) { return int(GameDriver::FindElement("Tip") != nullptr); }, 0, 0.25},
        {"no word is picked under the dialog", OpenLoadout,
         [](const Stage&) { return int(GameDriver::FindElement("SelectedMark") != nullptr); }, 0},
    };
    for (const auto& place : places) {
        SCOPED_TRACE(place.what);
        Start();
        TutorialConfig::ApplyOpeningSkipTutorial();
        // Built anew for each row and gone at the end of it, so that gold, relics and open windows
        // of one case don't reach the next.
        Stage stage;
        const Vector2 finger = place.open(stage);
        // Gives what has just opened time to accept taps. The first tap has to work in most rows,
        // or a screen that ignores both would look right.
        stage.game.Run(0.5);
        for (int tap = 0; tap < 2; ++tap) {
            stage.game.Tap(finger);
            stage.game.Run(place.pause);
        }
        EXPECT_EQ(place.count(stage), place.expected);
    }
}

// The player drags twice at the same place, and a window opens right before the second time.
TEST_F(DoubleTapTest, SteeringAndAimingPressNothingInAnOpeningWindow) {
    // Each row names the control under the finger, how far and how long it is dragged the second
    // time, what opens a window, and the reason by which the HUD knows that window.
    const struct {
        const char* what;
        const char* held;
        Vector2 pull;
        double seconds;
        void (*open)(Stage&);
        BattleGameplayPause::Reason window;
    } gestures[] = {
        {"steering on leaves the card open",
         "VirtualJoystick",
         {60.0f, 0.0f},
         0.2,
         [](Stage& stage) { RelicPickup::Spawn(Stage::Relic("owl"), stage.hero->node.Position()); },
         BattleGameplayPause::RelicDetail},
        {"aiming chooses no skill", "SkillSlot_0", {}, 0.5, OfferSkills, BattleGameplayPause::UpgradePanel},
    };
    for (const auto& gesture : gestures) {
        SCOPED_TRACE(gesture.what);
        Start();
        TutorialConfig::ApplyOpeningSkipTutorial();
        Stage stage;
        // Puts a skill into slot 0, so that holding the finger there in the second row means
        // aiming.
        stage.hero->skills->FromEntries({{SkillId::Fireball, 1}});
        stage.game.Run(0.5);
        // Measured before the window opens, as the finger goes by where the control was and not by
        // what covers it later.
        const Vector2 finger = Stage::CentreOf(gesture.held);
        stage.game.Drag(finger, finger + gesture.pull, 0.1, 1);
        stage.game.Run(0.5);
        gesture.open(stage);
        // Stops at the first frame in which the window is open, so the second drag begins right
        // then. Waiting longer would miss the moment in question.
        ASSERT_TRUE(stage.game.RunUntil([&] { return stage.hud->IsOpen(gesture.window); }, 0.2));
        stage.game.Drag(finger, finger + gesture.pull, gesture.seconds, 1);
        // Neither the press nor the release may have closed the card or chosen a skill, since
        // either would end the pause for this reason.
        EXPECT_TRUE(stage.hud->IsOpen(gesture.window));
    }
}

}  // namespace
