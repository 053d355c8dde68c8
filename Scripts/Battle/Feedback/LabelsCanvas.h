// The canvas that lies over the world and under the interface: damage numbers, names and notices hang on it. It is made
// when it is first needed, and developers can hide it; the monsters' hit point bars are hidden with it.
#pragma once

#include "Engine/Base/Math.h"

class Canvas;
class UiRect;

namespace LabelsCanvas {

inline constexpr const char* Name = "LabelsCanvas";
// The Order of components that place something on it: after the camera has moved and bodies are posed.
inline constexpr int PlacingOrder = 410;

Canvas& Get();
bool IsShown();  // while it isn't, nothing on it moves or ages
void SetShown(bool shown);

// A banner at the upper edge of the screen covers this canvas: texts that have to be read there give way to it.
void SetBanner(const UiRect& banner);
const UiRect* Banner();  // none while nothing is announced

Vector2 PlaceOf(Vector3 world);  // in canvas units from its centre
Vector2 ToWorldSize(Vector2 canvasSize);

}  // namespace LabelsCanvas
