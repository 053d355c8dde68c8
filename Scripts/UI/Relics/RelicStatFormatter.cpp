#include "UI/Relics/RelicStatFormatter.h"

#include "Engine/Base/Math.h"
#include "Engine/Base/Numbers.h"

namespace {

std::string F1(float value) { return Numbers::Fixed(value, 1); }
std::string F2(float value) { return Numbers::Fixed(value, 2); }
std::string Percent(float fraction) { return F1(fraction * 100.0f) + "%"; }

// Collects the phrases of what is worth mentioning.
class Phrases {
public:
    void Add(bool shown, std::string phrase) {
        if (shown) _phrases.push_back(std::move(phrase));
    }
    void AddNumber(float value, const char* label, const char* unit = "") {
        Add(value > 0.001f, std::string(label) + " +" + F1(value) + unit);
    }
    void AddPercent(float fraction, const char* label, float least = 0.0001f) {
        Add(fraction > least, std::string(label) + " +" + Percent(fraction));
    }
    void AddCount(int count, const char* label, const char* unit = "") {
        Add(count > 0, std::string(label) + " +" + std::to_string(count) + unit);
    }
    std::vector<std::string> Take() { return std::move(_phrases); }

private:
    std::vector<std::string> _phrases;
};

}  // namespace

// Members that no formula ever raises have no phrase here.
std::vector<std::string> RelicStatFormatter::Describe(const RelicStats& stats) {
    Phrases phrases;
    phrases.AddNumber(stats.Atk, "攻击");
    phrases.AddNumber(stats.Def, "防御");
    phrases.AddNumber(stats.Hp, "生命上限");
    phrases.AddPercent(stats.Resist, "法术减伤");
    phrases.AddNumber(stats.MoveSpeed, "移速");
    phrases.AddNumber(stats.HpRegen, "生命恢复", "/秒");
    phrases.AddPercent(stats.CritRate, "暴击率");
    phrases.AddPercent(stats.CritDmg, "暴击伤害");
    phrases.Add(stats.Penetrate > 0.001f, "穿透 +" + std::to_string(Math::RoundToInt(stats.Penetrate)));
    phrases.AddPercent(stats.SkillPower, "技能增伤", 0.00001f);
    phrases.AddPercent(stats.EvasionChance, "闪避");
    phrases.AddPercent(stats.SkillRange, "技能范围", 0.00001f);
    phrases.AddPercent(stats.AttackRange, "普攻射程");
    phrases.AddPercent(stats.Harvest, "残血处决比例", 0.00001f);
    phrases.AddNumber(stats.ProjectileHomingTurnRateDegPerSec, "发射物追踪", "°/秒");
    phrases.AddPercent(stats.SpellingChallengeChanceBonus, "拼写挑战概率");
    phrases.AddPercent(stats.GoldAttackBonusPercent, "每100金币攻击");
    phrases.AddPercent(stats.KillHealMpPercent, "击杀回蓝");
    phrases.AddCount(stats.ExtraProjectileCount, "额外弹道");
    phrases.Add(stats.DropRateBonusPercent > 0.001f, "掉率加成" + Percent(stats.DropRateBonusPercent));
    phrases.AddCount(stats.ProjectileRicochetCount, "弹射段数");
    phrases.AddPercent(stats.DebuffBurdenReduction, "减负", 0.001f);
    phrases.AddPercent(stats.KnockbackBonus, "击退", 0.001f);
    phrases.AddPercent(stats.SummonDamageBonusPercent, "召唤伤害", 0.001f);
    phrases.AddPercent(stats.OnKillHealHpPercent, "击杀回血", 0.001f);
    phrases.AddPercent(stats.ExpBonusPercent, "经验", 0.001f);
    phrases.AddPercent(stats.GoldBonusPercent, "金币", 0.001f);
    phrases.Add(stats.ShopPriceMultiplier < 0.999f, "商店价格 ×" + F2(stats.ShopPriceMultiplier));
    phrases.AddPercent(stats.FireRatePercent, "攻击频率");
    phrases.AddPercent(stats.ScalePercent, "尺度");
    phrases.AddPercent(stats.DurationPercent, "持续时间");
    phrases.Add(stats.HitCooldownCutSeconds > 0.0001f, "命中减CD " + F2(stats.HitCooldownCutSeconds) + "s");
    phrases.AddCount(stats.RelicCapacityBonus, "装配容量");
    phrases.Add(stats.BackshotCount > 0 || stats.Backshot,
                stats.BackshotCount >= 2 ? "背射 +" + std::to_string(stats.BackshotCount) : "背射");
    phrases.Add(stats.ProjectileArcDpsPercent > 0.0001f, "弹道电弧 " + Percent(stats.ProjectileArcDpsPercent));
    phrases.AddCount(stats.OrbitSatelliteCount, "弹道环绕", "圈");
    phrases.AddCount(stats.SplitCount, "分裂");
    phrases.Add(stats.GrantsSecondDeliveryGun, "副武器同享强化");
    phrases.Add(stats.ConjunctionProjectileMul > 1, "连词投射 ×" + std::to_string(stats.ConjunctionProjectileMul));
    return phrases.Take();
}
