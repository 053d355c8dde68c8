#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/Forms/ProjectileFan.h"
#include "Battle/Relics/PlayerAutoAttack.h"

namespace {

constexpr int ShotsPerAttack = 4;
constexpr float ShotIntervalSeconds = 0.06f;

// At the target of the volley, or at the nearest enemy once that is gone. Without any it flies as the volley was aimed.
WeaponShot AimedAnew(WeaponShot shot) {
    const SceneNode& player = shot.Player();
    if (!shot.Target) shot.Target = AttackTargets::FindNearest(player, {.Range = shot.CoreRange()});
    if (!shot.Target) return shot;
    const Vector2 way = shot.Target->Node().Position() - player.Position();
    shot.Direction = way.NormalizedOr(shot.Direction, 0.01f);
    return shot;
}

Routine CoFire(WeaponShot volley) {
    for (int i = 0; i < ShotsPerAttack; ++i) {
        if (i > 0) co_await Seconds(ShotIntervalSeconds);
        volley.PlayFireSound();
        ProjectileFan::Fire(volley.IsBackshot ? volley : AimedAnew(volley));
    }
}

}  // namespace

const WeaponForm WeaponForms::Barrage = {.Fire = [](const WeaponShot& shot) { shot.Attack->Start(CoFire(shot)); }};
