/*
 * Sends each change of the mana through Set, which stores it and raises the event; Set doesn't
 * clamp, so its callers keep the range.
 */
#include "Battle/Player/PlayerMana.h"

#include <algorithm>

#include "Battle/Player/PlayerStats.h"
#include "Core/GameEvents.h"
#include "Engine/Scene/SceneNode.h"

void PlayerMana::Set(float mana) {
    _mana = mana;
    GameEvents::RaisePlayerManaChanged(_mana, _maxMana);
}

bool PlayerMana::TryConsume(float amount) {
    // A free action succeeds even at zero mana, and raises no event.
    if (amount <= 0.0f) return true;
    if (amount > _mana) return false;
    Set(_mana - amount);
    return true;
}

void PlayerMana::Restore(float amount) { Set(std::min(_maxMana, _mana + amount)); }

void PlayerMana::RestorePercent(float ratio) {
    if (ratio > 0.0f) Restore(_maxMana * ratio);
}

void PlayerMana::SetMaxMana(float newMax, bool refill) {
    const float ratio = _maxMana > 0.0f ? _mana / _maxMana : 1.0f;
    // At least 1, which keeps the division above meaningful. Without a refill the share stays: 40
    // of 100 becomes 60 of 150.
    _maxMana = std::max(newMax, 1.0f);
    Set(refill ? _maxMana : Math::Clamp(_maxMana * ratio, 0.0f, _maxMana));
}

void PlayerMana::OnFrame() {
    if (!_stats || _stats->Totals().ManaRegenPerSec <= 0.0f || _mana >= _maxMana) return;
    Restore(_stats->Totals().ManaRegenPerSec * Clock::Delta());
}
