/*
 * Throws one blade for each direction of the fan, after turning the fan so that the curved flight
 * meets the target. The volley of arcs is opened before the first blade and lasts until all are
 * attached.
 */
#include "Battle/Relics/Forms/RelicBoomerangProjectile.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Battle/Relics/RelicProjectileArcLink.h"

namespace {

constexpr float StepDegrees = 18.0f;

void Throw(const WeaponShot& shot) {
    shot.PlayFireSound();
    SceneNode& player = shot.Player();
    const Vector2 place = player.Position();
    // The whole fan is turned so that its middle passes through the enemy.
    WeaponShot thrown = shot;
    if (shot.Target && !shot.IsBackshot) {
        // Only the distance is taken from the enemy's place; the direction stays that of the shot.
        // With a direction of (1, 0) and an enemy 5 away, the point to hit is (5, 0), seen from a
        // thrower at the origin.
        const float distance = Distance(place, shot.Target->Node().Position());
        thrown.Direction = RelicBoomerangProjectile::DirectionToHit({}, shot.Direction * distance, shot.CoreRange());
    }
    const RelicProjectileArcHub::Volley arcs(shot.Damage, shot.Count, shot.Mods.ProjectileArcDpsPercent);
    // The turned copy serves for the directions alone. A backshot or a throw without a target
    // keeps the shot's own.
    for (const Vector2 direction : thrown.Fan(StepDegrees)) {
        RelicBoomerangProjectile& blade = RelicBoomerangProjectile::Spawn({
            .Player = player,
            .From = place,
            .Direction = direction,
            .AttackRange = shot.CoreRange(),
            .LifeSeconds = RelicBoomerangProjectile::ResolveLifetime(1.0f + shot.Mods.DurationPercent),
            .Damage = shot.Damage,
            .IsCritical = shot.IsCritical,
            .Tier = shot.Tier,
            .Scale = shot.Mods.WeaponScale(),
            .TrimsCooldowns = shot.TrimsCooldowns(),
            .HomingDegPerSec = shot.Mods.HomingDegPerSec,
            .Ricochets = shot.Mods.RicochetCount,
            .Splits = shot.Mods.SplitCount,
            .OrbitLaps = shot.Mods.OrbitSatelliteCount,
            .OrbitRadius = RelicOrbitFlight::ResolveRadius(shot.Mods.WeaponScale()),
        });
        RelicProjectileArcHub::TryAttach(blade.Node());
    }
}

}  // namespace

const WeaponForm WeaponForms::Boomerang = {.Fire = Throw};
