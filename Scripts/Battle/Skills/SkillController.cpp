/*
 * Turns keys and pointer holds into casts. A pressed key casts at once or, if its skill needs
 * aiming, waits as the pending slot: let go early, it casts at the nearest enemy; held on, it
 * becomes an aim that casts on release. The paths meet in Cast, which checks, prepares, pays and
 * only then calls the skill. _pendingSlot and _aimSlot carry this state from frame to frame, and
 * CancelAim clears both.
 */
#include "Battle/Skills/SkillController.h"

#include <algorithm>
#include <array>

#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Player/ManaInsufficientFeedback.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Skills/Auras/PassiveAuraLooks.h"
#include "Battle/Skills/MarkReturnState.h"
#include "Battle/Skills/SkillCast.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/SkillCatalog.h"
#include "Core/SkillPassiveAuraDefs.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Input/Input.h"

namespace {

constexpr std::array SlotKeys = {Key::V, Key::B, Key::N, Key::M};
// IsHeld and KeyOf index SlotKeys without a check, so there must be a key for each slot.
static_assert(SlotKeys.size() == SkillLoadout::SlotCount);

constexpr float PlaceMarkCost = 14.0f, ReturnToMarkCost = 18.0f;
constexpr float FramingRestoreDelay = 0.45f;

bool IsHeld(int slot) { return Input::IsHeld(SlotKeys[static_cast<size_t>(slot)]); }

}  // namespace

std::string SkillController::KeyOf(int slot) { return EnumNames::Of(SlotKeys[static_cast<size_t>(slot)]); }

bool SkillController::IsInputBlocked() const {
    return BattleGameplayPause::ShouldAbortSkillAim() || (_health && _health->IsDead());
}

SkillId SkillController::GetSkillInSlot(int slot) const { return _loadout ? _loadout->GetSkill(slot) : SkillId::None; }

// --- Every frame ---

void SkillController::OnFrame() {
    if (!_loadout || !_mana) return;
    // Cancelling also drops a pending key, which would otherwise cast once the block is over. The
    // aura's countdown stands still meanwhile.
    if (IsInputBlocked()) return CancelAim();
    UpdateAimInput();
    UpdateAuraPulse();
}

void SkillController::UpdateAimInput() {
    // The key counts as released, but the player hasn't let go of it: nothing is cast.
    if (Input::IsTextEntered() || Input::WasInterrupted()) return CancelAim();
    // While an aim runs, newly pressed keys are ignored. It ends when neither the finger nor the
    // slot's key is held.
    if (IsAiming()) {
        if (!_aimPointerHeld && !IsHeld(_aimSlot)) ReleaseAim(_aimSlot);
        return;
    }
    if (_pendingSlot != NoSlot && IsHeld(_pendingSlot) &&
        Clock::Now() - _pendingSince >= SkillAimHelper::HoldAimThresholdSec) {
        // The pending slot is cleared before the call: if BeginAim refuses, because the mana is
        // gone by now for example, it isn't tried again on the next frame.
        BeginAim(std::exchange(_pendingSlot, NoSlot));
        return;
    }
    // Let go before it became an aim, so it was a tap. This runs before new presses are read,
    // which may set the next pending slot.
    if (_pendingSlot != NoSlot && !IsHeld(_pendingSlot)) TryCastSmart(std::exchange(_pendingSlot, NoSlot));
    for (int slot = 0; slot < SkillLoadout::SlotCount; ++slot) {
        if (Input::WasPressed(SlotKeys[static_cast<size_t>(slot)])) PressKey(slot);
    }
}

void SkillController::PressKey(int slot) {
    if (!SkillAimHelper::RequiresHoldAim(GetSkillInSlot(slot))) {
        TryCast(slot);
    } else if (CanBeginSkillCast(slot)) {
        // V and then B, both skills with an aim: V is cast at the nearest enemy now, and B waits
        // in its place.
        if (_pendingSlot != NoSlot) TryCastSmart(_pendingSlot);  // two keys in quick succession are two casts
        _pendingSlot = slot;
        _pendingSince = Clock::Now();
    } else {
        TellWhatBlocks(slot);
    }
}

// Counts down only while the aura is in a slot; without it the remaining time is kept. If several
// slots held it, the first would set the level.
void SkillController::UpdateAuraPulse() {
    int slot = 0;
    while (slot < SkillLoadout::SlotCount && _loadout->GetSkill(slot) != SkillId::AuraPulse) ++slot;
    if (slot == SkillLoadout::SlotCount) return;
    _untilPulse -= Clock::Delta();
    if (_untilPulse > 0.0f) return;
    // Set anew rather than added to: with 0.1 s left and a frame of 0.3 s there is one pulse, and
    // the 0.2 s too much are dropped.
    _untilPulse = SkillPassiveAuraDefs::ResolveAuraPulseInterval(_loadout->GetLevel(slot));
    _loadout->ResetAllCooldowns();
    GameEvents::RaiseAuraPulseCooldownReset();
    SkillFootPassiveGlowVfx::Flash(Node(), SkillId::AuraPulse);
}

// --- Casting ---

bool SkillController::CanBeginSkillCast(int slot) const {
    const SkillId id = GetSkillInSlot(slot);
    // _stats has to be checked before MpCostOf, which uses it unchecked.
    return ActiveSkill::Of(id) && _mana && _stats && !_loadout->IsOnCooldown(slot) && _mana->Mana() >= MpCostOf(id);
}

bool SkillController::TryCast(int slot) { return Cast(slot, PlayersAim(slot)); }

bool SkillController::TryCastSmart(int slot) { return Cast(slot, SmartAim(slot)); }

bool SkillController::Cast(int slot, const Aim& aim) {
    const SkillId id = GetSkillInSlot(slot);
    const ActiveSkill* skill = ActiveSkill::Of(id);
    if (!skill || !_mana || !_stats) return false;
    if (_loadout->IsOnCooldown(slot)) {
        if (id == SkillId::PhaseDash) TellWhatBlocks(slot);  // the others' slots show it
        return false;
    }
    SkillCast cast{.Player = Node(),
                   .Power = _stats->AsSkillCaster(),
                   .Level = _loadout->GetLevel(slot),
                   .Origin = Node().Position(),
                   .Direction = aim.direction,
                   .Point = aim.point};
    // Prepare may fill in the target. It runs before the payment, so a refused cast costs no mana
    // and starts no cooldown.
    if (skill->Prepare && !skill->Prepare(cast)) return false;
    if (!_mana->TryConsume(MpCostOf(id))) {
        ManaInsufficientFeedback::NotifyFromSkillInput(slot);
        return false;
    }
    // Started before the skill runs, so whatever the skill itself does to cooldowns comes later
    // and isn't overwritten.
    _loadout->StartCooldown(slot, _loadout->GetCooldownForSkill(id));
    skill->Cast(cast);
    return true;
}

float SkillController::MpCostOf(SkillId id) const {
    // The multiplier applies to all skills but MarkReturn: a cost of 20 at 0.8 becomes 16, while
    // placing a mark costs 14 and returning to it 18 regardless.
    if (id != SkillId::MarkReturn) return _loadout->GetMpCostForSkill(id) * _stats->SkillAuraMpCostMultiplier();
    const auto* mark = Get<MarkReturnState>();
    return mark && mark->HasMark() ? ReturnToMarkCost : PlaceMarkCost;
}

void SkillController::TellWhatBlocks(int slot) {
    const SkillId id = GetSkillInSlot(slot);
    if (!ActiveSkill::Of(id) || !_mana || !_stats) return;
    // If both the cooldown and the mana block a cast, only the cooldown is told. If neither does,
    // nothing is shown.
    if (_loadout->IsOnCooldown(slot)) {
        SkillCasts::Tell(&Node(), id == SkillId::PhaseDash ? "相位穿行冷却中" : "技能冷却中");
    } else if (_mana->Mana() < MpCostOf(id)) {
        ManaInsufficientFeedback::NotifyFromSkillInput(slot);
    }
}

// --- Aiming ---

bool SkillController::BeginAim(int slot) {
    if (!SkillAimHelper::RequiresHoldAim(GetSkillInSlot(slot))) return false;
    if (!CanBeginSkillCast(slot)) {
        TellWhatBlocks(slot);
        return false;
    }
    _aimSlot = slot;
    _pendingSlot = NoSlot;  // or a key that was pressed before would cast when this aim is over
    _aimPointerHeld = false;
    return true;
}

bool SkillController::ReleaseAim(int slot) {
    // IsAimingSlot alone would accept -1 while there is no aim, since _aimSlot is NoSlot then.
    if (!IsAiming() || !IsAimingSlot(slot)) return false;
    if (!TryCast(slot)) {
        CancelAim();  // zooms the camera back, which otherwise the shot does
        return false;
    }
    _aimSlot = NoSlot;
    _aimPointerHeld = _stick.isActive = false;
    return true;
}

void SkillController::CancelAim() {
    // The skill has to be looked up before _aimSlot is cleared below.
    CameraFollow* follow = GetSkillInSlot(_aimSlot) == SkillId::UltraSnipe ? CameraFollow::Main() : nullptr;
    if (follow) follow->ReleaseSpellFraming(FramingRestoreDelay);
    _aimSlot = _pendingSlot = NoSlot;
    _aimPointerHeld = _stick.isActive = false;
}

void SkillController::NotifyPointerAimHeld(int slot, bool held) {
    if (!held) {
        ReleaseAim(slot);
        return;
    }
    // A second button can't take over a running aim. BeginAim clears _aimPointerHeld, so the
    // finger is noted afterwards, and only if this slot is really being aimed.
    if (!IsAiming()) BeginAim(slot);
    if (IsAimingSlot(slot)) _aimPointerHeld = true;
}
