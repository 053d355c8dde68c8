// Plays a sound when the button on the same node is clicked. UiAudio::Bind adds it.
#pragma once

#include <optional>

#include "Engine/Base/Event.h"
#include "Engine/Scene/Component.h"
#include "UI/UiAudio.h"

class UiButtonSound : public Component {
public:
    void SetKind(UiAudio::Kind kind) { _kind = kind; }
    void TryBind();  // does nothing without a button, and nothing when it is already bound

    void OnCreate() override { TryBind(); }
    void OnDestroy() override;

private:
    UiAudio::Kind _kind = UiAudio::Kind::Click;
    std::optional<Subscription> _subscription;
};
