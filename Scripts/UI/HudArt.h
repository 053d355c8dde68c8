// The interface's look, painted pixel by pixel: chamfered panels with a one-pixel bevel, bars, buttons and small
// icons. Each picture is painted once and kept; screens ask for it whenever they are built. Panels, bars and buttons
// are nine-sliced.
#pragma once

#include <optional>

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

namespace HudArt {

SpritePtr GetOutlineBox(Color fill, std::optional<Color> outline, int chamfer,
                        int border);  // black outline unless given
SpritePtr GetLightOutlineBox(Color fill, int chamfer, int border);
SpritePtr GetEmbeddedInsetBezel(Color fill, int chamfer, int border);
SpritePtr GetBarTrackSharp(std::optional<Color> trackFill, bool lightOutline);
SpritePtr GetBarFill(Color fill);
SpritePtr GetJoystickRing(int size);
SpritePtr GetJoystickKnob(int size);
SpritePtr GetDiamondIcon(int size);
SpritePtr GetAlertBall(int size);
SpritePtr GetAlertDot(int size);
SpritePtr GetClockIcon(int size);
SpritePtr GetSolid();                      // white
SpritePtr GetCapacitySealHatch(int cell);  // diagonal warning tape, tileable

}  // namespace HudArt

// Buttons and badges of a colour. Every call gives a sprite of its own; equal colours share the picture.
namespace GameButtonSprite {

SpritePtr CreateButton(Color fill);
SpritePtr CreateBadge(Color fill);

}  // namespace GameButtonSprite

namespace BattleBarSprites {

const SpritePtr& White();  // one pixel, one unit: the bars over monsters' heads

}  // namespace BattleBarSprites
