#include "UI/UiAudio.h"

#include "Audio/GameAudio.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Button.h"
#include "UI/UiButtonSound.h"

namespace {

// In the order of UiAudio::Kind.
constexpr const char* ClipIds[] = {
    "ui_click",        "ui_click_secondary", "ui_hover",     "ui_tab_switch", "ui_panel_open", "ui_panel_close",
    "ui_confirm",      "ui_cancel",          "ui_error",     "ui_select",     "ui_equip",      "ui_purchase",
    "ui_notification", "ui_task_complete",   "ui_toggle_on", "ui_toggle_off",
};

}  // namespace

void UiAudio::Play(Kind kind) {
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayUi(ClipIds[static_cast<size_t>(kind)]);
}

void UiAudio::Bind(Button* button, Kind kind) {
    if (!button) return;
    auto& sound = button->Node().GetOrAdd<UiButtonSound>();
    sound.SetKind(kind);
    sound.TryBind();
}
