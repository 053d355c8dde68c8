/*
 * Plays the revival as a routine: wait for the fall, start the light, wait until it reaches the
 * body, then restore the player. PlayerHealth calls in when the hit points are gone and takes the
 * answer as the choice between revival and defeat. A second routine then shows how long the
 * invulnerability lasts.
 */
#include "Battle/Player/PlayerRevival.h"

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerDurationBuffIndicators.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/PlayerRevivalBeamVfx.h"
#include "Battle/Player/PlayerStats.h"
#include "Core/ItemMeta.h"
#include "UI/UiPalette.h"

namespace {

constexpr float FallSecondsWithoutPictures = 0.75f;
constexpr float BeamSeconds = 2.6f;

}  // namespace

bool PlayerRevival::TryBeginRevivalSequence() {
    // Comes before the potion is taken, so a repeated call during the revival doesn't cost another
    // one.
    if (_sequence.IsRunning()) return true;
    // The potion is gone from here on, before the animation starts. Without one the answer is
    // false and PlayerHealth announces the defeat.
    if (!_inventory || !_inventory->TryConsume(ItemType::RevivalPotion)) return false;
    _sequence = Start(CoRevive());
    return true;
}

Routine PlayerRevival::CoRevive() {
    const auto* visual = Get<PlayerBattleVisual>();
    co_await RealSeconds(visual ? visual->GetDefeatOutroHoldSeconds() : FallSecondsWithoutPictures);
    PlayerRevivalBeamVfx::Play(Node(), BeamSeconds);
    // Waits for the light to arrive, not for the whole 2.6 seconds, so the player is back while
    // the effect may still be playing.
    co_await RealSeconds(PlayerRevivalBeamVfx::ReachBodySeconds);
    Restore();
}

void PlayerRevival::Restore() {
    const auto* stats = Get<PlayerStats>();
    const float seconds = ConsumableBuffRules::ScaledDuration(ItemType::RevivalPotion,
                                                              stats ? stats->Totals().TotalDurationPercent : 0.0f);

    const float restored = ItemMeta::Of(ItemType::RevivalPotion).share;
    // Has to be Heal, because HealLiving does nothing for a dead player. With a share of 0.5 and a
    // maximum of 60 this gives 30.
    if (auto* health = Get<PlayerHealth>()) health->Heal(restored * health->MaxHp(), false);
    if (auto* buffs = Get<PlayerCombatBuffs>()) buffs->ExtendInvulnerable(seconds);
    if (auto* visual = Get<PlayerBattleVisual>()) {
        visual->OnRevivedFromDeath();
        visual->PlayRevivalInvulnTint(seconds);
    }
    // Ends a countdown left from an earlier revival; two of them would set the same icon to
    // different times.
    _marker.Stop();
    _marker = Start(CoShowInvulnerable(seconds));
    FloatingLabel::Create(&Node(), "复活！", {.lifetimeSeconds = 1.5f, .fontSize = 26.0f, .color = UiPalette::Warning});
}

Routine PlayerRevival::CoShowInvulnerable(float seconds) {
    for (; seconds > 0.0f; seconds -= Clock::Delta()) {
        if (_indicators) _indicators->SetRemaining(ItemType::RevivalPotion, seconds);
        co_await NextFrame();
    }
    // The loop reports positive times alone, so the icon needs this last call to go away.
    if (_indicators) _indicators->SetRemaining(ItemType::RevivalPotion, 0.0f);
}
