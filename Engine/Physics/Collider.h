// Shapes that can be touched: upright boxes and circles, centred on their node and scaled with it. Nothing is
// simulated: bodies go where they are told, and queries answer what is where.
#pragma once

#include "Engine/Physics/Shape.h"
#include "Engine/Scene/Component.h"

class Collider : public Component {
public:
    bool IsTrigger() const { return _trigger; }  // reports contacts, blocks nothing
    void SetTrigger(bool trigger) { _trigger = trigger; }
    bool IsFixed() const;  // its node has no PhysicsBody, as with walls and furniture

    // These answer for switched-off colliders as well.
    Vector2 Center() const { return WorldShape().center; }
    Bounds WorldBounds() const { return WorldShape().Box(); }
    Vector2 ClosestPoint(Vector2 point) const { return WorldShape().Nearest(point); }  // itself when it lies inside
    float DistanceTo(const Collider& other) const;  // gap between the shapes, 0 when they overlap

    virtual Shape WorldShape() const = 0;

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

protected:
    void ShapeChanged();

private:
    friend class SceneNode;
    bool _trigger = false;
    int _slot = -1;                   // in the grid, while switched on
    Collider* _nextOnNode = nullptr;  // the node tells its colliders when it moves
};

class BoxCollider : public Collider {
public:
    Vector2 Size() const { return _size; }  // before the node's scale; a turned node does not turn it
    void SetSize(Vector2 size);
    Shape WorldShape() const override;

private:
    Vector2 _size{1.0f, 1.0f};
};

class CircleCollider : public Collider {
public:
    float Radius() const { return _radius; }  // before the node's scale, whose larger side counts
    void SetRadius(float radius);
    Shape WorldShape() const override;

private:
    float _radius = 0.5f;
};
