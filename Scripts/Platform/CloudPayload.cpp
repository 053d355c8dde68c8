/*
 * Converts a save to archive text and back without shared state. Decode accepts more than Encode
 * writes: Base64 without the prefix, plain text and raw bytes.
 */
#include "Platform/CloudPayload.h"

#include "Data/Saves/SaveArchiveCodec.h"
#include "Engine/Base/Codecs.h"

namespace CloudPayload {

namespace {

bool LooksLikeSave(std::string_view bytes) {
    return SaveArchiveCodec::IsGzip(bytes) || bytes.starts_with('{') || bytes.starts_with('[');
}

}  // namespace

Encoded Encode(std::string_view saveJson) {
    const Bytes gzip = SaveArchiveCodec::GzipCompressUtf8(saveJson);
    return {std::string(Prefix) + Codecs::ToBase64(gzip), static_cast<int>(gzip.size())};
}

std::optional<Bytes> Decode(const StoreArchive& archive, std::string* error) {
    const std::string& content = archive.Content;
    const bool hasPrefix = content.starts_with(Prefix);
    const std::optional<Bytes> decoded =
        Codecs::FromBase64(hasPrefix ? std::string_view(content).substr(Prefix.size()) : content);
    if (hasPrefix && decoded && !decoded->empty()) return decoded;
    if (!hasPrefix) {
        if (!decoded) return content;  // no Base64: the document itself
        // Short plain text can be valid Base64 by chance: "test" decodes to three bytes that are
        // no save, so the result is examined.
        if (LooksLikeSave(*decoded)) return decoded;
        // With both fields empty this returns no bytes, which means an empty archive and not an
        // error.
        if (content.empty() || !archive.ContentBytes.empty()) return archive.ContentBytes;
    }
    if (error) *error = "decode failed";
    return {};
}

}  // namespace CloudPayload
