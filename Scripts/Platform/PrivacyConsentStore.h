// Who has agreed to the terms on this device: its user, before anybody is signed in, and each of the store's accounts.
#pragma once

#include <string_view>

namespace PrivacyConsentStore {

bool HasDeviceSdkConsent();
bool HasAccountConsent(std::string_view openId);
// For the account, or for the device while there is none.
void SetConsented(std::string_view openId);

// A consent that was given for the device since the program started also counts for the first account that signs in,
// and for no other: a new player isn't asked twice.
void TryBindSessionConsentToAccount(std::string_view openId);

}  // namespace PrivacyConsentStore
