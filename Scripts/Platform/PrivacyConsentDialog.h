// Asks for the user agreement and the privacy policy. There are two ways out: to accept, or to leave the game.
#pragma once

#include <functional>
#include <string>

namespace PrivacyConsentDialog {

// Consent is noted for the account for which it is asked, even if another one is signed in by then; without one
// it is the device's.
void Show(const std::string& openId, std::function<void()> onAccepted);

enum class LegalDoc { PrivacyPolicy = 0, UserAgreement = 1 };
void OpenLegalDocument(LegalDoc doc);  // in the browser

}  // namespace PrivacyConsentDialog
