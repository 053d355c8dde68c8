// The look of a bolt that jumps from enemy to enemy.
#pragma once

#include <vector>

#include "Engine/Scene/SceneNode.h"

namespace ChainLightningVfx {

struct Stop {
    Ref<SceneNode> unit;  // absent when the bolt has killed it
    Vector2 place;        // where it is, or was last

    Vector2 Follow() {
        if (unit) place = unit->DrawnPosition();
        return place;
    }
};
// From the caster through the stops in their order, one after the other.
void Play(SceneNode& caster, const std::vector<Stop>& stops);

}  // namespace ChainLightningVfx
