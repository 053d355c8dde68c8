// The small settings of this device: volumes, switches, last choices. Changes are seen at once and reach the file
// with Save. Main thread only.
#pragma once

#include <string>
#include <string_view>

namespace Preferences {

int GetInt(std::string_view key, int otherwise = 0);
std::string GetText(std::string_view key, std::string_view otherwise = {});
void SetInt(std::string_view key, int value);
void SetText(std::string_view key, std::string_view value);

void Delete(std::string_view key);
void DeleteAll();

// Cheap enough for every step of a slider: nothing is written when nothing changed.
bool Save();
// Forgets what was not saved and reads the file again when it is next asked.
void Reload();

}  // namespace Preferences
