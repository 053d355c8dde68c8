// Installs the shipped vocabulary books and recordings into the persistent data folder: at the first start, and again
// when a build ships other ones. The boot screen waits for the books. The recordings are unpacked in the background.
#pragma once

#include <string>
#include <string_view>

#include "Engine/Scene/Routine.h"

namespace DictRuntimeBootstrap {

// The version of the shipped books and recordings: a hash that the build makes of their content.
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
