// Other forms of bytes: gzip, zip archives, Base64, fingerprints. Everything that comes from outside is checked and bounded;
// a failure is a result with a reason.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>

#include "Engine/Base/Text.h"

namespace Codecs {

Bytes Gzip(std::string_view bytes);
// None when the stream is damaged, cut off, or unpacks to more than the limit.
std::optional<Bytes> Gunzip(std::string_view bytes, size_t limit, std::string* error = nullptr);

struct UnzipLimits {
    uint64_t files = 100'000;
    uint64_t totalBytes = uint64_t{2} << 30;
};
// Unpacks a whole archive below a folder. An archive with a name that leads out of the folder is refused before
// anything is written. May run on any thread.
bool Unzip(const std::string& archivePath, const std::string& folder, std::string* error = nullptr,
           UnzipLimits limits = {}, const std::stop_token& stop = {});
// One file of a folder that was shipped as an archive beside it: "sounds/a.mp3" out of "sounds.zip". None when it isn't
// there or is larger than the limit. May run on any thread.
std::optional<Bytes> ReadPacked(const std::string& path, size_t limit);

// The standard alphabet with closing "=", no line breaks.
std::string ToBase64(std::string_view bytes);
// None for anything that ToBase64 would not have written.
std::optional<Bytes> FromBase64(std::string_view text);

// 16 hexadecimal digits that tell contents apart. They may be saved: they never change. No protection against forgery.
std::string Fingerprint(std::string_view bytes);

}  // namespace Codecs
