#include "Core/SkillCatalog.h"

#include <algorithm>

#include "Core/SkillPassiveAuraDefs.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Numbers.h"

namespace {

using enum SkillId;
using enum SkillCategory;
using Aim = SkillAimMode;

constexpr int RunSlotPriceStep = 40;
constexpr int MostSlots = 4;

// Mana, cooldown in seconds, passive, aim, group, diamonds.
const std::vector<SkillDefinition> Skills = {
    {PhaseDash, "相位穿行", 18.0f, 3.5f, false, Aim::Direction, Mobility, 0,
     "瞬间向一个方向位移一段距离并短暂无敌，可以穿越怪物，位移距离随等级提升"},
    {MarkReturn, "印记归位", 32.0f, 10.0f, false, Aim::None, Mobility, 45,
     "在脚下放置永久印记；再次使用技能传送回印记位置，归位后印记消失"},
    {CycloneBurst, "气旋迸发", 24.0f, 7.0f, false, Aim::Direction, Mobility, 0,
     "释放气旋推开周围敌人并短暂获得移动速度提升，推开距离及移动速度提升幅度随等级提升"},
    {CurseArmorBreak, "咒印破甲", 0.0f, 0.0f, true, Aim::None, Aura, 0,
     "被动光环技能，使光环范围内的敌方单位更容易受到伤害（易伤），光环范围与易伤效果随等级提升"},
    {ManaSurge, "魔流倾泻", 38.0f, 9.0f, false, Aim::Direction, SingleTarget, 93,
     "法力洪流倾泻喷涌，对直线路径上的敌人造成超高法术伤害，伤害和距离随等级提升"},
    {UltraSnipe, "超远狙击", 32.0f, 11.0f, false, Aim::Direction, SingleTarget, 78,
     "释放极远射程的穿透投射物造成极高伤害，射程及穿透数量随等级提升"},
    {AcidVenom, "强酸毒液", 28.0f, 8.0f, false, Aim::Direction, SingleTarget, 0,
     "朝向射出毒液，命中造成固定比例伤害并附着毒伤；每次命中叠加一层，不限层数，各层独立计时"},
    {BallLightning, "球形闪电", 30.0f, 8.0f, false, Aim::None, SingleTarget, 0,
     "自动锁定最近敌人连发追踪电球，命中麻痹减速；无目标不扣蓝"},
    {Fireball, "爆炸火球", 28.0f, 10.0f, false, Aim::GroundPoint, AoE, 0,
     "释放爆炸火球，对落点范围内敌人造成法术伤害并灼烧3秒（每秒25%技能伤害）；升级提升爆炸范围与伤害"},
    {ChainLightning, "闪电链", 26.0f, 12.0f, false, Aim::None, AoE, 84,
     "对最近的敌人释放闪电链，闪电链会连锁到最近的敌人，连锁次数和伤害随等级提升"},
    {FrostField, "寒霜领域", 0.0f, 0.0f, true, Aim::None, Aura, 45,
     "被动光环技能，对进入光环范围内的敌人降低移动速度和攻击速度，光环范围与减速效果随等级提升"},
    {IceDrop, "寒冰骤降", 34.0f, 15.0f, false, Aim::GroundPoint, Control, 0,
     "释放寒冰骤降可以直接冻结一定范围的敌人并造成少量伤害，冻结时间和冻结范围随等级提升"},
    {StunHammer, "眩晕锤", 26.0f, 12.0f, false, Aim::Direction, Control, 38,
     "投掷眩晕锤对被击中的敌人造成伤害并眩晕一段时间，伤害及眩晕时间随等级提升"},
    {CharmKiss, "惑心术", 30.0f, 14.0f, false, Aim::GroundPoint, Control, 58,
     "在落点小范围内魅惑敌人变为友方并攻击其他敌人，魅惑时间与范围随等级提升"},
    {SummonMinion, "召唤小兵", 36.0f, 20.0f, false, Aim::None, Summon, 275,
     "立即召唤数名士兵在你周围帮助你作战，士兵继承主角的部分属性，召唤数量随等级提升"},
    {SummonTurret, "召唤炮台", 40.0f, 12.5f, false, Aim::GroundPoint, Summon, 187,
     "召唤一个无法移动的迫击炮助战，存在时间、攻击力、防御力、火力、攻击频率都会随着等级提升。"},
    {SummonPet, "召唤宠物", 44.0f, 30.0f, false, Aim::None, Summon, 123,
     "召唤一只金色宠物狗，攻击与防御与主人相同，生命值为主人的 2.5 "
     "倍且可被血瓶治疗；宠物攻击会吸取生命值；撕咬范围随等级提升"},
    {AuraFocus, "咒术专注", 0.0f, 0.0f, true, Aim::None, Aura, 35, "被动增加法术强度，初始 +12%，每升一级额外 +7%"},
    {AuraMana, "蕴魔灵韵", 0.0f, 0.0f, true, Aim::None, Aura, 0, "被动降低技能耗蓝，耗蓝降低随等级提升"},
    {AuraPulse, "唤能脉动", 0.0f, 0.0f, true, Aim::None, Aura, 68,
     "被动光环，每隔一段时间重置所有主动技能冷却，初始间隔 9s，每升一级减少 1.125s"},
};

}  // namespace

namespace SkillCatalog {

const std::vector<SkillDefinition>& AllSkillDefinitions() { return Skills; }

const SkillDefinition* TryGet(SkillId id) {
    const auto found = std::ranges::find(Skills, id, &SkillDefinition::Id);
    return found != Skills.end() ? &*found : nullptr;
}

SkillDefinition GetOrDefault(SkillId id) {
    if (const SkillDefinition* skill = TryGet(id)) return *skill;
    return {.Id = id, .DisplayName = EnumNames::Of(id), .DiamondPrice = NotForSale, .IsImplemented = false};
}

std::vector<SkillId> EnumerateImplementedSkillIds() {
    std::vector<SkillId> ids;
    for (const SkillDefinition& skill : Skills) {
        if (skill.IsImplemented) ids.push_back(skill.Id);
    }
    return ids;
}

bool IsMobility(SkillId id) {
    const SkillDefinition* skill = TryGet(id);
    return skill && skill->Category == Mobility;
}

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
    return skill && skill->IsImplemented && skill->DiamondPrice > 0 && skill->DiamondPrice < NotForSale;
}

int GetRunSlotUnlockCost(int slotNumber) {
    return slotNumber >= 2 && slotNumber <= MostSlots ? RunSlotPriceStep * (slotNumber - 1) : NotForSale;
}

}  // namespace SkillCatalog

// --- Cards ---

std::string SkillStatLine::FormatValue() const { return Numbers::Fixed(Value, Precision) + Unit; }

std::vector<SkillStatLine> SkillCatalog::GetStatLines(SkillId id, int level, const SkillCaster& caster) {
    using enum SkillId;
    using namespace SkillPassiveAuraDefs;
    const auto count = [](int value) { return static_cast<float>(value); };
    const float range = caster.range;
    switch (id) {
        case PhaseDash:
            return {{"位移", PhaseDashRules::ResolveDashDistanceUnits(level, range), "u", 1},
                    {"穿怪", PhaseDashRules::ResolveGhostSec(level, range), "s", 2}};
        case CycloneBurst:
            return {{"移速", count(CycloneBurstRules::GetSpeedPercentForLevel(level)), "%", 0},
                    {"持续", CycloneBurstRules::GetBuffDurationForLevel(level), "s", 1},
                    {"推开范围", CycloneBurstRules::ResolveBurstRadius(level, range), "u", 1},
                    {"推开距离", CycloneBurstRules::ResolveKnockbackDistance(level, range), "u", 2}};
        case CurseArmorBreak:
            return {{"范围", ResolveAuraRadius(id, level, range), "u", 1},
                    {"易伤", ResolveCurseVulnPercent(level) * 100.0f, "%", 0}};
        case ManaSurge:
            return {{"伤害", ManaSurgeRules::ResolveDamage(caster, level), "", 0},
                    {"射程", ManaSurgeRules::ResolveRange(level, range), "u", 1}};
        case UltraSnipe:
            return {{"伤害", UltraSnipeRules::ResolveDamage(caster, level), "", 0},
                    {"穿透", count(UltraSnipeRules::GetMaxPierceTargets(level)), "个", 0},
                    {"射程", UltraSnipeRules::ResolveMaxRange(caster.attackRange, level, range), "u", 0}};
        case AcidVenom:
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
        case FrostField:
            return {{"范围", ResolveAuraRadius(id, level, range), "u", 1},
                    {"减速", ResolveFrostSlowPercent(level) * 100.0f, "%", 0}};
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
            return {{"生命", SummonRules::PetMaxHpMulOfOwner, "x", 1},
                    {"撕咬范围", SummonRules::ResolvePetBiteAoERadius(level), "u", 2},
                    {"吸血", SummonRules::ResolvePetLifestealFraction(level) * 100.0f, "%", 0}};
        case AuraFocus: return {{"法强加成", ResolveAuraFocusSpellBonus(level) * 100.0f, "%", 0}};
        case AuraMana: return {{"耗蓝降低", (1.0f - ResolveAuraManaMpMultiplier(level)) * 100.0f, "%", 0}};
        case AuraPulse: return {{"重置间隔", ResolveAuraPulseInterval(level), "s", 1}};
        case None:
        case MarkReturn: return {};
    }
    return {};
}
