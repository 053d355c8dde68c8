/*
 * Keeps two constant tables of aimed skills, one for directions and one for places on the ground,
 * and finds a skill's row by its id. The pointers handed out lead into these tables, so they stay
 * valid throughout the run and nobody has to free them. While compiling, the skill list is checked
 * against both tables, so a skill whose row is missing or superfluous stops the build.
 */
#include "Battle/Skills/SkillAimHelper.h"

#include <algorithm>

#include "Battle/Summons/SummonTurretUnit.h"
#include "Core/SkillCatalog.h"
#include "Core/SkillRules.h"

namespace {

using SkillAimHelper::DirectionAim;
using SkillAimHelper::GroundAim;

constexpr float SniperRange = 28.0f;  // only without PlayerStats, whose attack range counts otherwise

// Values go by position, in the order of DirectionAim's fields.
constexpr DirectionAim Directions[] = {
    {SkillId::ManaSurge,
     9.6f,
     0.58f,
     0.15f,
     {0.32f, 0.58f, 1.0f, 0.34f},
     {0.55f, 0.82f, 1.0f, 0.88f},
     {0.78f, 0.92f, 1.0f, 0.72f}},
    {SkillId::UltraSnipe,
     SniperRange,
     0.22f,
     0.12f,
     {1.0f, 0.82f, 0.42f, 0.26f},
     {1.0f, 0.9f, 0.55f, 0.9f},
     {1.0f, 0.96f, 0.72f, 0.68f}},
    {SkillId::AcidVenom,
     12.0f,
     0.45f,
     0.1f,
     {0.42f, 0.78f, 0.28f, 0.3f},
     {0.55f, 0.92f, 0.38f, 0.88f},
     {0.78f, 1.0f, 0.55f, 0.62f}},
    {SkillId::StunHammer,
     14.0f,
     0.55f,
     0.1f,
     {1.0f, 0.62f, 0.22f, 0.3f},
     {1.0f, 0.78f, 0.35f, 0.88f},
     {1.0f, 0.92f, 0.55f, 0.62f}},
};
// The radius is a function because it can depend on level and relics; the turret's ignores both.
constexpr GroundAim Grounds[] = {
    {SkillId::Fireball,
     16.0f,
     FireballRules::ResolveExplosionRadius,
     {1.0f, 0.48f, 0.18f, 0.3f},
     {1.0f, 0.72f, 0.28f, 0.9f}},
    {SkillId::IceDrop,
     15.0f,
     IceDropRules::ResolveFreezeRadius,
     {0.45f, 0.82f, 1.0f, 0.28f},
     {0.65f, 0.92f, 1.0f, 0.88f}},
    {SkillId::CharmKiss,
     14.0f,
     CharmKissRules::ResolveCharmRadius,
     {1.0f, 0.45f, 0.72f, 0.26f},
     {1.0f, 0.62f, 0.82f, 0.88f}},
    {SkillId::SummonTurret,
     14.0f,
     [](int, float) { return SummonTurretUnit::PlacementPreviewRadius; },
     {0.72f, 0.76f, 0.82f, 0.28f},
     {0.55f, 0.6f, 0.72f, 0.9f}},
};

// Gives null for an id without a row, SkillId::None included, which callers use as the answer "not
// aimed this way".
template <class Aim, size_t Count>
const Aim* Find(const Aim (&aims)[Count], SkillId id) {
    const auto aim = std::ranges::find(aims, id, &Aim::id);
    return aim != std::end(aims) ? aim : nullptr;
}

template <class Aim, size_t Count>
constexpr bool Has(const Aim (&aims)[Count], SkillId id) {
    return std::ranges::find(aims, id, &Aim::id) != std::end(aims);
}
// A skill for a place on the ground that has no row in Grounds would land at the player's own feet. Mobility skills
// need no row: they go where the hero looks.
constexpr bool IsAimedAs(SkillId id, SkillAimMode aim, SkillCategory category) {
    // A mobility skill with a direction makes this false, so a row for it in Directions fails the
    // check.
    const bool isAlong = aim == SkillAimMode::Direction && category != SkillCategory::Mobility;
    return Has(Directions, id) == isAlong && Has(Grounds, id) == (aim == SkillAimMode::GroundPoint);
}
// Skills.def uses this macro for its entries, which turns each into a check of its own. The
// trailing dots take the columns that the check doesn't need.
#define CAST_SKILL(name, number, shownName, mana, cooldown, aim, category, ...)               \
    static_assert(IsAimedAs(SkillId::name, SkillAimMode::aim, SkillCategory::category), #name \
                  " is aimed as Skills.def says: Direction = a row in Directions, GroundPoint = one in Grounds");
#include "Core/Skills.def"

}  // namespace

const DirectionAim* SkillAimHelper::DirectionAimOf(SkillId id) { return Find(Directions, id); }

const GroundAim* SkillAimHelper::GroundAimOf(SkillId id) { return Find(Grounds, id); }
