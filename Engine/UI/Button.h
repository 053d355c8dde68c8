// A control that raises Clicked when it is tapped.
#pragma once

#include "Engine/Base/Event.h"
#include "Engine/UI/Control.h"

class Button : public Control, public IPointerClick {
public:
    Event<>& Clicked() { return _clicked; }
    void Click();  // from code; only when interactable

    void OnPointerClick(PointerEvent&) override;

private:
    Event<> _clicked;
};
