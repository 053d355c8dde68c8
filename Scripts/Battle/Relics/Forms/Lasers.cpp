#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"

namespace {

// Each beam takes the nearest enemy that none of the others burns and no fork has taken: those come on top.
void Fire(const WeaponShot& shot) {
    if (shot.IsBackshot) return;  // beams turn to enemies: those to the back are among the others
    const int beams = shot.Count + shot.Mods.ResolveBackshotProjectileCount();
    std::vector<BattleUnit*> first, burnt;
    for (int i = 0; i < beams; ++i) {
        std::vector<BattleUnit*> taken = RelicLaserBeamEffect::FirstTargets(shot, true);
        taken.insert(taken.end(), burnt.begin(), burnt.end());
        BattleUnit* target = AttackTargets::FindNearest(shot.Player(), {.Range = shot.Reach()}, taken);
        if (!target) break;
        first.push_back(target);
        for (BattleUnit* unit : RelicLaserBeamEffect::EnsureChain(shot, *target, shot.Mods.SplitCount, false)) {
            burnt.push_back(unit);
        }
    }
    RelicLaserBeamEffect::PruneChainsExcept(shot, first);
}

}  // namespace

const WeaponForm WeaponForms::Laser = {.Fire = Fire};
