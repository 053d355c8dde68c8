// Installs the shipped vocabulary books and recordings into the persistent data folder: at the first start, and again
// when a build brings a new pack. Runs behind the boot screen, before any book is read.
#pragma once

#include <string>
#include <string_view>

#include "Engine/Scene/Routine.h"

namespace DictRuntimeBootstrap {

inline constexpr int DictPackVersion = 5;

Routine EnsureReadyCoroutine();
bool IsReady();
const std::string& ResolvedDictRoot();

bool NeedsDictExtract(std::string_view packVersionMarkerText, int packVersion);
bool HasExtractedAudio(const std::string& destRoot);

void Reset();    // for tests: as at process start

}  // namespace DictRuntimeBootstrap

// Where a word's recording is found.
namespace WordAudioPaths {

std::string ToSafeFileStem(std::string_view english);      // empty when nothing remains
std::string FindInDir(const std::string& dir, const std::string& safeStem);
std::string ResolveExistingFile(int vocabId, std::string_view english);
// An address or path to play: the installed file, else the place where it would have shipped.
std::string ResolvePlayableUrl(int vocabId, std::string_view english);

}  // namespace WordAudioPaths
