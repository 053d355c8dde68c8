// The save as the text of a cloud archive: a prefix, then Base64 of gzip of the document. Older and foreign archives
// are understood in other forms as well. Works on any thread.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Platform/IStorePlatform.h"

namespace CloudPayload {

inline constexpr std::string_view Prefix = "QXGZ1:";
inline constexpr int LargestGzip = 900'000;  // bytes

struct Encoded {
    std::string Text;
    int GzipBytes = 0;
};
Encoded Encode(std::string_view saveJson);

// The decoded bytes: gzip or plain JSON, and no bytes for an empty archive. std::nullopt, with the reason in `error`,
// when the archive holds something else.
std::optional<Bytes> Decode(const StoreArchive& archive, std::string* error = nullptr);

}  // namespace CloudPayload
