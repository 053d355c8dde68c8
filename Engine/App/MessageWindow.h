// Tells the player why the game can't start when there is no OpenGL to draw it with. The system's own message boxes
// can't show Chinese on many desktops, so this is a plain window that draws the text itself. A message box is shown
// only when the font is missing or lacks the text's letters.
#pragma once

#include <string>

#include "Engine/Resources/Assets.h"

namespace MessageWindow {

// Waits until the player closes it. The text stands in the terminal as well, and without a display only there.
void Show(const std::string& title, const std::string& text, const FontPtr& font);

TexturePtr Draw(const std::string& text, const FontPtr& font);  // what the window shows

}  // namespace MessageWindow
