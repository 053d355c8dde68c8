// The base of everything that gives a scene node behaviour. Override the moments you need, publicly: only
// overridden ones cost anything. Within one phase components run by their Order, equal ones oldest first.
//
//     class Spinner : public Component {
//     public:
//         static constexpr int Order = 200;      // optional, 0 unless stated
//         void OnFrame() override { Node().Turn(90.0f * Clock::Delta()); }
//     };
#pragma once

#include <concepts>
#include <string>
#include <typeinfo>

#include "Engine/Base/Math.h"
#include "Engine/Scene/Clock.h"
#include "Engine/Scene/Ref.h"
#include "Engine/Scene/Routine.h"

class Collider;
class Component;
class SceneNode;

namespace detail {

enum Phase : uint8_t { PhaseFixed, PhaseFrame, PhaseLate, PhaseCount };

// What the scene knows about a component class; one record per class, made at its first use.
struct ComponentClass {
    int index;
    int order;
    bool inPhase[PhaseCount];
    bool wantsApplicationEvents;
    bool drawsDebug;
    bool watchesRect;  // wants to hear of its UiRect's size
    const char* name;
};
ComponentClass& RegisterClass(ComponentClass description);

template <class T>
const ComponentClass& ClassOf();

// One slot per type that was ever asked for. Finds the part of a component that is a T, remembering per class where
// it lies, so that a look-up costs an array access.
struct Query {
    int index;
    void* (*cast)(Component*);
};
Query& RegisterQuery(void* (*cast)(Component*));
template <class T>
const Query& QueryOf();
void* Cast(Component* component, const Query& query);

}  // namespace detail

class Component : public Object {
public:
    static constexpr int Order = 0;

    SceneNode& Node() const { return *_node; }

    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    // Enabled, and its node active in the hierarchy; false at once when it is destroyed.
    bool IsActive() const { return _active && !IsDestroyed(); }
    void Destroy();  // removes this component alone

    // Shortcuts to the node's look-ups: the component itself counts.
    template <class T>
    T* Get() const;
    template <class T>
    T* GetInParents() const;  // on this node or the nearest ancestor

    // Runs the routine up to its first wait and then once per frame, until it ends or this component does.
    RoutineHandle Start(Routine routine);
    void StopRoutines();

    // --- A life, in order ---
    virtual void OnCreate() {}      // inside the call that adds the component
    virtual void OnEnable() {}      // right after, and whenever it is switched on again
    virtual void OnFirstFrame() {}  // once, before the first callback of any phase below
    virtual void OnFixedStep() {}   // every 0.02 s of game time
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisable() {}  // switched off, or at the end of the frame in which it was destroyed
    virtual void OnDestroy() {}  // end of the frame; neighbours may be gone already

    // --- Contacts of the player's body with triggers; `other` is the other side's collider ---
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerInside(Collider&) {}
    virtual void OnTriggerExit(Collider&) {}

    // --- The application ---
    virtual void OnApplicationFocus(bool /*focused*/) {}
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationQuit() {}

    virtual void OnRectChanged() {}  // the size of the node's UiRect changed
    virtual void OnDebugDraw() {}    // while drawing, above everything: see DebugLabel.h

private:
    friend class SceneNode;
    friend class UiRect;
    friend class World;
    friend void* detail::Cast(Component*, const detail::Query&);

    void UpdateActive();  // runs OnEnable or OnDisable when its state has changed
    void EndLife();       // the last callbacks

    SceneNode* _node = nullptr;
    const detail::ComponentClass* _class = nullptr;
    int64_t _activatedInRun = 0;  // the run of a phase in which it became active: it takes part from the next one on
    bool _enabled = true;
    bool _active = false;  // OnEnable ran, OnDisable didn't yet
    bool _created = false;
    bool _firstFrameDone = false;
    bool _hasRoutines = false;
};

// A neighbour on the same node, looked up when it is first needed and again while there is none. A member of the
// component that needs it:
//
//     Neighbour<PlayerHealth> _health{*this};
//     ...
//     if (_health && _health->IsDead()) return;
template <class T>
class Neighbour {
public:
    explicit Neighbour(const Component& self) : _self(self) {}

    T* Get() const {
        if (!_known) _known = _self.Get<T>();
        return _known.Get();
    }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

private:
    const Component& _self;
    mutable Ref<T> _known;
};

namespace detail {

template <class T>
const ComponentClass& ClassOf() {
    static_assert(std::derived_from<T, Component>);
    // Taking the address of a member names the class that declares it: Component itself when T overrides nothing.
    constexpr bool first = !std::is_same_v<decltype(&T::OnFirstFrame), void (Component::*)()>;
    constexpr bool fixed = !std::is_same_v<decltype(&T::OnFixedStep), void (Component::*)()>;
    constexpr bool frame = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
    constexpr bool late = !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>;
    static const ComponentClass& s_class = RegisterClass({
        .index = 0,
        .order = T::Order,
        // The first frame also comes while the game is paused and no steps run.
        .inPhase = {fixed, frame || (first && !late), late},
        .wantsApplicationEvents = !std::is_same_v<decltype(&T::OnApplicationFocus), void (Component::*)(bool)> ||
                                  !std::is_same_v<decltype(&T::OnApplicationPause), void (Component::*)(bool)> ||
                                  !std::is_same_v<decltype(&T::OnApplicationQuit), void (Component::*)()>,
        .drawsDebug = !std::is_same_v<decltype(&T::OnDebugDraw), void (Component::*)()>,
        .watchesRect = !std::is_same_v<decltype(&T::OnRectChanged), void (Component::*)()>,
        .name = typeid(T).name(),
    });
    return s_class;
}

template <class T>
const Query& QueryOf() {
    static const Query& s_query =
        RegisterQuery([](Component* component) -> void* { return dynamic_cast<T*>(component); });
    return s_query;
}

}  // namespace detail
