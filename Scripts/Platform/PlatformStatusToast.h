// One short message at the top of the screen, above everything, for a few seconds of real time. Lets touches through.
#pragma once

#include <string_view>

#include "Engine/Base/Math.h"

namespace PlatformStatusToast {

inline constexpr Color News{1.0f, 0.92f, 0.5f}, GoodNews{0.6f, 1.0f, 0.75f}, BadNews{1.0f, 0.7f, 0.45f};

// Replaces whatever is shown. Lasts at least half a second.
void Show(std::string_view message, float duration, Color color = News);
void DismissActive();

// Shown when the menu opens next, which closes all other toasts. Only the last message is kept; an empty one removes
// it.
void ShowInMenu(std::string_view message, float duration = 3.0f, Color color = News);
void OnMenuOpened();

}  // namespace PlatformStatusToast
