/*
 * Sends out one projectile for each direction of the fan and links its hits back to the weapon.
 * The projectile decides whom it hits and when; its OnHit leads to Hit, which deals the damage.
 * Fire itself plays no sound, so the weapon form does that before it calls.
 */
#include "Battle/Relics/Forms/ProjectileFan.h"

#include "Battle/Relics/AttackProjectile.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Battle/Relics/RelicProjectileArcLink.h"
#include "Battle/Relics/RelicProjectileEffects.h"
#include "Battle/Relics/WeaponHits.h"

namespace {

constexpr float StepDegrees = 15.0f;

// A blast plays one sound for all its hits: see AttackProjectile::Burst.
void Hit(const WeaponShot& shot, BattleUnit& target, Vector2 impactDir) {
    // A projectile may arrive after the attack that fired it is gone. Its hit then does no damage
    // and makes no sound.
    if (!shot.Attack) return;
    const bool isBlast = shot.Set->UsesExplosionAreaDamage();
    WeaponHits::Strike(shot.Player(), target, {.Damage = shot.Damage, .IsCritical = shot.IsCritical},
                       {.Form = RelicDeliveryRules::FormFromSetSlug(shot.Set->Slug),
                        .Contact = isBlast ? CombatImpactContactKind::Explosion : CombatImpactContactKind::Instant,
                        .ImpactDir = impactDir});
    if (!isBlast) shot.PlayHitSound();
}

}  // namespace

void ProjectileFan::Fire(const WeaponShot& shot) {
    SceneNode& player = shot.Player();
    // Has to outlast the loop, because the projectiles attach themselves to the arc hub while
    // Create runs.
    const RelicProjectileArcHub::Volley arcs(shot.Damage, shot.Count, shot.Mods.ProjectileArcDpsPercent);
    for (const Vector2 direction : shot.Fan(StepDegrees)) {
        RelicProjectileCastEffect::Spawn(player, direction, *shot.Set, shot.Tier);
        // OnHit keeps its own copy of the shot, since the reference passed to Fire needn't last as
        // long as the flight. Copies that the projectile sends on carry the same callback and so
        // deal the same damage. A DurationPercent of 0.5 gives 1.5 times the flight time.
        AttackProjectile::Create({
            .Shooter = player,
            .From = player.Position() + Vector3{direction * shot.Set->MuzzleOffsetWorld},
            .Direction = direction,
            .Set = shot.Set,
            .Tier = shot.Tier,
            .OnHit = [shot](BattleUnit& target, Vector2 impactDir) { Hit(shot, target, impactDir); },
            .IsCritical = shot.IsCritical,
            .AttackRange = shot.CoreRange(),
            .DurationMul = 1.0f + shot.Mods.DurationPercent,
            .HomingDegPerSec = shot.IsBackshot ? 0.0f : shot.Mods.HomingDegPerSec,
            .Penetration = shot.Mods.PenetrateLayers,
            .Ricochets = shot.Mods.RicochetCount,
            .Splits = shot.Mods.SplitCount,
            .OrbitLaps = shot.Mods.OrbitSatelliteCount,
            .OrbitRadius = RelicOrbitFlight::ResolveRadius(shot.Mods.WeaponScale()),
            .BlastScale = 1.0f + shot.Mods.WeaponScale(),
            .TrimsCooldowns = shot.TrimsCooldowns(),
        });
    }
}
