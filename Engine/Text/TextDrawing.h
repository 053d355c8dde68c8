// Draws a layout with one call: for texts outside of canvases.
#pragma once

#include "Engine/Graphics/Painter.h"
#include "Engine/Text/TextLayout.h"

struct Affine;

// `corner` is the layout's top left one; `toPixels` maps its units to the screen. Tags keep their own colours.
void DrawLayout(Painter& painter, const TextLayout& layout, Vector2 corner, const Affine& toPixels, Color color,
                Color outline = Color::Black);
