/*
 * Turns presses, clicks and drags along x into a value between two ends, and shows it by moving
 * the anchors of the fill and the handle. Pointer positions go through Follow, which raises
 * Changed; code goes through SetValue, which doesn't. Both paths limit the value with Fitting and
 * redraw with ShowValue. A press has to come first, because it sets the grab distance that Follow
 * subtracts.
 */
#include "Engine/UI/Slider.h"

#include "Engine/UI/ScrollView.h"

void Slider::SetRange(float low, float high, bool wholeNumbers) {
    _low = low;
    _high = std::max(low, high);
    _whole = wholeNumbers;
    // The old value may lie outside the new range, so it is fitted and drawn again.
    SetValue(_value);
}

float Slider::Fitting(float value) const {
    const float within = Math::Clamp(value, _low, _high);
    return _whole ? std::nearbyint(within) : within;
}

void Slider::SetValue(float value) {
    _value = Fitting(value);
    ShowValue();
}

void Slider::SetParts(UiRect* fill, UiRect* handle) {
    _fill = fill;
    _handle = handle;
    ShowValue();
}

void Slider::ShowValue() {
    const float share = Math::InverseLerp(_low, _high, _value);
    if (_fill) _fill->SetAnchors({0.0f, _fill->AnchorMin().y}, {share, _fill->AnchorMax().y});
    if (_handle) _handle->SetAnchors({share, _handle->AnchorMin().y}, {share, _handle->AnchorMax().y});
}

void Slider::OnPointerDown(PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!IsInteractable()) return;
    // A press on the handle doesn't move it; a press elsewhere on the track moves it there.
    _grab = 0.0f;
    if (_handle && _handle->ContainsScreenPoint(event.position) && _handle->ParentRect()) {
        const float width = _handle->ParentRect()->Width();
        const float middle = _handle->LocalRect().Center().x;
        // Pressed 10 units right of the middle on a track of 200, this is 0.05. Follow subtracts
        // it, so the handle doesn't jump under the finger.
        if (width > 0.0f) _grab = (_handle->ScreenToLocal(event.position).x - middle) / width;
        return;
    }
    if (DragsAtOnce() && event.mayClick) Follow(event.position);
}

// In a list, the direction of a finger's first movement decides whether it moves the slider or scrolls the list.
bool Slider::DragsAtOnce() const { return !GetInParents<ScrollView>(); }

void Slider::OnPointerClick(PointerEvent& event) {
    if (IsInteractable()) Follow(event.position);
}

void Slider::OnBeginDrag(PointerEvent& event) {
    auto* list = GetInParents<ScrollView>();
    // A tie between the two directions leaves the drag with the slider only when x is not smaller:
    // equal movement stays here.
    if (!list || std::fabs(event.delta.x) >= std::fabs(event.delta.y)) return;
    event.dragged = list->Node();
    list->OnBeginDrag(event);
}

void Slider::OnDrag(PointerEvent& event) {
    if (IsInteractable()) Follow(event.position);
}

void Slider::Follow(Vector2 pixels) {
    const UiRect* track = _handle ? _handle->ParentRect() : _fill ? _fill->ParentRect() : Node().Rect();
    if (!track || track->Width() <= 0.0f) return;
    const ::Rect rect = track->LocalRect();
    const float share = (track->ScreenToLocal(pixels).x - rect.x) / rect.width - _grab;
    const float value = Fitting(Math::Lerp(_low, _high, share));
    // With whole numbers, many pointer positions give the same value; they raise nothing.
    if (value == _value) return;
    _value = value;
    ShowValue();
    _changed(_value);
}
