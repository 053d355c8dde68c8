/*
 * Buries as many mines as the shot counts, all ordered at the player's place and with no aim
 * needed. The player's summon bonus raises their damage.
 */
#include "Battle/Player/PlayerStats.h"
#include "Battle/Relics/Forms/RelicMineHazard.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Core/RelicDurationRules.h"

namespace {

void Lay(const WeaponShot& shot) {
    shot.PlayFireSound();
    SceneNode& player = shot.Player();
    const auto* stats = player.Get<PlayerStats>();
    // A negative bonus or missing stats count as 0, so the bonus never lowers the damage; 0.25
    // makes it 1.25 times as high.
    const float bonus = stats ? std::max(0.0f, stats->Totals().SummonDamageBonusPercent) : 0.0f;
    for (int i = 0; i < shot.Count; ++i) {
        RelicMineHazard::Bury({
            .Place = player.Position(),
            .AsideTo = shot.Attack->FacingDirection(),
            .Tier = shot.Tier,
            .Scale = shot.Mods.WeaponScale(),
            .LifeSeconds = RelicDurationRules::Scale(RelicMineHazard::BaseLifeSec, shot.Mods.DurationPercent),
            .Damage = shot.Damage * RelicMineHazard::DamageMul * (1.0f + bonus),
            .IsCritical = shot.IsCritical,
            .Player = player,
        });
    }
}

}  // namespace

const WeaponForm WeaponForms::Mine = {.Fire = Lay, .AimedBy = WeaponForm::Aim::None};
