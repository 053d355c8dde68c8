// Tells a minor why the game can't be played now. Whoever shows it does what the player chooses.
#pragma once

#include <functional>

class SceneNode;

namespace GameHealthReminderDialog {

enum class Choice { ExitGame = 0, SwitchAccount = 1 };
enum class Reason { Hour, Age };                                       // not now, or not at all
SceneNode& Show(Reason reason, std::function<void(Choice)> onChoice);  // closed before the choice is told

}  // namespace GameHealthReminderDialog
