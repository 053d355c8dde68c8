// One short message at the top of the screen, above everything, for a few seconds of real time. Never in the way of
// a touch.
#pragma once

#include <string_view>

#include "Engine/Base/Math.h"

namespace PlatformStatusToast {

// Replaces whatever is shown. Lasts at least half a second.
void Show(std::string_view message, float duration, Color color = {1.0f, 0.92f, 0.5f});
void DismissActive();

}  // namespace PlatformStatusToast
