// A short burst of light: a particle system that plays once in the world and goes. Its maker sets what is special about
// it and calls Play.
#pragma once

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Scene/SceneNode.h"

namespace SparkEmitter {

inline constexpr float Depth = -0.02f;

inline ParticleSystem& Create(const char* name, Vector2 place, float duration, int sortingOrder) {
    SceneNode& node = SceneNode::Create(name);
    node.SetPosition(Vector3{place, Depth});
    auto& sparks = node.Add<ParticleSystem>();
    sparks.SetMaterial(CombatSoftParticle::AdditiveMaterial());
    sparks.SetSortingOrder(sortingOrder);
    sparks.duration = duration;
    sparks.loop = false;
    sparks.destroyWhenDone = true;
    sparks.worldSpace = true;
    sparks.rate = 0.0f;
    return sparks;
}

// Drawn out along their way.
inline void Stretch(ParticleSystem& sparks, float length, float bySpeed) {
    sparks.facing = ParticleSystem::Facing::Velocity;
    sparks.lengthScale = length;
    sparks.speedScale = bySpeed;
}

}  // namespace SparkEmitter
