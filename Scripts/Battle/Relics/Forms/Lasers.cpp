#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"
#include "Battle/Relics/PlayerAutoAttack.h"

namespace {

// Each beam takes the nearest enemy that none of the others burns and no fork has taken: those come on top. Beams that
// end at a wall before they burn anybody cost nothing.
void Fire(const WeaponShot& shot) {
    if (shot.IsBackshot) return;  // beams turn to enemies: those to the back are among the others
    const int toTheBack = shot.Mods.ResolveBackshotProjectileCount();
    int free = 1 + toTheBack;
    std::vector<BattleUnit*> first, burnt;
    for (int left = shot.Count + toTheBack; left > 0; --left) {
        std::vector<BattleUnit*> taken = RelicLaserBeamEffect::FirstTargets(shot, true);
        taken.insert(taken.end(), burnt.begin(), burnt.end());
        BattleUnit* target = AttackTargets::FindNearest(shot.Player(), {.Range = shot.Reach()}, taken);
        if (!target || (free == 0 && !shot.Attack->CanPayForShot())) break;
        first.push_back(target);
        burnt.push_back(target);
        const auto chain = RelicLaserBeamEffect::EnsureChain(shot, *target, shot.Mods.SplitCount, false);
        burnt.insert(burnt.end(), chain.begin(), chain.end());
        if (chain.empty()) continue;
        if (free > 0) --free;
        else shot.Attack->PayForShot();
    }
    RelicLaserBeamEffect::PruneChainsExcept(shot, first);
}

}  // namespace

const WeaponForm WeaponForms::Laser = {.Fire = Fire, .PaysAsItFires = true};
