/*
 * Shows loot on its way to the backpack button and announces it there. A flight notice starts a
 * coroutine that moves an icon to the button, runs the flight's callback and then calls Arrive. A
 * found relic that wasn't put on goes to Arrive directly. Arrive plays a sound, restarts the
 * button's pulse and queues a hint, and the late frame works through pulse and queue.
 */
#include "Battle/Hud/LootArrivals.h"

#include <algorithm>

#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudButtons.h"
#include "Battle/Loot/LootFlyUiTrail.h"
#include "Battle/Loot/LootVacuumMotion.h"
#include "Battle/Player/RelicBag.h"
#include "Engine/Graphics/Camera.h"
#include "UI/Kit.h"

namespace {

constexpr Vector2 IconSize{56.0f, 56.0f};
constexpr float IconShrinksTo = 0.72f;

constexpr float PulseSeconds = 0.38f, PulseGrowth = 0.18f;

constexpr float HintSeconds = 0.7f, HintHeight = 36.0f, HintFont = 20.0f;
constexpr float HintRise = 18.0f;  // up to the button's lower edge
constexpr float HintWiderThanButton = 16.0f;

void PlaySound(LootVacuumKind kind) {
    GameAudio* audio = GameAudio::Instance();
    if (!audio) return;
    if (kind == LootVacuumKind::Diamond) audio->PlayPickupDiamond();
    else if (kind == LootVacuumKind::Gold) audio->PlayPickupGold();
    else audio->PlayUiConfirm();
}

}  // namespace

void LootArrivals::Build() {
    BattleNotices::LootFlies.Add(this, [this](const LootFlight& flight) {
        // Set on the sender's own flight, whereas CoFly takes a copy, because it runs on long
        // after this notice has returned.
        flight.taken = true;
        Start(CoFly(flight));
    });
    BattleNotices::RelicFound.Add(this, [this](const RunRelicItem& relic, bool wasPutOn) {
        if (!wasPutOn) Arrive(LootVacuumKind::Item, 0, relic.English);
    });
}

void LootArrivals::BindPlayer(SceneNode& player) {
    auto* bag = player.Get<RelicBag>();
    if (!bag) return;
    bag->OnRelicPickedUp.Add(this, [&player](const RunRelicItem&) {
        FloatingLabel::Create(&player, "法宝已入背包", {.lifetimeSeconds = 1.5f, .fontSize = 16.0f});
    });
}

// Flies on the game clock, so that it stops in a pause.
Routine LootArrivals::CoFly(LootFlight flight) {
    const Ui::Place place = Ui::Place::At({0.5f, 0.5f}, IconSize);
    const Ref<Image> icon = flight.picture
                                ? Ui::Picture("LootFlyIcon", *this, place, flight.picture)
                                : Kit::OutlineBox("LootFlyIcon", *this, place, flight.colorWithoutPicture, {4, 1});
    const Camera* camera = Camera::Main();
    // The icon moves in screen space, so the place of the loot is converted once, at the start; a
    // camera that moves later doesn't bend the flight.
    const Vector2 from = camera ? Vector2(camera->WorldToScreen(flight.from)) : flight.from;
    icon->Node().SetPosition(from);
    LootFlyUiTrail::Attach(*icon);

    for (float seconds = 0.0f; seconds < LootVacuumMotion::FlySeconds; co_await NextFrame()) {
        seconds += Clock::Delta();
        const float t = seconds / LootVacuumMotion::FlySeconds;
        // Read anew each frame, so the icon still meets the button if the layout moves it
        // meanwhile.
        const Vector2 to = Hud().Panel<HudButtons>()->Backpack().Node().Position();
        icon->Node().SetPosition(LootVacuumMotion::LerpFly(from, to, t));
        icon->Node().SetLocalScale(Math::Lerp(1.0f, IconShrinksTo, LootVacuumMotion::FlyEase(t)));
    }
    icon->Node().Destroy();
    if (flight.onArrived) flight.onArrived();
    Arrive(flight.kind, flight.amount, flight.itemLabel);
}

void LootArrivals::Arrive(LootVacuumKind kind, int amount, const std::string& itemLabel) {
    PlaySound(kind);
    // Loot that arrives during a pulse restarts it, while its hint waits its turn in the queue.
    _pulse = 0.0f;
    _waiting.push_back(HintFor(kind, amount, itemLabel));
}

LootArrivals::Hint LootArrivals::HintFor(LootVacuumKind kind, int amount, const std::string& itemLabel) {
    // An amount of 5 reads "+5"; zero or less leaves this empty, and the kind's own name is shown
    // instead. Items ignore the amount.
    const std::string money = amount > 0 ? fmt::format("+{}", amount) : "";
    switch (kind) {
        case LootVacuumKind::Diamond: return {money.empty() ? "+钻石" : money, UiPalette::ElementIce};
        case LootVacuumKind::Gold: return {money.empty() ? "+金币" : money, UiPalette::Warning};
        default: return {itemLabel.empty() ? "+物品" : "+" + itemLabel, UiPalette::TextPrimary};
    }
}

// --- At the button, on real time ---

void LootArrivals::OnLateFrame() {
    if (_pulse < 1.0f) {
        _pulse = std::min(_pulse + Clock::RealDelta() / PulseSeconds, 1.0f);
        // Half a sine wave: after 0.19 seconds the button has 1.18 times its size, and at the end
        // it is back at 1. The lower limit catches the tiny negative value that rounding can give
        // at the end.
        const float swelling = std::max(std::sin(Math::Pi * _pulse), 0.0f);
        Hud().Panel<HudButtons>()->Backpack().Node().SetLocalScale(1.0f + PulseGrowth * swelling);
    }
    if (_hint || !_waiting.empty()) ShowHints();
}

// Shows one hint at a time. Three arrivals at once take a little over two seconds, since the next
// hint is made only when the last has been destroyed.
void LootArrivals::ShowHints() {
    if (!_hint) {
        const UiRect& button = *Hud().Panel<HudButtons>()->Backpack().Node().Rect();
        // The middle of the button's lower edge as an anchor; with the pivot at the hint's top,
        // the hint hangs below it.
        const Vector2 lowerEdge{(button.AnchorMin().x + button.AnchorMax().x) * 0.5f, button.AnchorMin().y};
        const Vector2 size{button.Width() + HintWiderThanButton, HintHeight};
        const Hint hint = _waiting.front();
        _waiting.pop_front();
        _hint = HudText::Create(
            "LootArrivalHint", *this, Ui::Place::At(lowerEdge, size, {}, {0.5f, 1.0f}), hint.text,
            {.size = HintFont, .color = hint.color, .alignment = Alignment::TopCenter, .wrap = false, .tags = false});
        HudText::AddOutline(*_hint);
        _hintAge = 0.0f;
    }
    _hintAge += Clock::RealDelta();
    // Rises from 18 units below the edge to the edge itself: at 0.35 seconds the offset is 18 *
    // (0.5 - 1) = -9.
    _hint->Rect().SetAnchoredPosition({0.0f, HintRise * (_hintAge / HintSeconds - 1.0f)});
    if (_hintAge >= HintSeconds) _hint->Node().Destroy();
}
