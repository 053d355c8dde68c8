/*
 * Turns the press of one pointer on a skill button into a cast, through the states Idle,
 * PendingTap and Aiming. A press on a skill that needs aiming waits in PendingTap; a long hold or
 * a far drag takes it to Aiming, and the release then casts or cancels. The handlers call
 * DropWhenOver before they use the controller: it resets the press when the controller is gone,
 * blocked or no longer aims this slot, so behind it Skills() can be dereferenced.
 */
#include "Battle/Hud/SkillSlotAimHandler.h"

#include "Battle/Hud/SkillAimCancelZone.h"
#include "Battle/Skills/SkillController.h"

using namespace SkillAimHelper;

void SkillSlotAimHandler::Init(SceneNode& player, int slot) {
    _player = player;
    _slot = slot;
}

SkillController* SkillSlotAimHandler::Skills() const { return _player ? _player->Get<SkillController>() : nullptr; }

// A panel or a ceremony that begins while the button is held ends the aim, and so does Escape.
bool SkillSlotAimHandler::DropWhenOver() {
    const SkillController* skills = Skills();
    const bool isTaken = skills && !skills->IsInputBlocked();
    // The controller is asked about this slot only in Aiming, because a pending tap has not begun
    // an aim yet.
    if (isTaken && (_state != State::Aiming || skills->IsAimingSlot(_slot))) return false;
    if (_state == State::Aiming) SkillAimCancelZone::Hide();
    _state = State::Idle;
    return true;
}

void SkillSlotAimHandler::OnPointerDown(PointerEvent& event) {
    // A second finger that comes down during a press is turned away here, so _finger stays the
    // first one.
    if (DropWhenOver() || _state != State::Idle) return;
    SkillController& skills = *Skills();
    if (!RequiresHoldAim(skills.GetSkillInSlot(_slot))) {
        if (event.mayClick) skills.TryCast(_slot);
    } else if (!skills.CanBeginSkillCast(_slot)) {
        skills.BeginAim(_slot);  // tells why not
    } else {
        _state = State::PendingTap;
        _finger = event.pointer;
        _pressedAt = Clock::RealNow();
        _press = _current = event.position;
    }
}

void SkillSlotAimHandler::OnFrame() {
    if (_state == State::Idle || DropWhenOver()) return;
    // The hold is timed per frame, since a finger that rests need not send any drag.
    if (_state == State::PendingTap && Clock::RealNow() - _pressedAt >= HoldAimThresholdSec) EnterAim();
}

void SkillSlotAimHandler::OnDrag(PointerEvent& event) {
    if (!IsOfThisPress(event) || DropWhenOver()) return;
    _current = event.position;
    if (_state == State::PendingTap && Distance(_press, _current) >= TapDragThresholdPx) EnterAim();
    // EnterAim may have failed just above and left the state Idle, so it is tested again.
    if (_state != State::Aiming) return;
    Skills()->SetAimStick(_press, _current);
    SkillAimCancelZone::UpdateHover(_current);
}

void SkillSlotAimHandler::EnterAim() {
    // Idle comes first: if the controller refuses the aim, the press is over, and its later drags
    // and release fail IsOfThisPress.
    _state = State::Idle;
    SkillController& skills = *Skills();
    skills.NotifyPointerAimHeld(_slot, true);
    if (!skills.IsAimingSlot(_slot)) return;  // another finger aims already
    _state = State::Aiming;
    skills.SetAimStick(_press, _current);
    SkillAimCancelZone::Show(Node());
}

void SkillSlotAimHandler::OnPointerUp(PointerEvent& event) {
    if (!IsOfThisPress(event) || DropWhenOver()) return;
    SkillController& skills = *Skills();
    // The state is Idle before the controller is called, while the old one still decides between
    // tap and aim.
    if (std::exchange(_state, State::Idle) == State::PendingTap) {
        if (!event.isCancelled) skills.TryCastSmart(_slot);
        return;
    }
    // Contains must be asked before Hide, because a hidden zone contains nothing.
    const bool isCancelled = event.isCancelled || SkillAimCancelZone::Contains(event.position);
    SkillAimCancelZone::Hide();
    if (isCancelled) return skills.CancelAim();
    skills.SetAimStick(_press, event.position);
    skills.ReleaseAim(_slot);
}

void SkillSlotAimHandler::OnDisable() {
    if (_state == State::Aiming) {
        SkillAimCancelZone::Hide();
        if (SkillController* skills = Skills()) skills->CancelAim();
    }
    _state = State::Idle;
}
