// The button that most screens use: a painted picture of one colour with a text on it.
#pragma once

#include "Engine/UI/Ui.h"

namespace GameButton {

// The text is the child "T", always bold. Without an action the caller adds one.
Button& Create(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill, const std::string& label,
               Ui::LabelLook look, std::function<void()> action = nullptr);

// Dark on bright colours, white on all others.
Color ContrastingLabelOn(Color fill);

}  // namespace GameButton
