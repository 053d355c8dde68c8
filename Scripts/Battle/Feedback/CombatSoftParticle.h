// Soft light for effects that need no drawn picture: shared materials of a dot that fades out, and of the disc and the
// ring of a black hole.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

class ParticleSystem;

namespace CombatSoftParticle {

const MaterialPtr& AdditiveMaterial();
const MaterialPtr& SpriteMaterial();

// A black disc, faintly violet towards its edge, and the thin ring of light around it. Each fills its texture.
const MaterialPtr& BlackHoleMassMaterial();
const MaterialPtr& EventHorizonMaterial();
Color EvaluateBlackHoleMass(float distFromCenter01);
Color EvaluateEventHorizon(float distFromCenter01);

// Sets up particles of light. Stretched ones are drawn out along their way, as sparks are.
enum class Shape { Round, Stretched };
void ApplyRenderer(ParticleSystem& particles, int sortingOrder, Shape shape);

}  // namespace CombatSoftParticle
