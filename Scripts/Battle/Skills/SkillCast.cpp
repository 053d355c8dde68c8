/*
 * Finds a skill's functions by its id, and gives skills a shared way to pick the nearest enemy and
 * to show a short notice.
 */
#include "Battle/Skills/SkillCast.h"

#include <algorithm>
#include <utility>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Units/BattleEnemyRegistry.h"

namespace {

// Filled from the same list as the declarations in SkillCast.h, so a skill that is listed but
// defined nowhere fails to link.
constexpr std::pair<SkillId, const ActiveSkill*> Skills[] = {
#define CAST_SKILL(name, ...) {SkillId::name, &SkillCasts::name},
#include "Core/Skills.def"
};

constexpr float TargetSearchRadius = 80.0f;  // for the notice only: beyond it no enemy counts as near
constexpr float NoticeSeconds = 0.9f, NoticeSize = 13.0f;

}  // namespace

const ActiveSkill* ActiveSkill::Of(SkillId id) {
    const auto found = std::ranges::find(Skills, id, &std::pair<SkillId, const ActiveSkill*>::first);
    return found != std::end(Skills) ? found->second : nullptr;
}

void SkillCasts::Tell(const SceneNode* player, const char* notice) {
    FloatingLabel::Create(player, notice, {.lifetimeSeconds = NoticeSeconds, .fontSize = NoticeSize});
}

bool SkillCasts::FindTarget(SkillCast& cast) {
    BattleUnit* nearest = BattleEnemyQueries::FindNearestEnemy(cast.Origin, TargetSearchRadius);
    if (!nearest) return Tell(cast.Player.Get(), "附近没有可攻击的怪物"), false;
    // With an attack range of 10, an enemy 50 away is found but refused here, while one 90 away
    // gets the notice above.
    if (Distance(nearest->Node().Position(), cast.Origin) > cast.Power.attackRange) {
        return Tell(cast.Player.Get(), "目标超出攻击距离"), false;
    }
    cast.Target = nearest;
    return true;
}
