// The rectangle of an interface element, placed by anchors in its parent's rectangle. All values are canvas units
// with the origin at the bottom left; 1920 × 1080 of them fill the reference screen.
//
//     UiRect& bar = Ui::Create("HpBar", panel);
//     bar.SetAnchors({0, 1}, {1, 1});         // along the upper edge
//     bar.SetOffsets({12, -40}, {-12, -10});  // of each corner from its anchor
//
// In screen canvases an element's world position is the screen position of its pivot in device pixels.
#pragma once

#include "Engine/Scene/SceneNode.h"

class Canvas;

class UiRect final : public Component {
public:
    // New: anchors and pivot at the centre, 100 × 100.
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);              // the offsets stay
    void SetAnchors(Vector2 point) { SetAnchors(point, point); }
    Vector2 OffsetMin() const { return _offsetMin; }
    Vector2 OffsetMax() const { return _offsetMax; }
    void SetOffsets(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return _pivot; }                // fractions of the rectangle
    void SetPivot(Vector2 pivot);                           // size and anchored position stay
    Vector2 AnchoredPosition() const;                       // the pivot point from the same fraction of the anchor box
    void SetAnchoredPosition(Vector2 position);
    Vector2 SizeBeyondAnchors() const { return _offsetMax - _offsetMin; }
    void SetSizeBeyondAnchors(Vector2 size);                // the anchored position stays

    // Everyday forms.
    void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);  // the parent, less these margins
    void Place(Vector2 anchor, Vector2 pivot, Vector2 position, Vector2 size);    // a fixed size at one anchor point
    void SetWidth(float width);                             // laid-out size; the anchors stay
    void SetHeight(float height);

    // --- Laid out. What follows from anchors alone is right at once. ---
    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    Rect LocalRect() const;                                 // around the pivot
    void WorldCorners(Vector2 (&corners)[4]) const;         // bottom left, top left, top right, bottom right
    Rect ScreenRect() const;                                // device pixels, axis-aligned

    bool ContainsScreenPoint(Vector2 pixels) const;
    Vector2 ScreenToLocal(Vector2 pixels) const { return Node().ToLocal(pixels); }
    Rect BoundsOf(const UiRect& other) const;               // another rectangle, in this one's local space

    UiRect* ParentRect() const;
    Canvas* RootCanvas() const;                             // none outside of canvases

    void OnCreate() override;
    void OnDestroy() override;

private:
    friend class SceneNode;
    friend class LayoutPass;

    // Where the pivot lies in the parent's local space: what the node's pose is made of.
    Vector2 LocalPivot() const;
    void MoveLocalPivotTo(Vector2 position);
    void Changed();                                         // size or place may differ now: tells all below
    void ChildrenReordered();                               // a layout group may have to place them anew

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f};
    Vector2 _offsetMin{-50.0f, -50.0f}, _offsetMax{50.0f, 50.0f};
    Vector2 _pivot{0.5f, 0.5f};
    mutable Vector2 _size;
    mutable bool _sizeKnown = false;
    Vector2 _reportedSize;                                  // at the last OnRectChanged
};

namespace Ui {

// A node with a rectangle under a parent.
UiRect& Create(std::string name, SceneNode& parent);
inline UiRect& Create(std::string name, UiRect& parent) { return Create(std::move(name), parent.Node()); }

}  // namespace Ui
