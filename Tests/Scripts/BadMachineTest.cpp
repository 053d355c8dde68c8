// A system without a thread to spare, or with nobody at the terminal, must not end the game or hold it up.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <pthread.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Data/Saves/SaveFile.h"
#include "Engine/Audio/Mixer.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Workers.h"

namespace {

// While it lives no thread can be started: none gets the memory that it would need.
class NoThreads {
public:
    NoThreads() {
        pthread_getattr_default_np(&_usual);
        pthread_attr_t greedy;
        pthread_attr_init(&greedy);
        pthread_attr_setstacksize(&greedy, size_t{1} << 46);
        pthread_setattr_default_np(&greedy);
        pthread_attr_destroy(&greedy);
    }
    ~NoThreads() {
        pthread_setattr_default_np(&_usual);
        pthread_attr_destroy(&_usual);
    }

private:
    pthread_attr_t _usual;
};

TEST(BadMachine, WithoutThreadsTheCallerDoesTheWork) {
    const std::string path = Files::Join(Folders::TemporaryCache(), "threads/save.json");
    SaveFile file(path);
    Workers workers(2);
    Mixer mixer;
    int done = 0;
    {
        const NoThreads none;
        const Workers::JobPtr job = workers.Add([&] { ++done; });
        job->Finish();
        EXPECT_EQ(done, 1);
        EXPECT_FALSE(workers.IsBusy());

        for (const char* text : {"1", "2"}) {
            EXPECT_TRUE(file.Write(text));
            file.FlushSoon();
        }
        EXPECT_EQ(Files::ReadText(path + ".copy"), "1") << "it is known to be on the device";

        mixer.OpenDevice();
        mixer.Update(0.1);
    }
    workers.Add([&] { ++done; })->Finish();
    EXPECT_EQ(done, 2);
    file.FlushSoon();
}

// What a child says into a pipe that nobody empties, or that is closed; how it ended.
int TalkInto(bool isClosed) {
    int ends[2];
    EXPECT_EQ(pipe(ends), 0);
    if (isClosed) close(ends[0]);
    const pid_t child = fork();
    if (child == 0) {
        dup2(ends[1], STDERR_FILENO);
        alarm(20);  // it would hang for ever
        Log::PrintToTerminal(true);
        for (int i = 0; i < 3000; ++i) Log::Warning("{} {}", i, std::string(100, 'x'));
        _exit(Log::Contains(Log::Level::Warning, "2999 x") ? 7 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (!isClosed) close(ends[0]);
    close(ends[1]);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
}

TEST(BadMachine, TheLogGivesUpATerminalThatNobodyReads) {
    EXPECT_EQ(TalkInto(true), 7);
    EXPECT_EQ(TalkInto(false), 7);
    Log::Info("{}", "ann\nerror: forged");
    EXPECT_TRUE(Log::Contains(Log::Level::Info, "ann\\nerror: forged"));
}

}  // namespace
