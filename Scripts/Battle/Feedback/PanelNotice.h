// One line at the lower edge, over everything, for notices that come while a panel pauses the fight: over the player they
// would stand still behind it. The newest takes the place of the last.
#pragma once

#include <string>

#include "Engine/Base/Math.h"

class SceneNode;

namespace PanelNotice {

bool IsWanted();  // a panel is open
SceneNode& Show(const std::string& text, Color color, float realSeconds);
SceneNode& ShowBeside(const std::string& text, Color color);  // at the left, until it is destroyed

}  // namespace PanelNotice
