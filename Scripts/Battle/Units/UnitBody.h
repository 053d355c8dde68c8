// Where a unit's visible body is, without the bars, labels and effects that hang on it: what floats above a unit, flashes
// over it or bursts out of it asks here.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Engine/Base/Math.h"

class MeshView;
class SceneNode;
class SpriteView;

namespace UnitBody {

// Names of the nodes that a unit's body hangs under.
inline constexpr const char* GaitVisualName = "MoveGaitVisual";  // letter monsters
inline constexpr const char* BossVisualName = "BossVisualRoot";  // word bosses, around their
inline constexpr const char* BossLettersName = "BossLetters";
inline constexpr const char* LetterHaloName = "LetterHalo";

SceneNode* MovingPart(const SceneNode* unit);  // what flinches and bobs: one of the first two; none on others

SceneNode& CreateOverlay(std::string name, SceneNode& parent);        // a child that bears a NonBodyOverlay
bool IsNonBodyOverlay(const SceneNode& part, const SceneNode& unit);  // it or any ancestor up to the unit bears one

// What is drawn of the body now.
std::vector<SpriteView*> VisibleSprites(const SceneNode& unit);
std::vector<MeshView*> VisibleMeshes(const SceneNode& unit);
std::optional<Bounds> VisibleBounds(const SceneNode* unit);  // of the sprites, or the meshes where there are none

// The top of the body, raised; without a body a little above the unit's place.
Vector3 FloaterPosition(const SceneNode* unit, float extraY);
Vector3 Center(const SceneNode* unit);
float EstimateWidth(const SceneNode* unit);

}  // namespace UnitBody
