// Shapes that can be touched: upright boxes and circles, centred on their node and scaled with it. Nothing is
// simulated: bodies go where they are told, and queries answer what is where.
#pragma once

#include "Engine/Scene/Component.h"

class PhysicsBody;

class Collider : public Component {
public:
    bool IsTrigger() const { return _trigger; }      // reports contacts, stops nobody
    void SetTrigger(bool trigger);

    virtual Bounds WorldBounds() const = 0;
    Vector2 Center() const;
    Vector2 ClosestPoint(Vector2 point) const;       // the point itself when it lies inside
    bool Overlaps(const Collider& other) const;
    float DistanceTo(const Collider& other) const;   // gap between the shapes, 0 when they overlap

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class PhysicsWorld;
    bool _trigger = false;
    int _slot = -1;                                  // in the grid
};

class BoxCollider : public Collider {
public:
    Vector2 Size() const { return _size; }           // before the node's scale; a turned node does not turn it
    void SetSize(Vector2 size) { _size = size; }
    Bounds WorldBounds() const override;

private:
    Vector2 _size{1.0f, 1.0f};
};

class CircleCollider : public Collider {
public:
    float Radius() const { return _radius; }         // before the node's scale, whose larger side counts
    void SetRadius(float radius) { _radius = radius; }
    float WorldRadius() const;
    Bounds WorldBounds() const override;

private:
    float _radius = 0.5f;
};
