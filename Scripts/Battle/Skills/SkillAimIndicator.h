// Shows in the world where an aimed skill will go: a band of light along its direction, or a disc on the ground.
#pragma once

#include "Battle/Skills/SkillAimHelper.h"
#include "Engine/Scene/SceneNode.h"

class CameraFollow;
class LineView;
class MeshView;
class RingView;
class SkillController;

class SkillAimIndicator : public Component {
public:
    static constexpr int Order = 100;  // after everything has moved

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    void ShowBand(const SkillAimState& aim, const SkillAimHelper::DirectionAim& look);
    void ShowGround(const SkillAimState& aim, const SkillAimHelper::GroundAim& look);

    Ref<SceneNode> _band, _ground;
    MeshView *_fill = nullptr, *_disc = nullptr;
    LineView *_edgeLeft = nullptr, *_edgeRight = nullptr, *_core = nullptr, *_endCap = nullptr;
    LineView *_crossH = nullptr, *_crossV = nullptr;
    RingView* _ring = nullptr;
    Neighbour<SkillController> _skills{*this};
};
