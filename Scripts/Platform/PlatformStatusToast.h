// One short message at the top of the screen, above everything, for a few seconds of real time. Never in the way of
// a touch.
#pragma once

#include <string_view>

#include "Engine/Base/Math.h"

namespace PlatformStatusToast {

inline constexpr Color News{1.0f, 0.92f, 0.5f}, GoodNews{0.6f, 1.0f, 0.75f}, BadNews{1.0f, 0.7f, 0.45f};

// Replaces whatever is shown. Lasts at least half a second.
void Show(std::string_view message, float duration, Color color = News);
void DismissActive();

// For when the menu opens next, which no other toast outlives. The last message counts; an empty one takes it back.
void ShowInMenu(std::string_view message, float duration = 3.0f, Color color = News);
void OnMenuOpened();

}  // namespace PlatformStatusToast
