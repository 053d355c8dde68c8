// Plays a row of pictures once at a place in the world and goes.
#pragma once

#include <vector>

#include "Battle/Feedback/FramePlayer.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/SceneNode.h"

class SkillSequenceEffect : public Component {
public:
    // None without pictures.
    static SkillSequenceEffect* Spawn(Vector3 worldPos, std::vector<SpritePtr> frames, float fps, float worldWidth,
                                      float angleDeg, Color tint, int sortingOrder);

    void Follow(const SceneNode& owner);  // keeps its present distance to it

    void OnFrame() override;
    void OnLateFrame() override;

private:
    std::vector<SpritePtr> _frames;
    FramePlayer _player;
    Ref<const SceneNode> _owner;
    Vector3 _fromOwner;
};
