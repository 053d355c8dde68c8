// The save survives kills, full disks and damaged files.
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <random>
#include <thread>

#include "SaveFolder.h"

namespace {

class SaveSafety : public SaveFolder {
protected:
    static constexpr const char* Save = JsonFileDataService::LegacySaveFileName;

    // Changes several things at once and gives all of them the same number, by which a torn save is noticed.
    static void Change(IDataService& data, int number) {
        data.SaveTogether([&] {
            PlayerData& player = data.GetOrCreatePlayerData();
            player.Diamond = number;
            data.SetRelicFragmentCount("apple", number);
            data.UpsertVocabProgress(number % 1000, 1, VocabProgressStatus::Seen, number, number);
            if (number % 3 == 0) data.UpdatePlayerData(player);
        });
    }

    static std::vector<std::string> SetAside() { return Files::List(Folders::PersistentData(), "*.damaged_*"); }
};

// A child process changes the save and reports every change that was saved. It is killed at random moments. The save
// must then hold the last reported change or the one after it, whose report was cut off.
TEST_F(SaveSafety, KillsNeverLoseASavedChange) {
    IDataService& first = Start();
    first.SaveTogether([&] {
        for (int i = 0; i < 1000; ++i) first.UpsertVocabProgress(i, 1, VocabProgressStatus::Seen);
        Change(first, 1);
    });
    DataServiceLocator::Set(nullptr, nullptr);

    std::mt19937 random(7);
    int last = 1;
    for (int round = 0; round < 30; ++round) {
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        const pid_t writer = fork();
        ASSERT_GE(writer, 0);
        if (writer == 0) {
            close(pipe[0]);
            IDataService& data = Start();
            for (int number = data.GetOrCreatePlayerData().Diamond + 1;; ++number) {
                Change(data, number);
                if (write(pipe[1], &number, sizeof(number)) != sizeof(number)) _exit(1);
            }
        }
        close(pipe[1]);
        // Every fourth process is killed while it starts, the others while they write.
        if (round % 4 != 0) {
            ASSERT_EQ(read(pipe[0], &last, sizeof(last)), static_cast<ssize_t>(sizeof(last)));
        }
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 20'000));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        for (int number; read(pipe[0], &number, sizeof(number)) == sizeof(number);) last = number;
        close(pipe[0]);

        IDataService& data = Start();
        const int found = data.GetOrCreatePlayerData().Diamond;
        ASSERT_TRUE(found == last || found == last + 1) << found << " instead of " << last << ", round " << round;
        ASSERT_EQ(data.GetRelicFragmentCount("apple"), found);
        ASSERT_EQ(data.QueryVocabProgress(1).size(), 1000u);
        DataServiceLocator::Set(nullptr, nullptr);
        last = found;
    }
    EXPECT_TRUE(SetAside().empty());
}

TEST_F(SaveSafety, AFullDiskLeavesTheSaveBefore) {
    JsonFileDataService& data = Start();
    Change(data, 1);

    {
        const UsedUp disk(RLIMIT_FSIZE, 500);
        Change(data, 2);
    }
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[JsonFileDataService] Save failed: "));
    EXPECT_TRUE(Files::List(Folders::PersistentData(), "*.new").empty()) << "half a file takes up space";
    EXPECT_EQ(Start().GetOrCreatePlayerData().Diamond, 1);
}

TEST_F(SaveSafety, AWriteThatCantTakeTheSavesPlaceLeavesNoFileBehind) {
    Files::CreateFolder(PathOf("taken.json"));
    EXPECT_FALSE(SaveFile(PathOf("taken.json")).Write("{}"));
    EXPECT_TRUE(Files::List(Folders::PersistentData(), "*.new").empty());
}

TEST_F(SaveSafety, AnArchiveTakesNothingAwayThatCouldNotBeSaved) {
    JsonFileDataService& data = Start();
    data.SwitchToAccount(StoreAccount::LocalPlayer);
    Change(data, 1);
    {
        const UsedUp disk(RLIMIT_FSIZE, 500);
        Change(data, 2);
    }
    ASSERT_FALSE(data.ImportCloudBytes(R"({"unlockedVocabIds":[1,3]})", StoreAccount::LocalPlayer).IsRefused);
    EXPECT_EQ(data.GetRelicFragmentCount("apple"), 2);
    EXPECT_TRUE(data.IsVocabUnlocked(3));

    // The same when the files were deleted while the game runs.
    Change(data, 3);
    for (const std::string& file : Files::List(Folders::PersistentData(), "vellumkeep*")) Files::Delete(file);
    ASSERT_FALSE(data.ImportCloudBytes(R"({"unlockedVocabIds":[1,4]})", StoreAccount::LocalPlayer).IsRefused);
    EXPECT_EQ(data.GetRelicFragmentCount("apple"), 3);
}

// The save can't be opened for a moment, because too many files are open.
TEST_F(SaveSafety, ASaveThatCantBeOpenedIsLeftAlone) {
    Change(Start(), 1);
    Change(Start(), 2);
    DataServiceLocator::Set(nullptr, nullptr);
    const std::string before = Saved();
    int failures = 0;
    const Subscription failed = JsonFileDataService::LocalSaveFailed.Add([&](JsonFileDataService::SaveFailure reason) {
        failures += reason == JsonFileDataService::SaveFailure::StillUnread;
    });

    JsonFileDataService& data = []() -> JsonFileDataService& {
        const UsedUp files(RLIMIT_NOFILE, 0);
        return Start();
    }();
    Change(data, 5);
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(Saved(), before);
    EXPECT_EQ(Start().GetOrCreatePlayerData().Diamond, 2);
    EXPECT_TRUE(SetAside().empty());
    JsonFileDataService::LocalSaveFailed.Remove(failed);

    // Without reading the save nobody can tell whether the archive is newer, so it isn't merged.
    JsonFileDataService& mine = Start();
    mine.SwitchToAccount(StoreAccount::LocalPlayer);
    const std::string detail = [&] {
        const UsedUp files(RLIMIT_NOFILE, 0);
        return mine.ImportCloudBytes(R"({"ownerOpenId":"local_player"})", StoreAccount::LocalPlayer).Detail;
    }();
    EXPECT_THAT(detail, testing::HasSubstr("失败"));
    Change(mine, 7);
    EXPECT_THAT(Saved("vellumkeep_save_local_player.json"), testing::HasSubstr(R"("Diamond":7)"));
}

TEST_F(SaveSafety, AFailureAmongSeveralChangesDoesNotEndTheSaving) {
    JsonFileDataService& data = Start();
    EXPECT_THROW(data.SaveTogether([&] {
        data.SetRelicFragmentCount("apple", 3);
        throw std::runtime_error("a component that fails");
    }),
                 std::runtime_error);
    data.SetVocabUnlocked(2, true);
    EXPECT_TRUE(Start().IsVocabUnlocked(2));
    EXPECT_EQ(Start().GetRelicFragmentCount("apple"), 3);
}

TEST_F(SaveSafety, ADamagedSaveGivesWayToItsCopy) {
    Change(Start(), 1);
    Change(Start(), 2);
    DataServiceLocator::Set(nullptr, nullptr);
    const std::string whole = Saved();
    for (const std::string& damaged : {whole.substr(0, whole.size() / 2), std::string(), std::string("null")}) {
        SCOPED_TRACE(damaged.size());
        for (const std::string& old : SetAside()) Files::Delete(old);
        PutSave(damaged);
        JsonFileDataService& data = Start();
        EXPECT_EQ(data.GetOrCreatePlayerData().Diamond, 1);
        EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[JsonFileDataService] Load failed: "));
        ASSERT_EQ(SetAside().size(), 1u);
        EXPECT_EQ(Files::ReadText(SetAside()[0]), damaged);
        DataServiceLocator::Set(nullptr, nullptr);
    }

    // Without a copy the game begins anew, and the damaged file is kept.
    Files::Delete(PathOf(std::string(Save) + ".copy"));
    for (const std::string& old : SetAside()) Files::Delete(old);
    PutSave("{\"player\":");
    Change(Start(), 5);
    ASSERT_EQ(SetAside().size(), 1u);
    EXPECT_EQ(Files::ReadText(SetAside()[0]), "{\"player\":");
    EXPECT_EQ(Start().GetOrCreatePlayerData().Diamond, 5);
}

}  // namespace
