/*
 * Keeps consent in the preferences, with one flag for the device and one for each account. Consent
 * given without an account also sets a mark in memory. TryBindSessionConsentToAccount uses that
 * mark once, to pass the consent on to the account that signs in next.
 */
#include "Platform/PrivacyConsentStore.h"

#include <string>
#include <utility>

#include "Data/Saves/JsonFileDataService.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"

namespace {

constexpr const char* DeviceSdkKey = "vellumkeep_legal_device_sdk_v2";
constexpr const char* AccountKeyPrefix = "vellumkeep_legal_consent_v2_";
constexpr const char* LegacyDeviceKey = "vellumkeep_legal_consent_v2";

ProcessState<bool> s_deviceConsentJustGranted;

std::string AccountKeyFor(std::string_view openId) {
    return AccountKeyPrefix + JsonFileDataService::SanitizeOpenIdForFile(openId);
}

void Grant(const std::string& key) {
    Preferences::SetInt(key, 1);
    Preferences::Save();
}

}  // namespace

bool PrivacyConsentStore::HasDeviceSdkConsent() {
    if (Preferences::GetInt(DeviceSdkKey) == 1) return true;
    // Consent under the older key still counts and is copied to the new one, so later calls end at
    // the first test.
    if (Preferences::GetInt(LegacyDeviceKey) != 1) return false;
    Grant(DeviceSdkKey);
    return true;
}

bool PrivacyConsentStore::HasAccountConsent(std::string_view openId) {
    return !Text::IsBlank(openId) && Preferences::GetInt(AccountKeyFor(openId)) == 1;
}

void PrivacyConsentStore::SetConsented(std::string_view openId) {
    if (Text::IsBlank(openId)) {
        *s_deviceConsentJustGranted = true;
        Preferences::Delete(LegacyDeviceKey);
    } else {
        Preferences::SetInt(AccountKeyFor(openId), 1);
    }
    // Also saves the change made just above, and lets an account's consent cover the device.
    Grant(DeviceSdkKey);
}

void PrivacyConsentStore::TryBindSessionConsentToAccount(std::string_view openId) {
    // A blank id returns before the exchange, so the mark waits for a real account. Otherwise it
    // is cleared even if that account has consented already, and can't reach a second one.
    if (Text::IsBlank(openId) || !std::exchange(*s_deviceConsentJustGranted, false)) return;
    if (HasAccountConsent(openId)) return;
    SetConsented(openId);
    Log::Info("[Privacy] Bound session device consent to openId.");
}
