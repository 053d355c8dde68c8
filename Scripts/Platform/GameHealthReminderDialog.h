// Tells a minor why the game can't be played now. Whoever shows it does what the player chooses.
#pragma once

#include <functional>

class SceneNode;

namespace GameHealthReminderDialog {

enum class Choice { ExitGame = 0, SwitchAccount = 1 };
SceneNode& Show(std::function<void(Choice)> onChoice);  // closed before the choice is told

}  // namespace GameHealthReminderDialog
