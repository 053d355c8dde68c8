/*
 * Builds one text line from tag, message and optional detail, and hands it to the engine's log as
 * a warning or an error.
 */
#include "Core/DeviceRuntimeLog.h"

#include <string>

#include "Engine/Base/Log.h"

namespace {

std::string Line(std::string_view tag, std::string_view message, std::string_view detail) {
    std::string line = "[" + std::string(tag) + "] " + std::string(message);
    if (!detail.empty()) line += " | " + std::string(detail);
    return line;
}

}  // namespace

void DeviceRuntimeLog::Warn(std::string_view tag, std::string_view message, std::string_view detail) {
    Log::Warning(Line(tag, message, detail));
}

void DeviceRuntimeLog::Error(std::string_view tag, std::string_view message, std::string_view detail) {
    Log::Error(Line(tag, message, detail));
}

void DeviceRuntimeLog::Exception(std::string_view tag, std::string_view reason, std::string_view message) {
    // An empty reason is left out rather than logged as a detail. With no message either, the word
    // "exception" keeps the line from being blank after its tag.
    if (reason.empty()) return Error(tag, message.empty() ? "exception" : message);
    Error(tag, message.empty() ? reason : message, reason);
}
