#include "UI/UiButtonSound.h"

#include "Engine/UI/Button.h"

void UiButtonSound::TryBind() {
    if (_subscription) return;
    // A handler with an owner would be skipped when the click closes the dialog around the button.
    if (Button* button = Get<Button>()) _subscription = button->Clicked().Add([this] { UiAudio::Play(_kind); });
}

void UiButtonSound::OnDestroy() {
    Button* button = Get<Button>();
    if (button && _subscription) button->Clicked().Remove(*_subscription);
}
