/*
 * Writes log records and reads them back, from the session files on disk or from the engine's log
 * in memory. The session tests first delete the log folder and reset the world, so that their
 * first record opens a new file with a header line. A further reset ends the session and writes
 * what is still held back.
 */
#include <gtest/gtest.h>

#include "Core/DebugSessionLog.h"
#include "Core/DeviceRuntimeLog.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Log.h"
#include "Engine/Scene/World.h"

namespace {

TEST(Logs, EachSessionRecordIsOneLineOfJson) {
    const std::string folder = Files::Join(Folders::PersistentData(), "logs");
    Files::Delete(folder);
    World::Reset();
    DebugSessionLog::Write("T1", "Here", "a \"quoted\" \\ and\na break");
    // The fourth argument is JSON already and goes into the record as an object, so that data.n
    // can be read as a number below.
    DebugSessionLog::Write("T2", "Here", "plain", R"({"n":1})");
    const auto lines = Files::ReadLines(DebugSessionLog::PrimaryLogFile());
    ASSERT_TRUE(lines && lines->size() == 3);
    EXPECT_TRUE((*lines)[0].starts_with("=== session start "));
    // The line break is escaped, or this record would take two lines. The comparison stops before
    // the timestamp, which differs in each run.
    EXPECT_TRUE((*lines)[1].starts_with(
        R"({"sessionId":"2a5de0","hypothesisId":"T1","location":"Here","message":"a \"quoted\" \\ and\na break","data":{},"timestamp":)"));
    const JsonDocument second = JsonDocument::Parse((*lines)[2]);
    EXPECT_EQ(second.Root()["data"]["n"].AsInt(), 1);
    EXPECT_EQ(Files::ReadText(Files::Join(folder, "debug_latest.txt")), DebugSessionLog::PrimaryLogFile());
    EXPECT_FALSE(Log::Contains(Log::Level::Warning, "")) << "a desktop has no folder for the public copy";
    World::Reset();
}

TEST(Logs, NotesAreWrittenWithTheNextRecordOrAtTheEnd) {
    Files::Delete(Files::Join(Folders::PersistentData(), "logs"));
    World::Reset();
    DebugSessionLog::Note("T1", "Here", "first");
    const std::string path = DebugSessionLog::PrimaryLogFile();
    EXPECT_EQ(Files::ReadLines(path)->size(), 1u) << "the header alone: notes cost no file access";
    DebugSessionLog::Write("T1", "Here", "second");
    DebugSessionLog::Note("T1", "Here", "third");
    // No record follows the third note, so only the end of the session can write it.
    World::Reset();
    const auto lines = Files::ReadLines(path);
    ASSERT_TRUE(lines && lines->size() == 4);
    for (const size_t i : {1, 2, 3}) {
        EXPECT_NE((*lines)[i].find(std::array{"", "first", "second", "third"}[i]), std::string::npos);
    }
}

TEST(Logs, OnlyTheLastSessionsAreKept) {
    const std::string folder = Files::Join(Folders::PersistentData(), "logs");
    Files::Delete(folder);
    for (int day = 10; day < 30; ++day) {
        Files::Write(Files::Join(folder, fmt::format("debug_session_202001{}_120000.log", day)), "old");
    }
    World::Reset();
    DebugSessionLog::Write("T1", "Here", "new");
    const auto logs = Files::List(folder, "*.log");
    // The 20 old files and the new one make 21. Ten stay: the new one and the nine from day 21 to
    // day 29.
    ASSERT_EQ(logs.size(), 10u);
    EXPECT_EQ(Files::Name(logs.front()), "debug_session_20200121_120000.log");
    EXPECT_EQ(logs.back(), DebugSessionLog::PrimaryLogFile());
    World::Reset();
}

TEST(Logs, RuntimeWarningsAndErrorsBeginWithTheirTag) {
    Log::Clear();
    DeviceRuntimeLog::Warn("Dict", "slow", "12 s");
    DeviceRuntimeLog::Exception("Dict", "");
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[Dict] slow | 12 s"));
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "[Dict] exception"));
}

}  // namespace
