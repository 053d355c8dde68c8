// The damage of skills, and the enemies that a beam hits.
#pragma once

#include <vector>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Skills/SkillCast.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/CombatImpact.h"

class MonsterCombatState;

namespace SkillStrikes {

inline constexpr Spare Friends = Spare::Charmed | Spare::Summons;

// Spell damage that rolls for a critical hit when it lands and executes weak enemies (ApplyHarvestBonus). Nothing
// happens to units that are spared by then.
void Land(const SkillCast& cast, BattleUnit& target, float damage, CombatImpactSkillKind kind, Spare spare = Friends);
// The same with a roll of the cast, which all its shots share.
void LandRolled(const SkillCast& cast, BattleUnit& target, PlayerStats::Roll roll, CombatImpactSkillKind kind);
PlayerStats::Roll Roll(const SkillCast& cast, float damage);

// One tick of damage over time: it is never critical and never executes.
void Tick(BattleUnit& target, float damage);

MonsterCombatState& StatusOf(BattleUnit& unit);  // adds one if there is none

struct BeamHit {
    BattleUnit* target;
    Vector2 place;   // the middle of its body, or of the letter of a word that is met
    float distance;  // along the beam
};
// All units in the band that a beam covers, the nearest first, charmed monsters included. The beam goes through them
// and through walls.
std::vector<BeamHit> AlongBeam(Vector2 origin, Vector2 direction, float range, float halfWidth);

}  // namespace SkillStrikes
