// Packs the save's text for the cloud archive, and unpacks what comes from there: gzip of UTF-8. An archive may hold
// anything, so its size is limited.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "Engine/Base/Text.h"

namespace SaveArchiveCodec {

inline constexpr std::string_view GzipMagic = "\x1F\x8B";
inline constexpr size_t MostValues = 600'000;  // in all lists and records; with every word mastered it has 220,000
inline constexpr size_t LongestSave = size_t{8} << 20;  // twice the length of such a save

Bytes GzipCompressUtf8(std::string_view json);
std::optional<std::string> TryGunzipToUtf8(std::string_view bytes);  // returns text that isn't packed as it is
bool IsGzip(std::string_view bytes);

}  // namespace SaveArchiveCodec
