// The tip on the load screen that words can be swapped. Lives on that screen and goes with it.
#pragma once

#include "Tutorial/TutorialCoachMark.h"

class SwapLesson : public Component {
public:
    static void TryBegin(SceneNode& loadScreen);  // as long as the teaching is due

    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    TutorialCoachMark::Handle _tip;
};
