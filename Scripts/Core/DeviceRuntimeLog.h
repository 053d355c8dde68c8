// The tagged log of start-up, platform, dictionary and sound. Warnings and errors reach the engine's log as
// "[Tag] message | detail"; information is for whoever reads the code and goes nowhere.
#pragma once

#include <string_view>

namespace DeviceRuntimeLog {

inline void Info(std::string_view /*tag*/, std::string_view /*message*/, std::string_view /*detail*/ = {}) {}
void Warn(std::string_view tag, std::string_view message, std::string_view detail = {});
void Error(std::string_view tag, std::string_view message, std::string_view detail = {});
// Something failed with this reason. Without a message the reason stands in for it.
void Exception(std::string_view tag, std::string_view reason, std::string_view message = {});

}  // namespace DeviceRuntimeLog
