// What the program starts, and the tests as well: the window's title and size, the scenes, and the services that must
// be there before the first scene.
#pragma once

#include "Engine/App/Application.h"

namespace Game {

int Run();  // the whole game; returns the program's exit code
Application::Options Options();

}  // namespace Game
