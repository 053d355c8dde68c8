/*
 * Tells the controls below a group to show their state again when its interactability changes, and
 * makes a mask's rectangle forget its reach when the mask is switched on or off.
 */
#include "Engine/UI/UiGroup.h"

#include "Engine/UI/Control.h"
#include "Engine/UI/UiRect.h"

void UiGroup::SetInteractable(bool interactable) {
    if (interactable == _interactable) return;
    _interactable = interactable;
    ShowStates();
}

void UiGroup::ShowStates() {
    for (Control* control : Node().GetAllInChildren<Control>()) control->ShowState();
}

void UiGroup::OnCreate() { Node().GetOrAdd<UiRect>(); }
void UiGroup::OnEnable() {
    // An interactable group disables nothing below it, so the controls look the same with it on or
    // off.
    if (!_interactable) ShowStates();
}
void UiGroup::OnDisable() {
    if (!_interactable) ShowStates();
}

void RectMask::OnCreate() { Node().GetOrAdd<UiRect>(); }
void RectMask::OnEnable() { Node().Rect()->ForgetReach(); }
void RectMask::OnDisable() { Node().Rect()->ForgetReach(); }
