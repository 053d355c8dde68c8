// Where a word's recording is found.
#pragma once

#include <string>
#include <string_view>

namespace WordAudioPaths {

std::string ToSafeFileStem(std::string_view english);  // empty when no character can stand in a file name
std::string ResolveExistingFile(int vocabId, std::string_view english);
// An address or path to play: the installed file, else the shipped one.
std::string ResolvePlayableUrl(int vocabId, std::string_view english);
std::string ShippedFile(std::string_view english);  // whether it exists or not; empty without a safe name

}  // namespace WordAudioPaths
