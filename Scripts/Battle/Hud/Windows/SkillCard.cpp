/*
 * Draws one skill slot as a card from what the loadout says at that moment. An empty slot, or no
 * loadout at all, gets an icon square and one line of text. Otherwise the icon, title, category
 * chip, summary and description go into fixed bands, and a skill that is cooling down adds a
 * countdown and a strip. Summarise joins cooldown and mana with the hint and the catalogue's stat
 * lines, which are worked out for the given caster.
 */
#include "Battle/Hud/Windows/SkillCard.h"

#include <fmt/format.h>

#include "Battle/Hud/HudPanel.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/SkillLoadout.h"
#include "Battle/Skills/SkillController.h"
#include "Core/SkillCatalog.h"
#include "Engine/Base/Colors.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Text.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"

namespace {

constexpr float IconSize = 96.0f, IconLeft = 18.0f;
constexpr float TextLeft = 132.0f, TextRight = 10.0f, TextInset = 10.0f;  // canvas units from the card's edges
constexpr float CooldownStripHeight = 4.0f;
// At or below this the slot counts as ready: 0.04 s left shows neither countdown nor strip.
constexpr float ShortestCooldown = 0.05f;  // seconds that are worth showing

struct Category {
    const char* label;
    Color color;
};
Category CategoryOf(const SkillDefinition& skill) {
    switch (skill.Category) {
        case SkillCategory::Mobility: return {"机动", UiPalette::SkillMobility};
        case SkillCategory::SingleTarget: return {"单体", UiPalette::SkillSingleTarget};
        case SkillCategory::AoE: return {"范围", UiPalette::SkillAoe};
        case SkillCategory::Control: return {"控制", UiPalette::SkillControl};
        case SkillCategory::Summon: return {"召唤", UiPalette::SkillSummon};
        case SkillCategory::Aura: return {"光环", UiPalette::SkillAura};
        case SkillCategory::Unknown: break;
    }
    return {"其他", UiPalette::SkillOther};
}

// What a skill's numbers don't tell.
const char* HintOf(SkillId id) {
    using enum SkillId;
    switch (id) {
        case PhaseDash: return "无敌+0.15s";
        case MarkReturn: return "脚下永久印记  放印14MP  归位18MP  归位后消印";
        case CurseArmorBreak: return "跟随玩家  易伤随等级提升";
        case ManaSurge: return "按住瞄准";
        case UltraSnipe: return "按住瞄准  射程2×普攻";
        case AcidVenom: return "按住瞄准  命中70%ATK不升级  毒可叠层";
        case BallLightning: return "自动锁最近  无目标不扣蓝  麻痹减速";
        case Fireball: return "灼烧3s";
        case ChainLightning: return "连锁×80%衰减  传导1.6s  射程=攻击距离";
        case FrostField: return "减速光环  跟随玩家  减速随等级提升";
        case CharmKiss: return "落点范围";
        case SummonMinion: return "直至被击杀";
        case SummonTurret: return "手动放置  限时存在";
        case SummonPet: return "至死亡  HP=主人×2.5  撕咬吸血";
        case AuraFocus:
        case AuraMana: return "跟随玩家";
        case AuraPulse: return "重置所有主动技能冷却";
        default: return "";
    }
}

// How many times as large as at level 1 the first of its numbers is that has grown; 1 when none has.
float GrowthAt(SkillId id, int level, const SkillCaster& caster) {
    // Both lists are read by the same index, so level 1 must give at least as many lines, in the
    // same order.
    const std::vector<SkillStatLine> first = SkillCatalog::GetStatLines(id, 1, caster);
    const std::vector<SkillStatLine> now = SkillCatalog::GetStatLines(id, level, caster);
    for (size_t i = 0; i < now.size(); ++i) {
        // Numbers that shrink or start at zero are passed over, which also rules out a division by
        // zero. With 20 -> 20 and 2 -> 3, the first line is skipped and the second gives 1.5.
        if (first[i].Value > 0.0f && now[i].Value > first[i].Value) return now[i].Value / first[i].Value;
    }
    return 1.0f;
}

// Builds up to two lines: cooldown, mana and growth, then the hint with the stat lines. At level
// 3, a cooldown of 8, 20 mana and a growth of 1.5 give "CD 8.0s   耗蓝 20   Lv3×1.50".
std::string Summarise(SkillId id, int level, float mana, float cooldown, const SkillCaster& caster) {
    std::string head = cooldown > 0.0f ? "CD " + Numbers::Fixed(cooldown, 1) + "s" : "无冷却";
    head += "   " + (mana > 0.0f ? "耗蓝 " + Numbers::Fixed(mana, 0) : "被动");
    if (const float growth = GrowthAt(id, level, caster); growth > 1.0f) {
        head += fmt::format("   Lv{}×{}", level, Numbers::Fixed(growth, 2));
    }

    std::string body = HintOf(id);
    for (const SkillStatLine& line : SkillCatalog::GetStatLines(id, level, caster)) {
        body += "  <nobr>" + line.Format() + "</nobr>";
    }
    // Each stat line brings two leading blanks, which would indent the text when there is no hint.
    body = Text::Trim(body);
    return body.empty() ? head : head + "\n" + body;
}

void AddIcon(const Image& card, SkillId id) {
    const Image& square = Kit::LightBox(
        "IconSquare", card, Ui::Place::At({0.0f, 0.5f}, {IconSize, IconSize}, {IconLeft, 0.0f}, {0.0f, 0.5f}),
        UiPalette::P07);
    // Null for an empty slot, and the code allows for it with a skill too; the tint then tells the
    // two apart.
    const SpritePtr icon = id == SkillId::None ? nullptr : GameSkillIconSprite::CreateSkillIcon(id);
    const Color without = id == SkillId::None ? UiPalette::P24.WithAlpha(0.6f) : UiPalette::TextDisabled;
    Ui::Picture("Ico", square, {0.1f, 0.1f, 0.9f, 0.9f}, icon, icon ? UiPalette::White : without);
}

void AddChip(const UiRect& info, const SkillDefinition& skill) {
    const auto [label, color] = CategoryOf(skill);
    // The background is a weaker shade of the label's colour, set to full alpha whatever the
    // scaling does to it.
    const Image& chip = Kit::LightBox("Cat", info, {0.84f, 0.77f, 0.985f, 1.0f},
                                      Colors::Scale(color, 0.22f).WithAlpha(1.0f), {.chamfer = 1, .border = 1});
    // Passive auras get their own word but keep the colour of their category.
    HudText::Create("T", chip, Ui::Place().Inset(12.0f, 2.0f, 12.0f, 2.0f), skill.IsPassiveAura ? "被动光环" : label,
                    {.size = 21.0f, .color = color, .smallest = 14.0f, .wrap = false});
}

// What is passed as left is the share of the cooldown still to wait, from 0 to 1, and the fill
// shows the rest: 3 s of 12 s give 0.25 and a strip filled to 0.75.
void AddCooldownStrip(const Image& card, float left) {
    // The place has no height of its own; the negative inset gives it its 4 units at the card's
    // bottom edge.
    const Image& strip =
        Ui::Panel("CdStrip", card, Ui::Place(0.0f, 0.0f, 1.0f, 0.0f).Inset(0.0f, 0.0f, 0.0f, -CooldownStripHeight),
                  UiPalette::P07);
    Ui::Panel("Fill", strip, {0.0f, 0.0f, 1.0f - left, 1.0f}, UiPalette::Warning.WithAlpha(0.85f), HudArt::GetSolid())
        .SetHitTarget(false);
}

}  // namespace

void SkillCard::Create(Ui::Parent parent, const Ui::Place& place, int slot, const SkillLoadout* skills,
                       const PlayerStats* stats) {
    const SkillId id = skills ? skills->GetSkill(slot) : SkillId::None;
    const Image& card = Kit::LightBox("SkCard_" + std::to_string(slot), parent, place,
                                      id == SkillId::None ? UiPalette::P07 : UiPalette::SurfaceDeep);
    AddIcon(card, id);
    if (id == SkillId::None) {
        HudText::Create("Empty", card, Ui::Place().Inset(TextLeft, 0.0f, TextRight, 0.0f),
                        fmt::format("— 第 {} 个技能槽（空）—", slot + 1),
                        {.size = 26.0f, .color = UiPalette::P24, .alignment = Alignment::MiddleLeft});
        // Everything below may use skills, as a null loadout has ended here.
        return;
    }

    const SkillDefinition skill = SkillCatalog::GetOrDefault(id);
    const int level = skills->GetLevel(slot);
    // The time left is asked for by slot, the full cooldown by skill.
    const float left = skills->GetCooldownRemaining(slot), cooldown = skills->GetCooldownForSkill(id);
    const bool isCooling = left > ShortestCooldown;
    const auto* controller = skills->Get<SkillController>();
    // The controller's cost comes first; the loadout's stands in when there is no controller.
    const float mana = controller ? controller->MpCostOf(id) : skills->GetMpCostForSkill(id);

    const UiRect& info = Ui::Create("Info", card, Ui::Place().Inset(TextLeft, TextInset, TextRight, TextInset));
    // Narrower while cooling, since the countdown takes the width from 0.62 to 0.82. The chip
    // begins at 0.84 either way.
    HudText::Create("Title", info, {0.0f, 0.76f, isCooling ? 0.62f : 0.82f, 1.0f},
                    fmt::format("{}  <size=80%><color=#D7C47A>Lv.{}</color></size>{}", skill.DisplayName, level,
                                skill.IsImplemented ? "" : "  <color=#888888>[开发中]</color>"),
                    {.size = 29.0f,
                     .color = UiPalette::TextPrimary,
                     .alignment = Alignment::MiddleLeft,
                     .wrap = false,
                     .overflow = Overflow::Ellipsis});
    AddChip(info, skill);
    if (isCooling) {
        HudText::Create(
            "Cd", info, {0.62f, 0.76f, 0.82f, 1.0f}, fmt::format("CD {}s", Numbers::Fixed(left, 1)),
            {.size = 26.0f, .color = UiPalette::Warning, .alignment = Alignment::MiddleRight, .wrap = false});
    }
    HudText::Create("Summary", info, {0.0f, 0.33f, 1.0f, 0.75f},
                    Summarise(id, level, mana, cooldown, stats ? stats->AsSkillCaster() : SkillCaster{}),
                    {.size = 21.0f,
                     .color = UiPalette::ElementIce,
                     .alignment = Alignment::TopLeft,
                     .smallest = 16.0f,
                     .overflow = Overflow::Truncate,
                     .extraLineSpacing = -3.0f});
    HudText::Create("Description", info, Ui::Place(0.0f, 0.0f, 1.0f, 0.32f).Inset(2.0f, 0.0f, 2.0f, 0.0f),
                    skill.Description,
                    {.size = 18.0f,
                     .color = UiPalette::P23.WithAlpha(0.98f),
                     .alignment = Alignment::TopLeft,
                     .smallest = 15.0f,
                     .overflow = Overflow::Truncate,
                     .extraLineSpacing = -1.0f});
    // The test keeps the division from zero. The clamp covers more time left than the full
    // cooldown: 10 s of 8 s count as 1, an empty strip.
    if (isCooling && cooldown > 0.0f) AddCooldownStrip(card, Math::Clamp01(left / cooldown));
}
