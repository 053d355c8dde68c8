/*
 * Turns pointer events and the interactable flags into one tint for a target graphic. The events
 * only set _hovered or _held; ShowState then asks Wanted for the tint and starts a fade, which
 * FadeAll carries on frame by frame. Enabling, a new target or new tints skip the fade and apply
 * the tint at once.
 */
#include "Engine/UI/Control.h"

#include <vector>

#include "Engine/UI/UiGroup.h"

namespace {

// Controls whose tint is fading. Only these are visited in each frame, not the thousands of others.
std::vector<Ref<Control>>& Fading() {
    static std::vector<Ref<Control>> s_fading;
    return s_fading;
}

}  // namespace

void Control::OnCreate() {
    Node().GetOrAdd<UiRect>();
    if (!_target) _target = Get<Graphic>();
}

void Control::OnEnable() {
    _fade = 1.0f;
    _to = Wanted();
    if (_target && _hasTints) _target->SetStateTint(_to);
}

// Without this, OnEnable would show a press or hover from before the control was switched off.
void Control::OnDisable() { _hovered = _held = false; }

bool Control::IsInteractable() const {
    if (!_interactable) return false;
    for (const UiRect* rect = Node().Rect(); rect; rect = rect->ParentRect()) {
        const UiGroup* group = rect->Parts().group;
        if (group && group->IsActive() && !group->IsInteractable()) return false;
    }
    return true;
}

void Control::SetInteractable(bool interactable) {
    if (interactable == _interactable) return;
    _interactable = interactable;
    ShowState();
}

void Control::SetTarget(Graphic* target) {
    // The old graphic would otherwise keep its last tint.
    if (_target && _target != target) _target->SetStateTint(Color::White);
    _target = target;
    OnEnable();
}

void Control::SetTints(const Tints& tints) {
    _tints = tints;
    _hasTints = true;
    OnEnable();
}

void Control::SetNoTints() {
    _hasTints = false;
    if (_target) _target->SetStateTint(Color::White);
}

Color Control::Wanted() const {
    // The order is the priority: a control that is both hovered and held shows as pressed, and a
    // disabled one ignores both.
    if (!IsInteractable()) return _tints.disabled;
    if (_held) return _tints.pressed;
    if (_hovered) return _tints.highlighted;
    return Pointers::Selected() == &Node() ? _tints.selected : _tints.normal;
}

void Control::ShowState() {
    if (!_hasTints || !_target || !IsActive()) return;
    const Color wanted = Wanted();
    if (wanted == _to) return;
    if (_fade >= 1.0f) Fading().emplace_back(this);
    // Starts from the tint shown right now, so that a change in mid-fade doesn't jump.
    _from = _target->StateTint();
    _to = wanted;
    _fade = 0.0f;
}

void Control::FadeAll() {
    auto& fading = Fading();
    // The predicate does the fading itself, once per entry. With fadeSeconds at 0.1, a frame of
    // 0.05 seconds adds 0.5, so the entry is removed in the second frame.
    std::erase_if(fading, [](const Ref<Control>& control) {
        if (!control || control->_fade >= 1.0f) return true;
        const float seconds = control->_tints.fadeSeconds;
        control->_fade = seconds > 0.0f ? control->_fade + Clock::RealDelta() / seconds : 1.0f;
        if (control->_target && control->_hasTints) {
            control->_target->SetStateTint(Math::Lerp(control->_from, control->_to, control->_fade));
        }
        return control->_fade >= 1.0f;
    });
}

void Control::OnPointerDown(PointerEvent& event) {
    if (event.mayClick) Hold();
}
void Control::Hold() {
    _held = true;
    ShowState();
}
void Control::OnPointerUp(PointerEvent&) { LetGo(); }
void Control::LetGo() {
    _held = false;
    ShowState();
}
void Control::OnPointerEnter(PointerEvent&) {
    _hovered = true;
    ShowState();
}
void Control::OnPointerExit(PointerEvent&) {
    _hovered = false;
    ShowState();
}
