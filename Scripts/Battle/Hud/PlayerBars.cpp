/*
 * Builds the life, mana and experience bars and polls the player's components for them in each
 * late frame. Numbers are written every time, while a fill is moved only when its share differs
 * visibly from the one last shown. A notice of missing mana only starts a countdown; FlashMana
 * then runs after the bars are shown, since it reads the mana share that Show has stored, and
 * drives tint, overlay and shaking until the countdown is over.
 */
#include "Battle/Hud/PlayerBars.h"

#include <fmt/format.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "Battle/Player/ManaInsufficientFeedback.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"

namespace {

constexpr float ExpRowTop = 0.22f;       // of the cluster; bars and slots lie above
constexpr float ExpBarRight = 0.70f;     // of the row; the rest is for "Lv.12  1234/5678"
constexpr float BarFrame = 4.0f;         // canvas units around a bar's content
constexpr float VisibleChange = 0.002f;  // of a bar's share

constexpr Color ShortageTint{0.25f, 0.95f, 1.0f};
constexpr float PulseAlpha = 0.12f, PulseAlphaGrowth = 0.78f;
constexpr float ShakeSpeed = 52.0f, ShakeSpeedUpwards = 1.35f;
constexpr float NearlyEmpty = 0.02f;  // such a bar has no fill to tint

// Covers the bar's content up to a share of it along each axis.
void FillUpTo(UiRect& fill, Vector2 share) {
    const Vector2 frame{BarFrame, BarFrame};
    fill.SetAnchors({}, share);
    // The upper offset slides from +4 to -4 as the share goes from 0 to 1. At 0 it meets the lower
    // edge, which is also at 4, so nothing is seen; at 0.5 it is 0, the middle; at 1 the fill ends
    // 4 units inside the track.
    fill.SetOffsets(frame, frame - 2.0f * frame * share);
}

int Whole(float value) { return std::max(Math::RoundToInt(value), 0); }

}  // namespace

void PlayerBars::Build() {
    using Layout = BottomCluster;
    const auto place = [] {
        // Shifted sideways so that the middle of the bars, not of the whole cluster, is at the
        // screen's middle: a BarsCentre of 0.4 moves the cluster right by a tenth of its width.
        return Ui::Place::At({0.5f, HudLayout::OfScreen().bottomClusterY}, {Layout::Width, Layout::Height},
                             {(0.5f - Layout::BarsCentre) * Layout::Width, 0.0f}, {0.5f, 0.0f});
    };
    UiRect& hud = Ui::Create("BottomHud", *this, place());
    HudLayout::Follow(hud, place);
    _cluster = Kit::LightBox("QuickBarCluster", hud, {0.0f, ExpRowTop, 1.0f, 1.0f},
                             UiPalette::SurfacePanel.WithAlpha(0.92f), {.chamfer = 3, .border = 2})
                   .Rect();
    _hp = AddBar("HpBar", Layout::HpLeft, UiPalette::DangerPressed);
    _mp = AddBar("MpBar", Layout::MpLeft, UiPalette::CtaPressed);
    _manaPulse = Ui::Panel("MpEmptyPulse", *_mp.track, {}, Color::Clear);
    _manaPulse->SetHitTarget(false);
    // The pulse was created after the number and would cover it.
    _mp.value->Node().MoveToLast();
    AddExpRow(hud);
    // Sets the time instead of adding to it: several notices in a row restart the flash and do not
    // pile up.
    BattleNotices::ManaInsufficient.Add(this, [this](int) { _manaFlashLeft = ManaInsufficientFeedback::PulseSeconds; });
}

PlayerBars::Bar PlayerBars::AddBar(const char* name, float left, Color color) {
    Bar bar;
    bar.track = Ui::Panel(name, *_cluster, {left, 0.1f, left + BottomCluster::BarWidth, 0.9f}, Color::White,
                          HudArt::GetBarTrackSharp({}, true));
    bar.fill = Ui::Panel("Fill", *bar.track, {}, Color::White, HudArt::GetBarFill(color));
    bar.fill->SetHitTarget(false);
    bar.value = HudText::Create("Value", *bar.track, Ui::Place().Inset(BarFrame + 1.0f), "",
                                {.size = 22.0f, .smallest = 9.0f, .wrap = false});
    HudText::AddOutline(*bar.value);
    return bar;
}

void PlayerBars::AddExpRow(UiRect& hud) {
    const UiRect& row = Ui::Create("ExpRow", hud, {0.0f, 0.0f, 1.0f, ExpRowTop});
    Image& track =
        Ui::Panel("ExpBar", row, {0.0f, 0.15f, ExpBarRight, 0.92f}, Color::White, HudArt::GetBarTrackSharp({}, true));
    Image& fill = Ui::Panel("ExpFill", track, {}, UiPalette::Warning, HudArt::GetSolid());
    fill.SetHitTarget(false);
    _expFill = fill.Rect();
    _expLabel = HudText::Create("ExpLabel", row, {ExpBarRight + 0.01f, 0.0f, 1.0f, 1.0f}, "",
                                {.size = 18.0f, .alignment = Alignment::MiddleRight, .smallest = 12.0f, .wrap = false});
}

void PlayerBars::OnLateFrame() {
    if (const auto* health = Hud().OfPlayer<PlayerHealth>()) {
        Show(_hp, health->Hp(), health->MaxHp(), health->HpNormalized());
    }
    if (const auto* mana = Hud().OfPlayer<PlayerMana>()) {
        Show(_mp, mana->Mana(), mana->MaxMana(), mana->ManaNormalized());
    }
    ShowExp();
    if (_manaFlashLeft > 0.0f) FlashMana();
}

void PlayerBars::Show(Bar& bar, float value, float largest, float share) {
    bar.value->SetText(fmt::format("{}\n<size=66%><color=#AAB6C8>/{}</color></size>", Whole(value), Whole(largest)));
    // Compared with the share last drawn, not with the last frame's, so slow changes add up until
    // they are seen: after 0.500, 0.501 is skipped and 0.503 is drawn. The initial -1 makes the
    // first call draw, even for an empty bar.
    if (std::abs(share - bar.shown) <= VisibleChange) return;
    bar.shown = share;
    // Full width and a growing height: life and mana rise from the bottom, whereas experience
    // grows from the left.
    FillUpTo(bar.fill->Rect(), {1.0f, share});
}

void PlayerBars::ShowExp() {
    const GameManager& run = GameManager::Instance();
    const int needed = LevelProgression::GetExpNeededForLevel(run.PlayerLevel);
    const bool isGrownUp = run.PlayerLevel >= LevelProgression::HighestLevel;
    const int exp = isGrownUp ? needed : std::min(run.RunExp, needed);  // more is there while a level-up has to wait
    // 60 of 80 gives 0.75. A level that needs nothing would divide by zero, so its bar stays
    // empty.
    const float share = needed < 1 ? 0.0f : Math::Clamp01(static_cast<float>(exp) / static_cast<float>(needed));
    _expLabel->SetText(isGrownUp ? fmt::format("Lv.{}  已满级", run.PlayerLevel)
                                 : fmt::format("Lv.{}  {}/{}", run.PlayerLevel, exp, needed));
    if (std::abs(share - _shownExp) <= VisibleChange) return;
    _shownExp = share;
    FillUpTo(*_expFill, {share, 1.0f});
}

// --- Too little mana. Each frame starts from the normal colours and place, so that no flash leaves a trace. ---

void PlayerBars::FlashMana() {
    // The clamp makes the last pass end at exactly 0, where isOver clears the overlay; from the
    // next frame on this method is no longer called. Real time lets the flash run out even when
    // the game clock stands still.
    _manaFlashLeft = std::max(_manaFlashLeft - Clock::RealDelta(), 0.0f);
    const float pulse = ManaInsufficientFeedback::Pulse01(_manaFlashLeft, ManaInsufficientFeedback::PulseSeconds);
    const bool isOver = _manaFlashLeft <= 0.0f;

    const Color tint = Math::Lerp(Color::White, ShortageTint, pulse);
    _mp.track->SetColor(tint);
    _mp.value->SetColor(tint);
    _mp.fill->SetColor(_mp.shown > NearlyEmpty ? tint : Color::White);
    _manaPulse->SetColor(isOver ? Color::Clear : ShortageTint.WithAlpha(PulseAlpha + PulseAlphaGrowth * pulse));

    const float reach = ManaInsufficientFeedback::ShakeOffsetPx(pulse, ManaInsufficientFeedback::ShakeAmplitudePx);
    // The remainder is taken in double, before the cast: a large time in a float would lose the
    // fractions of a second that the shaking needs.
    const auto phase = static_cast<float>(std::fmod(Clock::RealNow(), 1000.0)) * ShakeSpeed;
    _mp.track->Rect().SetAnchoredPosition({reach * std::sin(phase), reach * std::cos(phase * ShakeSpeedUpwards)});
}
