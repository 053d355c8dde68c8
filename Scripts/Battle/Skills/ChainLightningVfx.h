// The look of a bolt that jumps from enemy to enemy.
#pragma once

#include <vector>

#include "Engine/Scene/SceneNode.h"

namespace ChainLightningVfx {

// From the caster through the targets in their order, one after the other.
void Play(const SceneNode& caster, const std::vector<Ref<SceneNode>>& targets);

}  // namespace ChainLightningVfx
