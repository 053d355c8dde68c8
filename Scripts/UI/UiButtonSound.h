// Makes the button on the same node sound when it is clicked. UiAudio::Bind puts it there.
#pragma once

#include <optional>

#include "Engine/Base/Event.h"
#include "Engine/Scene/Component.h"
#include "UI/UiAudio.h"

class UiButtonSound : public Component {
public:
    void SetKind(UiAudio::Kind kind) { _kind = kind; }
    void TryBind();  // nothing without a button; once bound, nothing more

    void OnCreate() override { TryBind(); }
    void OnDestroy() override;

private:
    UiAudio::Kind _kind = UiAudio::Kind::Click;
    std::optional<Subscription> _subscription;
};
