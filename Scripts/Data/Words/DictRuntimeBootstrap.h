// Installs the shipped vocabulary books and recordings into the persistent data folder: at the first start, and again
// when a build brings a new pack. The books come behind the boot screen, before any is read; the recordings follow while
// the game goes on.
#pragma once

#include <string>
#include <string_view>

#include "Engine/Scene/Routine.h"

namespace DictRuntimeBootstrap {

// Of the books and recordings that are shipped: the build makes it out of what they contain.
std::string PackVersion();

Routine EnsureReadyCoroutine();
// Copies one shipped book over the installed one.
bool InstallBook(const std::string& fileName);
bool IsReady();                  // the books
bool IsUnpacking();              // the recordings
std::string ResolvedDictRoot();  // for any thread

bool NeedsDictExtract(std::string_view packVersionMarkerText, std::string_view packVersion);
bool HasExtractedAudio(const std::string& destRoot);

}  // namespace DictRuntimeBootstrap
