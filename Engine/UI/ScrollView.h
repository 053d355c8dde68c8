// Lists that are taller than the room they have; vertical only.
#pragma once

#include <functional>
#include <vector>

#include "Engine/Base/Event.h"
#include "Engine/UI/Control.h"

class LongList;
class ScrollBar;

// Shows a part of taller content, which is anchored to the upper edge of the viewport.
class ScrollView : public Component, public IBeginDrag, public IDrag, public IEndDrag, public IWheel {
public:
    void SetParts(UiRect* viewport, UiRect* content, ScrollBar* bar = nullptr);
    UiRect* Viewport() const { return _viewport.Get(); }
    UiRect* Content() const { return _content.Get(); }
    void SetInertia(bool inertia) { _inertia = inertia; }
    void SetWheelStep(float canvasUnits) { _wheelStep = canvasUnits; }

    // 1 = top, 0 = bottom. When everything fits it reads 1 and ignores writes.
    float Position() const;
    void SetPosition(float position);
    void StopMovement() { _speed = 0.0f; }
    // Scrolls as little as it takes to see all of an element of the content, with this margin above and below it.
    void Reveal(const UiRect& element, float margin);

    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnLateFrame() override;
    void OnBeginDrag(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;
    void OnEndDrag(PointerEvent&) override;
    void OnDragReady(PointerEvent&) override;
    void OnWheel(PointerEvent&) override;

    // After a layout: keeps all views within their content, and long lists create the rows near the visible part. True
    // when any row was created.
    static bool SettleAll();

private:
    friend class LongList;
    float Overflow() const;  // how much of the content doesn't fit
    float Offset() const;    // how far it is scrolled, 0 = top
    void SetOffset(float offset);
    void MeasureSpeed(float seconds);  // of the running drag
    bool Settle();

    Ref<UiRect> _viewport, _content;
    Ref<ScrollBar> _bar;
    std::vector<Ref<LongList>> _longLists;
    float _wheelStep = 28.0f;
    float _speed = 0.0f;    // canvas units a second: of a drag, and after it
    int _speedSamples = 0;  // frames of the drag that _speed is measured from
    float _still = 0.0f;    // seconds that the finger has rested
    int _finger = 0;        // the pointer that drags
    float _dragStartOffset = 0.0f, _dragStart = 0.0f, _lastOffset = 0.0f;
    bool _inertia = true, _dragging = false;
};

// Shows how much of a scroll view is seen, and where; can be dragged. Bottom to top, always visible.
class ScrollBar : public Control, public IDrag {
public:
    void SetHandle(UiRect* handle);                 // its anchors follow; also the graphic that is tinted
    void Show(float position, float visibleShare);  // by its scroll view
    Event<float>& Moved() { return _moved; }        // by the player

    void OnPointerDown(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;
    bool DragsAtOnce() const override { return true; }

private:
    float ShareAt(Vector2 pixels) const;  // of the track, 0 = bottom

    Ref<UiRect> _handle;
    Event<float> _moved;
    float _share = 1.0f, _position = 1.0f;
    float _grab = 0.0f;  // from the handle's lower end to the pressed point
};
