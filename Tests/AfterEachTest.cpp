// Every test finds the world as the program's start does: whatever the one before it left behind is gone. The warnings
// and errors that a test logged are printed when it fails or crashes.
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>

#include "Engine/App/Screen.h"
#include "Engine/Base/Log.h"
#include "Engine/Scene/World.h"

namespace {

void PrintLog() {
    for (const Log::Entry& entry : Log::Entries()) {
        if (entry.level == Log::Level::Info) continue;
        fmt::print(stderr, "{}: {}\n", entry.level == Log::Level::Error ? "error" : "warning", entry.message);
    }
}

// The sanitizers end the program in this way, too: see Leaks.cpp.
void OnAbort(int) {
    alarm(5);  // it may have crashed while it logged
    if (const auto* test = testing::UnitTest::GetInstance()->current_test_info()) {
        fmt::print(stderr, "{}.{} crashed\n", test->test_suite_name(), test->name());
    }
    PrintLog();
}

class AfterEachTest : public testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest&) override {
        Log::PrintToTerminal(false);
        std::signal(SIGABRT, OnAbort);
    }
    void OnTestStart(const testing::TestInfo&) override { Log::Clear(); }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) PrintLog();
        World::Reset();
        Screen::SetSize(1280, 720);
    }
};

const bool s_joined = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new AfterEachTest);
    return true;
}();

}  // namespace
