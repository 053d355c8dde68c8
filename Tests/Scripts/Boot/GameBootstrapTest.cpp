// The game from its first frame on, as a player starts it.
#include "Boot/GameBootstrap.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Audio/GameAudio.h"
#include "Audio/GameMusic.h"
#include "Battle/Flow/BattleController.h"
#include "Core/BattleGameplayPause.h"
#include "Core/DebugSessionLog.h"
#include "Core/FreezeWatchdog.h"
#include "Core/GameManager.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/World.h"
#include "Engine/UI/UiText.h"
#include "Game.h"
#include "Meta/MainMenuController.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/PlatformStatusToast.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"

namespace {

using Phase = GameMusic::Phase;

// Each test builds a GameDriver that takes just onStart from the game's own options, so the real
// start callback runs. SetUp has to come before that, because the books and the save must lie on
// disk when the game starts.
class GameStart : public SaveFolder {
protected:
    // With the books installed already: installing them takes long and is tested elsewhere.
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"cat"});
        // The marker has to hold the version the running code reports; together with the book it
        // makes the installation count as done.
        Files::Write(PathOf("dict/.dict_pack_version"), DictRuntimeBootstrap::PackVersion());
    }
    void TearDown() override { SaveFolder::TearDown(); }

    // The scene's name alone isn't enough, as the boot loading screen may still be active when the
    // menu scene already is.
    static bool IsInMenu() { return Scenes::ActiveName() == "MainMenu" && !GameBootLoadingScreen::IsActive(); }
    template <class T>
    static size_t Count() {
        return Scene::FindAll<T>().size();
    }
};

TEST_F(GameStart, EveryServiceExistsOnceInTheMenu) {
    GameDriver game({.onStart = Game::Options().onStart});
    GameBootstrap::Bootstrap();  // a second copy removes itself
    ASSERT_TRUE(game.RunUntil(IsInMenu));
    EXPECT_EQ(Count<GameBootstrap>(), 1u);
    EXPECT_EQ(Count<FreezeWatchdog>(), 1u);
    EXPECT_EQ(Count<GameAudio>(), 1u);
    EXPECT_EQ(Count<GameMusic>(), 1u);
    EXPECT_EQ(Count<MainMenuController>(), 1u);
    // The one expected entry is the single word that SetUp put into book 1.
    EXPECT_EQ(DataServiceLocator::Data()->QueryVocabProgress(1, VocabProgressStatus::Mastered).size(), 1u);
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));

    // Entering it again doesn't build a second menu, but shows the hidden one.
    const Ref<MainMenuController> menu = Scene::Find<MainMenuController>();
    // The root is hidden by hand, so that EnterMainFlow has something to bring back. The reference
    // taken before the call tells the old controller from a new one.
    MainMenuController::RuntimeUiCanvasRoot()->SetActive(false);
    Scene::Find<GameBootstrap>()->EnterMainFlow();
    game.Step();
    EXPECT_TRUE(menu);
    EXPECT_TRUE(MainMenuController::RuntimeUiCanvasRoot()->IsActive());
}

TEST_F(GameStart, ProgressWithoutAnAccountIsTakenOver) {
    PutSave(R"({"saveVersion":6,"saveRevision":5,"unlockedVocabIds":[1,2],"player":{"Diamond":7}})");
    // The second start finds what the first one left: 7 diamonds plus the gift, plus the one added
    // by hand. A gift handed out at each start would show up as a larger number.
    for (int start = 0; start < 2; ++start) {
        // Drops the services of the round before, so that the second start can't go on with the
        // first one's data in memory.
        DataServiceLocator::Set(nullptr, nullptr);
        GameDriver game({.onStart = Game::Options().onStart});
        ASSERT_TRUE(game.RunUntil(IsInMenu));
        // The cast to a reference throws if another kind of service is in place, which fails the
        // test here.
        auto& data = dynamic_cast<JsonFileDataService&>(*DataServiceLocator::Data());
        EXPECT_EQ(data.BoundOpenId(), StoreAccount::LocalPlayer);
        EXPECT_TRUE(data.IsVocabUnlocked(2));
        EXPECT_EQ(data.GetOrCreatePlayerData().Diamond, 7 + TutorialConfig::StarterDiamondGift + start);
        ++data.GetOrCreatePlayerData().Diamond;
        data.SetVocabUnlocked(3, true);
    }
}

// Another process holds the lock file, as a running game does.
TEST_F(GameStart, ASecondRunningGameOnlyShowsAMessage) {
    Folders::SetPersistentData(PathOf("shared"));
    Files::CreateFolder(Folders::PersistentData());
    const std::string lock = PathOf("game.lock");
    // The pipe orders the two processes: the parent's read blocks until the child has tried to
    // take the lock, so the game can't start too early.
    int held[2];
    ASSERT_EQ(pipe(held), 0);
    const pid_t other = fork();
    if (other == 0) {
        const bool isHeld = Files::TryHold(lock);
        // After reporting, the child sleeps and keeps the lock until it is killed. It leaves by
        // _exit, so that the copied test program runs no exit handlers.
        if (write(held[1], &isHeld, 1) == 1) pause();
        _exit(0);
    }
    bool isHeld = false;
    ASSERT_EQ(read(held[0], &isHeld, 1), 1);
    EXPECT_TRUE(isHeld);
    {
        GameDriver game({.onStart = Game::Options().onStart});
        game.Run(0.2);
        // With the lock held elsewhere no service is built, just the message with its button.
        EXPECT_EQ(Count<GameBootstrap>(), 0u);
        EXPECT_TRUE(game.Tap("确定"));
        game.Step();
        EXPECT_TRUE(Application::IsQuitting());
    }
    // SIGKILL can't be caught, so the child gets no chance to unlock anything itself. Waiting for
    // it makes sure that it has ended before the next start tries the lock.
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    GameDriver game({.onStart = Game::Options().onStart});
    EXPECT_EQ(Count<GameBootstrap>(), 1u) << "a killed process releases the lock";
}

TEST_F(GameStart, SavingTroubleIsToldOnce) {
    using enum JsonFileDataService::SaveFailure;
    PutBook(1, {"cat", "dog", "egg"});
    GameDriver game({.onStart = Game::Options().onStart});
    // Gives the message a tenth of a second to appear, then returns its text, or an empty one if
    // there is no toast.
    const auto toast = [&game] {
        game.Run(0.1);
        SceneNode* node = Scene::FindNode("PlatformStatusToast");
        return node ? node->GetInChildren<UiText>()->Text() : "";
    };
    ASSERT_TRUE(game.RunUntil(IsInMenu));
    JsonFileDataService::LocalSaveFailed(CantWrite);
    EXPECT_EQ(toast(), "进度保存失败，请检查存储空间");
    // The toast was up for about 0.1 s when the scene changed, so the menu has to show it again.
    Scenes::Load("Battle");
    game.Step();
    Scenes::Load("MainMenu");
    game.Step();
    EXPECT_EQ(toast(), "进度保存失败，请检查存储空间") << "nobody could read it yet";
    // Seven seconds let the message run out. The same failure is then not told a second time, but
    // the recovery is.
    game.Run(7.0);
    JsonFileDataService::LocalSaveFailed(CantWrite);
    EXPECT_EQ(toast(), "");
    JsonFileDataService::LocalSaveCommitted(true);
    EXPECT_EQ(toast(), "进度已恢复保存");

    // The disk is full, and the load screen of a battle hides whatever is told meanwhile.
    const UsedUp disk(RLIMIT_FSIZE, 500);
    GameManager::Instance().CurrentVocabId = 1;
    Scenes::Load("Battle");
    DataServiceLocator::Data()->SetVocabUnlocked(2, true);
    ASSERT_TRUE(game.RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60.0));
    // Again longer than a toast lasts, so the message must have been held back, not shown unseen
    // and expired.
    game.Run(7.0);
    EXPECT_EQ(toast(), "");
    game.Tap("DepartBtn");
    EXPECT_EQ(toast(), "进度保存失败，请检查存储空间");
}

TEST_F(GameStart, ABattleLeavesNothingBehindInTheMenu) {
    GameDriver game({.onStart = Game::Options().onStart});
    ASSERT_TRUE(game.RunUntil(IsInMenu));
    Scenes::Load("Battle");
    game.Step();
    EXPECT_EQ(Count<BattleController>(), 1u);
    EXPECT_EQ(Count<MainMenuController>(), 0u);

    // After the background, the music of the same phase goes on.
    GameMusic::Instance()->EnterBossEncounter();
    // Imitates the return from the background: the audio stands still until the world reports the
    // end of the pause.
    Audio::SetPaused(true);
    World::RaisePause(false);
    EXPECT_FALSE(Audio::IsPaused());
    EXPECT_EQ(GameMusic::Instance()->CurrentPhase(), Phase::Boss);

    // Leaves two pause reasons and a toast of five seconds behind. One step is far shorter than
    // that, so the scene change must be what removes them.
    BattleGameplayPause::Push(BattleGameplayPause::Backpack | BattleGameplayPause::Settlement);
    PlatformStatusToast::Show("still there?", 5.0f);
    Scenes::Load("MainMenu");
    game.Step();
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    EXPECT_EQ(Scene::FindNode("PlatformStatusToast"), nullptr);
    EXPECT_EQ(GameMusic::Instance()->CurrentPhase(), Phase::NonCombat);
    EXPECT_EQ(Count<MainMenuController>(), 1u);
    EXPECT_EQ(Count<BattleController>(), 0u);
}

}  // namespace
