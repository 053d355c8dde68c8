// The main menu: builds itself on its first frame, perhaps before any data service exists.
#pragma once

#include "Engine/Scene/Component.h"

class SceneNode;

class MainMenuController : public Component {
public:
    static SceneNode* RuntimeUiCanvasRoot();     // none until the menu is built
    static void RefreshAfterPlatformReady();     // the player may be known only now
};
