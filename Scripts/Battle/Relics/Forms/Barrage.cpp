#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/Forms/ProjectileFan.h"
#include "Battle/Relics/PlayerAutoAttack.h"

namespace {

constexpr int ShotsPerAttack = 4;
constexpr float ShotIntervalSeconds = 0.06f;

// At its target, or at the nearest enemy once that is gone. Without any the direction stays as it is.
void AimAnew(WeaponShot& shot) {
    const SceneNode& player = shot.Player();
    if (!shot.Target) shot.Target = AttackTargets::FindNearest(player, {.Range = shot.CoreRange()});
    if (!shot.Target) return;
    const Vector2 way = shot.Target->Node().Position() - player.Position();
    shot.Direction = way.NormalizedOr(shot.Direction, 0.01f);
}

Routine CoFire(WeaponShot shot) {
    for (int i = 0; i < ShotsPerAttack; ++i) {
        if (i > 0) co_await Seconds(ShotIntervalSeconds);
        if (!shot.IsBackshot) AimAnew(shot);
        shot.PlayFireSound();
        ProjectileFan::Fire(shot);
    }
}

}  // namespace

const WeaponForm WeaponForms::Barrage = {.Fire = [](const WeaponShot& shot) { shot.Attack->Start(CoFire(shot)); }};
