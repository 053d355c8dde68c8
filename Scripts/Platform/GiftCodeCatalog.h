// Redeems gift codes, each once for an account: a few shared ones by itself, all others through the web service.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace GiftCodeCatalog {

enum class RedeemResult { Success = 0, Empty = 1, Invalid = 2, AlreadyRedeemed = 3, PlatformError = 4 };
using OnRedeemed = std::function<void(RedeemResult result, const std::string& message)>;

// Answers once, inside the call or when the service has replied: also when the dialog that asked is gone by then.
void TryRedeem(std::string_view rawInput, OnRedeemed onDone);

// Without white space; shared codes in lower case, all others in upper case.
std::string Normalize(std::string_view raw);

}  // namespace GiftCodeCatalog
