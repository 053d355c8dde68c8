/*
 * Taps and code both raise Clicked through one check of state.
 */
#include "Engine/UI/Button.h"

void Button::Click() {
    if (IsActive() && IsInteractable()) _clicked();
}

void Button::OnPointerClick(PointerEvent&) { Click(); }
