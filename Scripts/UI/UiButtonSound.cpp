#include "UI/UiButtonSound.h"

#include "Engine/UI/Button.h"

void UiButtonSound::TryBind() {
    if (_bound) return;
    if (Button* button = Get<Button>()) {
        button->Clicked().Add(this, &UiButtonSound::OnClick);
        _bound = true;
    }
}
