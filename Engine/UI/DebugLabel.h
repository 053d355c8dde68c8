// A line of text above everything, for developers. Lasts one frame: show it again in every OnDebugDraw.
#pragma once

#include <string>

#include "Engine/Base/Math.h"

class Painter;

namespace DebugLabel {

// Device pixels from the TOP left of the screen to the top left of the text.
void Show(std::string text, Vector2 fromTopLeft, float size, Color color);

void DrawAll(Painter& painter);  // by the application, after the canvases

}  // namespace DebugLabel
