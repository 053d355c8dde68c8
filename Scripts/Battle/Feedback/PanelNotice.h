// One line at the upper edge, which no panel covers, for notices that come while a panel is open: over the player they
// would be hidden behind it. A new notice replaces the last one, and goes with the panel.
#pragma once

#include <functional>
#include <string>

#include "Engine/Base/Math.h"

class SceneNode;

namespace PanelNotice {

bool IsWanted();  // a panel is open
// If the panel closes earlier, goOn gets the seconds that are left, and may show the notice elsewhere.
SceneNode& Show(const std::string& text, Color color, float realSeconds, std::function<void(float left)> goOn);
SceneNode& ShowBeside(const std::string& text, Color color);  // at the left, until it is destroyed

}  // namespace PanelNotice
