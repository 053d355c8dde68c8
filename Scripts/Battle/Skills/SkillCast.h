// What a cast hands to its skill. Each that can be cast has a source file under Casts/, which defines the ActiveSkill of
// its name in Core/Skills.def.
#pragma once

#include "Battle/Units/BattleUnit.h"
#include "Core/SkillId.h"
#include "Core/SkillRules.h"

// The values at the moment of the cast. A hit that lands later keeps a copy of them.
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
    void (*Cast)(const SkillCast& cast);
    // Finds the target or the place before anything is paid; tells the player why there is none.
    bool (*Prepare)(SkillCast& cast) = nullptr;

    static const ActiveSkill* Of(SkillId id);  // none for auras, which are never cast
};

namespace SkillCasts {

#define CAST_SKILL(name, ...) extern const ActiveSkill name;
#include "Core/Skills.def"

bool FindTarget(SkillCast& cast);                        // the nearest enemy, if it is near enough
void Tell(const SceneNode* player, const char* notice);  // over the player's head

}  // namespace SkillCasts
