// The save's text as it travels to and from the cloud archive: gzip of UTF-8. What comes back is outside input.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "Engine/Base/Text.h"

namespace SaveArchiveCodec {

inline constexpr std::string_view GzipMagic = "\x1F\x8B";
inline constexpr size_t MostValues = 600'000;           // in all its lists and records; a full save has 220,000
inline constexpr size_t LongestSave = size_t{8} << 20;  // twice a full one

Bytes GzipCompressUtf8(std::string_view json);                       // nothing for an empty text
std::optional<std::string> TryGunzipToUtf8(std::string_view bytes);  // plain texts are understood as well
bool IsGzip(std::string_view bytes);

}  // namespace SaveArchiveCodec
