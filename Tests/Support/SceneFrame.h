// One frame of the scene and its input alone: no interface, no sound, no picture. GameDriver plays whole frames.
#pragma once

#include "Engine/Input/Input.h"
#include "Engine/Scene/World.h"

inline void SceneFrame(double seconds = 0.02) {
    World::BeginFrame(seconds);
    Input::BeginFrame();
    World::RunFixedSteps();
    World::RunFrame();
    World::RunLate();
    World::EndFrame();
}
