/*
 * Posts a user id and a code to the web service as JSON and turns the reply into a result and a
 * text for the player. Reading is strict about types but not about presence: a missing member is
 * accepted, while one of the wrong type makes the whole reply unreadable. DescribeFailure builds
 * on MapError, so the text and the result agree on what an error code means.
 */
#include "Platform/GiftCodeRemote.h"

#include <limits>

#include "Engine/Base/Json.h"
#include "Engine/Base/Text.h"
#include "Platform/QuorSettings.h"

namespace GiftCodeRemote {

namespace {

constexpr const char* RedeemPath = "/gift/redeem";
constexpr double TimeoutSeconds = 8.0;
// 64 << 10 is 65536 bytes.
constexpr size_t LongestReply = 64 << 10;
constexpr int TooManyRequests = 429;  // as status of the reply

bool Take(JsonValue from, bool& to) {
    to = from.AsBool();
    return !from || from.IsBool();
}
bool Take(JsonValue from, std::string& to) {
    to = from.AsText();
    return !from || from.IsText();
}
// Accepts whole numbers in the range of int. 200 passes; 2.5 becomes 2, which differs, and is
// refused; 3000000000 doesn't fit, becomes 0 and is refused too. The range is tested before the
// cast because casting a double that doesn't fit is undefined.
bool Take(JsonValue from, int& to) {
    const double number = from.AsDouble();
    const bool fits = number >= std::numeric_limits<int>::min() && number <= std::numeric_limits<int>::max();
    to = fits ? static_cast<int>(number) : 0;
    return !from || (from.IsNumber() && to == number);
}

}  // namespace

Pending<HttpReply> Redeem(const std::string& userId, const std::string& code) {
    return Http::Post(BuildSettings::Instance().webServiceBaseAddress + RedeemPath, BuildRequestJson(userId, code),
                      {{"Content-Type", "application/json"}}, {.seconds = TimeoutSeconds, .bytes = LongestReply});
}

std::string BuildRequestJson(const std::string& userId, const std::string& code) {
    JsonWriter request;
    request.BeginObject().Member("userId", userId).Member("code", code).EndObject();
    return request.Take();
}

std::optional<ResponseDto> TryParseResponse(std::string_view json) {
    const JsonDocument document = JsonDocument::Parse(json);
    // An HTML error page ends here, for example. An empty object gets through and gives a reply
    // with ok false and no error.
    if (!document || !document.Root().IsObject()) return {};
    const JsonValue root = document.Root();
    ResponseDto reply;
    const bool isSound = Take(root["ok"], reply.ok) && Take(root["diamonds"], reply.diamonds) &&
                         Take(root["error"], reply.error) && Take(root["message"], reply.message);
    return isSound ? std::optional(reply) : std::nullopt;
}

// Unknown and empty codes become PlatformError, so the player isn't told that the gift code is
// wrong when that isn't known.
GiftCodeCatalog::RedeemResult MapError(std::string_view error) {
    if (Text::EqualsIgnoringCase(error, "already_used")) return GiftCodeCatalog::RedeemResult::AlreadyRedeemed;
    if (Text::EqualsIgnoringCase(error, "invalid")) return GiftCodeCatalog::RedeemResult::Invalid;
    return GiftCodeCatalog::RedeemResult::PlatformError;
}

// The most specific source wins: the service's own message, then the error code, then the HTTP
// status. Without the first two, 429 asks for patience, 503 says that the service is busy, and 0
// gives OfflineHint.
std::string DescribeFailure(const HttpReply& http, std::string_view error, const std::string& message) {
    if (!message.empty()) return message;
    const auto result = MapError(error);
    if (result == GiftCodeCatalog::RedeemResult::AlreadyRedeemed) return "该礼包码已被使用";
    if (result == GiftCodeCatalog::RedeemResult::Invalid) return "礼包码不存在或已失效";
    if (http.status == TooManyRequests) return "兑换太频繁，请稍后再试";
    return http.status > 0 ? "兑换服务繁忙，请稍后再试" : OfflineHint;
}

}  // namespace GiftCodeRemote
