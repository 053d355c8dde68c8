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
    // At a press: false when releasing it won't be a click. OnDragReady can set this, and it is false from the start
    // when the pressed element came under the pointer so recently that the player can't have seen it.
    bool mayClick = true;
    bool isCancelled = false;  // at the end: the press was interrupted, as by a lost focus, or came too soon for a tap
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
    virtual void OnDragReady(PointerEvent&) {}           // a press on this node or on any node below it
};
// Follows every OnBeginDrag; when the dragged node is destroyed, before its OnDisable.
struct IEndDrag { virtual ~IEndDrag() = default; virtual void OnEndDrag(PointerEvent&) = 0; };
// A dragged node was released over this one; comes before the dragged node's OnEndDrag.
struct IDrop { virtual ~IDrop() = default; virtual void OnDrop(PointerEvent&) = 0; };
struct IWheel { virtual ~IWheel() = default; virtual void OnWheel(PointerEvent&) = 0; };
// A press that no interface element takes goes to the solid collider under it, nearest centre first.
struct IWorldTap { virtual ~IWorldTap() = default; virtual void OnWorldTap(PointerEvent&) = 0; };
// clang-format on

namespace Pointers {

std::vector<SceneNode*> ElementsAt(Vector2 pixels);  // all hit targets there now, topmost first
SceneNode* ElementAt(Vector2 pixels);                // the topmost
// The element that a finger taps: a control smaller than a thumb also takes taps right beside it.
SceneNode* ElementForFinger(Vector2 pixels);

// The one element that gets the keyboard's input, or none. A press on a text field selects it, a press anywhere else
// clears the selection; Enter presses a selected button.
SceneNode* Selected();
void Select(SceneNode* node);

void EndLife(Component& component);  // called by the scene before the last callbacks
void Process();  // delivers what happened since the last frame; called once per frame by the application

}  // namespace Pointers
