// What a cast hands to its skill, and the table that says which function casts what. A skill is a file in Casts/, a
// declaration here and a line in SkillCast.cpp.
#pragma once

#include "Battle/Units/BattleUnit.h"
#include "Core/SkillId.h"
#include "Core/SkillRules.h"

// Values of the moment of the cast: what lands later keeps a copy.
struct SkillCast {
    Ref<SceneNode> Player;
    SkillCaster Power;
    int Level = 1;
    Vector2 Origin;     // where the player stood
    Vector2 Direction;  // where the skill is aimed, or else where the player looks; of length 1
    Vector2 Point;      // on the ground
    Ref<BattleUnit> Target;
};

struct ActiveSkill {
    SkillId Id;
    void (*Cast)(const SkillCast& cast);
    // Finds the target or the place before anything is paid; tells the player why there is none.
    bool (*Prepare)(SkillCast& cast) = nullptr;
    // Whom it is wasted on a tap passes over.
    bool (*Affects)(const BattleUnit& unit) = nullptr;

    static const ActiveSkill* Of(SkillId id);  // none for auras, which are never cast
};

namespace SkillCasts {

void PhaseDash(const SkillCast& cast);
void MarkReturn(const SkillCast& cast);
void CycloneBurst(const SkillCast& cast);
void ManaSurge(const SkillCast& cast);
void UltraSnipe(const SkillCast& cast);
void AcidVenom(const SkillCast& cast);
void BallLightning(const SkillCast& cast);
void Fireball(const SkillCast& cast);
void ChainLightning(const SkillCast& cast);
void IceDrop(const SkillCast& cast);
void StunHammer(const SkillCast& cast);
void CharmKiss(const SkillCast& cast);
void SummonMinion(const SkillCast& cast);
void SummonTurret(const SkillCast& cast);
void SummonPet(const SkillCast& cast);

bool FindTarget(SkillCast& cast);
bool FindTurretPlace(SkillCast& cast);
bool CanBeCharmed(const BattleUnit& unit);

void Tell(const SceneNode* player, const char* notice);  // over the player's head

}  // namespace SkillCasts
