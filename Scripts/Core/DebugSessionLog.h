// A log of what happened in this session, one JSON object a line, for whoever has to find out why a game misbehaved on
// a phone far away. Nothing in the game reads it. Its files are made at the first record; a log that can't be written
// drops its records.
#pragma once

#include <string>
#include <string_view>

namespace DebugSessionLog {

// `family` groups records of one concern; `dataJson` is JSON text and goes in as it stands.
void Write(std::string_view family, std::string_view location, std::string_view message,
           std::string_view dataJson = {});

const std::string& PrimaryLogFile();  // empty until the first record, or when it could not be made
void Reset();                         // for tests: the next record opens new files

}  // namespace DebugSessionLog

// How battle code writes to it.
namespace AgentDebugLog {

inline void Write(std::string_view family, std::string_view location, std::string_view message,
                  std::string_view dataJson = {}) {
    DebugSessionLog::Write(family, location, message, dataJson);
}

}  // namespace AgentDebugLog
