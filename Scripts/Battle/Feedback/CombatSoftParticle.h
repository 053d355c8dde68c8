// Soft light for effects that need no drawn picture: shared materials of a dot that fades out, and what a black hole is
// made of.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

class ParticleSystem;

namespace CombatSoftParticle {

const MaterialPtr& AdditiveMaterial();
const MaterialPtr& SpriteMaterial();

// A black disc with a violet breath in it, and the thin ring of light around it. Each fills its picture.
const MaterialPtr& BlackHoleMassMaterial();
const MaterialPtr& EventHorizonMaterial();
Color EvaluateBlackHoleMass(float distFromCenter01);
Color EvaluateEventHorizon(float distFromCenter01);

// Particles of light, drawn out along their way if they are sparks.
enum class Shape { Round, Stretched };
void ApplyRenderer(ParticleSystem& particles, int sortingOrder, Shape shape);

}  // namespace CombatSoftParticle
