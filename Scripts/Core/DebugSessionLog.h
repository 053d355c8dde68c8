// A log of what happened in this session, one JSON object a line, for whoever has to find out why a game misbehaved on
// a phone far away. Nothing in the game reads it. Its files are made at the first record; a log that can't be written
// drops its records.
#pragma once

#include <string>
#include <string_view>

namespace DebugSessionLog {

// `family` groups the records of one feature; `dataJson` is JSON text, written without any check. Three families record
// moments in which a game once froze, and are copied to the engine's log: "FZ1" the panels that pause a battle
// (level-ups, spelling challenges), "FZ2" the steps from the program's start to the menu, "FZ3" a game clock that
// stands still.
void Write(std::string_view family, std::string_view location, std::string_view message,
           std::string_view dataJson = {});

// For records that dozens of units may make in one frame: kept in memory until the next Write, which comes with the
// watchdog's heartbeat within a second. A crash before that loses them.
void Note(std::string_view family, std::string_view location, std::string_view message, std::string_view dataJson = {});

const std::string& PrimaryLogFile();  // empty until the first record, or when it could not be made

}  // namespace DebugSessionLog

// The name that battle code uses for DebugSessionLog.
namespace AgentDebugLog {

inline void Write(std::string_view family, std::string_view location, std::string_view message,
                  std::string_view dataJson = {}) {
    DebugSessionLog::Write(family, location, message, dataJson);
}
inline void Note(std::string_view family, std::string_view location, std::string_view message,
                 std::string_view dataJson = {}) {
    DebugSessionLog::Note(family, location, message, dataJson);
}

}  // namespace AgentDebugLog
