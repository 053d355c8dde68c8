// How skills hurt, and whom a beam meets.
#pragma once

#include <vector>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Skills/SkillCast.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/CombatImpact.h"

class MonsterCombatState;

namespace SkillStrikes {

inline constexpr Spare Friends = Spare::Charmed | Spare::Summons;

// Spell damage that rolls for a critical hit when it lands and executes the weak. Nothing for those who are spared then.
void Land(const SkillCast& cast, BattleUnit& target, float damage, CombatImpactSkillKind kind, Spare spare = Friends);
// The same with a roll of the cast, which all its shots share.
void LandRolled(const SkillCast& cast, BattleUnit& target, PlayerStats::Roll roll, CombatImpactSkillKind kind);
PlayerStats::Roll Roll(const SkillCast& cast, float damage);

// Neither critical nor deadly beyond its amount.
void Tick(BattleUnit& target, float damage);

MonsterCombatState& StatusOf(BattleUnit& unit);  // also for those who didn't have one

struct BeamHit {
    BattleUnit* target;
    Vector2 place;   // the middle of its body, or of the letter of a word that is met
    float distance;  // along the beam
};
// All in the band that a beam covers, the nearest first. It goes through them and through walls. Charmed monsters are in
// its way as well.
std::vector<BeamHit> AlongBeam(Vector2 origin, Vector2 direction, float range, float halfWidth);

}  // namespace SkillStrikes
