// Draws a layout with one call: for texts outside of canvases.
#pragma once

#include "Engine/Text/TextLayout.h"

class Painter;
struct Affine;

// `corner` is the layout's top left one; `toPixels` maps its units to the screen. Tags keep their own colours.
void DrawLayout(Painter& painter, const TextLayout& layout, Vector2 corner, const Affine& toPixels, Color color,
                Color outline = Color::Black);
