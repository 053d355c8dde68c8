// How words fight. Each row of Word/RelicDeliveryForms.def has a source file of its own under Forms/, which defines the
// WeaponForm of its name; the automatic attack knows nothing else of them.
#pragma once

#include <vector>

#include "Battle/Relics/RelicProjectileArt.h"
#include "Battle/Units/BattleUnit.h"
#include "Word/RelicDeliveryRules.h"
#include "Word/RelicGunMods.h"

class PlayerAutoAttack;

// What one word does in one volley. A plain value: forms that fire over several frames copy it.
struct WeaponShot {
    Ref<PlayerAutoAttack> Attack;  // who fires; a form's routines run on it and end with it
    const RelicProjectileSet* Set = nullptr;
    int Tier = 1;
    int Slot = 1;  // 2: the secondary weapon, which may be of the same form

    Ref<BattleUnit> Target;  // none for a mine without an enemy near
    Vector2 Direction;       // of length 1
    bool IsBackshot = false;

    int Count = 1;        // of projectiles, beams or blows
    float Damage = 0.0f;  // of each, with the form's factor
    bool IsCritical = false;
    RelicGunMods Mods;  // plain ones for a weapon that the equipped parts don't strengthen
    bool IsGunFed = false;

    SceneNode& Player() const;
    float CoreRange() const;                            // of the player's attacks in general
    float Reach() const;                                // of this weapon
    bool TrimsCooldowns() const;                        // its hits shorten those of skills
    std::vector<Vector2> Fan(float stepDegrees) const;  // the directions of all its projectiles, centred on its own
    void PlayFireSound() const;
    void PlayHitSound() const;
};

struct WeaponForm {
    void (*Fire)(const WeaponShot& shot) = nullptr;  // none for orbiting shields, which are always there
    enum class Aim : uint8_t {
        AtRange,
        ByHand,  // reaches from body to body; the hero turns to the enemy and swings a blade
        None,    // is laid where the player stands, with or without enemies
    } AimedBy = Aim::AtRange;

    static const WeaponForm* Of(RelicDeliveryForm form);  // none for what doesn't fire
};

namespace WeaponForms {

#define WEAPON_FORM(name, ...) extern const WeaponForm name;
#include "Word/RelicDeliveryForms.def"

}  // namespace WeaponForms
