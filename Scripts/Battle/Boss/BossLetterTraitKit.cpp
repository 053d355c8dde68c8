#include "Battle/Boss/BossLetterTraitKit.h"

#include <algorithm>

#include "Battle/Boss/BossTraits.h"
#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/Traits/LetterTraitAuras.h"
#include "Battle/Enemies/Traits/LetterTraitProjectileDeflect.h"
#include "Core/Letters.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Text.h"

namespace {

using enum LetterTraitId;

using Boss = WordBossBehaviour;

// What a boss makes of a letter's trait. Those without a component are numbers: of its stats (below), its shots
// (BossShooter), its blows and its ways (WordBossBehaviour, BossDash).
struct BossTrait {
    LetterTraitId trait;
    const char* label;  // what to beware of
    void (*add)(Boss& boss);
};

void AddBlast(Boss& boss) {
    const BossLetterTraitScaled& sig = boss.Signature();
    boss.Node().Add<BossTraitBlast>().Init(sig.BlastDamageAtkMul * boss.ContactDamage(), sig);
}
void AddSummon(Boss& boss) { boss.Node().Add<BossTraitSummon>().Init(boss.Signature()); }
void AddHalfStealth(Boss& boss) { boss.Node().Add<BossTraitHalfStealth>().Init(boss.Signature()); }
void AddDeflection(Boss& boss) {
    if (boss.IsRangedBoss()) return;  // whose shots home instead
    const BossLetterTraitScaled& sig = boss.Signature();
    boss.Node().Add<LetterTraitProjectileDeflect>().InitCustom(sig.DeflectRadius, sig.DeflectMaxDeg);
}
void AddSlowAura(Boss& boss) {
    const BossLetterTraitScaled& sig = boss.Signature();
    boss.Node().Add<LetterTraitSlowAura>().InitCustom(sig.SlowAuraRadius, sig.SlowAuraPenalty, true);
}
void AddEmpowerAura(Boss& boss) {
    const BossLetterTraitScaled& sig = boss.Signature();
    boss.Node().Add<LetterTraitEmpowerAura>().InitCustom(sig.EmpowerAuraRadius, sig.EmpowerAuraAllyBonus,
                                                         sig.EmpowerAuraSelfBonus, true);
}
void AddSpeedAura(Boss& boss) {
    const BossLetterTraitScaled& sig = boss.Signature();
    boss.Node().Add<LetterTraitSpeedAura>().InitCustom(sig.SpeedAuraRadius, sig.SpeedAuraBonus, true);
}
void AddHealAura(Boss& boss) {
    const BossLetterTraitScaled& sig = boss.Signature();
    boss.Node().Add<LetterTraitHealAura>().InitCustom(sig.HealAuraRadius, sig.HealAuraFracPerSec, sig.HealAuraSelfMul,
                                                      true);
}

// From the worst on.
constexpr BossTrait BossTraits[] = {
    {SuicideBomb, "爆破", AddBlast},   {Summon, "召唤", AddSummon},
    {Stealth, "隐匿", AddHalfStealth}, {SpellImmune, "抗魔", nullptr},
    {StunOnHit, "眩击", nullptr},      {FanShot, "扇弹", nullptr},
    {BurstFire, "连射", nullptr},      {HomingOrDeflect, "追弹", AddDeflection},
    {SlowAura, "寒圈", AddSlowAura},   {EmpowerAura, "战意", AddEmpowerAura},
    {Bastion, "壁垒", nullptr},        {Evasion, "闪避", nullptr},
    {Dash, "闪现", nullptr},           {FastAttack, "连击", nullptr},
    {FastMove, "疾行", nullptr},       {HighDamage, "重击", nullptr},
    {LongRange, "远击", nullptr},      {SpeedAura, "迅行", AddSpeedAura},
    {HealAura, "回春", AddHealAura},
};
// Nothing sets them apart, or no letter has them.
constexpr LetterTraitId Without[] = {None, Baseline, Tanky, HighDef, Regen, HitBlink};
constexpr bool IsTrait(LetterTraitId id) { return std::ranges::find(Without, id) == std::end(Without); }
static_assert(EnumNames::HoldsForEach<LetterTraitId>([](LetterTraitId id) {
                  return !IsTrait(id) || std::ranges::find(BossTraits, id, &BossTrait::trait) != std::end(BossTraits);
              }),
              "a row for each trait: what a boss makes of it whose word holds the letter");

}  // namespace

BossLetterTraitKit BossLetterTraitKit::Resolve(std::string_view english) {
    BossLetterTraitKit kit;
    for (const char letter : english) {
        if (!Letters::Contains(letter)) continue;
        const LetterTraitId trait = LetterMonsterProfile::GetTrait(letter);
        if (IsTrait(trait)) kit._traits.insert(trait);
    }
    return kit;
}

void BossLetterTraitKit::AddTo(WordBossBehaviour& boss) const {
    for (const BossTrait& row : BossTraits) {
        if (row.add && Has(row.trait)) row.add(boss);
    }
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

std::vector<std::string> BossLetterTraitKit::PickThreatLabels(int max, bool shoots) const {
    std::vector<std::string> labels;
    for (const BossTrait& row : BossTraits) {
        if (static_cast<int>(labels.size()) >= std::min(max, MaxThreatLabels)) break;
        const bool comes = shoots || row.trait != HomingOrDeflect;
        if (Has(row.trait) && comes) labels.emplace_back(row.label);
    }
    return labels;
}

std::string BossLetterTraitKit::FormatThreatLine(int max, bool shoots) const {
    const std::vector<std::string> labels = PickThreatLabels(max, shoots);
    return labels.empty() ? "" : "威胁：" + Text::Join(labels, " · ");
}
