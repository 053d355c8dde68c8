/*
 * Shows the player's level, attributes, combat values and skills, and lets new attribute points be
 * spent. Refresh throws the whole sheet away and builds it anew from the player's components, so
 * each change just alters the state and calls it. Points arrive through AddPoints and count as
 * pending. Stage distributes them provisionally in _staged, where they only affect the numbers on
 * display, and Confirm hands them to PlayerStats. The pending count includes the staged points
 * until then. While it is above zero, the combat values move closer together to make room for the
 * allocation bar.
 */
#include "Battle/Hud/Windows/CharacterPanel.h"

#include <fmt/format.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/ButtonBlinker.h"
#include "Battle/Hud/HudButtons.h"
#include "Battle/Hud/Windows/SkillCard.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/SkillLoadout.h"
#include "Core/GameManager.h"
#include "Engine/Base/Colors.h"
#include "Engine/Base/Numbers.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"

namespace {

constexpr Key OpeningKeys[] = {Key::C, Key::K};
constexpr Color Accent = UiPalette::Warning;

// Parts of the columns, from below.
constexpr float AllocationBottom = 0.005f, AllocationTop = 0.189f;
// Four rows of this size end at 0.404 - 3 * 0.0725 - 0.0625 = 0.124, which would lie inside the
// allocation bar.
constexpr float StatsTop = 0.404f, StatHeight = 0.0625f, StatGap = 0.01f;
// Four narrow rows end at 0.404 - 3 * 0.0525 - 0.05 = 0.1965, just above AllocationTop.
constexpr float NarrowStatHeight = 0.05f, NarrowStatGap = 0.0025f;  // above the bar that spends points
// Three cells fill the column evenly: the last one ends at 0.012 + 2 * 0.3313 + 0.3133 = 0.988,
// and 0.018 is left between them.
constexpr float AttributeWidth = 0.3133333f, AttributeStep = 0.3313333f;
constexpr float SkillsTop = 0.915f, SkillStep = 0.2305f, SkillHeight = 0.2185f;

// The order of the rows is shared by values in FillLeftColumn, _staged, StatRow::perPoint and,
// through casts, BaseAttributeType. It has to be changed in all of them together.
struct AttributeRow {
    const char* label;
    const char* addLabel;
    Color color, buttonColor;
    // Plain text for the player. The numbers that also occur in StatRow::perPoint have to be kept
    // equal to those by hand.
    const char* effects;  // of each point
};
constexpr AttributeRow Attributes[] = {
    {"敏捷", "+敏捷", UiPalette::Success, UiPalette::SuccessPressed, "攻速 +0.018\n移速 +0.1\n防御 +0.8\n攻击 +0.4"},
    {"智力", "+智力", UiPalette::ElementIce, UiPalette::CtaPressed, "法强 +1.8%\n魔力 +6\n回蓝 +0.06/s\n抗性 +0.4"},
    {"力量", "+力量", UiPalette::ElementFire, UiPalette::ElementFirePressed, "攻击 +1.2\n生命 +10\n生命回复\n+0.1/s"},
};

struct StatRow {
    const char* label;
    // A pointer to a member, so that one loop can read each total from the same PlayerTotals.
    float PlayerTotals::*total;
    int decimals;
    const char* unit;
    // Used for the preview only. What a confirmed point really gives is decided by
    // PlayerStats::AddBaseAttribute.
    std::array<float, 3> perPoint;  // what a staged point of each attribute promises
};
constexpr StatRow Stats[] = {
    {"攻击", &PlayerTotals::TotalAtk, 1, "", {0.4f, 0.0f, 1.2f}},
    {"攻速", &PlayerTotals::TotalAttackSpeed, 2, "", {0.018f, 0.0f, 0.0f}},
    {"移速", &PlayerTotals::TotalMoveSpeed, 2, "", {0.1f, 0.0f, 0.0f}},
    {"防御", &PlayerTotals::TotalDef, 1, "", {0.8f, 0.0f, 0.0f}},
    {"抗性", &PlayerTotals::TotalResist, 1, "", {0.0f, 0.4f, 0.0f}},
    {"法强", &PlayerTotals::SpellDamageMultiplier, 2, "", {0.0f, 0.018f, 0.0f}},
    {"生命回复", &PlayerTotals::TotalHpRegen, 2, "/s", {0.0f, 0.0f, 0.1f}},
    {"回蓝", &PlayerTotals::ManaRegenPerSec, 2, "/s", {0.0f, 0.06f, 0.0f}},
};

// Scales the colour and lifts it by a grey. With 0.7 and 0.28, a channel of 1 becomes 0.98 and one
// of 0 becomes 0.28. The two should add up to no more than 1.
Color Pale(Color color, float share, float grey, float alpha = 1.0f) {
    return {share * color.r + grey, share * color.g + grey, share * color.b + grey, alpha};
}

// Strips are decoration and let taps through to what lies behind them.
void AddStrip(const char* name, Ui::Parent parent, const Ui::Place& place, Color color) {
    Ui::Panel(name, parent, place, color).SetHitTarget(false);
}

constexpr float StripHeight = 3.0f;
// The anchors give a line of no height on the upper edge, and the negative inset lets it grow
// downwards by three units, whatever the parent's height.
Ui::Place AlongTop() { return Ui::Place(0.0f, 1.0f, 1.0f, 1.0f).Inset(0.0f, -StripHeight, 0.0f, 0.0f); }

void AddBand(const UiRect& column, const char* title, float bottom, float top, float textLeft) {
    const Image& band =
        Kit::LightBox(std::string("Band_") + title, column, {0.008f, bottom, 0.992f, top}, UiPalette::SurfaceDeep);
    // Both anchors are on the left edge: the insets make a bar from 4 to 9 units, five wide at any
    // width of the column.
    AddStrip("Ac", band, Ui::Place(0.0f, 0.1f, 0.0f, 0.9f).Inset(4.0f, 0.0f, -9.0f, 0.0f), UiPalette::Cta);
    HudText::Create("Title", band, {textLeft, 0.05f, 0.97f, 0.95f}, title,
                    {.size = 28.0f,
                     .color = UiPalette::P22,
                     .alignment = Alignment::MiddleLeft,
                     .wrap = false,
                     .overflow = Overflow::Ellipsis});
}

void AddAttribute(const UiRect& column, const AttributeRow& row, int value, float left) {
    const Image& cell = Kit::LightBox(std::string("Attr_") + row.label, column,
                                      {left, 0.532f, left + AttributeWidth, 0.842f}, Pale(row.color, 0.16f, 0.0f));
    AddStrip("TL", cell, AlongTop(), row.color);
    HudText::Create("Label", cell, {0.04f, 0.84f, 0.96f, 0.96f}, row.label,
                    {.size = 22.0f, .color = Pale(row.color, 0.7f, 0.28f)});
    HudText::Create("Value", cell, {0.0f, 0.66f, 1.0f, 0.84f}, std::to_string(value),
                    {.size = 45.0f, .color = UiPalette::TextPrimary});
    AddStrip("Sp", cell, Ui::Place(0.12f, 0.6f, 0.88f, 0.6f).Inset(0.0f, -0.75f, 0.0f, -0.75f),
             Pale(row.color, 0.45f, 0.0f, 0.7f));
    HudText::Create("Caption", cell, {0.0f, 0.51f, 1.0f, 0.59f}, "每点加成",
                    {.size = 16.0f, .color = Pale(row.color, 0.75f, 0.15f, 0.75f)});
    HudText::Create("Effects", cell, {0.06f, 0.06f, 0.94f, 0.5f}, row.effects,
                    {.size = 18.0f,
                     .color = UiPalette::P23.WithAlpha(0.92f),
                     .alignment = Alignment::TopCenter,
                     .wrap = false,
                     .extraLineSpacing = -6.0f});
}

void AddStat(const UiRect& column, const StatRow& row, float value, const Ui::Place& place, float textSize) {
    const Image& cell = Kit::LightBox(std::string("Stat_") + row.label, column, place,
                                      UiPalette::SurfaceCard.WithAlpha(0.92f), {.chamfer = 1, .border = 1});
    // The boxes of label and value overlap between 0.48 and 0.56. They are aligned to opposite
    // sides, so a long label or value can use that space.
    HudText::Create("Label", cell, {0.08f, 0.0f, 0.56f, 1.0f}, row.label,
                    {.size = std::min(textSize, 21.0f), .color = UiPalette::P23, .alignment = Alignment::MiddleLeft});
    HudText::Create("Value", cell, {0.48f, 0.0f, 0.92f, 1.0f}, Numbers::Fixed(value, row.decimals) + row.unit,
                    {.size = textSize, .color = UiPalette::TextPrimary, .alignment = Alignment::MiddleRight});
}

// One half of the bar of life and mana.
struct Pool {
    const char* label;
    // Shown as 0/100 when the player lacks the component.
    float value = 0.0f, largest = 100.0f;
};
void AddPool(const Image& track, const char* name, const Ui::Place& place, Color back, Color fill, const Pool& pool) {
    // A maximum of zero gives an empty bar instead of a division by zero, and a value above the
    // maximum fills the half without leaving it. 30 of 120 fills a quarter. The text shows the
    // unclamped numbers.
    const float share = pool.largest > 0.0f ? Math::Clamp01(pool.value / pool.largest) : 0.0f;
    Image& half = Ui::Panel(name, track, place, back, HudArt::GetSolid());
    half.SetHitTarget(false);
    AddStrip("Fill", half, {0.0f, 0.0f, share, 1.0f}, fill);
    HudText::Create("Value", half, {},
                    fmt::format("{} {}/{}", pool.label, Numbers::Fixed(pool.value, 0), Numbers::Fixed(pool.largest, 0)),
                    {.size = 21.0f, .color = UiPalette::White});
}

// Makes the bar that spends points beat like a heart, once a second.
class AttrAllocPulse : public Component {
public:
    // All three are filled in by AddAllocationBar right after the component is added. OnFrame uses
    // them unchecked.
    Ref<Image> Bar;
    Ref<UiText> Header;
    std::vector<Ref<Graphic>> Buttons;

    void OnFrame() override {
        // The phase is the fraction of the current second and not the age of the bar. Each tap
        // builds a new bar, and the beat goes on in it without starting again.
        const float beat = Beat(static_cast<float>(Clock::RealNow() - std::floor(Clock::RealNow())));
        Bar->SetColor(Grey(0.72f + 0.74f * beat));
        Header->SetColor(Math::Lerp(Accent, UiPalette::White, beat));
        for (const auto& button : Buttons) button->SetColor(Grey(0.74f + 0.66f * beat));
    }

private:
    // The levels passed in exceed 1 near the peak (0.72 + 0.74 = 1.46) and are cut off there, so
    // the bar stays at full brightness for a while.
    static Color Grey(float level) { return Colors::Scale(Color::White, std::min(level, 1.0f)); }
    // A quick rise, a slow fall, and a small second beat.
    static float Beat(float t) {
        // Rises to 1 at t = 0.16 and is back at 0 at t = 1, where the next second begins, so there
        // is no jump between beats.
        const float first = t < 0.16f ? t / 0.16f : 1.0f - std::pow((t - 0.16f) / 0.84f, 2.2f);
        // A triangle around t = 0.26 that reaches 0.05 to either side. It overlaps the first beat,
        // hence the clamp of the sum.
        const float second = 0.18f * Math::Clamp01(1.0f - std::abs(t - 0.26f) / 0.05f);
        return Math::Clamp01(first + second);
    }
};

}  // namespace

// --- The window ---

std::span<const Key> CharacterPanel::Keys() const { return OpeningKeys; }

bool CharacterPanel::OpensOver(const HudWindow& top) const {
    // Over the level-up window the sheet may only open while there are points to spend.
    return _pendingPoints > 0 && top.PauseReason() == BattleGameplayPause::UpgradePanel;
}

void CharacterPanel::Open() {
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    Show();
    const bool isOverLevelUp = Hud().IsOpen(BattleGameplayPause::UpgradePanel);
    // Chosen anew at each opening, as the same canvas serves both cases. The level-up window stays
    // open below, while shop and backpack are closed.
    _canvas->SetSortingOrder(isOverLevelUp ? CanvasOrders::CharacterOverLevelUp : CanvasOrders::Character);
    Hud().Close(BattleGameplayPause::Shop);
    Hud().Close(BattleGameplayPause::Backpack);
    Refresh();
}

// Shows and fills the sheet like Open, but without the sound, without closing other windows and
// without choosing the canvas order.
bool CharacterPanel::Rehearse() {
    Show();
    Refresh();
    return true;
}

void CharacterPanel::Close() {
    UiAudio::Play(UiAudio::Kind::PanelClose);
    // Staged points aren't cleared here: they are still staged, and unspent, at the next opening.
    Hide();
}

Image& CharacterPanel::MakeWindow() {
    Image& window = Kit::Modal("CharacterPanel", *this, CanvasOrders::Character, Kit::Dim, [this] { Close(); });
    _canvas = window.Node().Get<Canvas>();
    Image& card = Kit::Card("Card", window, {0.03f, 0.06f, 0.97f, 0.94f}, UiPalette::SurfaceDeep.WithAlpha(0.95f));
    const Image& header = Kit::LightBox("Header", card, {0.0f, 0.9f, 1.0f, 1.0f}, UiPalette::SurfaceDeep);
    AddStrip("TopAccent", header, AlongTop(), Accent);
    HudText::Create("Title", header, {0.02f, 0.0f, 0.3f, 1.0f}, "角色属性",
                    {.size = 37.0f, .color = Accent, .alignment = Alignment::MiddleLeft, .bold = true});
    const Image& badge = Kit::LightBox("LevelBadge", header, {0.42f, 0.18f, 0.58f, 0.82f}, UiPalette::CtaPressed);
    _level = HudText::Create("Level", badge, {}, "", {.size = 30.0f, .color = Accent});
    AddCloseButton("Close", header, {0.86f, 0.12f, 0.985f, 0.88f}, 28.0f);
    // Everything that Refresh rebuilds hangs below this node. Header, badge and close button lie
    // outside and are made once.
    _content = Ui::Create("ContentRoot", card, {0.0f, 0.0f, 1.0f, 0.895f});
    return window;
}

// --- The sheet ---

void CharacterPanel::Refresh() {
    // Points may arrive while the window is closed. Nothing is drawn then, and Open refreshes
    // later.
    if (!IsOpen()) return;
    _content->Node().DestroyChildren();
    _level->SetText(fmt::format("Lv.{}", GameManager::Instance().PlayerLevel));
    const auto* stats = Hud().OfPlayer<PlayerStats>();
    // Without PlayerStats only the level is shown and the sheet stays empty.
    if (!stats) return;
    FillLeftColumn(Ui::Create("LeftCol", *_content, {0.012f, 0.015f, 0.4024f, 0.985f}), *stats);
    AddStrip("Divider", *_content, {0.4199f, 0.03f, 0.4239f, 0.97f}, UiPalette::P10.WithAlpha(0.6f));

    const UiRect& right = Ui::Create("RightCol", *_content, {0.4414f, 0.015f, 0.988f, 0.985f});
    AddBand(right, "技能配置", 0.917f, 0.997f, 0.03f);
    for (int slot = 0; slot < SkillLoadout::SlotCount; ++slot) {
        // Cards are stacked downwards with a gap of 0.012: slot 0 spans 0.6965 to 0.915, and slot
        // 1 begins at 0.6845.
        const float top = SkillsTop - SkillStep * static_cast<float>(slot);
        SkillCard::Create(right, {0.008f, top - SkillHeight, 0.992f, top}, slot, Hud().OfPlayer<SkillLoadout>(), stats);
    }
}

void CharacterPanel::FillLeftColumn(const UiRect& column, const PlayerStats& stats) {
    const bool isAllocating = _pendingPoints > 0;
    AddHpMpBar(column);
    AddBand(column, "核心属性", 0.866f, 0.946f, 0.045f);
    const int values[] = {stats.Agility(), stats.Intelligence(), stats.Strength()};
    for (size_t i = 0; i < std::size(Attributes); ++i) {
        // Staged points are added to the displayed value only; stats is left alone.
        AddAttribute(column, Attributes[i], values[i] + (isAllocating ? _staged[i] : 0),
                     0.012f + AttributeStep * static_cast<float>(i));
    }

    AddBand(column, "战斗数值", 0.43f, 0.51f, 0.045f);
    const float height = isAllocating ? NarrowStatHeight : StatHeight, gap = isAllocating ? NarrowStatGap : StatGap;
    for (size_t i = 0; i < std::size(Stats); ++i) {
        float value = stats.Totals().*Stats[i].total;
        // Adds what the staged points promise. Two in agility and one in strength raise the attack
        // shown by 2 * 0.4 + 1.2 = 2.0. Without pending points the loop doesn't run.
        for (size_t a = 0; isAllocating && a < _staged.size(); ++a) {
            value += Stats[i].perPoint[a] * static_cast<float>(_staged[a]);
        }
        // Two values share a row: indices 0 and 1 are in the first, 2 and 3 in the second, the
        // even ones on the left.
        const float top = StatsTop - (height + gap) * static_cast<float>(i / 2);
        const float left = i % 2 == 0 ? 0.012f : 0.506f;
        AddStat(column, Stats[i], value, {left, top - height, left + 0.482f, top}, isAllocating ? 20.0f : 23.0f);
    }
    if (isAllocating) AddAllocationBar(column);
}

void CharacterPanel::AddHpMpBar(const UiRect& column) {
    Pool hp{"HP"}, mp{"MP"};
    // A missing component leaves the defaults of Pool in place, so the bar is drawn either way.
    if (const auto* health = Hud().OfPlayer<PlayerHealth>()) hp.value = health->Hp(), hp.largest = health->MaxHp();
    if (const auto* mana = Hud().OfPlayer<PlayerMana>()) mp.value = mana->Mana(), mp.largest = mana->MaxMana();
    Image& track = Ui::Panel("HpMpThinBar", column, {0.012f, 0.946f, 0.988f, 0.995f}, Color::White,
                             HudArt::GetBarTrackSharp({}, true));
    track.SetHitTarget(false);
    // Three units on the outside keep the halves off the edge of the track. One on each side of
    // the middle leaves the two units that the separator covers.
    AddPool(track, "HpBg", Ui::Place(0.0f, 0.0f, 0.5f, 1.0f).Inset(3.0f, 3.0f, 1.0f, 3.0f), UiPalette::P07,
            UiPalette::DangerPressed, hp);
    AddPool(track, "MpBg", Ui::Place(0.5f, 0.0f, 1.0f, 1.0f).Inset(1.0f, 3.0f, 3.0f, 3.0f), UiPalette::SurfaceDeep,
            UiPalette::CtaPressed, mp);
    AddStrip("Sep", track, Ui::Place(0.5f, 0.15f, 0.5f, 0.85f).Inset(-1.0f, 0.0f, -1.0f, 0.0f),
             UiPalette::Warning.WithAlpha(0.9f));
}

// --- Spending points ---

void CharacterPanel::AddAllocationBar(const UiRect& column) {
    Image& bar = Kit::OutlineBox("AttrAllocBar", column, {0.008f, AllocationBottom, 0.992f, AllocationTop},
                                 UiPalette::SurfaceDeep);
    auto& pulse = bar.Node().Add<AttrAllocPulse>();
    pulse.Bar = bar;
    // Shows what can still be staged: with 3 pending and 2 staged, 1 is left.
    pulse.Header = HudText::Create("Header", bar, {0.03f, 0.75f, 0.97f, 0.96f},
                                   fmt::format("属性分配  剩余 {} 点", _pendingPoints - StagedPoints()),
                                   {.size = 21.0f, .color = Accent, .alignment = Alignment::MiddleLeft});
    HudText::Create("Staged", bar, {0.03f, 0.57f, 0.97f, 0.75f},
                    fmt::format("已分配：敏捷 +{} / 智力 +{} / 力量 +{}", _staged[0], _staged[1], _staged[2]),
                    {.size = 18.0f, .color = UiPalette::TextPrimary, .alignment = Alignment::MiddleLeft});

    const auto add = [&](const char* label, float left, float right, Color fill, UiAudio::Kind sound,
                         std::function<void()> action) {
        const Button& button = GameButton::Create(
            label, bar, {left, 0.05f, right, 0.565f}, label,
            {.fill = fill, .label = {.size = 20.0f}, .sound = sound, .isLightBox = true}, std::move(action));
        // Collected for the pulse, which tints these graphics together with the bar.
        pulse.Buttons.push_back(*button.Target());
    };
    for (size_t i = 0; i < std::size(Attributes); ++i) {
        // The three buttons begin at 0.03, 0.22 and 0.41. The last ends at 0.58, just before the
        // reset button at 0.6.
        const float left = 0.03f + 0.19f * static_cast<float>(i);
        add(Attributes[i].addLabel, left, left + 0.17f, Attributes[i].buttonColor, UiAudio::Kind::Click,
            [this, i] { Stage(static_cast<BaseAttributeType>(i)); });
    }
    add("重置", 0.6f, 0.76f, UiPalette::WarningPressed, UiAudio::Kind::ClickSecondary, [this] { Unstage(); });
    add("确认", 0.78f, 0.97f, UiPalette::SuccessPressed, UiAudio::Kind::Confirm, [this] { Confirm(); });
}

void CharacterPanel::AddPoints(int points) {
    // Adds to what is still pending and leaves staged points alone, so a level gained during the
    // allocation loses nothing.
    SetPendingPoints(_pendingPoints + points);
    Refresh();
}

void CharacterPanel::SetPendingPoints(int points) {
    // The single place that changes the count, so the blinking of the HUD's character button
    // always agrees with it. It never goes below zero.
    _pendingPoints = std::max(points, 0);
    Hud().Panel<HudButtons>()->Character().Node().GetOrAdd<ButtonBlinker>().SetBlinking(_pendingPoints > 0);
}

void CharacterPanel::Stage(BaseAttributeType attribute) {
    // Keeps the staged sum within the pending points. Further taps are ignored.
    if (StagedPoints() >= _pendingPoints) return;
    ++_staged[static_cast<size_t>(attribute)];
    Refresh();
}

void CharacterPanel::Unstage() {
    // Takes back only what hasn't been confirmed; the pending count doesn't change, as staging
    // never lowered it.
    _staged = {};
    Refresh();
}

void CharacterPanel::Confirm() {
    auto* stats = Hud().OfPlayer<PlayerStats>();
    // Leaves the staged points as they are, so nothing is lost without PlayerStats.
    if (!stats) return;
    // Counted before _staged is cleared, since the pending count is lowered by it afterwards.
    const int spent = StagedPoints();
    for (size_t i = 0; i < _staged.size(); ++i) {
        if (_staged[i] > 0) stats->AddBaseAttribute(static_cast<BaseAttributeType>(i), _staged[i]);
    }
    // Cleared before the refresh: the points are in PlayerStats by now and would otherwise be
    // counted twice in the preview.
    _staged = {};
    SetPendingPoints(_pendingPoints - spent);
    // With 3 pending and 2 confirmed, the window stays open for the last point. Once all are spent
    // it closes.
    if (_pendingPoints > 0) Refresh();
    else Close();
}
