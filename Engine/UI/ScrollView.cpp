/*
 * Scrolls a content element by moving its node up and down, and shows the place on a bar. Drags,
 * wheel, bar and Reveal all end in SetOffset, whose offset is 0 at the top and Overflow() at the
 * end, while a position runs from 1 at the top to 0 at the end. OnLateFrame measures the speed
 * during a drag and lets the content run on after it. SettleAll brings active views back into
 * range, updates their bars and lets their long lists create rows. A ScrollBar reports a new
 * position through _moved, which SetParts connects to SetPosition.
 */
#include "Engine/UI/ScrollView.h"

#include <algorithm>

#include "Engine/UI/Layout.h"
#include "Engine/UI/LongList.h"

namespace {

constexpr float HalfSpeedSeconds = 0.3f;  // the movement after a drag loses half its speed in this time
constexpr float LeastSpeed = 4.0f;
constexpr float ClickableSpeed = 200.0f;  // canvas units a second: slow enough to tap a row on purpose
constexpr float SpeedMemory = 0.06f;      // seconds of a drag that decide its speed at the end
constexpr float ShortestHandle = 24.0f;

std::vector<ScrollView*>& All() {
    static std::vector<ScrollView*> s_all;
    return s_all;
}

}  // namespace

// --- ScrollView ---

void ScrollView::OnCreate() {
    Node().GetOrAdd<UiRect>();
    All().push_back(this);
}
void ScrollView::OnDestroy() { std::erase(All(), this); }

void ScrollView::OnDisable() {
    _dragging = false;
    _speed = 0.0f;
}

void ScrollView::SetParts(UiRect* viewport, UiRect* content, ScrollBar* bar) {
    _viewport = viewport;
    _content = content;
    // Without this, a replaced bar would go on scrolling this view, and setting the same bar twice
    // would connect it twice.
    if (_bar) _bar->Moved().RemoveAll(this);
    _bar = bar;
    if (_bar) _bar->Moved().Add(this, &ScrollView::SetPosition);
}

float ScrollView::Overflow() const {
    if (!_content) return 0.0f;
    const UiRect* window = _viewport ? _viewport.Get() : _content->ParentRect();
    return window ? std::max(_content->Height() - window->Height(), 0.0f) : 0.0f;
}

// How far the content's top edge lies above that of its parent.
float ScrollView::Offset() const {
    const UiRect* window = _content ? _content->ParentRect() : nullptr;
    if (!window) return 0.0f;
    return _content->Node().LocalPosition().y + _content->LocalRect().Max().y - window->LocalRect().Max().y;
}

// Doesn't limit the offset: callers keep it between 0 and Overflow().
void ScrollView::SetOffset(float offset) {
    if (!_content) return;
    const float move = offset - Offset();
    if (move == 0.0f) return;
    const Vector2 position = _content->Node().LocalPosition();
    _content->Node().SetLocalPosition(Vector2{position.x, position.y + move});
}

float ScrollView::Position() const {
    // The height of changed content is only right after a layout. Then an offset of 150 with an
    // overflow of 600 gives position 0.75.
    if (_content) Layout::RebuildNow(*_content);
    const float overflow = Overflow();
    return overflow > 0.0f ? Math::Clamp01(1.0f - Offset() / overflow) : 1.0f;
}

void ScrollView::SetPosition(float position) {
    if (!_content) return;
    Layout::RebuildNow(*_content);
    const float overflow = Overflow();
    if (overflow > 0.0f) SetOffset((1.0f - Math::Clamp01(position)) * overflow);
    _speed = 0.0f;
}

void ScrollView::Reveal(const UiRect& element, float margin) {
    if (!_content || !_content->ParentRect()) return;
    Layout::RebuildNow(*_content);
    const UiRect& window = _viewport ? *_viewport : *_content->ParentRect();
    const Rect seen = window.LocalRect().GrownBy({0.0f, -margin}), wanted = window.BoundsOf(element);
    const float above = wanted.Max().y - seen.Max().y, below = seen.y - wanted.y;
    // If the seen part begins at 20 and the element at -30, below is 50 and the offset grows by
    // 50. For an element that sticks out on both sides, the top edge wins.
    const float move = above > 0.0f ? -above : std::max(below, 0.0f);
    if (std::fabs(move) < 0.5f) return;
    StopMovement();
    SetOffset(Math::Clamp(Offset() + move, 0.0f, Overflow()));
}

void ScrollView::OnDragReady(PointerEvent& event) {
    // A tap that stops a moving list doesn't click the row that is under the finger.
    if (std::fabs(_speed) > ClickableSpeed) event.mayClick = false;
    // Has to come after the check above, which needs the speed that the list still had.
    StopMovement();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    if (!_content || !_content->ParentRect()) return;
    _dragging = true;
    _finger = event.pointer;  // a second finger takes over from the first
    _speed = _still = 0.0f;
    _speedSamples = -1;  // the list moves from the next frame on
    // Measured in the parent, because the content itself moves under the finger.
    _dragStart = _content->ParentRect()->ScreenToLocal(event.position).y;
    _dragStartOffset = _lastOffset = Offset();
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!_dragging || event.pointer != _finger || !_content || !_content->ParentRect()) return;
    const float moved = _content->ParentRect()->ScreenToLocal(event.position).y - _dragStart;
    // Counted from the start of the drag, not from the last event: a finger that went 50 units
    // past the end must come back those 50 before the content follows.
    SetOffset(Math::Clamp(_dragStartOffset + moved, 0.0f, Overflow()));
}

// The average of the last moments; a quick flick lasts no longer than two or three frames.
void ScrollView::MeasureSpeed(float seconds) {
    const float offset = Offset(), moved = offset - std::exchange(_lastOffset, offset);
    _still = moved == 0.0f ? _still + seconds : 0.0f;
    if (++_speedSamples < 1) return;
    // At 60 frames a second the first term is about 0.28. The first samples thus weigh 1, 1/2 and
    // 1/3, a plain average, and from the fourth on 0.28 lets old ones fade.
    const float weight = std::max(seconds / SpeedMemory, 1.0f / static_cast<float>(_speedSamples));
    _speed = Math::Lerp(_speed, moved / seconds, weight);
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    if (!_dragging || event.pointer != _finger) return;
    _dragging = false;
    // Adds movement that no late frame has measured yet. When there is none, a sample of zero
    // would only pull the speed down.
    if (Offset() != _lastOffset && Clock::RealDelta() > 0.0f) MeasureSpeed(Clock::RealDelta());
    // A finger that rested for SpeedMemory before it was lifted leaves the list where it is.
    if (!_inertia || _still >= SpeedMemory) _speed = 0.0f;
}

void ScrollView::OnWheel(PointerEvent& event) {
    _speed = 0.0f;
    SetOffset(Math::Clamp(Offset() - event.wheel.y * _wheelStep, 0.0f, Overflow()));
}

void ScrollView::OnLateFrame() {
    const float delta = Clock::RealDelta();
    if (delta <= 0.0f || !_content) return;
    if (_dragging) {
        MeasureSpeed(delta);
    } else if (_speed != 0.0f) {
        const float wanted = Offset() + _speed * delta;
        const float within = Math::Clamp(wanted, 0.0f, Overflow());
        SetOffset(within);
        // The exponent makes the slowing independent of the frame rate: 800 falls to 400 after 0.3
        // s and to 200 after 0.6 s.
        _speed *= std::pow(0.5f, delta / HalfSpeedSeconds);
        if (within != wanted || std::fabs(_speed) < LeastSpeed) _speed = 0.0f;
    }
}

bool ScrollView::SettleAll() {
    bool hasMade = false;
    // Builders may open lists of their own.
    for (size_t i = 0; i < All().size(); ++i) {
        ScrollView* view = All()[i];
        if (view->IsActive() && view->_content) hasMade |= view->Settle();
    }
    return hasMade;
}

bool ScrollView::Settle() {
    const float overflow = Overflow();
    // Content that became shorter may leave the offset beyond the new end. During a drag, OnDrag
    // sets the limits.
    if (!_dragging) SetOffset(Math::Clamp(Offset(), 0.0f, overflow));
    const float height = _content->Height();
    if (_bar) {
        const float position = overflow > 0.0f ? Math::Clamp01(1.0f - Offset() / overflow) : 1.0f;
        // Content 1000 high with an overflow of 600 shows a share of 0.4.
        _bar->Show(position, height > 0.0f ? (height - overflow) / height : 1.0f);
    }
    std::erase_if(_longLists, [](const Ref<LongList>& list) { return !list; });
    bool hasMade = false;
    const UiRect& window = _viewport ? *_viewport : *_content->ParentRect();
    for (size_t i = 0; i < _longLists.size(); ++i) {  // rows may have lists of their own
        if (_longLists[i] && _longLists[i]->IsActive()) hasMade |= _longLists[i]->Follow(window);
    }
    return hasMade;
}

// --- ScrollBar ---

void ScrollBar::SetHandle(UiRect* handle) {
    _handle = handle;
    SetTarget(handle ? handle->Node().Get<Graphic>() : nullptr);
    Show(_position, _share);
}

void ScrollBar::Show(float position, float visibleShare) {
    _position = position;
    _share = visibleShare;
    const UiRect* track = _handle ? _handle->ParentRect() : nullptr;
    if (!track) return;
    // However long the list, the handle stays large enough for a finger.
    if (track->Height() > 0.0f) _share = std::max(_share, std::min(ShortestHandle / track->Height(), 1.0f));
    // On a track 200 high, a share of 0.02 is raised to 24 / 200 = 0.12. The handle then spans
    // 0.88 to 1 at position 1, and 0 to 0.12 at position 0.
    const float low = _position * (1.0f - _share);
    _handle->SetAnchors({_handle->AnchorMin().x, low}, {_handle->AnchorMax().x, low + _share});
}

float ScrollBar::ShareAt(Vector2 pixels) const {
    const UiRect* track = _handle ? _handle->ParentRect() : nullptr;
    if (!track || track->Height() <= 0.0f) return 0.0f;
    return (track->ScreenToLocal(pixels).y - track->LocalRect().y) / track->Height();
}

void ScrollBar::OnPointerDown(PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!_handle || !IsInteractable()) return;
    // A press beside the handle scrolls there, with the handle's middle under the pointer.
    const bool seized = _handle->ContainsScreenPoint(event.position);
    // _grab is the distance from the handle's lower edge to the pointer, as a share of the track.
    // Keeping it during the drag stops a seized handle from jumping.
    _grab = seized ? ShareAt(event.position) - _handle->AnchorMin().y : _share * 0.5f;
    if (!seized) OnDrag(event);
}

void ScrollBar::OnDrag(PointerEvent& event) {
    if (!_handle || !IsInteractable() || _share >= 1.0f) return;
    // Reverses the calculation of low in Show: with share 0.12 and grab 0.06, a pointer at 0.5
    // gives 0.44 / 0.88 = 0.5. A share of 1 would divide by zero, so it returns above. The handle
    // itself moves only when Show is called with the new position.
    _moved(Math::Clamp01((ShareAt(event.position) - _grab) / (1.0f - _share)));
}
