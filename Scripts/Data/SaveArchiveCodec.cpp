/*
 * Packs saves as gzip and reads them back, accepting plain text as well. Size and number of values
 * are limited before the text is handed on for parsing, and failures are logged.
 */
#include "Data/SaveArchiveCodec.h"

#include <algorithm>

#include "Engine/Base/Codecs.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"

namespace SaveArchiveCodec {

Bytes GzipCompressUtf8(std::string_view json) { return json.empty() ? Bytes() : Codecs::Gzip(json); }

std::optional<std::string> TryGunzipToUtf8(std::string_view bytes) {
    if (bytes.empty()) return {};
    std::string error;
    std::optional<Bytes> text;
    // The limit applies to the unpacked text, since a small archive can unpack to a very large
    // one.
    if (IsGzip(bytes)) text = Codecs::Gunzip(bytes, LongestSave, &error);
    else if (bytes.size() <= LongestSave) text = bytes;
    else error = "The text is too long for a save.";
    // Little text can hold a lot: two bytes a number. Each value but the first of a list follows a comma.
    if (text && std::ranges::count(*text, ',') > static_cast<ptrdiff_t>(MostValues)) {
        error = "There is too much in it for a save.";
        // Dropping the text sends this case through the same logged failure as a bad archive.
        text.reset();
    }
    if (!text) {
        Log::Warning("[SaveArchiveCodec] decompress failed: " + error);
        return {};
    }
    std::string json = Text::Repair(std::move(*text));
    // A text that is empty after the repair also counts as no save.
    return json.empty() ? std::nullopt : std::optional(std::move(json));
}

bool IsGzip(std::string_view bytes) { return bytes.starts_with(GzipMagic); }

bool TryWriteGzipFile(const std::string& path, std::string_view json) {
    std::string error;
    if (Files::Write(path, GzipCompressUtf8(json), &error)) return true;
    Log::Warning("[SaveArchiveCodec] write gzip failed: " + error);
    return false;
}

}  // namespace SaveArchiveCodec
