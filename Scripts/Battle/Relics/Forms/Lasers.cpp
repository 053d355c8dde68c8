#include <algorithm>
#include <iterator>

#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"
#include "Battle/Relics/PlayerAutoAttack.h"

namespace {

// Each beam takes the nearest enemy that none of the others burns and no fork has taken: those come on top. Beams
// without an enemy cost nothing.
void Fire(const WeaponShot& shot) {
    if (shot.IsBackshot) return;  // beams turn to enemies: those to the back are among the others
    const int free = 1 + shot.Mods.ResolveBackshotProjectileCount();
    std::vector<BattleUnit*> first, taken;
    for (int beam = 1; beam < free + shot.Count; ++beam) {
        std::ranges::copy(RelicLaserBeamEffect::FirstTargets(shot, true), std::back_inserter(taken));
        BattleUnit* target = RelicLaserBeamEffect::FindFirstTarget(shot, taken);
        if (!target || (beam > free && !shot.Attack->TryPayForShot())) break;
        first.push_back(target);
        std::ranges::copy(RelicLaserBeamEffect::EnsureChain(shot, *target, shot.Mods.SplitCount, false),
                          std::back_inserter(taken));
    }
    RelicLaserBeamEffect::PruneChainsExcept(shot, first);
}

}  // namespace

const WeaponForm WeaponForms::Laser = {.Fire = Fire, .PaysAsItFires = true};
