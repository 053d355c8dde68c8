// Deals a hit and tells what it comes from. By that the feedback of the unit that is hit chooses how it flashes,
// flinches and sounds.
//
//     CombatImpact::Strike(*enemy, damage, DamageType::Physical, isCritical,
//                          {.Form = RelicDeliveryForm::Slash, .ImpactDir = direction});
#pragma once

#include "Battle/Units/BattleUnit.h"

enum class RelicDeliveryForm;

enum class CombatImpactContactKind : uint8_t {
    Instant = 0,
    FirstSustain = 1,  // the first tick of a contact that goes on
    SustainTick = 2,
    Explosion = 3,
    SkillDot = 4,  // damage over time
};

enum class CombatImpactSkillKind : uint8_t {
    None = 0,
    Generic = 1,
    IceDrop = 2,
    StunHammer = 3,
    UltraSnipe = 4,
    Fireball = 5,
    Cyclone = 6,
    Chain = 7,
    Summon = 8,
    AcidHit = 9,
    BallLightning = 10,
    ManaSurge = 11,
};

struct CombatImpactContext {
    RelicDeliveryForm Form{};
    CombatImpactContactKind Contact = CombatImpactContactKind::Instant;
    Vector2 ImpactDir;  // any length; none = from the player to the target
    CombatImpactSkillKind Skill = CombatImpactSkillKind::None;
};

namespace CombatImpact {

// As long as it exists, all hits have its context.
class Scope {
public:
    explicit Scope(const CombatImpactContext& context);
    ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
};

CombatImpactContext Current();  // the innermost; an empty one outside of all
bool HasContext();

void Strike(BattleUnit& target, float amount, DamageType damageType, bool isCritical,
            const CombatImpactContext& context);

}  // namespace CombatImpact
