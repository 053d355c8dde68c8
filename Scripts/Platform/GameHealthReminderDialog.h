// Tells a minor why the game can't be played now. The caller carries out what the player chooses.
#pragma once

#include <functional>

class SceneNode;

namespace GameHealthReminderDialog {

enum class Choice { ExitGame = 0, SwitchAccount = 1 };
enum class Reason { Hour, Age };                                       // not at this hour, or never at this age
SceneNode& Show(Reason reason, std::function<void(Choice)> onChoice);  // closes before it calls onChoice

}  // namespace GameHealthReminderDialog
