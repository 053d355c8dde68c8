#include "UI/UiAudio.h"

#include <iterator>

#include "Audio/GameAudio.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Button.h"
#include "UI/UiButtonSound.h"

namespace {

// In the order of UiAudio::Kind.
constexpr void (GameAudio::*Sounds[])() = {
    &GameAudio::PlayUiClick,        &GameAudio::PlayUiClickSecondary, &GameAudio::PlayUiHover,
    &GameAudio::PlayUiTabSwitch,    &GameAudio::PlayUiPanelOpen,      &GameAudio::PlayUiPanelClose,
    &GameAudio::PlayUiConfirm,      &GameAudio::PlayUiCancel,         &GameAudio::PlayUiError,
    &GameAudio::PlayUiSelect,       &GameAudio::PlayUiEquip,          &GameAudio::PlayUiPurchase,
    &GameAudio::PlayUiNotification, &GameAudio::PlayUiTaskComplete,   &GameAudio::PlayUiToggleOn,
    &GameAudio::PlayUiToggleOff,
};

}  // namespace

void UiAudio::Play(Kind kind) {
    const auto index = static_cast<size_t>(kind);
    GameAudio* audio = GameAudio::Instance();
    if (audio && index < std::size(Sounds)) (audio->*Sounds[index])();
}

void UiAudio::Bind(Button* button, Kind kind) {
    if (!button) return;
    auto& sound = button->Node().GetOrAdd<UiButtonSound>();
    sound.SetKind(kind);
    sound.TryBind();
}
