// Tells why the player can't get in, with a button to try again and one to leave the game.
#pragma once

#include <functional>

class SceneNode;

namespace GateScreen {

struct Texts {
    const char* title;
    const char* body;
    const char* retry;
};
SceneNode& Show(const Texts& texts, std::function<void()> onRetry);  // stays until the caller destroys it

}  // namespace GateScreen
