// A log of what happened in this session, one JSON object a line, for whoever has to find out why a game misbehaved on
// a phone far away. Nothing in the game reads it. Its files are made at the first record; a log that can't be written
// drops its records.
#pragma once

#include <string>
#include <string_view>

namespace DebugSessionLog {

// `family` tells which concern a record belongs to; `dataJson` is JSON text and goes in as it stands. Three families are
// about moments in which a game once froze, and reach the engine's log as well: "FZ1" the panels that pause a battle
// (level-ups, spelling challenges), "FZ2" the way from the start into the menu, "FZ3" a clock that stands still.
void Write(std::string_view family, std::string_view location, std::string_view message,
           std::string_view dataJson = {});

// For what dozens of units may do in one frame: costs no file access, but goes along with the next Write, which the
// watchdog's heartbeat is at the latest. Only a crash within that second loses it.
void Note(std::string_view family, std::string_view location, std::string_view message, std::string_view dataJson = {});

const std::string& PrimaryLogFile();  // empty until the first record, or when it could not be made

}  // namespace DebugSessionLog

// How battle code writes to it.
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
