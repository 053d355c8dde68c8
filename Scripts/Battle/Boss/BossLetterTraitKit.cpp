#include "Battle/Boss/BossLetterTraitKit.h"

#include <algorithm>

#include "Battle/Boss/BossLetterTraitScaled.h"
#include "Core/Letters.h"
#include "Engine/Base/Text.h"

namespace {

using enum LetterTraitId;

struct Threat {
    LetterTraitId trait;
    const char* label;
};
// From the worst on.
constexpr Threat Threats[] = {
    {SuicideBomb, "爆破"}, {Summon, "召唤"},      {Stealth, "隐匿"},   {SpellImmune, "抗魔"},
    {StunOnHit, "眩击"},   {FanShot, "扇弹"},     {BurstFire, "连射"}, {HomingOrDeflect, "追弹"},
    {SlowAura, "寒圈"},    {EmpowerAura, "战意"}, {Bastion, "壁垒"},   {Evasion, "闪避"},
    {Dash, "闪现"},        {FastAttack, "连击"},  {FastMove, "疾行"},  {HighDamage, "重击"},
    {LongRange, "远击"},   {SpeedAura, "迅行"},   {HealAura, "回春"},
};

}  // namespace

BossLetterTraitKit BossLetterTraitKit::Resolve(std::string_view english) {
    BossLetterTraitKit kit;
    for (const char letter : english) {
        if (!Letters::Contains(letter)) continue;
        const LetterTraitId trait = LetterMonsterProfile::GetTrait(letter);
        if (trait != None && trait != Baseline) kit._traits.insert(trait);
    }
    return kit;
}

bool BossLetterTraitKit::ForcesRanged() const { return Has(FanShot) || Has(BurstFire); }

float BossLetterTraitKit::HpMul(const BossLetterTraitScaled& sig) const {
    return (Has(Bastion) ? sig.BastionHpMul : 1.0f) * (Has(HighDamage) ? sig.HighDamageHpMul : 1.0f);
}
float BossLetterTraitKit::AtkMul(const BossLetterTraitScaled& sig) const {
    return Has(HighDamage) ? sig.HighDamageAtkMul : 1.0f;
}
float BossLetterTraitKit::DefMul(const BossLetterTraitScaled& sig) const {
    return Has(Bastion) ? sig.BastionDefMul : 1.0f;
}
float BossLetterTraitKit::MoveMul(const BossLetterTraitScaled& sig) const {
    return Has(FastMove) ? sig.FastMoveMul : 1.0f;
}
float BossLetterTraitKit::AttackCdMul(const BossLetterTraitScaled& sig) const {
    return Has(FastAttack) ? sig.FastAttackCdMul : 1.0f;
}
float BossLetterTraitKit::BastionRegenFracPerSec(const BossLetterTraitScaled& sig) const {
    return Has(Bastion) ? sig.BastionRegenFracPerSec : 0.0f;
}

std::vector<std::string> BossLetterTraitKit::PickThreatLabels(int max) const {
    std::vector<std::string> labels;
    for (const Threat& threat : Threats) {
        if (static_cast<int>(labels.size()) >= std::min(max, MaxThreatLabels)) break;
        if (Has(threat.trait)) labels.emplace_back(threat.label);
    }
    return labels;
}

std::string BossLetterTraitKit::FormatThreatLine(int max) const {
    const std::vector<std::string> labels = PickThreatLabels(max);
    return labels.empty() ? "" : "威胁：" + Text::Join(labels, " · ");
}
