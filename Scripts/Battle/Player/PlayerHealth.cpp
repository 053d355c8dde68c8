/*
 * Takes a hit through a fixed chain: invulnerability, evasion, mitigation, then the loss of hit
 * points, the feedback and the event. A hit that leaves less than one hit point ends in Fall,
 * which asks the reviver first and announces the defeat only if that one declines. Healing, a new
 * maximum and regeneration change the same _hp.
 */
#include "Battle/Player/PlayerHealth.h"

#include <algorithm>

#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/CombatMitigation.h"
#include "Core/GameEvents.h"
#include "Engine/Base/Random.h"

namespace {

constexpr float HitFlashSeconds = 0.8f;
constexpr float PushFromAttacker = 14.0f;
constexpr float AttackerRecoil = 12.0f;
// Seconds between two pushes. Each takes half a second of control away, so among several monsters the player could
// never walk. A monster that strikes in between recoils farther instead, or it would strike twice as often.
constexpr double PushInterval = 1.0;
constexpr float AttackerRecoilAlone = 27.5f;

}  // namespace

void PlayerHealth::TakeDamage(float amount, DamageType damageType, bool /*isCritical*/) {
    TakeThreatDamage(amount, damageType, DamageElement::None, nullptr);
}

// False means that the blow didn't land: the player was dead, invulnerable or evaded it. A blow
// that mitigation reduces to nothing still returns true, but shows no number and pushes nobody.
bool PlayerHealth::TakeThreatDamage(float amount, DamageType damageType, DamageElement element, SceneNode* attacker) {
    if (IsDead() || (_combatBuffs && _combatBuffs->IsInvulnerable())) return false;

    const float evasion = _stats ? _stats->TotalEvasionChance() : 0.0f;
    if (evasion > 0.0f && Random::Value() < evasion) {
        FloatingDamageNumber::ShowMiss(&Node());
        return false;
    }

    const float def = _stats ? _stats->EffectiveDef() : 0.0f;
    const float resist = _stats ? _stats->Totals().TotalResist : 0.0f;
    float damage = CombatMitigation::MitigatePlayerIncomingDamage(amount, damageType, element, def, resist);
    // A physical blow with an element counts as a spell here, so it goes through the second
    // reduction as well.
    const bool isSpell = damageType == DamageType::Spell || element != DamageElement::None;
    if (isSpell && _stats) damage = _stats->MitigateIncomingSpellDamage(damage);
    if (damage <= 0.0f) return true;

    _hp = std::max(_hp - damage, 0.0f);
    FloatingDamageNumber::ShowPlayerDamage(&Node(), damage, damageType);
    // Comes after the loss of hit points, because the red flash is left out for a deadly hit and
    // IsDead must already know.
    ApplyHitFeedback(attacker, damageType);
    GameEvents::RaisePlayerDamaged(_hp, _maxHp);
    if (IsDead()) Fall();
    return true;
}

void PlayerHealth::Fall() {
    // Anything below 1 counts as dead, so a rest such as 0.6 is dropped and a revival starts from
    // zero.
    _hp = 0.0f;
    if (_reviver && _reviver->TryBeginRevivalSequence()) return;
    GameEvents::RaisePlayerDefeatPending();
}

// Player and attacker bounce off each other.
void PlayerHealth::ApplyHitFeedback(SceneNode* attacker, DamageType damageType) {
    if (!IsDead() && _visual) _visual->FlashRed(HitFlashSeconds);
    if (damageType != DamageType::Physical || !attacker) return;

    const Vector2 away = Vector2(Node().Position() - attacker->Position()).NormalizedOr({0.0f, 1.0f}, 0.01f);
    // Decided once, before _nextPushAt moves, as the attacker's recoil below depends on it too.
    // After a push at 10.0, a blow at 10.4 leaves the player in place and throws the attacker back
    // with 27.5 instead of 12; from 11.0 on the player is pushed again.
    const bool isPushed = Clock::Now() >= _nextPushAt;
    if (_controller && isPushed) {
        _nextPushAt = Clock::Now() + PushInterval;
        _controller->ApplyKnockback(away, PushFromAttacker, false);
    }
    if (auto* unit = attacker->Get<BattleUnit>(); unit && unit->RecoilsFromOwnBlow()) {
        unit->ApplyRecoil(-away, isPushed ? AttackerRecoil : AttackerRecoilAlone);
    }
}

void PlayerHealth::Heal(float amount, bool silent) {
    _hp = std::min(_maxHp, _hp + amount);
    if (!silent) GameEvents::RaisePlayerDamaged(_hp, _maxHp);
}

void PlayerHealth::SetMaxHp(float newMax) {
    const bool wasAlive = !IsDead();
    // Taken before the maximum changes: 30 of 60 becomes 45 of 90. A fallen player has a share of
    // 0 and stays dead.
    const float ratio = _maxHp > 0.0f ? _hp / _maxHp : 1.0f;
    _maxHp = newMax;
    _hp = newMax * ratio;
    if (wasAlive) _hp = std::max(_hp, 1.0f);
    GameEvents::RaisePlayerDamaged(_hp, _maxHp);
}

// Regeneration stops at death, or it would bring the player back without a potion. It raises no
// event, unlike Heal.
void PlayerHealth::OnFrame() {
    if (!_stats || IsDead() || _stats->Totals().TotalHpRegen <= 0.0f || _hp >= _maxHp) return;
    _hp = std::min(_maxHp, _hp + _stats->Totals().TotalHpRegen * Clock::Delta());
}
