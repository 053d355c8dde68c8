// The short arc in which loot jumps out of a chest to the place where it will lie. On the game clock.
#pragma once

#include "Engine/Scene/SceneNode.h"

class ChestLootScatterMotion : public Component {
public:
    static constexpr float UsualSeconds = 0.42f;

    static void Launch(SceneNode& loot, Vector2 start, Vector2 end, float duration = UsualSeconds);
    bool IsLanded() const { return _elapsed >= _duration; }

    void OnFrame() override;

private:
    Vector2 _start, _end;
    float _duration = UsualSeconds, _elapsed = 0.0f;
    float _arcHeight = 0.0f;
};
