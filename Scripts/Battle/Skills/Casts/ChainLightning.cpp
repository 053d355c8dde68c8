// A bolt that strikes the nearest enemy and jumps on, weaker each time. It goes on hurting all that it struck.
#include "Audio/SkillAudio.h"
#include "Battle/Skills/ChainLightningVfx.h"
#include "Battle/Skills/DamageOverTime.h"
#include "Battle/Skills/SkillStrikes.h"

namespace {

constexpr float FalloffPerJump = 0.8f;
constexpr float ConductionShare = 0.2f;  // of the first hit, at each tick

class Conduction : public DamageOverTime {
public:
    Conduction() : DamageOverTime(4, 0.4f) {}
};

// The bolt jumps to charmed monsters, too.
BattleUnit* FindNext(Vector2 from, float radius, const std::vector<BattleUnit*>& struck) {
    BattleUnit* nearest = nullptr;
    float best = 0.0f;
    for (BattleUnit* unit : BattleTargets::InCircle(from, radius, Spare::Summons)) {
        // No unit is struck twice, so the bolt cannot jump back and forth between two neighbours.
        if (std::ranges::find(struck, unit) != struck.end()) continue;
        const float distance = SqrDistance(unit->Node().Position(), from);
        // The first candidate is taken whatever its distance, since best is still 0. Squared
        // distances are enough for a comparison, and of equally near units the first stays.
        if (nearest && distance >= best) continue;
        nearest = unit;
        best = distance;
    }
    return nearest;
}

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::ChainLightning);
    const float full = ChainLightningRules::ResolveDamage(cast.Power, cast.Level);
    const float radius = ChainLightningRules::ResolveJumpRadius(cast.Level, cast.Power.range);

    std::vector<BattleUnit*> struck;
    std::vector<ChainLightningVfx::Stop> way;
    float damage = full;
    // The falloff applies after each strike: a full damage of 100 gives 100, 80, 64. Without a
    // target nothing is struck and the way stays empty.
    for (BattleUnit* next = cast.Target.Get(); next; damage *= FalloffPerJump) {
        // Kept from before the strike, so the drawn way and the next search start where the unit
        // was when it was hit.
        const Vector2 place = next->Node().Position();
        struck.push_back(next);
        way.push_back({next->Node(), place});
        SkillStrikes::Land(cast, *next, damage, CombatImpactSkillKind::Chain, Spare::Nobody);
        SkillAudio::PlayChainLightningHitThrottled();
        // Takes its share from the full damage. At 100 each struck enemy gets 20, including those
        // that the bolt itself hit for less.
        DamageOverTime::Apply<Conduction>(*next, "ChainLightningConduction", ConductionShare * full);
        // Tested after the unit is counted, so the limit is one of jumps: with 3, the fourth enemy
        // is the last.
        if (static_cast<int>(struck.size()) > ChainLightningRules::MaxChainsForLevel(cast.Level)) break;
        next = FindNext(place, radius, struck);
    }
    ChainLightningVfx::Play(*cast.Player, way);
}

}  // namespace

const ActiveSkill SkillCasts::ChainLightning = {.Cast = OnCast, .Prepare = SkillCasts::FindTarget};
