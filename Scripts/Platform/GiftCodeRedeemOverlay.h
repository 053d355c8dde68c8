// The dialog into which players type gift codes. Opened from the settings.
#pragma once

namespace GiftCodeRedeemOverlay {

void Show();

}  // namespace GiftCodeRedeemOverlay
