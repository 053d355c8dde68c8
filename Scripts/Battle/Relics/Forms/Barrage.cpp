#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/Forms/ProjectileFan.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Battle/Units/BattleEnemyRegistry.h"

namespace {

constexpr int ShotsPerAttack = 4;
constexpr float ShotIntervalSeconds = 0.06f;

// Follows its enemy, and turns to the next one once that has fallen or changed sides. Without any it goes on as it began.
void AimAnew(WeaponShot& shot) {
    const SceneNode& player = shot.Player();
    if (!shot.Target || !BattleEnemyQueries::IsTarget(*shot.Target)) {
        shot.Target = AttackTargets::FindNearest(player, {.Range = shot.CoreRange()});
    }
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
