// The sounds of the interface by what they mean, and the click of every button:
//
//     UiAudio::Bind(closeButton, UiAudio::Kind::PanelClose);
#pragma once

class Button;

namespace UiAudio {

enum class Kind {
    Click,
    ClickSecondary,
    Hover,
    TabSwitch,
    PanelOpen,
    PanelClose,
    Confirm,
    Cancel,
    Error,
    Select,
    Equip,
    Purchase,
    Notification,
    TaskComplete,
    ToggleOn,
    ToggleOff,
};

void Play(Kind kind);

// Plays this sound whenever the button is clicked. A second call replaces the sound.
void Bind(Button* button, Kind kind = Kind::Click);
inline void Bind(Button& button, Kind kind = Kind::Click) { Bind(&button, kind); }

}  // namespace UiAudio
