// Turns taps, drags and keys into casts: aims, checks whether a skill can be cast, takes its mana and calls its
// function (SkillCast.h). Also times the aura that regularly ends all cooldowns.
#pragma once

#include "Battle/Player/SkillLoadout.h"
#include "Battle/Skills/SkillAimHelper.h"

class PlayerController;
class PlayerHealth;
class PlayerMana;
class PlayerStats;

class SkillController : public Component {
public:
    // The game is paused by more than a hit-stop, or the player is dead. This also cancels an aim.
    bool IsInputBlocked() const;

    // --- Casting. Slots are 0..3; any other never casts. True = paid and cast. ---
    bool TryCast(int slot);                  // where the player aims
    bool TryCastSmart(int slot);             // at the nearest enemy
    bool CanBeginSkillCast(int slot) const;  // checks mana and cooldown, but no target
    float MpCostOf(SkillId id) const;        // of the next cast
    static std::string KeyOf(int slot);      // "V", "B", "N" or "M"

    // --- Aiming ---
    bool BeginAim(int slot);  // if it can't, it tells the player why
    bool ReleaseAim(int slot);
    void CancelAim();
    void NotifyPointerAimHeld(int slot, bool held);  // by a finger; OnFrame reads the keys
    bool IsAiming() const { return _aimSlot != NoSlot; }
    bool IsAimingSlot(int slot) const { return slot == _aimSlot; }
    SkillId GetSkillInSlot(int slot) const;

    // A finger on a skill's button steers like a stick: from where it was put down to where it is, in device pixels.
    void SetAimStick(Vector2 screenOrigin, Vector2 screenPos) { _stick = {screenOrigin, screenPos, true}; }
    SkillAimState GetAimState() const;

    void OnFrame() override;

private:
    static constexpr int NoSlot = -1;
    struct Aim {
        Vector2 direction, point;
    };

    void UpdateAimInput();
    void PressKey(int slot);
    void UpdateAuraPulse();
    bool Cast(int slot, const Aim& aim);
    void TellWhatBlocks(int slot);
    float RangeMul() const;

    // SkillAiming.cpp
    Vector2 Facing() const;
    Aim PlayersAim(int slot) const;
    Aim SmartAim(int slot) const;
    Vector2 AimDirection() const;
    Vector2 AimPoint(int slot) const;
    Vector2 StickPoint(int slot) const;

    int _aimSlot = NoSlot;
    bool _aimPointerHeld = false;  // by a finger
    int _pendingSlot = NoSlot;     // its key is down and may still become an aim
    double _pendingSince = 0.0;    // game clock: slow motion leaves more time for a tap
    float _untilPulse = 11.0f;     // game seconds
    struct {
        Vector2 origin, position;
        bool isActive = false;
    } _stick;

    Neighbour<SkillLoadout> _loadout{*this};
    Neighbour<PlayerMana> _mana{*this};
    Neighbour<PlayerStats> _stats{*this};
    Neighbour<PlayerHealth> _health{*this};
    Neighbour<PlayerController> _controller{*this};
};
