// Which lessons an account has had, in all places where that is kept.
#include <gtest/gtest.h>

#include "Tests/Scripts/Data/SaveFolder.h"

namespace {

class TutorialState : public SaveFolder {
protected:
    static constexpr const char* MyKey = "vk_tutorial_completed_v1_me";

    // Signed in, with a fresh record, and nothing remembered on the device.
    static PlayerData& StartAs(const std::string& openId) {
        // The old services are dropped before their folder is deleted, and the preferences are
        // read again after it, so that nothing held in memory brings back the state of an earlier
        // case.
        DataServiceLocator::Set(nullptr, nullptr);
        Files::Delete(Folders::PersistentData());
        Preferences::Reload();
        Start().SwitchToAccount(openId);
        return DataServiceLocator::Data()->GetOrCreatePlayerData();
    }
};

TEST_F(TutorialState, CompletionReachesEveryPlace) {
    const std::string file = PathOf("tutorial_completed_v1_me.flag");
    {
        // StartAs replaces the services, so a player reference is good only until the next
        // StartAs. That is why each case has a block of its own.
        const PlayerData& player = StartAs("me");
        TutorialConfig::ReconcilePersistedCompletionFlag();
        // With no trace of a completion anywhere, reconciling must not invent one in the record,
        // the file or the preferences.
        EXPECT_FALSE(player.TutorialCompleted || Files::Exists(file) || Preferences::GetInt(MyKey));
    }
    {
        SCOPED_TRACE("known by the flag file");
        const PlayerData& player = StartAs("me");
        // The flag file alone proves the completion. The time comes from the preferences, where it
        // is kept as text: "123" becomes 123 in the record, and the missing preference flag is set
        // to 1.
        Files::Write(file, "1");
        Preferences::SetText("vk_tutorial_completed_at_v1_me", "123");
        TutorialConfig::ReconcilePersistedCompletionFlag();
        EXPECT_TRUE(player.TutorialCompleted);
        EXPECT_EQ(player.TutorialCompletedAt, 123);
        EXPECT_EQ(Preferences::GetInt(MyKey), 1);
    }
    {
        SCOPED_TRACE("known by the record, on a new device");
        PlayerData& player = StartAs("me");
        player.TutorialCompleted = true;
        player.TutorialCompletedAt = 77;
        // A pending replay holds back the copy from the record to the device, although the record
        // says completed. Once it is cleared, the same call writes the flag "1" and the time "77".
        player.TeachReplayPending = true;
        TutorialConfig::ReconcilePersistedCompletionFlag();
        EXPECT_FALSE(Files::Exists(file)) << "the story is to be told again";
        player.TeachReplayPending = false;
        TutorialConfig::ReconcilePersistedCompletionFlag();
        EXPECT_EQ(Files::ReadText(file), "1");
        EXPECT_EQ(Preferences::GetText("vk_tutorial_completed_at_v1_me"), "77");

        TutorialConfig::ClearPersistedFlagsForProgressReset();
        // The reset has to remove both traces on the device. One left behind would mark the
        // lessons as completed again at the next reconciling.
        EXPECT_FALSE(Files::Exists(file) || Preferences::GetInt(MyKey));
    }
    {
        SCOPED_TRACE("known for another account");
        const PlayerData& player = StartAs("me");
        // The account is the last part of the key, so a flag of "anonymous" says nothing about
        // "me".
        Preferences::SetInt("vk_tutorial_completed_v1_anonymous", 1);
        TutorialConfig::ReconcilePersistedCompletionFlag();
        EXPECT_FALSE(player.TutorialCompleted);
    }
}

TEST_F(TutorialState, OnlyNewPlayersGetTheLessonsVersionWithoutAQuestion) {
    // Each row after "new" differs from it in a single field, and that alone must prevent the
    // stamp. Stamp is the version expected afterwards, in the record and on the device alike; 0
    // means that none was given.
    const struct {
        const char* Name;
        bool IsReady, IsReplay, HadArchive;
        int Runs, Stamp;
    } cases[] = {{"new", true, false, false, 0, 3},
                 {"too early", false, false, false, 0, 0},
                 {"has played", true, false, false, 2, 0},
                 {"returns", true, false, true, 0, 0},
                 {"replays", true, true, false, 0, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Name);
        PlayerData& player = StartAs("me");
        player.TeachReplayPending = c.IsReplay;
        player.TotalRuns = c.Runs;
        // This is shared by the whole program and not reset by StartAs, so it is set for every
        // case, also when it is false.
        CloudSavePresence::HadExistingArchive = c.HadArchive;
        if (c.IsReady) TutorialConfig::MarkPostLoginArchiveReady();
        TutorialConfig::ApplyStaleTeachCurriculum(nullptr);
        EXPECT_EQ(player.TeachCurriculumVersion, c.Stamp);
        EXPECT_EQ(TutorialConfig::ReadDeviceTeachCurriculumStamp(), c.Stamp);
        // Readiness would otherwise last into the next case, and "too early" would be stamped like
        // "new" before it.
        TutorialConfig::ResetPostLoginArchiveReady();
    }
}

TEST_F(TutorialState, AReplayLastsUntilBothLessonsWereDoneAgain) {
    using namespace TutorialConfig;
    StartAs("me");
    ApplyOpeningSkipTutorial();
    // Skipping opens the second book as well, which makes the locks after the reset below visible.
    EXPECT_TRUE(CanEnterVocabNow(2));
    ResetTeachingContent();
    // Signing in again and reconciling must not bring the completion back from the device while
    // the replay is pending.
    Start().SwitchToAccount("me");
    ReconcilePersistedCompletionFlag();
    EXPECT_FALSE(CanEnterVocabNow(1)) << "the story comes first";
    EXPECT_FALSE(ShouldEaseFirstRunCombat()) << "the player knows the monsters";
    MarkTutorialCompleted();
    EXPECT_TRUE(CanEnterVocabNow(1));
    // The story opens only the first book. The others wait for the remaining lessons.
    EXPECT_FALSE(CanEnterVocabNow(2));

    IDataService& data = *DataServiceLocator::Data();
    // The stock is filled up to what the lessons need, not added to: the three mana potions stay
    // three, while the health potions end at two.
    data.AddMetaInventoryCount("SmallManaPotion", 3);
    EnsureTutorialConsumables();
    EXPECT_EQ(data.GetMetaInventoryCount("SmallHpPotion"), 2);
    EXPECT_EQ(data.GetMetaInventoryCount("SmallManaPotion"), 3);

    const PlayerData& player = data.GetOrCreatePlayerData();
    MarkInRunTeachCompleted();
    // One of the two remaining lessons isn't enough. The second one ends the replay and stamps the
    // current version, in the same call.
    EXPECT_TRUE(player.TeachReplayPending);
    MarkLoadoutCapacityTeachCompleted();
    EXPECT_FALSE(player.TeachReplayPending);
    EXPECT_EQ(player.TeachCurriculumVersion, CurrentTeachCurriculumVersion);
}

TEST_F(TutorialState, MergesTwoSaves) {
    PlayerData local{.TeachCurriculumVersion = -1};
    TutorialConfig::MergeTeachCurriculum(local, {.TeachCurriculumVersion = 2});
    // The higher version wins, so -1 gives way to 2.
    EXPECT_EQ(local.TeachCurriculumVersion, 2);
    // The local save is now at version 2. A completion from version 1 is about older lessons and
    // isn't taken over; one from the same version is.
    EXPECT_FALSE(TutorialConfig::ShouldTakeRemoteTutorialCompleted(
        local, {.TutorialCompleted = true, .TeachCurriculumVersion = 1}));
    EXPECT_TRUE(TutorialConfig::ShouldTakeRemoteTutorialCompleted(
        local, {.TutorialCompleted = true, .TeachCurriculumVersion = 2}));

    // local: pending, taught · other: pending, taught → pending, taught
    const bool cases[][6] = {{false, true, false, false, false, true},
                             {false, false, false, true, false, true},
                             {false, true, true, false, false, true},
                             {true, false, false, true, true, false},
                             {true, true, false, false, true, true}};
    // A pending replay is decided by the local save alone: in the third row the other save's
    // replay isn't taken over. Without one, a lesson taught in either save counts. With one, only
    // the local lesson counts, so in the fourth row the other save's completion can't cut the
    // replay short.
    for (const auto& c : cases) {
        // The indices run backwards because designated initializers have to follow the order in
        // which the fields are declared.
        PlayerData player{.InRunTeachCompleted = c[1], .TeachReplayPending = c[0]};
        TutorialConfig::MergeTeachReplayFlags(player, {.InRunTeachCompleted = c[3], .TeachReplayPending = c[2]});
        EXPECT_EQ(player.TeachReplayPending, c[4]);
        EXPECT_EQ(player.InRunTeachCompleted, c[5]);
    }
}

}  // namespace
