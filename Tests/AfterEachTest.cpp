// Every test finds the world as the program's start does: whatever the one before it left behind is gone. The warnings
// and errors that a test logged are printed when it fails or crashes.
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <fstream>

#include "Engine/App/Screen.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/OrderedMap.h"
#include "Engine/Scene/World.h"

namespace {

std::string NameOf(const testing::TestInfo& test) { return fmt::format("{}.{}", test.test_suite_name(), test.name()); }

// What was logged again and again is printed once, with its count.
void PrintLog() {
    OrderedMap<std::string, int> counts;
    for (const Log::Entry& entry : Log::Entries()) {
        if (entry.level == Log::Level::Info) continue;
        ++counts[(entry.level == Log::Level::Error ? "error: " : "warning: ") + entry.message];
    }
    for (const auto& [text, count] : counts) {
        fmt::print(stderr, "{}{}\n", text, count == 1 ? "" : fmt::format(" ({} times)", count));
    }
}

// The sanitizers end the program in this way, too: see Leaks.cpp.
void OnAbort(int) {
    alarm(5);  // it may have crashed while it logged
    if (const auto* test = testing::UnitTest::GetInstance()->current_test_info()) {
        fmt::print(stderr, "{} crashed\n", NameOf(*test));
    }
    PrintLog();
}

// For the end of ./check: the tests that failed, and the one that is running. However the process ends, the file named by
// FAILED_TESTS tells where.
std::string s_failed;
void ListFailed(const std::string& running) {
    if (const char* file = std::getenv("FAILED_TESTS")) std::ofstream(file) << s_failed << running;
}

class AfterEachTest : public testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest&) override {
        Log::PrintToTerminal(false);
        std::signal(SIGABRT, OnAbort);
    }
    void OnTestStart(const testing::TestInfo& test) override {
        Log::Clear();
        ListFailed(NameOf(test) + " didn't end\n");
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) {
            PrintLog();
            s_failed += NameOf(test) + "\n";
        }
        World::Reset();
        Screen::SetSize(1280, 720);
    }
    void OnTestProgramEnd(const testing::UnitTest&) override {
        ListFailed("");
        std::signal(SIGABRT, SIG_DFL);  // the leak check comes after the tests and their log, when both are gone
    }
};

const bool s_joined = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new AfterEachTest);
    return true;
}();

}  // namespace
