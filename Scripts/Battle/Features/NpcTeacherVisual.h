// The teacher's figure, which turns to whoever comes near.
#pragma once

#include <array>

#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/SceneNode.h"

class NpcTeacherVisual : public Component {
public:
    static constexpr int Order = 50;      // after all units have moved
    static constexpr float Scale = 2.0f;  // of the whole node: as large as the hero

    void OnCreate() override;
    void OnLateFrame() override;

private:
    std::array<SpritePtr, 8> _rotSprites;
    Ref<SpriteView> _view;
    int _currentOctant = 0;
};
