#include "Battle/Skills/SkillCast.h"

#include <algorithm>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Units/BattleEnemyRegistry.h"

namespace {

constexpr ActiveSkill Skills[] = {
    {SkillId::PhaseDash, SkillCasts::PhaseDash},
    {SkillId::MarkReturn, SkillCasts::MarkReturn},
    {SkillId::CycloneBurst, SkillCasts::CycloneBurst},
    {SkillId::ManaSurge, SkillCasts::ManaSurge},
    {SkillId::UltraSnipe, SkillCasts::UltraSnipe},
    {SkillId::AcidVenom, SkillCasts::AcidVenom},
    {SkillId::BallLightning, SkillCasts::BallLightning, SkillCasts::FindTarget},
    {SkillId::Fireball, SkillCasts::Fireball},
    {SkillId::ChainLightning, SkillCasts::ChainLightning, SkillCasts::FindTarget},
    {SkillId::IceDrop, SkillCasts::IceDrop},
    {SkillId::StunHammer, SkillCasts::StunHammer},
    {SkillId::CharmKiss, SkillCasts::CharmKiss, nullptr, SkillCasts::CanBeCharmed},
    {SkillId::SummonMinion, SkillCasts::SummonMinion},
    {SkillId::SummonTurret, SkillCasts::SummonTurret, SkillCasts::FindTurretPlace},
    {SkillId::SummonPet, SkillCasts::SummonPet},
};

constexpr float TargetSearchRadius = 80.0f;  // beyond it nobody is near, within it somebody may be too far
constexpr float NoticeSeconds = 0.9f, NoticeSize = 13.0f;

}  // namespace

const ActiveSkill* ActiveSkill::Of(SkillId id) {
    const auto skill = std::ranges::find(Skills, id, &ActiveSkill::Id);
    return skill != std::end(Skills) ? skill : nullptr;
}

void SkillCasts::Tell(const SceneNode* player, const char* notice) {
    FloatingLabel::Create(player, notice, {.lifetimeSeconds = NoticeSeconds, .fontSize = NoticeSize});
}

bool SkillCasts::FindTarget(SkillCast& cast) {
    BattleUnit* nearest = BattleEnemyQueries::FindNearestEnemy(cast.Origin, TargetSearchRadius);
    if (!nearest) return Tell(cast.Player.Get(), "附近没有可攻击的怪物"), false;
    if (Distance(nearest->Node().Position(), cast.Origin) > cast.Power.attackRange) {
        return Tell(cast.Player.Get(), "目标超出攻击距离"), false;
    }
    cast.Target = nearest;
    return true;
}
