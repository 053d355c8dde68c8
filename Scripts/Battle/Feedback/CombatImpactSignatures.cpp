/*
 * Looks up a recipe in two constant tables, one by weapon form and contact, the other by skill.
 * Resolve first deals with the cases that need no table, then lets FeelOf pick a row and reads its
 * values for the tier. Both tables are searched from the top and end in a fallback row, so the
 * order of rows matters and a search cannot come back empty.
 */
#include "Battle/Feedback/CombatImpactSignatures.h"

#include "Word/RelicDeliveryRules.h"

#include <algorithm>

namespace {

// A value for ordinary hits and kills, and one for critical hits.
struct Graded {
    float light, critical;
    // Converts implicitly, so that a table cell may be one number for both grades or a pair in
    // braces.
    constexpr Graded(float both) : light(both), critical(both) {}
    constexpr Graded(float light, float critical) : light(light), critical(critical) {}
    constexpr float At(CombatImpactTier tier) const { return tier == CombatImpactTier::Crit ? critical : light; }
};

// Its braces hold a strength and a time, not a light and a critical value as in the Graded cells
// beside it: {0.11f, 0.12f} is a strength of 0.11 for 0.12 s.
struct Jitter {  // critical hits have sparks instead
    float strength = 0.0f, seconds = 0.0f;
};

// Table cells follow this order of members. Trailing ones may be left out and are zero, but a row
// with recoil and no jitter must write {} in between.
struct Feel {
    Graded flashSec, flashIntensity, flinch;
    Jitter jitter = {};
    Graded recoil = 0.0f;
    Graded hitStopSec = 0.0f;
    Graded trauma = 0.0f;
};

using Form = RelicDeliveryForm;
using Skill = CombatImpactSkillKind;
using Contact = CombatImpactContactKind;

constexpr unsigned Bit(Contact contact) { return 1u << static_cast<unsigned>(contact); }
constexpr unsigned Any = ~0u;
constexpr unsigned Blow = Bit(Contact::Instant) | Bit(Contact::Explosion);

// The contacts are a set of bits. A row for certain contacts must stand above its form's Any row,
// or it would never be reached: the missile's Blow row adds the trauma that its Any row lacks.
struct FormFeel {
    Form form;
    unsigned contacts;
    Feel feel;
};
// The first row that fits counts. The last row is for weapons without a row of their own.
constexpr FormFeel Forms[] = {
    {Form::Missile, Blow, {0.2f, 1.0f, {0.16f, 0.2f}, {0.11f, 0.12f}, 11.0f, 0.0f, {0.15f, 0.24f}}},
    {Form::Missile, Any, {0.2f, 1.0f, {0.16f, 0.2f}, {0.11f, 0.12f}, 11.0f}},
    {Form::Barrage, Any, {{0.1f, 0.12f}, {0.88f, 1.0f}, {0.07f, 0.09f}}},
    {Form::Boomerang, Bit(Contact::SustainTick), {{0.1f, 0.16f}, {0.82f, 1.0f}, {0.07f, 0.16f}}},
    {Form::Boomerang, Any, {{0.14f, 0.16f}, 1.0f, {0.12f, 0.16f}}},
    {Form::Laser, Bit(Contact::SustainTick), {{0.12f, 0.2f}, {0.95f, 1.0f}, {0.1f, 0.16f}}},
    {Form::Laser, Any, {{0.16f, 0.2f}, 1.0f, {0.12f, 0.16f}}},
    {Form::BlackHole, Bit(Contact::FirstSustain), {0.14f, 1.0f, {0.12f, 0.16f}}},
    {Form::BlackHole, Any, {{0.08f, 0.14f}, {0.72f, 1.0f}, {0.08f, 0.16f}}},
    {Form::Mine, Any, {0.22f, 1.0f, 0.2f, {0.14f, 0.13f}, 13.0f, 0.0f, {0.2f, 0.35f}}},
    {Form::OrbitShield, Any, {{0.12f, 0.14f}, {0.88f, 1.0f}, {0.09f, 0.12f}, {}, {1.1f, 1.4f}}},
    {Form::Slash, Any, {{0.16f, 0.18f}, 1.0f, {0.16f, 0.22f}, {}, {2.2f, 2.8f}, {0.0f, 0.038f}}},
    {Form::None, Any, {{0.16f, 0.18f}, 1.0f, {0.12f, 0.16f}, {}, 1.7f}},
};

struct SkillFeel {
    Skill skill;
    Feel feel;
};
constexpr SkillFeel Skills[] = {
    {Skill::IceDrop, {0.2f, 1.0f, {0.18f, 0.22f}, {0.12f, 0.12f}, 2.0f, 0.032f}},
    {Skill::StunHammer, {0.18f, 1.0f, {0.16f, 0.2f}, {0.11f, 0.12f}, 2.2f, 0.032f}},
    {Skill::UltraSnipe, {0.22f, 1.0f, {0.18f, 0.22f}, {0.16f, 0.14f}, 3.8f, 0.042f}},
    {Skill::Fireball, {0.18f, 1.0f, 0.16f, {0.09f, 0.11f}, 2.5f}},
    {Skill::Cyclone, {0.12f, 0.92f, 0.12f}},
    {Skill::Chain, {0.12f, {0.88f, 1.0f}, 0.09f}},
    {Skill::Summon, {0.11f, 0.85f, 0.07f, {}, 0.9f}},
    {Skill::AcidHit, {0.14f, 0.92f, 0.1f}},
    {Skill::BallLightning, {0.14f, 1.0f, 0.11f, {0.09f, 0.1f}, 0.0f}},
    {Skill::ManaSurge, {0.13f, 0.92f, 0.09f}},
    {Skill::Generic, {0.16f, 1.0f, {0.12f, 0.16f}, {}, 1.7f}},
};

// Jitter and trauma stay 0, so an execution does not shake the camera, whatever weapon dealt it.
constexpr CombatImpactRecipe Execution = {
    .FlashSec = 0.24f, .FlashIntensity = 1.0f, .Flinch = 0.18f, .Recoil = 4.4f, .HitStopSec = 0.065f};

const Feel& FeelOf(const CombatImpactContext& context) {
    // A skill counts only without a weapon form; when both are set, the form decides.
    if (context.Form == Form::None && context.Skill != Skill::None) {
        // The search ends at the last row instead of past it, so a miss yields that row, Generic.
        return std::ranges::find(std::begin(Skills), std::end(Skills) - 1, context.Skill, &SkillFeel::skill)->feel;
    }
    const auto fits = [&](const FormFeel& one) {
        return one.form == context.Form && (one.contacts & Bit(context.Contact)) != 0;
    };
    return std::find_if(std::begin(Forms), std::end(Forms) - 1, fits)->feel;
}

}  // namespace

CombatImpactRecipe CombatImpactSignatures::Resolve(const CombatImpactContext& context, CombatImpactTier tier) {
    // Damage over time is shown by its status alone.
    if (tier == CombatImpactTier::None || context.Contact == Contact::SkillDot) return {};
    if (tier == CombatImpactTier::Execute) return Execution;
    const Feel& feel = FeelOf(context);
    const Jitter jitter = tier == CombatImpactTier::Crit ? Jitter{} : feel.jitter;
    // A critical slash gives 0.18 s of flash, a recoil of 2.8 and a hit-stop of 0.038 s; a light
    // one or a kill gives 0.16 s, 2.2 and none.
    return {.FlashSec = feel.flashSec.At(tier),
            .FlashIntensity = feel.flashIntensity.At(tier),
            .Flinch = feel.flinch.At(tier),
            .Jitter = jitter.strength,
            .JitterSec = jitter.seconds,
            .Recoil = feel.recoil.At(tier),
            .HitStopSec = feel.hitStopSec.At(tier),
            .Trauma = feel.trauma.At(tier)};
}
