#include <algorithm>
#include <iterator>

#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"

namespace {

// Each beam takes the nearest enemy that none of the others burns.
void Fire(const WeaponShot& shot) {
    if (shot.IsBackshot) return;  // its beams have no direction: they are counted below
    std::vector<BattleUnit*> first, taken;
    for (int left = shot.Count + shot.Mods.ResolveBackshotProjectileCount(); left > 0; --left) {
        BattleUnit* target = AttackTargets::FindNearest(shot.Player(), {.Range = shot.Reach()}, taken);
        if (!target) break;
        first.push_back(target);
        std::ranges::copy(RelicLaserBeamEffect::EnsureChain(shot, *target, shot.Mods.SplitCount, false),
                          std::back_inserter(taken));
    }
    RelicLaserBeamEffect::PruneChainsExcept(shot, first);
}

}  // namespace

const WeaponForm WeaponForms::Laser = {.Fire = Fire};
