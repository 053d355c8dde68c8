// What a player sees who starts the game a second time: two games on one save would erase what the other earned.
#pragma once

namespace AlreadyRunningScreen {

void Show();  // all there is to do is to leave

}  // namespace AlreadyRunningScreen
