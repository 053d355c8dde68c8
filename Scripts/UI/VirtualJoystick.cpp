/*
 * Turns one pointer's movement into the shared direction. OnPointerDown claims the pointer and
 * moves the base to it, Follow places the knob and computes the direction, and Release puts
 * everything back to rest. Init must come first, while the base is at its resting place, because
 * that place is recorded there.
 */
#include "UI/VirtualJoystick.h"

#include <algorithm>

void VirtualJoystick::Init(UiRect* touchPad, UiRect* background, UiRect* knob, float radiusFrac, float deadZone) {
    _touchPad = touchPad;
    _background = background;
    _knob = knob;
    _radiusFrac = Math::Clamp(radiusFrac, 0.25f, 0.5f);
    _deadZone = Math::Clamp01(deadZone);
    if (background) _originLocal = background->AnchoredPosition();
    RefreshMaxRadius();
}

void VirtualJoystick::RefreshMaxRadius() {
    if (!_background) return;
    const Vector2 size = _background->Size();
    // A base of 200 by 200 with a fraction of 0.42 gives 42. The lower bound of 40 also keeps
    // Follow from dividing by zero.
    _maxRadius = std::max(40.0f, std::min(size.x, size.y) / 2.0f * _radiusFrac);
}

void VirtualJoystick::OnPointerDown(PointerEvent& event) {
    if (_pointer) return;
    _pointer = event.pointer;
    RefreshMaxRadius();
    if (_touchPad && _background) {
        // The base may be anchored anywhere in the pad, so it is moved by its distance from the pointer.
        const Vector2 base = _touchPad->ScreenToLocal(_background->Node().Position());
        _background->SetAnchoredPosition(_background->AnchoredPosition() + _touchPad->ScreenToLocal(event.position) -
                                         base);
    }
    Follow(event.position);
}

void VirtualJoystick::OnDrag(PointerEvent& event) {
    if (_pointer == event.pointer) Follow(event.position);
}

void VirtualJoystick::Follow(Vector2 pixels) {
    if (!_knob || !_background) return;
    RefreshMaxRadius();
    Vector2 knob = _background->ScreenToLocal(pixels);
    if (knob.Length() > _maxRadius) knob = knob.Normalized() * _maxRadius;
    _knob->SetAnchoredPosition(knob);

    const float deflection = knob.Length() / _maxRadius;
    // Rescales the travel beyond the dead zone to 0 to 1, so the direction grows from zero without
    // a jump. With a dead zone of 0.08, a deflection of 0.54 gives 0.46 / 0.92 = 0.5. A dead zone
    // of 1 would divide by zero, hence the extra test.
    s_direction = deflection < _deadZone || _deadZone >= 1.0f
                      ? Vector2{}
                      : knob.Normalized() * ((deflection - _deadZone) / (1.0f - _deadZone));
}

void VirtualJoystick::OnPointerUp(PointerEvent& event) {
    if (_pointer == event.pointer) Release();
}

void VirtualJoystick::Release() {
    _pointer.reset();
    if (_knob) _knob->SetAnchoredPosition({});
    if (_background) _background->SetAnchoredPosition(_originLocal);
    s_direction = {};
}

// A stick that vanishes under the finger must not leave the player walking.
void VirtualJoystick::OnDisable() {
    if (_pointer) Release();
}
