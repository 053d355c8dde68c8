// The name over something on the map: "英语老师". Upright whatever its host does, and gone with it.
#pragma once

#include <string>

class SceneNode;
class WorldText;

namespace WorldSpaceNamePlate {

// The height is in the host's own units. None without a host.
WorldText* Create(SceneNode* host, const std::string& text, float localOffsetY, float fontSize, int sortingOrder);

}  // namespace WorldSpaceNamePlate
