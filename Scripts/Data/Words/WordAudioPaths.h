// Where a word's recording is found.
#pragma once

#include <string>
#include <string_view>

namespace WordAudioPaths {

std::string ToSafeFileStem(std::string_view english);  // "ice_cream"; empty for a blank text
std::string ResolveExistingFile(int vocabId, std::string_view english);
// An address or path to play: the installed file, else the shipped one.
std::string ResolvePlayableUrl(int vocabId, std::string_view english);
std::string ShippedFile(std::string_view english);  // whether it exists or not; empty for a blank text

}  // namespace WordAudioPaths
