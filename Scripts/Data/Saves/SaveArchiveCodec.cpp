/*
 * Packs save text with gzip and unpacks it again within limits. TryGunzipToUtf8 sends packed and
 * plain input through the same checks: first the length, then the number of commas, then a repair
 * of the text. Text that is empty at the end counts as none.
 */
#include "Data/Saves/SaveArchiveCodec.h"

#include <algorithm>

#include "Engine/Base/Codecs.h"
#include "Engine/Base/Log.h"

namespace SaveArchiveCodec {

Bytes GzipCompressUtf8(std::string_view json) { return json.empty() ? Bytes() : Codecs::Gzip(json); }

namespace {

std::optional<std::string> Refuse(const std::string& reason) {
    Log::Warning("[SaveArchiveCodec] decompress failed: " + reason);
    return {};
}

}  // namespace

std::optional<std::string> TryGunzipToUtf8(std::string_view bytes) {
    Bytes text;
    if (IsGzip(bytes)) {
        std::string error;
        // The packed size says little about the unpacked one, so the limit of 8 × 1,048,576 =
        // 8,388,608 bytes is handed to Gunzip.
        std::optional<Bytes> unpacked = Codecs::Gunzip(bytes, LongestSave, &error);
        if (!unpacked) return Refuse(error);
        text = std::move(*unpacked);
    } else {
        if (bytes.size() > LongestSave) return Refuse("The text is too long for a save.");
        text = bytes;
    }
    // A short text can hold very many values, "0,0,0,…", which would take far more memory than the text. Counting
    // commas counts them.
    if (std::ranges::count(text, ',') > static_cast<ptrdiff_t>(MostValues)) {
        return Refuse("There is too much in it for a save.");
    }
    text = Text::Repair(std::move(text));
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

bool IsGzip(std::string_view bytes) { return bytes.starts_with(GzipMagic); }

}  // namespace SaveArchiveCodec
