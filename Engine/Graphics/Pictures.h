// Small helpers that many effects share: soft dots and bars, fitting a picture to a width, the flat rectangle.
#pragma once

#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/SpriteView.h"

namespace Pictures {

// A white dot that fades out towards its rim: alpha a² with a = 1 − distance from the centre ÷ half of (pixels − 1).
// One per size, for the whole process; 1 unit wide.
SpritePtr SoftDot(int pixels);
// A white streak of light, 64 × 16 pixels, that fades out on all sides.
SpritePtr SoftBar();
// White at the corners and clear from its middle on: tints the edges of the screen.
SpritePtr Vignette();

enum class Fit : uint8_t {
    Width,       // the picture's width becomes the wanted one
    LargerSide,  // the longer of its two sides does
};
// Scales the view's node so that its sprite is so many units wide. Parents scale it further: icons on an enemy grow
// with it. Nothing happens without a sprite or with one that has no width to speak of.
void FitWidth(SpriteView& view, float width, Fit fit = Fit::Width);
// The same, whatever the parents' scale is.
void FitWorldWidth(SpriteView& view, float width, Fit fit = Fit::Width);

// Shows a flat rectangle of one colour at the node, which is how most things look whose picture is missing. Its colour
// is the view's.
MeshView& FlatQuad(SceneNode& node, float halfWidth, float halfHeight, Color color);

}  // namespace Pictures
