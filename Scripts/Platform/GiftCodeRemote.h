// The part of the game's web service that redeems gift codes: what it is asked and how its reply is read.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Engine/App/Http.h"
#include "Platform/GiftCodeCatalog.h"

namespace GiftCodeRemote {

inline constexpr const char* OfflineHint = "需联网兑换";

struct ResponseDto {
    bool ok = false;
    int diamonds = 0;
    std::string error;  // "already_used", "invalid" …
    std::string message;
};

Pending<HttpReply> Redeem(const std::string& userId, const std::string& code);

std::string BuildRequestJson(const std::string& userId, const std::string& code);
// Whatever the HTTP status is. None when it isn't a reply or a member has a wrong type.
std::optional<ResponseDto> TryParseResponse(std::string_view json);

GiftCodeCatalog::RedeemResult MapError(std::string_view error);
// What to tell the player about a reply that pays nothing.
std::string DescribeFailure(const HttpReply& http, std::string_view error = {}, const std::string& message = {});

}  // namespace GiftCodeRemote
