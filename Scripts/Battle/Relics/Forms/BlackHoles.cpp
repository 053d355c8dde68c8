/*
 * Turns one attack into black hole fields, one for each direction of the fan. Damage, size, life
 * and travel are worked out from the shot as it is at that moment, and each field's node is then
 * offered to the arc hub.
 */
#include "Battle/Relics/Forms/RelicBlackHoleField.h"
#include "Battle/Relics/RelicProjectileArcLink.h"
#include "Battle/Relics/WeaponForm.h"
#include "Core/RelicDurationRules.h"

namespace {

constexpr float StepDegrees = 16.0f;

void Open(const WeaponShot& shot) {
    shot.PlayFireSound();
    SceneNode& player = shot.Player();
    // Not named again, but it lives until the function ends and so spans every TryAttach below. An
    // unnamed temporary would be gone before the first field.
    const RelicProjectileArcHub::Volley arcs(shot.Damage, shot.Count, shot.Mods.ProjectileArcDpsPercent);
    for (const Vector2 direction : shot.Fan(StepDegrees)) {
        // WeaponScale is a bonus, with 0 for the base size: 0.5 gives one and a half times the
        // base radius.
        RelicBlackHoleField& field = RelicBlackHoleField::Spawn({
            .Player = player,
            .From = player.Position(),
            .Direction = direction,
            .Radius = RelicBlackHoleField::BaseRadius * (1.0f + shot.Mods.WeaponScale()),
            .LifeSeconds = RelicDurationRules::Scale(RelicBlackHoleField::BaseLingerSec, shot.Mods.DurationPercent),
            .MaxTravel = RelicBlackHoleField::MaxTravelDistance(shot.CoreRange(), shot.Mods.WeaponScale()),
            .Damage = shot.Damage * RelicBlackHoleField::DamageAtkMul,
            .IsCritical = shot.IsCritical,
            .Tier = shot.Tier,
            .TrimsCooldowns = shot.TrimsCooldowns(),
            .HomingDegPerSec = shot.Mods.HomingDegPerSec,
            .Splits = shot.Mods.SplitCount,
            .OrbitLaps = shot.Mods.OrbitSatelliteCount,
            .OrbitRadius = RelicOrbitFlight::ResolveRadius(shot.Mods.WeaponScale()),
        });
        RelicProjectileArcHub::TryAttach(field.Node());
    }
}

}  // namespace

const WeaponForm WeaponForms::BlackHole = {.Fire = Open};
