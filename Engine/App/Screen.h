// The size of the window's picture in device pixels.
#pragma once

#include "Engine/Base/Math.h"

namespace Screen {

int Width();
int Height();
inline Vector2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
void SetSize(int width, int height);  // called by the window, and by tests, which have none

}  // namespace Screen
