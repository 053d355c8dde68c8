/*
 * Strikes the enemies in reach of the player's blade, one blow after another. Fire starts CoSlash
 * as a routine on the attack component; each blow sounds, draws its sweep and looks up the enemies
 * afresh, and Cut deals with them one at a time.
 */
#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/Forms/RelicSlashSweep.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Battle/Relics/RelicProjectileEffects.h"
#include "Battle/Relics/WeaponHits.h"

namespace {

constexpr float BlowIntervalSeconds = 0.06f;

void Cut(const WeaponShot& shot, BattleUnit& enemy) {
    const SceneNode& player = shot.Player();
    const CombatImpactContext context{.Form = RelicDeliveryForm::Slash, .ImpactDir = shot.Direction};
    WeaponHits::Strike(player, enemy, {.Damage = shot.Damage, .IsCritical = shot.IsCritical}, context);
    shot.PlayHitSound();
    if (shot.TrimsCooldowns()) WeaponHits::TrimSkillCooldowns(player);
    RelicMeleeM1HitMarkOverlay::Apply(enemy.Node());
    WeaponHits::Push(player, enemy, context, shot.IsCritical);
}

// Each blow hits everybody around the player anew.
Routine CoSlash(WeaponShot shot) {
    // A Count of 3 gives blows at about 0, 0.06 and 0.12 seconds; the first comes at once.
    for (int i = 0; i < shot.Count; ++i) {
        if (i > 0) co_await Seconds(BlowIntervalSeconds);
        shot.PlayFireSound();
        RelicSlashSweep::Spawn(shot.Player(), shot.Direction, shot.Reach(), shot.Tier);
        for (BattleUnit* enemy : AttackTargets::FindAllInMeleeReach(shot.Player(), shot.Reach())) {
            if (!enemy->IsDead()) Cut(shot, *enemy);
        }
    }
}

}  // namespace

// CoSlash takes the shot by value because it outlives this call, while the caller goes on to
// change its own for the backshots.
const WeaponForm WeaponForms::Slash = {.Fire = [](const WeaponShot& shot) { shot.Attack->Start(CoSlash(shot)); },
                                       .AimedBy = WeaponForm::Aim::ByHand};
