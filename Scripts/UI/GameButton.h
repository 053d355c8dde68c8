// The buttons of all screens: a box of one colour with a text on it.
//
//     GameButton::Create("QuitButton", bar, {0.52f, 0.0f, 1.0f, 1.0f}, "结束本局",
//                        {.fill = UiPalette::Danger, .label = {.size = 30.0f}, .sound = UiAudio::Kind::Confirm}, Quit);
#pragma once

#include <optional>

#include "Engine/UI/Ui.h"
#include "UI/UiAudio.h"

namespace GameButton {

struct Look {
    Color fill;
    Ui::LabelLook label{.size = 24.0f, .bold = true};
    Ui::Place labelPlace;                                       // within the button
    std::optional<UiAudio::Kind> sound = UiAudio::Kind::Click;  // none = silent
    bool isLightBox = false;                                    // as battle panels have it, instead of the painted one
    bool isClosing = false;                                     // PressClosing presses it, which is what Escape does
};

// The text is the child "T". Without an action the caller adds one.
Button& Create(std::string name, Ui::Parent parent, const Ui::Place& place, const std::string& label, const Look& look,
               std::function<void()> action = nullptr);

// Marks a button that closes its window, or answers "no" to its question.
void MarkAsClosing(Button& button);
// Presses the marked button that nothing covers. False when there is none.
bool PressClosing();
bool IsInFront(const Button& button);  // can be pressed, and nothing covers it

// Gives a bright label on this colour a darker edge: white on gold or green is hard to read by itself.
void SetOff(UiText& label, Color fill);

// Dark on bright colours, white on all others.
Color ContrastingLabelOn(Color fill);

}  // namespace GameButton
