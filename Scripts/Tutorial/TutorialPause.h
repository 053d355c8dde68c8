// The battle stands still as long as one of these is there. What explains or asks something carries one, so that the
// pause ends with it in whatever way it goes.
#pragma once

#include "Engine/Scene/Component.h"

class TutorialPause : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
};
