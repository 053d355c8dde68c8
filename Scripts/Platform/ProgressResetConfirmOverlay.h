// Erases all progress, on this device and in the cloud, once the player has typed that they mean it. Opened from the
// settings.
#pragma once

namespace ProgressResetConfirmOverlay {

void Show();

}  // namespace ProgressResetConfirmOverlay
