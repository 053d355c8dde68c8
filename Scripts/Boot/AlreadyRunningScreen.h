// Shown when the game is started while it is running: two programs would overwrite each other's save.
#pragma once

namespace AlreadyRunningScreen {

void Show();  // its only button ends the program

}  // namespace AlreadyRunningScreen
