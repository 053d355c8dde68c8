// Changing between scenes by name. A scene is a function that builds its first nodes; everything else is made by
// the components they carry.
#pragma once

#include <functional>
#include <string>

#include "Engine/Base/Event.h"

namespace Scenes {

void Define(const std::string& name, std::function<void()> build);

// Takes effect at the end of the frame: the old scene is destroyed with all callbacks, then the new one is built,
// then Loaded is raised. An unknown name is logged and changes nothing.
void Load(const std::string& name);

const std::string& ActiveName();  // empty before the first load
bool IsChanging();                // another one was asked for, and opens at the end of the frame

Event<const std::string&>& Loaded();

}  // namespace Scenes
