// Pauses the battle as long as it exists. Tips and questions have one on their node, so that the pause ends with them,
// however they are closed.
#pragma once

#include "Engine/Scene/Component.h"

class TutorialPause : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
};
