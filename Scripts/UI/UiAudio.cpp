/*
 * Turns a sound's meaning into a call on GameAudio, and attaches such sounds to buttons through a
 * UiButtonSound component on the button's node. Each Kind needs a case in Play.
 */
#include "UI/UiAudio.h"

#include "Audio/GameAudio.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Button.h"
#include "UI/UiButtonSound.h"

void UiAudio::Play(Kind kind) {
    GameAudio* audio = GameAudio::Instance();
    // Without an audio instance the request is dropped, not kept for later.
    if (!audio) return;
    switch (kind) {
        case Kind::Click: return audio->PlayUiClick();
        case Kind::ClickSecondary: return audio->PlayUiClickSecondary();
        case Kind::Hover: return audio->PlayUiHover();
        case Kind::TabSwitch: return audio->PlayUiTabSwitch();
        case Kind::PanelOpen: return audio->PlayUiPanelOpen();
        case Kind::PanelClose: return audio->PlayUiPanelClose();
        case Kind::Confirm: return audio->PlayUiConfirm();
        case Kind::Cancel: return audio->PlayUiCancel();
        case Kind::Error: return audio->PlayUiError();
        case Kind::Select: return audio->PlayUiSelect();
        case Kind::Equip: return audio->PlayUiEquip();
        case Kind::Purchase: return audio->PlayUiPurchase();
        case Kind::Notification: return audio->PlayUiNotification();
        case Kind::TaskComplete: return audio->PlayUiTaskComplete();
        case Kind::ToggleOn: return audio->PlayUiToggleOn();
        case Kind::ToggleOff: return audio->PlayUiToggleOff();
    }
}

void UiAudio::Bind(Button* button, Kind kind) {
    if (!button) return;
    // An existing component is reused, so binding twice doesn't play two sounds. Its click handler
    // reads the kind when it runs, which is why SetKind also works after the subscription.
    auto& sound = button->Node().GetOrAdd<UiButtonSound>();
    sound.SetKind(kind);
    sound.TryBind();
}
