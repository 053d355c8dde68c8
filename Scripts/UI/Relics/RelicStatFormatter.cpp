/*
 * Turns a relic's stats into phrases with rich-text tags. Describe goes through the stats in a
 * fixed order; Phrases drops those below their threshold and formats the rest, with an explanation
 * if asked. BuildBrief and BuildUnbroken join the short phrases into running text, while
 * BuildLines puts each explained one on a line of its own, below capacity, type and effectiveness.
 */
#include "UI/Relics/RelicStatFormatter.h"

#include <fmt/format.h>

#include "Engine/Base/Math.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Text.h"
#include "UI/UiPalette.h"
#include "Word/RelicAdverbAuraDefs.h"
#include "Word/RelicCapacityRules.h"

namespace {

// Relative to the text around it.
constexpr int ExplainSizePercent = 90;
// Without "#", which both places that use it put in front themselves.
constexpr const char* DangerRichColorHex = "FF6B6B";

// Collects a phrase for each number that isn't nearly 0. The number replaces the braces in phrase and explanation.
class Phrases {
public:
    explicit Phrases(bool explain) : _explain(explain) {}

    // For plain amounts, shown with one decimal. Only values above the threshold get a phrase, so
    // negative ones get none.
    void Number(float value, const char* phrase, const char* explanation) {
        Add(value > 0.001f, phrase, explanation, Numbers::Fixed(value, 1));
    }
    // Takes a fraction and shows it as a percentage: 0.125 becomes 12.5. `above` is compared with
    // the fraction, not with the percentage.
    void Percent(float fraction, const char* phrase, const char* explanation, float above = 0.0001f) {
        Add(fraction > above, phrase, explanation, Numbers::Fixed(fraction * 100.0f, 1));
    }
    // `above` is the largest count that is still left out. For a multiplier that is 1, as times 1
    // changes nothing.
    void Count(int count, const char* phrase, const char* explanation, int above = 0) {
        Add(count > above, phrase, explanation, std::to_string(count));
    }
    // All phrases end up here. The texts are known only at run time, hence fmt::runtime, and
    // nothing checks their braces while compiling: a text that needs the number twice must write
    // {0} in both places, as {} would ask for a second argument. A text without braces is fine,
    // since fmt ignores arguments that aren't used.
    void Add(bool shown, const char* phrase, const char* explanation, const std::string& number = "") {
        if (!shown) return;
        std::string text = fmt::format(fmt::runtime(phrase), number);
        if (_explain) {
            text += RelicStatFormatter::WrapExplanation(fmt::format(fmt::runtime(explanation), number));
        }
        _phrases.push_back(std::move(text));
    }
    // Moves the phrases out, so it is to be called once, at the end.
    std::vector<std::string> Take() { return std::move(_phrases); }

private:
    std::vector<std::string> _phrases;
    bool _explain;
};

void AddAura(Phrases& phrases, const RelicStats& stats) {
    // The strength is a multiple of the base fraction; times 100 makes it a percentage.
    const std::string effect =
        Numbers::Fixed(stats.AuraEffectStrength * RelicAdverbAuraDefs::BaseEffectFraction * 100.0f, 1);
    // Type and figure go in together as the "number", so that one pair of braces holds both.
    phrases.Add(stats.AuraEffectType != AuraEffectType::None, "光环{}%", "身边光环：范围内{}%",
                RelicAdverbAuraDefs::FormatTypeLabel(stats.AuraEffectType) + " " + effect);
}

void AddBackshot(Phrases& phrases, const RelicStats& stats) {
    // One shot is told without a number, whether it comes from the count or from the flag alone.
    // From two on the line below takes over, so a count of 3 with the flag set gives just "背射 +3",
    // never both phrases.
    phrases.Add(stats.BackshotCount == 1 || (stats.BackshotCount < 1 && stats.Backshot), "背射",
                "开火时往身后再打一发，不额外耗蓝。环绕盾则多一面盾（最多 6 面）");
    phrases.Count(stats.BackshotCount, "背射 +{}",
                  "开火时往身后再打 {0} 发，不额外耗蓝。环绕盾则多 {0} 面盾（最多 6 面）", 1);
}

std::string Wrap(std::string_view explanation, std::string_view colorHex) {
    // No explanation, no empty parentheses. The space in front parts it from the phrase it
    // follows.
    if (explanation.empty()) return "";
    return fmt::format(" <size={}%><color=#{}>({})</color></size>", ExplainSizePercent, colorHex, explanation);
}

}  // namespace

// The order of the calls is the order in which players read the stats.
std::vector<std::string> RelicStatFormatter::Describe(const RelicStats& stats, bool explain) {
    // Thresholds for fractions: Tiny is 0.001%, Small is 0.1%. Calls that name neither use
    // Percent's own 0.01%.
    constexpr float Tiny = 0.00001f, Small = 0.001f;
    Phrases p(explain);
    p.Number(stats.Atk, "攻击 +{}", "普攻和技能打得更疼（+{}）");
    p.Number(stats.Def, "防御 +{}", "挨打少疼一点（物理防御 +{}）");
    p.Number(stats.Hp, "生命上限 +{}", "血更厚（最大生命 +{}）");
    p.Percent(stats.Resist, "法术减伤 +{}%", "法术伤害少吃 {}%");
    p.Number(stats.MoveSpeed, "移速 +{}", "跑得更快（+{}）");
    p.Percent(stats.AttackSpeed, "攻速 +{}%", "出手更快 {}%");
    p.Number(stats.HpRegen, "生命恢复 +{}/秒", "每秒回 {} 点血");
    p.Number(stats.MpRegen, "魔力恢复 +{}/秒", "每秒回 {} 点蓝");
    p.Percent(stats.CritRate, "暴击率 +{}%", "更容易打出暴击（+{}%）");
    p.Percent(stats.CritDmg, "暴击伤害 +{}%", "暴击时额外多打 {}%（叠在 2 倍暴击上）");
    // Goes through Add because it is shown as a whole number of enemies, while Number would give
    // it a decimal.
    p.Add(stats.Penetrate > Small, "穿透 +{}", "子弹再穿过 {} 名敌人（穿不了墙）",
          std::to_string(Math::RoundToInt(stats.Penetrate)));
    p.Percent(stats.CooldownReduction, "冷却缩减 +{}%", "技能冷却缩短 {}%", Tiny);
    p.Percent(stats.SkillPower, "技能增伤 +{}%", "技能伤害提高 {}%", Tiny);
    p.Percent(stats.EvasionChance, "闪避 +{}%", "挨打时有 {}% 几率不受伤");
    p.Percent(stats.SkillRange, "技能范围 +{}%", "技能和光环覆盖更远 {}%", Tiny);
    p.Percent(stats.AttackRange, "普攻射程 +{}%", "普攻打得更远 {}%；环绕盾也会离你更远");
    p.Percent(stats.Harvest, "残血处决比例 +{}%", "小怪血量掉到这个比例就直接斩杀（BOSS 免疫）", Tiny);
    p.Number(stats.ProjectileHomingTurnRateDegPerSec, "发射物追踪 +{}°/秒", "子弹会拐弯追敌，每秒最多转 {} 度");
    p.Percent(stats.SpellingChallengeChanceBonus, "拼写挑战概率 +{}%", "升级后更容易碰上拼写挑战");
    p.Percent(stats.GoldAttackBonusPercent, "每100金币攻击 +{}%", "身上每带着 100 金币，攻击再提高 {}%");
    p.Number(stats.ChallengeGoldBonus, "挑战成功金币 +{}", "拼写挑战成功额外拿 {} 金币");
    p.Percent(stats.KillHealHpPercent, "击杀回血 +{}%", "击杀掉最大生命的 {}%");
    p.Percent(stats.KillHealMpPercent, "击杀回蓝 +{}%", "击杀掉最大魔力的 {}%");
    p.Percent(stats.DiamondDropRateBonusPercent, "钻石掉率 +{}%", "更容易掉钻石（+{}%）");
    p.Count(stats.ExtraProjectileCount, "额外弹道 +{}",
            "每次开火多打 {} 发。多出来的前向弹道每发耗 1 蓝，蓝不够这轮打不出去；背射不耗蓝");
    p.Percent(stats.DropRateBonusPercent, "掉率加成{}%", "装备和消耗品更好掉", Small);
    p.Count(stats.ConjunctionRicochetCount, "折射段数 +{}", "激光等再折 {} 段");
    p.Count(stats.ProjectileRicochetCount, "弹射段数 +{}", "打中后再弹向别的敌人 {} 次");
    p.Percent(stats.DebuffBurdenReduction, "减负 +{}%", "身上的负面效果结束得更快", Small);
    p.Percent(stats.KnockbackBonus, "击退 +{}%", "打中时把敌人推得更远", Small);
    p.Percent(stats.SummonDamageBonusPercent, "召唤伤害 +{}%", "召唤物打得更疼 {}%（地雷爆炸也算）", Small);
    p.Percent(stats.OnKillHealHpPercent, "击杀回血 +{}%", "击杀掉最大生命的 {}%", Small);
    p.Percent(stats.ExpBonusPercent, "经验 +{}%", "击杀经验多 {}%", Small);
    p.Percent(stats.GoldBonusPercent, "金币 +{}%", "金币拿得更多 {}%", Small);
    // A multiplier, so it is compared with 1 and not with 0, and only a lower price is told. Two
    // decimals keep 0.85 from being rounded to one.
    p.Add(stats.ShopPriceMultiplier < 0.999f, "商店价格 ×{}", "商店售价变为 {} 倍",
          Numbers::Fixed(stats.ShopPriceMultiplier, 2));
    AddAura(p, stats);
    p.Percent(stats.FireRatePercent, "攻击频率 +{}%", "武器打得更勤 {}%，环绕盾也转得更快");
    p.Percent(stats.ScalePercent, "尺度 +{}%",
              "主武器体型变大 {}%，爆炸、黑洞、地雷、手里剑范围跟着变。环绕盾只变大盾面，不拉远");
    p.Percent(stats.DurationPercent, "持续时间 +{}%", "子弹、召唤、卷轴和药剂都会持续更久");
    // Also with two decimals, as these are parts of a second: 0.25 would lose its last digit in
    // Number.
    p.Add(stats.HitCooldownCutSeconds > 0.0001f, "命中减CD {}s", "打中敌人时，技能冷却立刻少 {} 秒",
          Numbers::Fixed(stats.HitCooldownCutSeconds, 2));
    p.Count(stats.RelicCapacityBonus, "装配容量 +{}", "本局能多装 {} 个字母的法宝");
    AddBackshot(p, stats);
    p.Percent(stats.ProjectileArcDpsPercent, "弹道电弧 {}%",
              "多发子弹或盾面之间拉电弧，碰到电弧每秒吃这门武器伤害的 {}%");
    p.Count(stats.OrbitSatelliteCount, "弹道环绕 +{}圈", "子弹先绕你转 {} 圈再飞出去");
    p.Count(stats.SplitCount, "分裂 +{}", "打中或飞到尽头再裂成 {} 颗");
    // A flag has no number, so neither text has braces.
    p.Add(stats.GrantsSecondDeliveryGun, "副武器同享强化", "弹道、背射这类强化也会作用到副武器上");
    // With a limit of 1, a multiplier of 2 is the first to be shown.
    p.Count(stats.ConjunctionProjectileMul, "连词投射 ×{}", "开火弹数变为 {} 倍", 1);
    return p.Take();
}

std::string RelicStatFormatter::BuildBrief(const RelicStats& stats) { return Text::Join(Describe(stats), "  "); }

std::string RelicStatFormatter::BuildUnbroken(const RelicStats& stats) {
    std::vector<std::string> phrases = Describe(stats);
    // Keeps each phrase in one piece, so that a line can break only at the spaces between two
    // phrases.
    for (std::string& phrase : phrases) phrase = "<nobr>" + phrase + "</nobr>";
    return Text::Join(phrases, "  ");
}

std::string RelicStatFormatter::BuildLines(const RelicStats& stats, std::string_view wordEnglish, RelicEquipRole role) {
    const RelicDeliveryForm form = RelicDeliveryRules::FormOf(wordEnglish);
    std::vector<std::string> lines = {
        fmt::format("<color=#9FACD0>装配容量</color> {}", RelicCapacityRules::LetterCost(wordEnglish)),
        fmt::format("<color=#9FACD0>类型</color> <{}>{}", RelicDeliveryRules::DisplayName(form),
                    WrapExplanation(RelicDeliveryRules::FormTypeBlurb(form)))};
    // A role with nothing to tell adds no line, rather than a blank one.
    if (std::string effectiveness = FormatEffectivenessLine(role); !effectiveness.empty()) {
        lines.push_back(std::move(effectiveness));
    }
    std::vector<std::string> phrases = Describe(stats, true);
    // Reached when no stat passed its threshold; the text then still says something below the head
    // lines.
    if (phrases.empty()) phrases = {"这件法宝暂时没有额外属性。"};
    return Text::Join(lines, "\n") + "\n" + Text::Join(phrases, "\n");
}

std::string RelicStatFormatter::FormatEffectivenessLine(RelicEquipRole role) {
    const std::string tag = RelicDeliveryRules::EffectivenessTag(role),
                      blurb = RelicDeliveryRules::EffectivenessBlurb(role);
    // The tag alone decides: without one the blurb isn't shown either.
    if (tag.empty()) return "";
    const std::string head = "<color=#9FACD0>有效性</color> ";
    // When the role is a danger, tag and explanation both turn red; otherwise the tag keeps the
    // text's colour and the explanation is grey like disabled text.
    if (!RelicDeliveryRules::EffectivenessIsDanger(role)) return head + tag + WrapExplanation(blurb);
    return head + fmt::format("<color=#{}>{}</color>", DangerRichColorHex, tag) + WrapDangerExplanation(blurb);
}

std::string RelicStatFormatter::WrapExplanation(std::string_view explanation) {
    return Wrap(explanation, Colors::ToHex(UiPalette::TextDisabled));
}

std::string RelicStatFormatter::WrapDangerExplanation(std::string_view explanation) {
    return Wrap(explanation, DangerRichColorHex);
}
