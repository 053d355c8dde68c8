/*
 * Gives the player back health and mana in quarter-second ticks while they stand in a trigger
 * circle, and brightens the floor art as they come near. Configure builds the collider and the art
 * from one radius. The trigger callbacks set and clear the guest, and OnFrame counts down to that
 * guest's next tick.
 */
#include "Battle/Features/RuneSpringZone.h"

#include "Battle/Feedback/HealAuraVfx.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/ProximityInteractGate.h"
#include "Engine/Physics/Collider.h"

namespace {

constexpr float TickInterval = 0.25f;
constexpr float SmallestRadius = 0.8f;
constexpr float NearHighlightSeconds = 1.5f;
// With the default radius of 2.2 the highlight begins at a distance of 4.95, well before the
// healing circle.
constexpr float NearRadiusMul = 2.25f;

}  // namespace

void RuneSpringZone::Configure(float radius, float healMaxHpFractionPerSec, float manaMaxFractionPerSec) {
    _radius = std::max(radius, SmallestRadius);
    _healMaxHpFractionPerSec = Math::Clamp(healMaxHpFractionPerSec, 0.0f, 2.0f);
    _manaMaxFractionPerSec = Math::Clamp(manaMaxFractionPerSec, 0.0f, 2.0f);
    auto& trigger = Node().Add<CircleCollider>();
    trigger.SetTrigger(true);
    trigger.SetRadius(_radius);
    _art.Build(Node(), _radius);
}

void RuneSpringZone::OnTriggerEnter(Collider& other) {
    if (!ProximityInteractGate::IsPlayerCollider(&other)) return;
    _guest = other.Node();
    // Zero lets the first tick fall in the next frame instead of a quarter of a second later.
    _untilTick = 0.0f;
    HealAuraVfx::RegisterOn(_guest.Get());
}

void RuneSpringZone::OnTriggerExit(Collider& other) {
    // Other colliders that leave must not end the player's healing.
    if (_guest.Get() != &other.Node()) return;
    HealAuraVfx::UnregisterOn(_guest.Get());
    _guest = nullptr;
}

void RuneSpringZone::OnFrame() {
    Highlight();
    if (!_guest) return;
    _untilTick -= Clock::Delta();
    if (_untilTick > 0.0f) return;
    _untilTick += TickInterval;  // heals as much at every frame rate
    ApplyRegen();
}

void RuneSpringZone::ApplyRegen() const {
    if (auto* health = _guest->Get<PlayerHealth>()) {
        // A share of 0.1 and 200 health at most give 5 per tick, so 20 a second.
        health->HealLiving(_healMaxHpFractionPerSec * health->MaxHp() * TickInterval, true);
    }
    if (auto* mana = _guest->Get<PlayerMana>()) {
        mana->Restore(_manaMaxFractionPerSec * mana->MaxMana() * TickInterval);
    }
}

void RuneSpringZone::Highlight() {
    const BattleUnit* player = BattleUnits::Player();
    if (!player) return;
    const bool isNear = Distance(player->Node().Position(), Node().Position()) <= NearRadiusMul * _radius;
    const float wanted = isNear ? 1.0f : 0.0f;
    if (_nearHighlight01 == wanted) return;
    _nearHighlight01 = Math::MoveTowards(_nearHighlight01, wanted, Clock::Delta() / NearHighlightSeconds);
    _art.ShowHighlight(_nearHighlight01);
}
