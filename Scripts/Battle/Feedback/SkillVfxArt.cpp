/*
 * Turns a skill and the name of a phase into pictures, a speed and a width. Pictures come from
 * numbered files whose names begin with the skill's slug; loaded rows are kept in s_frames, so a
 * phase asked for again costs a copy and no loading. Speed and width come from the Phases table,
 * with defaults for phases that have no row. The unit pictures of summoned allies go through the
 * same loading and the same cache.
 */
#include "Battle/Feedback/SkillVfxArt.h"

#include <algorithm>
#include <map>
#include <tuple>

#include <fmt/format.h>

#include "Engine/Base/EnumNames.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"
#include "Engine/Resources/Resources.h"

namespace {

constexpr std::string_view Folder = "Art/VFX/Skills/";

struct Slug {
    SkillId id;
    const char* text;
};
// All others are named after their member, in lower case.
constexpr Slug Slugs[] = {
    {SkillId::PhaseDash, "phase_dash"},       {SkillId::MarkReturn, "mark_return"},
    {SkillId::CycloneBurst, "cyclone_burst"}, {SkillId::CurseArmorBreak, "curse_armor_break"},
    {SkillId::ManaSurge, "mana_surge"},       {SkillId::Fireball, "fireball"},
    {SkillId::FrostField, "frost_field"},     {SkillId::IceDrop, "ice_drop"},
    {SkillId::StunHammer, "stun_hammer"},     {SkillId::CharmKiss, "charm_kiss"},
    {SkillId::SummonMinion, "summon_minion"}, {SkillId::SummonTurret, "summon_turret"},
    {SkillId::SummonPet, "summon_pet"},       {SkillId::AuraFocus, "aura_focus"},
    {SkillId::AuraMana, "aura_mana"},         {SkillId::AuraPulse, "aura_pulse"},
};

// The speed of a phase without a row in Phases, and of rows that need just a width of their own.
constexpr float DefaultFps = 14.0f;
constexpr float DefaultWidth = 1.2f;

struct Phase {
    SkillId id;
    std::string_view name;
    float fps, width;
};
// Found by skill and name together, since names such as cast and hit occur under many skills. The
// name must match the caller's text letter for letter; a misspelt one isn't reported but gets the
// defaults.
constexpr Phase Phases[] = {
    {SkillId::PhaseDash, "cast", 28, 1.4f},
    {SkillId::PhaseDash, "arrive", 24, 1.6f},
    {SkillId::MarkReturn, "place", 18, 2.85f},
    {SkillId::MarkReturn, "mark", DefaultFps, 2.85f},
    {SkillId::MarkReturn, "glow", DefaultFps, 3.2f},
    {SkillId::MarkReturn, "dissolve", 16, 2.85f},
    {SkillId::MarkReturn, "cast", 24, 1.3f},
    {SkillId::MarkReturn, "arrive", 22, 1.5f},
    {SkillId::CycloneBurst, "cast", 22, 1.5f},
    {SkillId::CycloneBurst, "burst", 20, 7.2f},
    {SkillId::CycloneBurst, "dust", 16, 0.55f},
    {SkillId::CycloneBurst, "wind", DefaultFps, 1.05f},
    {SkillId::CurseArmorBreak, "loop", 8, 9.5f},
    {SkillId::CurseArmorBreak, "status", 10, 1.55f},
    {SkillId::ManaSurge, "cast", 24, 1.85f},
    {SkillId::ManaSurge, "travel", 22, 1.55f},
    {SkillId::ManaSurge, "blob", 18, 0.95f},
    {SkillId::ManaSurge, "hit", 20, 2.35f},
    {SkillId::ManaSurge, "end", 22, 2.05f},
    {SkillId::Fireball, "cast", 22, 1.65f},
    {SkillId::Fireball, "projectile", 16, 1.05f},
    {SkillId::Fireball, "burn", 16, 1.05f},
    {SkillId::Fireball, "hit", 18, 2.5f},
    {SkillId::Fireball, "dot", 10, 1.8f},
    {SkillId::FrostField, "loop", 8, 9.5f},
    {SkillId::FrostField, "status", 8, 1.25f},
    {SkillId::AuraFocus, "loop", 8, 9.5f},
    {SkillId::AuraMana, "loop", 8, 9.5f},
    {SkillId::IceDrop, "cast", 16, 2.4f},
    {SkillId::IceDrop, "travel", 14, 1.35f},
    {SkillId::IceDrop, "hit", 18, 2.6f},
    {SkillId::IceDrop, "status", 8, 1.15f},
    {SkillId::StunHammer, "cast", 18, 1.45f},
    {SkillId::StunHammer, "travel", 16, 1.05f},
    {SkillId::StunHammer, "hit", 20, 1.55f},
    {SkillId::StunHammer, "status", 10, 2.15f},
    {SkillId::CharmKiss, "cast", 16, 1.35f},
    {SkillId::CharmKiss, "travel", 14, 1.05f},
    {SkillId::CharmKiss, "hit", 18, 1.65f},
    {SkillId::CharmKiss, "status", 9, 0.72f},
    {SkillId::SummonMinion, "cast", 14, 2.2f},
    {SkillId::SummonMinion, "spawn", 16, 2.5f},
    {SkillId::SummonMinion, "unit", DefaultFps, 2.415f},
    {SkillId::SummonTurret, "cast", 14, 2.0f},
    {SkillId::SummonTurret, "spawn", 15, 3.68f},
    {SkillId::SummonTurret, "unit", DefaultFps, 2.76f},
    {SkillId::SummonTurret, "projectile", DefaultFps, 0.496f},
    {SkillId::SummonTurret, "launch", 24, 1.15f},
    {SkillId::SummonTurret, "hit", 22, 2.2f},
    {SkillId::SummonPet, "cast", 13, 2.85f},
    {SkillId::SummonPet, "spawn", 14, 3.15f},
    {SkillId::SummonPet, "bite", 18, 3.5f},
    {SkillId::AuraPulse, "loop", 8, 9.5f},
    {SkillId::AuraPulse, "pulse", 14, 10.5f},
};

// Fireball's "hit" gives 18 and 2.5, while ManaSurge's "status" has no row and gives 14 and 1.2.
// In that second case the name in the result still points to the caller's text, so it mustn't be
// kept longer than that.
Phase PhaseOf(SkillId id, std::string_view name) {
    const auto phase = std::ranges::find_if(Phases, [&](const Phase& one) { return one.id == id && one.name == name; });
    return phase != std::end(Phases) ? *phase : Phase{id, name, DefaultFps, DefaultWidth};
}

// Cached, because some are shown dozens of times a second.
SceneState<std::map<std::tuple<SkillId, int, std::string>, std::vector<SpritePtr>>> s_frames;

// Asks for a row of one, which the cache keeps apart from longer rows of the same phase.
SpritePtr LoadUnit(SkillId id) {
    const std::vector<SpritePtr> frames = SkillVfxArt::LoadPhaseFrames(id, "unit", 1);
    return frames.empty() ? nullptr : frames.front();
}

}  // namespace

std::vector<SpritePtr> SkillVfxArt::LoadPhaseFrames(SkillId id, std::string_view phase, int maxIndex) {
    // The limit belongs to the key because it changes the result: "hit" with 4 and "hit" with 8
    // are two entries. The name is copied into a string, so the key doesn't depend on the caller's
    // text.
    const std::tuple key(id, maxIndex, std::string(phase));
    const auto known = s_frames->find(key);
    if (known != s_frames->end()) return known->second;

    const std::string slug = SkillSlug(id);
    // Makes the entry before anything is loaded. A phase without art is thus remembered as an
    // empty row, and its files aren't looked for again on the next call.
    std::vector<SpritePtr>& frames = (*s_frames)[key];
    for (int number = 1; number <= maxIndex; ++number) {
        // Numbers start at 1 and have two digits: the first picture of Fireball's "hit" is
        // fx_skill_fireball_hit_01.
        SpritePtr frame = LoadSprite(fmt::format("fx_skill_{}_{}_{:02}", slug, phase, number));
        // A gap ends the row: with 01, 02 and 04 present, two pictures are loaded.
        if (!frame) break;
        frames.push_back(std::move(frame));
    }
    return frames;
}

float SkillVfxArt::GetSequenceFps(SkillId id, std::string_view phase) { return PhaseOf(id, phase).fps; }

float SkillVfxArt::GetWorldWidth(SkillId id, std::string_view phase) { return PhaseOf(id, phase).width; }

// Passes the common beginning of the skill's file names rather than a folder, for Fireball
// Art/VFX/Skills/fx_skill_fireball_, which covers its phases whatever their names.
void SkillVfxArt::Preload(SkillId id) { Resources::Preload(fmt::format("{}fx_skill_{}_", Folder, SkillSlug(id))); }

std::string SkillVfxArt::SkillSlug(SkillId id) {
    // PhaseDash needs its row, since lower case alone would make it phasedash, without the
    // underscore.
    const auto slug = std::ranges::find(Slugs, id, &Slug::id);
    return slug != std::end(Slugs) ? slug->text : Text::Lower(EnumNames::Of(id));
}

SpritePtr SkillVfxArt::LoadSprite(std::string_view fileStem) {
    // Lower case is applied to the file's name alone; Folder keeps its capitals.
    return Resources::LoadSprite(std::string(Folder) + Text::Lower(fileStem));
}

SpritePtr SkillVfxArt::LoadSummonTurretUnit() { return LoadUnit(SkillId::SummonTurret); }

SpritePtr SkillVfxArt::LoadSummonMinionUnit() { return LoadUnit(SkillId::SummonMinion); }

// The dog stands as it does at the end of its arrival.
SpritePtr SkillVfxArt::LoadSummonPetUnit() {
    // A "unit" picture comes first. Otherwise it is the last of up to eight "spawn" pictures, so a
    // gap in that row also decides which one is shown.
    if (SpritePtr unit = LoadUnit(SkillId::SummonPet)) return unit;
    const std::vector<SpritePtr> arrival = LoadPhaseFrames(SkillId::SummonPet, "spawn", 8);
    return arrival.empty() ? nullptr : arrival.back();
}
