// Pointer events and who receives them. The mouse and every finger are pointers of their own. An event goes to the
// nearest node, the one hit or an ancestor, that has an active component for it, and there to every such component.
// Up and drag events stay with the node that was pressed, wherever the pointer goes, even when it is hidden meanwhile.
#pragma once

#include <vector>

#include "Engine/Base/Math.h"
#include "Engine/Scene/Ref.h"

class Component;
class SceneNode;

struct PointerEvent {
    int pointer = 0;   // 0 = mouse, 1 and up = fingers
    Vector2 position;  // device pixels, origin at the bottom left
    Vector2 pressPosition;
    Vector2 delta;       // since the last event; at the begin of a drag: since the press
    Vector2 wheel;       // notches, up positive
    int clickCount = 0;  // 2 = second click within 0.3 s
    bool isDragging = false;
    // At a press: false when letting go won't count as a click. OnDragReady may decide that, and a press that comes too soon
    // to be meant for what it meets isn't one either.
    bool mayClick = true;
    bool isCancelled = false;  // at the end: the press was taken away, nothing was let go
    Ref<SceneNode> hit;        // the element under the pointer, if any
    Ref<SceneNode> pressed;    // the node that took the press
    Ref<SceneNode> dragged;    // the node that takes the drag

    void CancelDrag() { dragged = nullptr, isDragging = false; }  // by the dragged node's own handler
};

// clang-format off
struct IPointerDown { virtual ~IPointerDown() = default; virtual void OnPointerDown(PointerEvent&) = 0; };
struct IPointerUp { virtual ~IPointerUp() = default; virtual void OnPointerUp(PointerEvent&) = 0; };
// Pressed and released over the same node, without a drag in between.
struct IPointerClick { virtual ~IPointerClick() = default; virtual void OnPointerClick(PointerEvent&) = 0; };
struct IPointerEnter { virtual ~IPointerEnter() = default; virtual void OnPointerEnter(PointerEvent&) = 0; };
struct IPointerExit { virtual ~IPointerExit() = default; virtual void OnPointerExit(PointerEvent&) = 0; };
struct IBeginDrag { virtual ~IBeginDrag() = default; virtual void OnBeginDrag(PointerEvent&) = 0; };
// A node takes drags when it has one of these; begin and end are extras.
struct IDrag {
    virtual ~IDrag() = default;
    virtual void OnDrag(PointerEvent&) = 0;
    virtual bool DragsAtOnce() const { return false; }   // true: no threshold, from the first movement on
    virtual void OnDragReady(PointerEvent&) {}           // a press on this node, or on one in it that is dragged by itself
};
// Always follows a begin, before OnDisable if the dragged node is destroyed.
struct IEndDrag { virtual ~IEndDrag() = default; virtual void OnEndDrag(PointerEvent&) = 0; };
// Something dragged was let go here; before its own end of drag.
struct IDrop { virtual ~IDrop() = default; virtual void OnDrop(PointerEvent&) = 0; };
struct IWheel { virtual ~IWheel() = default; virtual void OnWheel(PointerEvent&) = 0; };
// A press that no interface element takes goes to the solid collider under it, nearest centre first.
struct IWorldTap { virtual ~IWorldTap() = default; virtual void OnWorldTap(PointerEvent&) = 0; };
// clang-format on

namespace Pointers {

std::vector<SceneNode*> ElementsAt(Vector2 pixels);  // all hit targets there now, topmost first
SceneNode* ElementAt(Vector2 pixels);                // the topmost
// The element that a finger means: a button that is smaller than a thumb takes what comes down right beside it, too.
SceneNode* ElementForFinger(Vector2 pixels);

// The one element that has the keyboard's attention, or none. A press selects only text fields and clears the
// selection elsewhere; a selected button is pressed by Enter.
SceneNode* Selected();
void Select(SceneNode* node);

void EndLife(Component& component);  // called by the scene before the last callbacks
void Process();  // delivers what happened since the last frame; called once per frame by the application

}  // namespace Pointers
