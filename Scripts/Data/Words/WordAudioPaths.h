// Where a word's recording is found.
#pragma once

#include <string>
#include <string_view>

namespace WordAudioPaths {

std::string ToSafeFileStem(std::string_view english);  // empty when nothing remains
std::string ResolveExistingFile(int vocabId, std::string_view english);
// An address or path to play: the installed file, else the shipped one.
std::string ResolvePlayableUrl(int vocabId, std::string_view english);
std::string ShippedFile(std::string_view english);  // where it lies or would lie; empty when no name remains

}  // namespace WordAudioPaths
