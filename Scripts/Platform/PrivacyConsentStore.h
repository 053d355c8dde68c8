// Who has agreed to the terms on this device: whoever uses it, before anybody is signed in, and each of the store's
// accounts.
#pragma once

#include <string_view>

namespace PrivacyConsentStore {

bool HasDeviceSdkConsent();
bool HasAccountConsent(std::string_view openId);
// For the account, or for the device while there is none.
void SetConsented(std::string_view openId);

// Who agreed before signing in isn't asked again after it: what was just agreed to for the device counts for the first
// account that signs in. Not for the one after it.
void TryBindSessionConsentToAccount(std::string_view openId);
void ForgetSessionConsent();

}  // namespace PrivacyConsentStore
