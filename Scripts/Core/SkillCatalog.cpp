/*
 * Builds one table of skills by expanding the rows of Skills.def through two macros, and answers
 * questions about it with a linear search by id. The lookups share TryGet, and each caller decides
 * what a missing row means: false, NotForSale or a placeholder definition. The lines on the cards
 * don't come from the table. GetStatLines works them out from the rule functions in SkillRules.h
 * and SkillPassiveAuraDefs.h, so a card follows a change of those rules without an edit here.
 */
#include "Core/SkillCatalog.h"

#include <algorithm>

#include "Core/SkillPassiveAuraDefs.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Numbers.h"

namespace {

using enum SkillId;

constexpr int RunSlotPriceStep = 40;
constexpr int MostSlots = 4;

// The macros fill SkillDefinition by position, so their values must keep the order of its fields.
// IsImplemented is left out and stays true. Auras get zero mana and cooldown and no aim, as they
// are not cast. The table is filled while the program starts, so initialisers of globals in other
// files must not rely on it.
const std::vector<SkillDefinition> Skills = {
#define CAST_SKILL(name, number, shownName, mana, cooldown, aim, category, diamonds, description) \
    {name, shownName, mana, cooldown, false, SkillAimMode::aim, SkillCategory::category, diamonds, description},
#define AURA_SKILL(name, number, shownName, diamonds, description) \
    {name, shownName, 0.0f, 0.0f, true, SkillAimMode::None, SkillCategory::Aura, diamonds, description},
#include "Core/Skills.def"
};

}  // namespace

namespace SkillCatalog {

const std::vector<SkillDefinition>& AllSkillDefinitions() { return Skills; }

// Null when no row has this id, which includes None. The table is const and doesn't grow, so a
// pointer from here stays good while the program runs.
const SkillDefinition* TryGet(SkillId id) {
    const auto found = std::ranges::find(Skills, id, &SkillDefinition::Id);
    return found != Skills.end() ? &*found : nullptr;
}

SkillDefinition GetOrDefault(SkillId id) {
    if (const SkillDefinition* skill = TryGet(id)) return *skill;
    // The price must be given here: the field's default of 0 would mean that everybody owns the
    // unknown skill.
    return {.Id = id, .DisplayName = EnumNames::Of(id), .DiamondPrice = NotForSale, .IsImplemented = false};
}

// The ids come in the order of the rows in Skills.def.
std::vector<SkillId> EnumerateImplementedSkillIds() {
    std::vector<SkillId> ids;
    for (const SkillDefinition& skill : Skills) {
        if (skill.IsImplemented) ids.push_back(skill.Id);
    }
    return ids;
}

bool IsMobility(SkillId id) {
    const SkillDefinition* skill = TryGet(id);
    return skill && skill->Category == SkillCategory::Mobility;
}

// An unknown id counts as locked, because only a row with the price 0 makes a skill free.
bool IsDefaultUnlocked(SkillId id) {
    const SkillDefinition* skill = TryGet(id);
    return skill && skill->DiamondPrice == 0;
}

bool CanPickAsInitialActiveSkill(SkillId id) {
    const SkillDefinition* skill = TryGet(id);
    return skill && !skill->IsPassiveAura;
}

int GetUnlockDiamondCost(SkillId id) {
    const SkillDefinition* skill = TryGet(id);
    return skill ? skill->DiamondPrice : NotForSale;
}

bool CanUnlockViaDiamond(SkillId id) {
    const SkillDefinition* skill = TryGet(id);
    // Price 0 is already owned and NotForSale can't be bought, so a price has to lie strictly
    // between them.
    return skill && skill->IsImplemented && skill->DiamondPrice > 0 && skill->DiamondPrice < NotForSale;
}

// Slots 2, 3 and 4 cost 40, 80 and 120. Any other number gets NotForSale, and so does the free
// slot 1, so this result alone doesn't mean that a slot is locked.
int GetRunSlotUnlockCost(int slotNumber) {
    return slotNumber >= 2 && slotNumber <= MostSlots ? RunSlotPriceStep * (slotNumber - 1) : NotForSale;
}

}  // namespace SkillCatalog

// --- Cards ---

std::string SkillStatLine::FormatValue() const { return Numbers::Fixed(Value, Precision) + Unit; }

std::vector<SkillStatLine> SkillCatalog::GetStatLines(SkillId id, int level, const SkillCaster& caster) {
    using enum SkillId;
    // The braced lists below refuse an int where Value is a float, so counts are converted here.
    const auto count = [](int value) { return static_cast<float>(value); };
    const float range = caster.range;
    if (const SkillPassiveAuraDefs::Aura* aura = SkillPassiveAuraDefs::Find(id)) {
        std::vector<SkillStatLine> lines = {{aura->label, aura->number(level), aura->unit, aura->precision}};
        const float radius = SkillPassiveAuraDefs::ResolveRadius(*aura, level, range);
        // The radius goes in front of the aura's own number: CurseArmorBreak at level 3 with range
        // 1 shows 5.4u (4.5 × 1.2), then 26%. Whether there is a ring doesn't depend on the level,
        // so the number of lines stays the same.
        if (radius > 0.0f) lines.insert(lines.begin(), {"范围", radius, "u", 1});
        return lines;
    }
    // There is no default, so a compiler that warns about unhandled enum values points to a new
    // skill without card lines.
    switch (id) {
        case PhaseDash:
            return {{"位移", PhaseDashRules::ResolveDashDistanceUnits(level, range), "u", 1},
                    {"穿怪", PhaseDashRules::ResolveGhostSec(level, range), "s", 2}};
        case CycloneBurst:
            return {{"移速", count(CycloneBurstRules::GetSpeedPercentForLevel(level)), "%", 0},
                    {"持续", CycloneBurstRules::GetBuffDurationForLevel(level), "s", 1},
                    {"推开范围", CycloneBurstRules::ResolveBurstRadius(level, range), "u", 1},
                    {"推开距离", CycloneBurstRules::ResolveKnockbackDistance(level, range), "u", 2}};
        case ManaSurge:
            return {{"伤害", ManaSurgeRules::ResolveDamage(caster, level), "", 0},
                    {"射程", ManaSurgeRules::ResolveRange(level, range), "u", 1}};
        case UltraSnipe:
            return {{"伤害", UltraSnipeRules::ResolveDamage(caster, level), "", 0},
                    {"穿透", count(UltraSnipeRules::GetMaxPierceTargets(level)), "个", 0},
                    {"射程", UltraSnipeRules::ResolveMaxRange(caster.attackRange, level, range), "u", 0}};
        case AcidVenom:
            // The hit takes no level, so a level-up changes only the two lines after it.
            return {{"命中", AcidVenomRules::HitDamage(caster), "", 0},
                    {"毒跳", AcidVenomRules::TickDamage(caster, level), "", 0},
                    {"毒持续", AcidVenomRules::Duration(level), "s", 1}};
        case BallLightning:
            return {{"单发", BallLightningRules::HitDamage(caster, level), "", 0},
                    {"发数", count(BallLightningRules::ShotCount(level)), "发", 0},
                    {"追踪", BallLightningRules::HomingDegPerSec(level), "°/s", 0}};
        case Fireball:
            return {{"伤害", FireballRules::ResolveDamage(caster, level), "", 0},
                    {"爆炸半径", FireballRules::ResolveExplosionRadius(level, range), "u", 1}};
        case ChainLightning:
            return {{"伤害", ChainLightningRules::ResolveDamage(caster, level), "", 0},
                    {"连锁次数", count(ChainLightningRules::MaxChainsForLevel(level)), "次", 0},
                    {"连锁范围", ChainLightningRules::ResolveJumpRadius(level, range), "u", 1}};
        case IceDrop:
            return {{"伤害", IceDropRules::ResolveDamage(caster, level), "", 0},
                    {"冻结", IceDropRules::ResolveFreezeDuration(level), "s", 1},
                    {"范围", IceDropRules::ResolveFreezeRadius(level, range), "u", 1}};
        case StunHammer:
            return {{"伤害", StunHammerRules::ResolveDamage(caster, level), "", 0},
                    {"眩晕", StunHammerRules::ResolveStunDuration(level), "s", 1},
                    {"射程", StunHammerRules::ResolveRange(level, range), "u", 1}};
        case CharmKiss:
            return {{"魅惑", CharmKissRules::ResolveCharmDuration(level), "s", 1},
                    {"范围", CharmKissRules::ResolveCharmRadius(level, range), "u", 1}};
        case SummonMinion:
            return {{"上限", count(SummonRules::ResolveMinionMaxActive(level)), "个", 0},
                    {"继承", SummonRules::ResolveMinionInherit(level) * 100.0f, "%", 0}};
        case SummonTurret:
            return {{"存在时间", SummonRules::ResolveTurretDuration(level), "s", 0},
                    {"攻击继承", SummonRules::ResolveTurretInherit(level) * 100.0f, "%", 0},
                    {"防御倍率", SummonRules::ResolveTurretDefMultiplier(level), "x", 1},
                    {"爆炸范围", SummonRules::ResolveTurretExplosionRadius(level), "u", 2},
                    {"HP", SummonRules::ResolveTurretMaxHp(level), "", 0},
                    {"射击间隔", SummonRules::ResolveTurretShootInterval(level), "s", 2}};
        case SummonPet:
            // Shown as a factor on the owner's health, since SkillCaster holds no maximum health
            // to work out an amount from.
            return {{"生命", SummonRules::PetMaxHpMulOfOwner, "x", 1},
                    {"撕咬范围", SummonRules::ResolvePetBiteAoERadius(level), "u", 2},
                    {"吸血", SummonRules::ResolvePetLifestealFraction(level) * 100.0f, "%", 0}};
// Each aura row becomes a bare case label that falls through to the empty list, which keeps the
// switch complete.
#define AURA_SKILL(name, ...) case name:  // auras have returned above
#include "Core/Skills.def"
        case None:
        case MarkReturn: return {};
    }
    // Reached by a value without a case above, such as a stray number cast to SkillId.
    return {};
}
