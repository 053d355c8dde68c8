/*
 * Keeps switched-on colliders in the grid and in a linked list on their node, and derives their
 * world shapes from the node's offset and scale. A changed size only marks the slot; the grid
 * reads the shape again with its next query.
 */
#include "Engine/Physics/Collider.h"

#include "Engine/Physics/ColliderGrid.h"
#include "Engine/Physics/Contacts.h"
#include "Engine/Scene/SceneNode.h"

float Collider::DistanceTo(const Collider& other) const {
    const Shape shape = WorldShape();
    // Growing the other shape by this one reduces the gap between two shapes to the distance of a
    // point. An overlap gives a negative value, which is raised to 0.
    return std::max(other.WorldShape().GrownBy(shape).Distance(shape.center), 0.0f);
}

bool Collider::IsFixed() const { return !Node()._body; }

void Collider::OnEnable() {
    _slot = ColliderGrid::Instance().Add(*this);
    _nextOnNode = std::exchange(Node()._colliders, this);
}

void Collider::OnDisable() {
    // Walks the links instead of the colliders, so that the first in the list needs no case of its
    // own. The loop relies on this collider being listed.
    Collider** link = &Node()._colliders;
    while (*link != this) link = &(*link)->_nextOnNode;
    *link = _nextOnNode;
    // The slot may soon belong to another collider; at -1, ShapeChanged leaves it alone.
    ColliderGrid::Instance().Remove(std::exchange(_slot, -1));
    Contacts::Instance().SwitchedOff(*this);
}

void Collider::OnDestroy() { Contacts::Instance().SwitchedOff(*this); }

void Collider::ShapeChanged() {
    if (_slot >= 0) ColliderGrid::Instance().HasMoved(_slot);
}

void BoxCollider::SetSize(Vector2 size) {
    _size = size;
    ShapeChanged();
}

Shape BoxCollider::WorldShape() const {
    const Vector2 size = _size * Node().WorldScale() * 0.5f;
    return {Node().World().offset, {std::fabs(size.x), std::fabs(size.y)}, 0.0f};
}

void CircleCollider::SetRadius(float radius) {
    _radius = radius;
    ShapeChanged();
}

Shape CircleCollider::WorldShape() const {
    const Vector2 scale = Node().WorldScale();
    return {Node().World().offset, {}, std::fabs(_radius) * std::max(std::fabs(scale.x), std::fabs(scale.y))};
}
