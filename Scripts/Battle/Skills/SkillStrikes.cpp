#include "Battle/Skills/SkillStrikes.h"

#include <algorithm>

#include "Battle/Units/MonsterCombatState.h"

namespace {

// A unit whose body reaches into the band counts a little beyond both of its ends.
constexpr float BehindOrigin = 0.05f, BeyondEnd = 0.35f;

const PlayerStats* StatsOf(const SkillCast& cast) { return cast.Player ? cast.Player->Get<PlayerStats>() : nullptr; }

// The middle of a body. A word is a row of letters: the middle of the one that the beam goes through.
Vector2 WhereMet(const Collider& body, Vector2 from, Vector2 to) {
    const Vector2 center = body.Center(), size = body.WorldBounds().Size();
    const Vector2 toLastLetter{std::max(0.0f, size.x - size.y) / 2.0f, 0.0f};
    // Projects the place onto the beam and onto the row in turn, which leads to where both are nearest to each other.
    Vector2 place = from;
    for (int i = 0; i < 5; ++i) {
        place = Math::NearestOnSegment(Math::NearestOnSegment(place, from, to), center - toLastLetter,
                                       center + toLastLetter);
    }
    return place;
}

}  // namespace

PlayerStats::Roll SkillStrikes::Roll(const SkillCast& cast, float damage) {
    const PlayerStats* stats = StatsOf(cast);
    return stats ? stats->RollOutgoingDamage(damage) : PlayerStats::Roll{damage, false};
}

void SkillStrikes::Land(const SkillCast& cast, BattleUnit& target, float damage, CombatImpactSkillKind kind,
                        Spare spare) {
    if (!BattleTargets::IsSpared(target, spare)) LandRolled(cast, target, Roll(cast, damage), kind);
}

void SkillStrikes::LandRolled(const SkillCast& cast, BattleUnit& target, PlayerStats::Roll roll,
                              CombatImpactSkillKind kind) {
    const PlayerStats* stats = StatsOf(cast);
    if (!stats || target.IsDead()) return;
    CombatImpact::Strike(target, stats->ApplyHarvestBonus(roll.damage, target), DamageType::Spell, roll.isCritical,
                         {.Skill = kind});
}

void SkillStrikes::Tick(BattleUnit& target, float damage) {
    CombatImpact::Strike(target, damage, DamageType::Spell, false, {.Contact = CombatImpactContactKind::SkillDot});
}

MonsterCombatState& SkillStrikes::StatusOf(BattleUnit& unit) { return unit.Node().GetOrAdd<MonsterCombatState>(); }

std::vector<SkillStrikes::BeamHit> SkillStrikes::AlongBeam(Vector2 origin, Vector2 direction, float range,
                                                           float halfWidth) {
    std::vector<BeamHit> hits;
    const Vector2 size{range, 2.0f * halfWidth};
    for (BattleUnit* unit :
         BattleTargets::InBox(origin + direction * (range / 2.0f), size, Math::AngleOf(direction), Spare::Summons)) {
        const Vector2 place = WhereMet(*unit->Get<Collider>(), origin, origin + direction * range);
        const float distance = Dot(place - origin, direction);
        if (distance >= -BehindOrigin && distance <= range + BeyondEnd) hits.push_back({unit, place, distance});
    }
    std::ranges::stable_sort(hits, {}, &BeamHit::distance);
    return hits;
}
