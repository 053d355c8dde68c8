/*
 * Turns anchors, offsets and pivot into a size and a place in the parent, and keeps what drawing,
 * layout and hit tests read in caches. A setter that changes something leads to Update, which
 * works out the size and goes down to the children only if it is a new one. News also travels
 * upward: ForgetReach drops the cached reach of the ancestors, and Touch marks them for the next
 * layout step. Parts and Reach are worked out again when they are next asked for.
 */
#include "Engine/UI/UiRect.h"

#include "Engine/UI/Canvas.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Layout.h"
#include "Engine/UI/UiGroup.h"
#include "Engine/UI/UiRibbon.h"

namespace {

// From -1e6 to 1e6 on both axes, as the last two values are width and height.
constexpr Rect Everywhere{-1e6f, -1e6f, 2e6f, 2e6f};

}  // namespace

// --- Setting ---

void UiRect::SetAnchors(Vector2 min, Vector2 max) {
    if (min == _anchorMin && max == _anchorMax) return;
    _anchorMin = min;
    _anchorMax = max;
    Update();
}

void UiRect::SetOffsets(Vector2 min, Vector2 max) {
    if (min == _offsetMin && max == _offsetMax) return;
    _offsetMin = min;
    _offsetMax = max;
    Update();
}

void UiRect::SetPivot(Vector2 pivot) {
    if (pivot == _pivot) return;
    // Read with the old pivot and set again with the new one, which shifts the offsets. From
    // offsets -50 and 50, a pivot going from 0.5 to 0 has position 0 before and -50 after, so both
    // move by 50 to 0 and 100.
    const Vector2 position = AnchoredPosition();
    _pivot = pivot;
    SetAnchoredPosition(position);
    // Still needed when the offsets didn't move, as with a size beyond the anchors of zero:
    // SetOffsets then returns early, but the pivot is a new one.
    Update();
}

Vector2 UiRect::AnchoredPosition() const { return _offsetMin + _pivot * (_offsetMax - _offsetMin); }

void UiRect::SetAnchoredPosition(Vector2 position) {
    const Vector2 move = position - AnchoredPosition();
    SetOffsets(_offsetMin + move, _offsetMax + move);
}

void UiRect::SetSizeBeyondAnchors(Vector2 size) {
    const Vector2 position = AnchoredPosition();
    const Vector2 min = position - _pivot * size;
    SetOffsets(min, min + size);
}

void UiRect::Fill(float left, float bottom, float right, float top) {
    _anchorMin = {0.0f, 0.0f};
    _anchorMax = {1.0f, 1.0f};
    _offsetMin = {left, bottom};
    // The upper offsets count from the upper right corner, so a margin inward is negative there.
    _offsetMax = {-right, -top};
    Update();
}

void UiRect::Place(Vector2 anchor, Vector2 pivot, Vector2 position, Vector2 size) {
    _pivot = pivot;
    _anchorMin = _anchorMax = anchor;
    _offsetMin = position - pivot * size;
    _offsetMax = _offsetMin + size;
    Update();
}

void UiRect::SetWidth(float width) {
    // The anchors already span a part of the parent. Between anchors 0 and 1 in a parent 400 wide,
    // a width of 300 is -100 beyond the anchors.
    SetSizeBeyondAnchors({width - (_anchorMax.x - _anchorMin.x) * ParentSize().x, SizeBeyondAnchors().y});
}
void UiRect::SetHeight(float height) {
    SetSizeBeyondAnchors({SizeBeyondAnchors().x, height - (_anchorMax.y - _anchorMin.y) * ParentSize().y});
}

// --- Reading ---

Rect UiRect::LocalRect() const { return {-_pivot.x * _size.x, -_pivot.y * _size.y, _size.x, _size.y}; }

Rect UiRect::ScreenRect() const { return Node().World().BoxAround(LocalRect()); }
// Tested in local space, so a rotated element is hit in its true shape and not in the larger box
// that ScreenRect gives.
bool UiRect::ContainsScreenPoint(Vector2 pixels) const { return LocalRect().Contains(ScreenToLocal(pixels)); }

Rect UiRect::BoundsOf(const UiRect& other) const {
    return (Node().World().Inverse() * other.Node().World()).BoxAround(other.LocalRect());
}

UiRect* UiRect::ParentRect() const {
    const SceneNode* parent = Node().Parent();
    return parent ? parent->Rect() : nullptr;
}

// Nested canvases are passed by, since only a root canvas covers the screen. A gap in the chain of
// rectangles ends the search with null.
Canvas* UiRect::RootCanvas() const {
    const UiRect* rect = this;
    while (!rect->_isScreen) {
        rect = rect->ParentRect();
        if (!rect) return nullptr;
    }
    return rect->Parts().canvas;
}

// --- Creation and end ---

void UiRect::OnCreate() {
    SceneNode& node = Node();
    // Plain nodes between an element and its canvas become rectangles without a size, so that every element of a
    // canvas can be reached from rectangle to rectangle.
    if (SceneNode* parent = node.Parent(); parent && !parent->Rect() && parent->GetInParents<UiRect>()) {
        const Vector2 position = parent->LocalPosition();
        parent->Add<UiRect>().Place({0.5f, 0.5f}, {0.5f, 0.5f}, {}, {});
        parent->SetLocalPosition(position);
    }
    // Read before the node gets its rectangle, because from then on its position follows from the
    // anchors.
    const Vector2 position = node.LocalPosition();
    node._rect = this;
    Update();
    // A position of zero isn't carried over: the element then stays at its anchors, by default the
    // centre of the parent.
    if (position != Vector2{}) MoveLocalPivotTo(position);
    if (UiRect* parent = ParentRect()) parent->ChildrenChanged();
}

void UiRect::OnDestroy() {
    // When the whole node goes, its other components may still ask for the rectangle in their last callbacks.
    if (!Node().IsDestroyed()) Node()._rect = nullptr;
}

// --- Place and size ---

Vector2 UiRect::ParentSize() const {
    const UiRect* parent = ParentRect();
    return parent ? parent->_size : Vector2{};
}

Vector2 UiRect::LocalPivot() const {
    // Half the scaled size puts the lower left corner at the origin: 960 × 540 units at a scale of
    // 2 have their pivot at (960, 540).
    if (_isScreen) return _size * Node()._localScale * 0.5f;
    const UiRect* parent = ParentRect();
    const Vector2 box = parent ? parent->_size : Vector2{};
    const Vector2 min = _anchorMin * box + _offsetMin, max = _anchorMax * box + _offsetMax;
    // Local space starts at the parent's pivot, not at its corner. In a parent 400 wide with pivot
    // 0.5, anchors at 1 and offsets -110 and -10 give edges at 290 and 390; the middle, 340,
    // becomes 140.
    return min + _pivot * (max - min) - (parent ? parent->_pivot * box : Vector2{});
}

void UiRect::MoveLocalPivotTo(Vector2 position) {
    if (_isScreen) return;
    const Vector2 move = position - LocalPivot();
    // Moving both offsets alike keeps the size, so the children needn't be updated.
    _offsetMin += move;
    _offsetMax += move;
    PoseWasSet();
}

Affine UiRect::LocalPose() const { return Affine::Pose(LocalPivot(), Node()._localRotation, Node()._localScale); }

void UiRect::Update() {
    // These two come before the early return, since a new pivot or offset can move the element
    // without resizing it.
    Node().PoseChanged();
    ForgetReach();
    if (!_isScreen) {
        const Vector2 size = (_anchorMax - _anchorMin) * ParentSize() + SizeBeyondAnchors();
        // Margins wider than the parent would give a negative size: 100 less 60 on either side is
        // -20 and becomes 0.
        const Vector2 shown{std::max(size.x, 0.0f), std::max(size.y, 0.0f)};
        // Children take their size from this one and their own values, so an equal size ends the
        // descent here.
        if (shown == _size) return;
        _size = shown;
    }
    Touch();
    for (SceneNode* child : Node().Children()) {
        // A child that covers the screen has its size from CoverScreen, not from its parent.
        if (UiRect* rect = child->Rect(); rect && !rect->_isScreen) rect->Update();
    }
}

void UiRect::CoverScreen(Vector2 size) {
    _isScreen = true;
    _size = size;
    _pivot = {0.5f, 0.5f};
    Update();
}

void UiRect::PoseWasSet() {
    // The element's own reach is in its local space and survives a move. Only the ancestors'
    // include its pose.
    if (UiRect* parent = ParentRect()) parent->ForgetReach();
}

void UiRect::ActiveChanged() {
    Touch();
    if (UiRect* parent = ParentRect()) parent->ChildrenChanged();
}

void UiRect::ChildrenChanged() {
    ForgetReach();
    Touch();
}

void UiRect::Touch() {
    _touched = true;
    // An ancestor that is marked already had those above it marked by the same climb, so this one
    // can stop there.
    for (UiRect* above = ParentRect(); above && !above->_touchedBelow; above = above->ParentRect()) {
        above->_touchedBelow = true;
    }
}

// --- Cached for drawing, layout and hit tests ---

const UiRect::PartList& UiRect::Parts() const {
    // Holds until PartsChanged. Kinds that the node lacks stay null, so callers have to check.
    if (_partsKnown) return _parts;
    _partsKnown = true;
    const SceneNode& node = Node();
    _parts.canvas = node.Get<Canvas>();
    _parts.graphic = node.Get<Graphic>();
    _parts.group = node.Get<UiGroup>();
    _parts.mask = node.Get<RectMask>();
    _parts.ribbon = node.Get<UiRibbon>();
    _parts.layout = node.Get<LayoutGroup>();
    _parts.element = node.Get<LayoutElement>();
    _parts.fitter = node.Get<SizeFitter>();
    _parts.effects = node.GetAll<ShadowEffect>();
    _parts.watchesSize = false;
    for (const Component* component : node._components) _parts.watchesSize |= component->_class->watchesRect;
    return _parts;
}

void UiRect::ForgetReach() {
    // A known reach was computed from the children's, so above an unknown one all others are unknown already. That
    // doesn't hold for the element itself: what is inactive or below a mask wasn't asked.
    for (UiRect* rect = this; rect; rect = rect->ParentRect()) {
        if (!rect->_reachKnown && rect != this) return;
        rect->_reachKnown = false;
    }
}

const Rect& UiRect::Reach() const {
    if (_reachKnown) return _reach;
    _reachKnown = true;
    const PartList& parts = Parts();
    _reach = LocalRect();
    if (parts.graphic) _reach = _reach.Including(parts.graphic->DrawnRect());
    if (parts.ribbon) _reach = Everywhere;
    // The mask clips everything below to this rectangle, so the children can't add to it and
    // aren't asked.
    if (parts.mask && parts.mask->IsActive()) return _reach;
    for (const SceneNode* child : Node().Children()) {
        const UiRect* rect = child->Rect();
        // Nested canvases are drawn and hit on their own.
        if (!rect || !child->IsActiveSelf() || rect->Parts().canvas) continue;
        // The child's reach is in its own space. Its pose brings it into this one, where a rotated
        // area counts with the box around it.
        _reach = _reach.Including(rect->LocalPose().BoxAround(rect->Reach()));
    }
    return _reach;
}
