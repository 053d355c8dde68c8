// Who has agreed to the terms on this device: whoever uses it, before anybody is signed in, and each of the store's
// accounts.
#pragma once

#include <string_view>

namespace PrivacyConsentStore {

bool HasDeviceSdkConsent();
bool HasAccountConsent(std::string_view openId);
// For the account, or for the device while there is none.
void SetConsented(std::string_view openId);

// Who agreed before signing in isn't asked again after it: what was agreed to for the device since the program started
// counts for the first account that signs in, and for no other.
void TryBindSessionConsentToAccount(std::string_view openId);

}  // namespace PrivacyConsentStore
