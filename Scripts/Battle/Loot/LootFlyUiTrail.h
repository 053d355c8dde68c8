// What a flying piece of loot leaves behind on the HUD: a ribbon, and copies of its icon that shrink and fade.
#pragma once

#include "Engine/Scene/SceneNode.h"

class Image;

class LootFlyUiTrail : public Component {
public:
    static void Attach(Image& icon);  // once

    void OnLateFrame() override;

private:
    void LeaveGhost() const;

    float _sinceGhost = 0.0f;
};
