/*
 * Registers component classes, finds typed parts of components and drives a component's life. Cast
 * remembers an offset per query and class, so the costly dynamic_cast runs once for each pair.
 * SetEnabled goes through UpdateActive, which compares the wanted state with _active and runs the
 * matching callback. Destroy only marks and queues the component; EndLife delivers the last
 * callbacks.
 */
#include "Engine/Scene/Component.h"

#include <cstddef>
#include <deque>

#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/World.h"
#include "Engine/Scene/WorldState.h"
#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiRect.h"

namespace detail {

namespace {

constexpr std::ptrdiff_t Unknown = PTRDIFF_MIN;
constexpr std::ptrdiff_t Absent = PTRDIFF_MAX;

// A deque, because the references handed out at registration must survive later ones; a growing
// vector would move its elements.
std::deque<ComponentClass>& Classes() {
    static std::deque<ComponentClass> s_classes;
    return s_classes;
}
std::deque<Query>& Queries() {
    static std::deque<Query> s_queries;
    return s_queries;
}
// Where the queried type lies inside a component of a class: [query][class].
std::vector<std::vector<std::ptrdiff_t>>& Offsets() {
    static std::vector<std::vector<std::ptrdiff_t>> s_offsets;
    return s_offsets;
}

}  // namespace

ComponentClass& RegisterClass(ComponentClass description) {
    description.index = static_cast<int>(Classes().size());
    return Classes().emplace_back(description);
}

Query& RegisterQuery(void* (*cast)(Component*)) {
    Offsets().emplace_back();
    return Queries().emplace_back(Query{static_cast<int>(Queries().size()), cast});
}

void* Cast(Component* component, const Query& query) {
    auto& offsets = Offsets()[static_cast<size_t>(query.index)];
    const auto index = static_cast<size_t>(component->_class->index);
    // Classes registered since this row was last sized get their slots now, as Unknown.
    if (index >= offsets.size()) offsets.resize(Classes().size(), Unknown);
    if (offsets[index] == Unknown) {
        void* part = query.cast(component);
        // A part that begins 16 bytes into the component is stored as 16, and later components of
        // the class just add that.
        offsets[index] = part ? static_cast<char*>(part) - reinterpret_cast<char*>(component) : Absent;
    }
    return offsets[index] == Absent ? nullptr : reinterpret_cast<char*>(component) + offsets[index];
}

}  // namespace detail

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled || IsDestroyed()) return;
    _enabled = enabled;
    UpdateActive();
}

void Component::UpdateActive() {
    const auto shouldBe = [this] { return _created && _enabled && _node->IsActive() && !IsDestroyed(); };
    if (shouldBe() == _active) return;
    // The clean-up of a routine may switch the component on again, or off once more.
    if (_active) StopRoutines();
    if (shouldBe() == _active) return;
    // Changed before the callback, so that a SetEnabled from inside it compares with the new
    // state.
    _active = !_active;
    if (_active) {
        _activatedInRun = detail::State().phaseRun;
        World::Guard(*this, "OnEnable", [this] { OnEnable(); });
    } else {
        World::Guard(*this, "OnDisable", [this] { OnDisable(); });
    }
}

void Component::Destroy() {
    if (IsDestroyed()) return;
    MarkDestroyed();
    std::erase(_node->_components, this);
    if (_node->_rect) _node->_rect->PartsChanged();
    // The object outlives this call, so a component may destroy itself from its own callback.
    detail::State().doomedComponents.push_back(this);
}

void Component::EndLife() {
    if (_hasRoutines) StopRoutines();
    if (_active) {
        Pointers::EndLife(*this);
        _active = false;
        World::Guard(*this, "OnDisable", [this] { OnDisable(); });
    }
    // The exchange keeps OnDestroy from running twice, or at all for a component that was never
    // created.
    if (std::exchange(_created, false)) World::Guard(*this, "OnDestroy", [this] { OnDestroy(); });
}
