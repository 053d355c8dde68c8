// The start-up gate: what has to happen before the menu opens. So far it installs the dictionary and opens the
// player's progress; consent, login and the cloud's copy come in between once there is a store platform to ask.
#pragma once

#include "Engine/Scene/Component.h"

class GameBootstrap;

class PlatformBootstrapRunner : public Component {
public:
    void Run(GameBootstrap& bootstrap);  // returns at once; the rest takes many frames

    static void ApplyStarterDefaultsAfterCloud();

private:
    Routine CoRun(Ref<GameBootstrap> bootstrap);
};
