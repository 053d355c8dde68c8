// An area in which the pointer that aims a skill can be released without casting it. Visible while a skill is aimed.
#pragma once

#include "Engine/Base/Math.h"

class SceneNode;

namespace SkillAimCancelZone {

void Show(SceneNode& onCanvas);  // on the topmost canvas above this element
void Hide();
bool Contains(Vector2 pixels);  // never while it is hidden
void UpdateHover(Vector2 pixels);

}  // namespace SkillAimCancelZone
