#include "Engine/UI/UiGroup.h"

#include "Engine/UI/Controls.h"
#include "Engine/UI/UiRect.h"

void UiGroup::SetInteractable(bool interactable) {
    if (interactable == _interactable) return;
    _interactable = interactable;
    for (Control* control : Node().GetAllInChildren<Control>()) control->ShowState();
}

void UiGroup::OnCreate() { Node().GetOrAdd<UiRect>(); }
void UiGroup::OnEnable() {
    if (_interactable) return;
    for (Control* control : Node().GetAllInChildren<Control>()) control->ShowState();
}
void UiGroup::OnDisable() { OnEnable(); }

void RectMask::OnCreate() { Node().GetOrAdd<UiRect>(); }
void RectMask::OnEnable() { Node().Rect()->ForgetReach(); }
void RectMask::OnDisable() { OnEnable(); }
