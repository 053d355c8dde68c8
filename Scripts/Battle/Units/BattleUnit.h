// What everything that can be hurt in a battle has in common: the player, letter monsters, word bosses, crystals, the
// player's summons. Weapons, skills and monsters know each other through this alone. The component sits on the unit's
// own node, beside its collider.
#pragma once

#include "Battle/Units/CombatTypes.h"
#include "Engine/Scene/SceneNode.h"

class MonsterCombatState;

class BattleUnit : public Component {
public:
    enum class Kind : uint8_t { Player, MeleeMonster, RangedMonster, Boss, Crystal, Turret, Minion };
    virtual Kind UnitKind() const = 0;
    bool IsPlayer() const { return UnitKind() == Kind::Player; }
    bool IsBoss() const { return UnitKind() == Kind::Boss; }
    bool IsMonster() const;  // of letters, no boss
    bool IsMonsterOrBoss() const { return IsMonster() || IsBoss(); }
    bool IsPlayerSummon() const;

    // --- Being hit: the unit mitigates, shows its own number and dies by itself ---
    virtual void TakeDamage(float amount, DamageType damageType, bool isCritical) = 0;
    // A monster's hit. Only the player makes use of the element and the attacker, and may return false: the hit missed,
    // and its other effects, such as a stun, don't happen either.
    virtual bool TakeThreatDamage(float amount, DamageType damageType, DamageElement, SceneNode* /*attacker*/) {
        TakeDamage(amount, damageType, false);
        return true;
    }
    virtual bool IsDead() const = 0;
    // Gives the unit a push that runs out within a few steps; the last one counts.
    virtual void ApplyRecoil(Vector2 /*direction*/, float /*force*/) {}
    virtual float HealByMaxHpFraction(float /*share*/) { return 0.0f; }  // answers what it gained
    virtual bool RecoilsFromOwnBlow() const { return false; }            // when it strikes the player

    // --- What others see of it ---
    virtual bool HasHpBar() const { return false; }          // those without one can't be executed either
    virtual bool AlwaysShowsHpBar() const { return false; }  // at any distance, in any crowd
    virtual float HpNormalized() const { return 1.0f; }      // 0..1
    virtual bool IsHiddenFromAim() const { return false; }   // the automatic attack can't lock on to it
    virtual bool IsPassedByProjectiles() const { return false; }
    virtual bool IsInvisible() const { return false; }    // neither its bar nor its name may give it away
    virtual float ContactDamage() const { return 0.0f; }  // what its blow or shot does to a summon that it touches

    // --- Being told ---
    virtual void AlertFromAlly(Vector2 /*threat*/) {}

    // To summons.
    virtual void ApplyAuraSlow(float /*penalty*/, float /*refreshSec*/) {}  // by an enemy's aura
    virtual void OnOwnerStatsChanged() {}                                   // the player is stronger or weaker now
    virtual void OnOwnerHealed(float /*amount*/) {}                         // by a potion: pets get the same

    // What skills, relics and auras have done to it; none on units that nothing of the kind can happen to.
    MonsterCombatState* Status() const;
    bool IsCharmAlly() const;  // fights for the player

    uint32_t lastSearch = 0;  // the last search of BattleTargets that found it

private:
    friend class UnitList;

    Neighbour<MonsterCombatState> _status{*this};
    bool _listed = false;
};

// The unit that a collider, a renderer or any other part belongs to; none for walls and loot.
namespace BattleUnits {

BattleUnit* Of(const SceneNode* part);
BattleUnit* Of(const Component* part);
BattleUnit* Player();  // none before the player exists

}  // namespace BattleUnits
