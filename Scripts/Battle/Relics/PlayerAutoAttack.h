// Fights for the player, who never presses an attack button: after each attack interval every firing weapon among the
// equipped words shoots at the nearest enemy in its reach. How it fires is up to its WeaponForm.
#pragma once

#include <vector>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/WeaponForm.h"

class PlayerAttackRecord;
class PlayerCombatBuffs;
class PlayerController;
class PlayerHealth;
class PlayerMana;
class RelicEquipment;

class PlayerAutoAttack : public Component {
public:
    // For the end of the run. Bursts that have begun still finish.
    void SuspendCombat();
    void ResumeCombat() { _isSuspended = false; }  // the player goes on exploring

    float GetAttackIntervalSeconds() const;

    // --- For weapons ---
    float CoreAttackRange(bool gunFed) const;
    Vector2 FacingDirection() const;
    PlayerStats::Roll RollDamage() const;

    void OnCreate() override;
    void OnFrame() override;

private:
    struct Weapon {
        const WeaponForm* form = nullptr;
        const RelicProjectileSet* set = nullptr;
        int tier = 1;
        int slot = 1;
        bool isGunFed = false;
        RelicGunMods mods;
        AttackReach reach;
        Ref<BattleUnit> target;

        bool IsMine() const { return form->AimedBy == WeaponForm::Aim::None; }
        bool IsBlade() const { return form->AimedBy == WeaponForm::Aim::ByHand; }
    };
    std::vector<Weapon> FiringWeapons() const;  // the main one first
    void PreloadPictures();
    bool Aim(std::vector<Weapon>& weapons) const;

    bool TryFireAtNearestEnemy();
    bool StillAims(Weapon& weapon) const;
    void TurnTo(const std::vector<Weapon>& weapons);
    bool TryFire(const Weapon& weapon);  // false without the mana for its extra shots
    bool TryPayForExtraShots(const Weapon& weapon) const;
    Vector2 DirectionTo(const BattleUnit* target) const;  // where the player faces when there is none

    bool _isSuspended = false;
    float _attackTimer = 0.0f;  // seconds of game time to the next volley
    double _mineReadyAt = 0.0;  // game clock; beside other weapons only

    Neighbour<PlayerStats> _stats{*this};
    Neighbour<PlayerHealth> _health{*this};
    Neighbour<PlayerMana> _mana{*this};
    Neighbour<PlayerCombatBuffs> _buffs{*this};
    Neighbour<PlayerController> _controller{*this};
    Neighbour<PlayerAttackRecord> _record{*this};
    Neighbour<RelicEquipment> _equipment{*this};
};
