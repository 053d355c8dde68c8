// The rectangle of an interface element, placed by anchors in its parent's rectangle. All values are canvas units
// with the origin at the bottom left; 1920 × 1080 of them fill the reference screen.
//
//     UiRect& bar = Ui::Create("HpBar", panel);
//     bar.SetAnchors({0, 1}, {1, 1});         // along the upper edge
//     bar.SetOffsets({12, -40}, {-12, -10});  // of each corner from its anchor
//
// In screen canvases an element's world position is the screen position of its pivot in device pixels.
// Engine/UI/Ui.h has short forms for building whole screens.
#pragma once

#include <vector>

#include "Engine/Scene/SceneNode.h"

class Canvas;
class Graphic;
class LayoutElement;
class LayoutGroup;
class RectMask;
class ShadowEffect;
class SizeFitter;
class UiGroup;
class UiRibbon;

class UiRect final : public Component {
public:
    // New: anchors and pivot at the centre, 100 × 100.
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);  // the offsets stay
    void SetAnchors(Vector2 point) { SetAnchors(point, point); }
    Vector2 OffsetMin() const { return _offsetMin; }
    Vector2 OffsetMax() const { return _offsetMax; }
    void SetOffsets(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return _pivot; }  // fractions of the rectangle
    void SetPivot(Vector2 pivot);             // size and anchored position stay
    Vector2 AnchoredPosition() const;         // the pivot point from the same fraction of the anchor box
    void SetAnchoredPosition(Vector2 position);
    Vector2 SizeBeyondAnchors() const { return _offsetMax - _offsetMin; }
    void SetSizeBeyondAnchors(Vector2 size);  // the anchored position stays

    // Everyday forms.
    void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);  // the parent, less these margins
    void Place(Vector2 anchor, Vector2 pivot, Vector2 position, Vector2 size);    // a fixed size at one anchor point
    void SetWidth(float width);                                                   // laid-out size; the anchors stay
    void SetHeight(float height);

    // --- Laid out. What follows from anchors alone is right at once. ---
    Vector2 Size() const { return _size; }
    float Width() const { return _size.x; }
    float Height() const { return _size.y; }
    Rect LocalRect() const;   // around the pivot
    Rect ScreenRect() const;  // device pixels, axis-aligned

    bool ContainsScreenPoint(Vector2 pixels) const;
    Vector2 ScreenToLocal(Vector2 pixels) const { return Node().ToLocal(pixels); }
    Rect BoundsOf(const UiRect& other) const;  // another rectangle, in this one's local space

    UiRect* ParentRect() const;
    Canvas* RootCanvas() const;  // none outside of canvases

    void OnCreate() override;
    void OnDestroy() override;

    // --- For the interface's own classes ---

    // The node's components that drawing, layout and hit tests need in every frame. They may be disabled.
    struct PartList {
        Canvas* canvas = nullptr;
        Graphic* graphic = nullptr;
        UiGroup* group = nullptr;
        RectMask* mask = nullptr;
        UiRibbon* ribbon = nullptr;
        LayoutGroup* layout = nullptr;
        LayoutElement* element = nullptr;
        SizeFitter* fitter = nullptr;
        std::vector<ShadowEffect*> effects;
        bool watchesSize = false;  // a component overrides OnRectChanged
    };
    const PartList& Parts() const;

    Affine LocalPose() const;  // local → the parent's local space
    // The area that this element and all below it may cover, in local space. Drawing and hit tests skip the whole
    // subtree when it is outside.
    const Rect& Reach() const;
    void ForgetReach();

    // Its size, content or place among its siblings changed: the next layout step looks at it.
    void Touch();

private:
    friend class Canvas;
    friend class Component;
    friend class LayoutPass;
    friend class SceneNode;

    struct Wish {  // along one axis, while a layout is worked out
        float minimum = 0.0f, preferred = 0.0f, flexible = 0.0f;
    };

    // --- For SceneNode: its position in the canvas, and its changes ---
    Vector2 LocalPivot() const;  // where the pivot lies in the parent's local space
    void MoveLocalPivotTo(Vector2 position);
    bool IsScreen() const { return _isScreen; }  // a root canvas: its parent doesn't move it
    void PoseWasSet();
    void ActiveChanged();
    void ChildrenChanged();
    void PartsChanged() { _partsKnown = false; }

    void CoverScreen(Vector2 size);  // by root canvases
    void FollowParent() { _isScreen = false, Update(); }
    void Update();  // works out size and place, here and below
    Vector2 ParentSize() const;

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f};
    Vector2 _offsetMin{-50.0f, -50.0f}, _offsetMax{50.0f, 50.0f};
    Vector2 _pivot{0.5f, 0.5f};
    Vector2 _size;
    Vector2 _reportedSize{-1.0f, -1.0f};  // at the last OnRectChanged
    Wish _wish[2];
    mutable PartList _parts;
    mutable Rect _reach;
    mutable bool _reachKnown = false;
    mutable bool _partsKnown = false;
    bool _isScreen = false;
    bool _touched = false, _touchedBelow = false;  // since the last layout step
    bool _stale = false;                           // its group or fitter has to arrange it
};

namespace Ui {

// A node with a rectangle under a parent.
UiRect& Create(std::string name, SceneNode& parent);
inline UiRect& Create(std::string name, UiRect& parent) { return Create(std::move(name), parent.Node()); }

}  // namespace Ui
