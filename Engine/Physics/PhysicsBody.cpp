/*
 * Carries out requested moves once per fixed step, and derives the velocity and the drawn offset
 * from them. MoveTo stores a target and lists the body; the step hook runs MoveAll and then the
 * contacts, which thus see the new positions. A listed body without a new request has its velocity
 * and trail cleared in the next step and leaves the list.
 */
#include "Engine/Physics/PhysicsBody.h"

#include <vector>

#include "Engine/Physics/Contacts.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/World.h"

namespace {

// Most bodies sleep most of the time: only these cost anything in a step.
std::vector<PhysicsBody*>& MovingBodies() {
    static std::vector<PhysicsBody*> s_bodies;
    return s_bodies;
}

}  // namespace

void PhysicsBody::OnCreate() {
    // The initialiser of a static runs once, so the first body created sets the hook for all.
    static const bool s_hooked = [] {
        World::SetStepHook([] {
            MoveAll();
            Contacts::Instance().Update();
        });
        return true;
    }();
    static_cast<void>(s_hooked);
    Node()._body = this;
    Node().PoseChanged();  // its colliders aren't fixed any more
}

void PhysicsBody::OnDisable() {
    _requested = false;
    _velocity = _trail = {};
}

void PhysicsBody::OnDestroy() {
    if (_moving) std::erase(MovingBodies(), this);
    if (Node()._body == this) Node()._body = nullptr;
}

void PhysicsBody::MoveTo(Vector2 position) {
    if (!IsActive()) return;
    _target = position;
    _requested = true;
    if (_moving) return;
    _moving = true;
    MovingBodies().push_back(this);
}

void PhysicsBody::Teleport(Vector2 position) { Node().SetPosition(position); }

Vector2 PhysicsBody::Position() const { return Node().Position(); }

void PhysicsBody::MoveAll() {
    std::erase_if(MovingBodies(), [](PhysicsBody* body) { return !body->Move(); });
}

bool PhysicsBody::Move() {
    _moving = std::exchange(_requested, false) && !IsDestroyed();
    if (!_moving) {
        _velocity = _trail = {};
        return false;
    }
    const Vector2 from = Position();
    Node().SetPosition(_target);
    // Set after the position, because WasPlaced clears the trail when the node is placed.
    _trail = from - _target;
    _velocity = (_target - from) / Clock::FixedDelta;
    return true;
}

// After a step from 2 to 5 the trail is -3. At a step fraction of 0.25 the offset is -2.25, so the
// node is drawn at 2.75.
Vector2 PhysicsBody::DrawnOffset() const { return _trail * (1.0f - World::StepFraction()); }
