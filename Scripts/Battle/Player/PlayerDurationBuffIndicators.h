// Small icons over the player's head, one for each consumable that still works. Each has its own place, where the player
// finds it without looking for it. They blink before it ends.
#pragma once

#include <map>

#include "Core/ItemType.h"
#include "Engine/Scene/SceneNode.h"

class PlayerDurationBuffIndicators : public Component {
public:
    // Called in every frame by the component that runs the effect; 0 = it has ended.
    void SetRemaining(ItemType effect, float seconds);
    void ClearAll();

    void OnDisable() override { ClearAll(); }

private:
    SceneNode* CreateMarker(ItemType effect);

    std::map<ItemType, Ref<SceneNode>> _markers;
};
