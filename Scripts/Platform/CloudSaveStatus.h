// The state of the player's progress in the cloud, as one line for the main menu. The cloud sync sets it, the menu
// listens to Changed.
#pragma once

#include <optional>
#include <string>

#include "Engine/Base/Event.h"

namespace CloudSaveStatus {

enum class State { Unknown = 0, LocalOnly = 1, Syncing = 2, Synced = 3, Uploading = 4, Failed = 5 };

State Current();
const std::string& Detail();
int LastUploadBytes();

// Without a detail, or with a negative size, the former one stays.
void Set(State state, std::optional<std::string> detail = {}, int uploadBytes = -1);
Event<>& Changed();

std::string StatusLine();
std::string FormatBytes(int bytes);  // "512B", "1.5KB", "2MB"

}  // namespace CloudSaveStatus
