// The tagged log of start-up, platform, dictionary and sound. Its warnings and errors reach the engine's log as
// "[Tag] message | detail".
#pragma once

#include <string_view>

namespace DeviceRuntimeLog {

void Warn(std::string_view tag, std::string_view message, std::string_view detail = {});
void Error(std::string_view tag, std::string_view message, std::string_view detail = {});
// Logs an error with its reason; without a message the reason is the message.
void Exception(std::string_view tag, std::string_view reason, std::string_view message = {});

}  // namespace DeviceRuntimeLog
