// The short animations of a shot: at the muzzle, where it hits, and the mark that a blade leaves on an enemy.
#pragma once

#include "Battle/Relics/RelicProjectileArt.h"

namespace RelicProjectileCastEffect {

// Moves along with the shooter.
void Spawn(SceneNode& shooter, Vector2 aim, const RelicProjectileSet& set, int tier);

}  // namespace RelicProjectileCastEffect

namespace RelicProjectileHitEffect {

void Spawn(Vector2 at, const RelicProjectileSet& set, int tier, Vector2 flightDirection, float scale = 1.0f);

}  // namespace RelicProjectileHitEffect

namespace RelicMeleeM1HitMarkOverlay {

void Apply(SceneNode& enemy);

}  // namespace RelicMeleeM1HitMarkOverlay
