// One line at the upper edge, which no panel reaches, for notices that come while one pauses the fight: over the player
// they would stand still behind it. The newest takes the place of the last, and goes with the panel.
#pragma once

#include <functional>
#include <string>

#include "Engine/Base/Math.h"

class SceneNode;

namespace PanelNotice {

bool IsWanted();  // a panel is open
// Whoever shows it may go on elsewhere for the seconds that are left when the panel closes.
SceneNode& Show(const std::string& text, Color color, float realSeconds, std::function<void(float left)> goOn);
SceneNode& ShowBeside(const std::string& text, Color color);  // at the left, until it is destroyed

}  // namespace PanelNotice
