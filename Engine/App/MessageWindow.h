// Tells the player why the game can't start when there is no OpenGL to draw it with. The system's own message boxes
// know no Chinese letters on many desktops, so this is a plain window with a text of ours; they are for when even the
// font is missing.
#pragma once

#include <string>

#include "Engine/Resources/Assets.h"

namespace MessageWindow {

// Waits until the player closes it. The text stands in the terminal as well, and without a display only there.
void Show(const std::string& title, const std::string& text, const FontPtr& font);

TexturePtr Draw(const std::string& text, const FontPtr& font);  // what the window shows

}  // namespace MessageWindow
