// A shell that leaves the turret straight up and comes down on a place, where it bursts. It hurts enemies only.
#pragma once

#include "Engine/Scene/SceneNode.h"

class SpriteView;

class TurretMortarShell : public Component {
public:
    static void Launch(Vector2 muzzle, Vector2 impact, float damage, float radius);
    static void ShowExplosion(Vector2 place, float radius);  // hurts nobody

    void OnFrame() override;

private:
    void Rise();
    void Fall();
    void Explode() const;

    Vector2 _spawn, _riseEnd, _impact;
    float _damage = 0.0f, _radius = 0.0f;
    bool _isRising = true;
    float _elapsed = 0.0f;  // of the rise, then of the arc
    float _arcSeconds = 0.0f;
    Vector2 _velocity;
    Vector2 _scale{1.0f, 1.0f};
    Ref<SpriteView> _view;
};
