// Where a finger that aims a skill can be let go without casting. There while one aims.
#pragma once

#include "Engine/Base/Math.h"

class SceneNode;

namespace SkillAimCancelZone {

void Show(SceneNode& onCanvas);  // on the topmost canvas above this element
void Hide();
bool Contains(Vector2 pixels);  // never while it is hidden
void UpdateHover(Vector2 pixels);

}  // namespace SkillAimCancelZone
