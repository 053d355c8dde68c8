/*
 * Keeps the skill buttons in step with the player's SkillLoadout. Build makes the slots and
 * connects them to two events, and BindPlayer gives each an aim handler. The row then calls Show
 * on its slots every second frame; a slot repaints its icon only when the skill changes and its
 * sweep only when it has moved visibly. Flashes run apart from this: an event sets a progress to
 * 0, and the slot's own OnLateFrame carries it to 1.
 */
#include "Battle/Hud/SkillSlots.h"

#include <fmt/format.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "Battle/Hud/SkillSlotAimHandler.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameEvents.h"
#include "Core/SkillCatalog.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"

namespace {

constexpr float RowSize = 400.0f, SlotSize = 109.0f, IconSize = 98.0f;
// Offsets from the middle of the row, indexed by slot, so there must be one for each slot of the
// loadout. The cross reaches 125 + 109 / 2 = 179.5, which stays inside half the row, 200.
constexpr Vector2 SlotPlaces[] = {{0.0f, 125.0f}, {125.0f, 0.0f}, {-125.0f, 0.0f}, {0.0f, -125.0f}};
constexpr Kit::Edge FrameEdge{.chamfer = 3, .border = 2};

// Passive skills look sunk in and a little dull: there is nothing to press.
constexpr Color ActiveFill = UiPalette::SurfaceDeep;
constexpr Color PassiveFill{ActiveFill.r * 0.72f, ActiveFill.g * 0.72f, ActiveFill.b * 0.78f, 0.98f};
constexpr Color PassiveIconTint{0.88f, 0.88f, 0.92f};

constexpr float ShortestCooldown = 0.05f, ShortestTotal = 0.01f;  // seconds that are worth showing
// The sweep moves only in steps larger than this share of the circle: with a cooldown of 10
// seconds, a little over 0.2 seconds each.
constexpr float VisibleSweep = 0.02f;

struct FlashLook {
    float seconds;  // of real time
    Color color;
    // The share of the normal size that is added at the peak: 0.28 makes the button 1.28 times as
    // large.
    float growth;
};
constexpr FlashLook ResetFlash{0.7f, Color::White, 0.28f};              // all cooldowns are gone
constexpr FlashLook ShortageFlash{0.35f, {0.35f, 0.92f, 1.0f}, 0.12f};  // too little mana

// Rounds up, so that a running cooldown never reads as zero: 12.3 gives "13", 3.2 gives ceil(6.4)
// / 2 = "3.5", and 0.06 gives "0.5". Just below ten, 9.7 gives "10.0".
std::string FormatSkillCooldownText(float seconds) {
    if (seconds <= ShortestCooldown) return "";
    if (seconds >= 10.0f) return std::to_string(Math::CeilToInt(seconds));
    return fmt::format("{:.1f}", std::ceil(seconds * 2.0f) / 2.0f);
}

}  // namespace

// --- The row ---

void SkillSlots::Build() {
    // A function instead of a value, because Follow takes it too and each call reads the layout of
    // the screen anew.
    const auto place = [] { return Ui::Place::At(HudLayout::OfScreen().skillsCentre, {RowSize, RowSize}); };
    UiRect& row = Ui::Create("SkillButtonsMobile", *this, place());
    HudLayout::Follow(row, place);
    for (size_t i = 0; i < _slots.size(); ++i) _slots[i] = SkillSlot::Create(row, static_cast<int>(i), SlotPlaces[i]);

    GameEvents::OnAuraPulseCooldownReset.Add(this, [this] {
        for (const auto& slot : _slots) slot->FlashReset();
    });
    BattleNotices::ManaInsufficient.Add(this, [this](int slot) {
        // The slot number comes with the event, so one outside the loadout is dropped before it is
        // used as an index.
        if (slot >= 0 && slot < SkillLoadout::SlotCount) _slots[static_cast<size_t>(slot)]->FlashShortage();
    });
}

void SkillSlots::BindPlayer(SceneNode& player) {
    for (size_t i = 0; i < _slots.size(); ++i) {
        // GetOrAdd lets a second binding point the existing handler at the new player instead of
        // adding another, which would answer each press twice.
        _slots[i]->Node().GetOrAdd<SkillSlotAimHandler>().Init(player, static_cast<int>(i));
    }
}

void SkillSlots::OnLateFrame() {
    const auto* skills = Hud().OfPlayer<SkillLoadout>();
    // Every second frame is enough for cooldowns.
    if (!skills || Clock::FrameCount() % 2 != 0) return;
    for (const auto& slot : _slots) slot->Show(*skills);
}

// --- One of them ---

SkillSlot& SkillSlot::Create(Ui::Parent row, int index, Vector2 place) {
    const Vector2 middle{0.5f, 0.5f}, iconSize{IconSize, IconSize};
    Image& frame = Kit::LightBox("SkillSlot_" + std::to_string(index), row,
                                 Ui::Place::At(middle, {SlotSize, SlotSize}, place), ActiveFill, FrameEdge);
    // The button and the aim handler sit on this node, so the frame has to take the pointer.
    frame.SetHitTarget(true);
    auto& slot = frame.Node().Add<SkillSlot>();
    slot._index = index;
    slot._frame = frame;
    slot._button = Ui::MakeButton(frame, nullptr);
    slot._icon = Ui::Picture("SkillIcon", frame, Ui::Place::At(middle, iconSize), nullptr, Color::Clear);
    slot._cooldown = Ui::Picture("Cooldown", frame, Ui::Place::At(middle, iconSize), HudArt::GetSolid(),
                                 UiPalette::P07.WithAlpha(0.66f));
    slot._cooldown->SetType(Image::Type::Radial);
    slot._cooldown->SetFillAmount(0.0f);
    slot._seconds = HudText::Create("CooldownText", frame, {0.1f, 0.2f, 0.9f, 0.8f}, "",
                                    {.size = 30.0f, .color = UiPalette::P22, .wrap = false});
    slot._seconds->SetOutline(1.0f, UiPalette::P07);  // icons are as bright as the number
    slot._passiveInset = Ui::Panel("PassiveInset", frame, {0.1f, 0.1f, 0.9f, 0.9f}, Color::White,
                                   HudArt::GetEmbeddedInsetBezel(UiPalette::P07.WithAlpha(0.55f), 2, 1));
    slot._passiveInset->SetHitTarget(false);
    slot._passiveInset->Node().SetActive(false);
    return slot;
}

void SkillSlot::Show(const SkillLoadout& skills) {
    // Has to come first: it sets _shown and _isPassive, which the lines below read.
    ShowSkill(skills.GetSkill(_index));
    const bool cools = _shown != SkillId::None && !_isPassive;
    // A slot without a usable total of its own, at most 0.01, falls back to the cooldown of its
    // skill.
    const float total = skills.GetCooldownTotal(_index);
    ShowCooldown(cools ? skills.GetCooldownRemaining(_index) : 0.0f,
                 total > ShortestTotal ? total : skills.GetCooldownForSkill(_shown));
}

void SkillSlot::ShowSkill(SkillId skill) {
    // _shown starts as None, so a slot that was empty from the beginning returns here and keeps
    // the clear icon from Create.
    if (skill == _shown) return;
    _shown = skill;
    // A skill that the catalog does not know gives null and is treated as an active one.
    const SkillDefinition* definition = SkillCatalog::TryGet(skill);
    _isPassive = definition && definition->IsPassiveAura;
    _passiveInset->Node().SetActive(_isPassive);
    _button->SetInteractable(!_isPassive);
    _frame->SetSprite(_isPassive ? HudArt::GetEmbeddedInsetBezel(PassiveFill, FrameEdge.chamfer, FrameEdge.border)
                                 : HudArt::GetLightOutlineBox(ActiveFill, FrameEdge.chamfer, FrameEdge.border));
    _icon->SetSprite(skill == SkillId::None ? nullptr : GameSkillIconSprite::CreateSkillIcon(skill));
    _icon->SetColor(IconTint());
}

Color SkillSlot::IconTint() const {
    // Without a sprite the icon must stay transparent, also during a flash, which keeps this
    // alpha.
    if (!_icon->GetSprite()) return Color::Clear;
    return _isPassive ? PassiveIconTint : Color::White;
}

void SkillSlot::ShowCooldown(float left, float total) {
    _seconds->SetText(FormatSkillCooldownText(left));
    // The share still to wait: 3 seconds left of 12 give 0.25. It is capped at 1 in case more is
    // left than the total.
    const float sweep = left > ShortestCooldown && total > ShortestTotal ? std::min(left / total, 1.0f) : 0.0f;
    // The end gets through however small the last step is. Going from 0.015 to 0 is less than
    // VisibleSweep, and without this a sliver would stay on the icon.
    const bool hasEnded = sweep <= 0.0f && _shownSweep > 0.0f;
    if (!hasEnded && std::abs(sweep - _shownSweep) <= VisibleSweep) return;
    _shownSweep = sweep;
    _cooldown->SetFillAmount(sweep);
}

// --- Flashes. Each frame starts from the normal colours and size, so that two at once leave no trace. ---

void SkillSlot::FlashReset() {
    // Starts over even when a flash is running, unlike a shortage. Empty and passive slots have no
    // cooldown to announce.
    if (_shown != SkillId::None && !_isPassive) _resetFlash = 0.0f;
}

void SkillSlot::FlashShortage() {
    // Repeated shortages let a running flash finish; restarting it each time would hold it near
    // its faint beginning.
    if (_shortageFlash >= 1.0f) _shortageFlash = 0.0f;
}

void SkillSlot::OnLateFrame() {
    if (_resetFlash >= 1.0f && _shortageFlash >= 1.0f) return;
    Color frame = Color::White, icon = IconTint();
    float scale = 1.0f;
    const auto add = [&](float& progress, const FlashLook& look) {
        if (progress >= 1.0f) return;
        // Progress moves before it is drawn, so the last frame is painted at 1, where the strength
        // is about 0. That puts back the normal colours and size before the early return above
        // takes over.
        progress = std::min(progress + Clock::RealDelta() / look.seconds, 1.0f);
        // Rises from 0 to 1 at half time and falls back. At the end rounding can make the sine
        // slightly negative, hence the lower limit.
        const float strength = std::max(std::sin(progress * Math::Pi), 0.0f);
        frame = Math::Lerp(frame, look.color, strength);
        icon = Math::Lerp(icon, look.color.WithAlpha(icon.a), strength);
        // Two flashes at once do not add up in size; the larger growth counts.
        scale = std::max(scale, 1.0f + look.growth * strength);
    };
    add(_resetFlash, ResetFlash);
    add(_shortageFlash, ShortageFlash);
    _frame->SetColor(frame);
    _icon->SetColor(icon);
    Node().SetLocalScale(scale);
}
