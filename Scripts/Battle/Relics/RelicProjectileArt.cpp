/*
 * Looks up, by slug, the numbers and pictures of a weapon's shots. The number functions go through
 * SetOf and its constant table; the picture functions build names from slug and tier and step down
 * through the tiers until one yields something. Lists of frames pass through Remembered, which
 * keeps each answer in a shared map and hands out references to it, while adhere and shield
 * pictures are looked for on each call. Preload spells out names of the same pattern by itself, so
 * a change to the naming concerns both places.
 */
#include "Battle/Relics/RelicProjectileArt.h"

#include <algorithm>
#include <map>
#include <string>
#include <tuple>

#include <fmt/format.h>

#include "Core/RelicUpgradeEconomy.h"
#include "Engine/Base/Colors.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"
#include "UI/RelicTierColors.h"

namespace {

using namespace RelicProjectileArt;

constexpr const char* ResourcesSubPath = "Art/VFX/RelicProjectiles/";
constexpr float ProjectileFlightOvershoot = 1.05f;
// Lower bounds: a total range below 0.01 counts as 0.01 before the set's multiplier, and no flight
// takes less than 0.08 seconds.
constexpr float ShortestFlightSeconds = 0.08f, ShortestRange = 0.01f;
// Higher numbers are not asked for. Preload lists the travel pictures by hand, so raising the
// first bound also needs another phase there.
constexpr int MostTravelFrames = 4, MostHitFrames = 8;

constexpr RelicProjectileSet Plain;
// Fields that a row leaves out keep the defaults of RelicProjectileSet. Those it names must stand
// in the order in which the struct declares them, or it doesn't compile.
constexpr RelicProjectileSet Sets[] = {
    {.Slug = "r1",
     .AttackDamageMultiplier = 2.0f,
     .TravelWorldWidth = 2.25f,
     .HitWorldWidth = 4.5f,
     .CastsAtEdgeOfShooter = true,
     .ExplosionDamageRadiusWorld = 2.25f},
    {.Slug = "r2",
     .AttackDamageMultiplier = 0.75f,
     .TravelWorldWidth = 1.575f,
     .CastWorldWidth = 1.925f,
     .HitWorldWidth = 0.495f,
     .MuzzleOffsetWorld = 1.078f,
     .HitEffectUsesOmnidirectionalRotation = true},
    {.Slug = AcidVenomSlug,
     .AttackRangeMultiplier = 0.805f,
     .ProjectileSpeedMultiplier = 0.7f,
     .TravelWorldWidth = 1.35f,
     .CastWorldWidth = 1.65f,
     .AdhereWorldWidth = 0.765f,
     .MuzzleOffsetWorld = 0.792f,
     .UsesPoisonAdhereOnHit = true},
    {.Slug = "r4",
     .AttackRangeMultiplier = 1.625f,
     .ProjectileSpeedMultiplier = 1.35f,
     .TravelWorldWidth = 0.6075f,
     .CastWorldWidth = 0.77f,
     .HitWorldWidth = 0.855f,
     .MuzzleOffsetWorld = 0.385f,
     .HitEffectUsesOmnidirectionalRotation = true},
    {.Slug = BallLightningSlug,
     .ProjectileSpeedMultiplier = 0.333f,
     .TravelWorldWidth = 1.17f,
     .CastWorldWidth = 0.9075f,
     .HitWorldWidth = 1.305f,
     .MuzzleOffsetWorld = 0.952875f,
     .NeverPushes = true,
     .HitEffectUsesOmnidirectionalRotation = true},
    {.Slug = "f",
     .TravelWorldWidth = 1.62f,
     .CastWorldWidth = 1.155f,
     .HitWorldWidth = 1.215f,
     .HitEffectUsesOmnidirectionalRotation = true},
    {.Slug = "e",
     .AttackRangeMultiplier = 1.1f,
     .TravelWorldWidth = 1.44f,
     .CastWorldWidth = 1.32f,
     .HitWorldWidth = 1.62f,
     .HitEffectUsesOmnidirectionalRotation = true},
    {.Slug = "d",
     .AttackRangeMultiplier = 0.85f,
     .TravelWorldWidth = 2.484f,
     .CastWorldWidth = 0.99f,
     .HitWorldWidth = 1.53f,
     .HitEffectUsesOmnidirectionalRotation = true},
    {.Slug = "m3", .IsMeleeWeaponSet = true},
    {.Slug = "m1",
     .AttackRangeMultiplier = 0.293f,
     .AttackSpeedMultiplier = 1.3f,
     .AttackDamageMultiplier = 3.75f,
     .IsMeleeWeaponSet = true},
// Default values for weapons without a row above: SetOf takes the first row of a slug.
#define WEAPON_FORM(name, letter, slug, ...) {.Slug = slug},
#include "Word/RelicDeliveryForms.def"
};

// Compared with each row of the .def file at compile time: a weapon that reused one of these slugs
// would get the skill's numbers from SetOf, because the skill's row comes first.
constexpr bool BelongsToSkill(std::string_view slug) { return slug == AcidVenomSlug || slug == BallLightningSlug; }
#define WEAPON_FORM(name, letter, slug, ...) \
    static_assert(!BelongsToSkill(slug), #name " needs another slug: this one belongs to what a skill shoots");
#include "Word/RelicDeliveryForms.def"

// Black holes and boomerangs are drawn in code.
bool HasPictures(std::string_view slug) { return !slug.empty() && slug != "e" && slug != "f"; }

// --- Finding pictures ---

template <class... Args>
SpritePtr Load(fmt::format_string<Args...> name, Args&&... args) {
    return Resources::LoadSprite(ResourcesSubPath + fmt::format(name, std::forward<Args>(args)...));
}

// Calls `find` for this tier, then for each lower one until it finds something.
template <class Find>
auto FromTierDown(int tier, Find find) {
    // After the clamp, `find` runs at least once and with a tier that exists, even if the caller's
    // number is out of range.
    tier = RelicUpgradeEconomy::ClampTier(tier);
    // A result equal to a default-made one means nothing was found: a null sprite, an empty list,
    // or false in Preload. Asked for tier 5 when only 3 has a picture, this calls `find` with 5, 4
    // and 3.
    auto found = find(tier);
    while (found == decltype(found){} && --tier >= RelicUpgradeEconomy::MinTier) found = find(tier);
    return found;
}

// Numbered pictures end at the first gap.
template <class LoadFrame>
void Append(Frames& frames, int first, int last, LoadFrame loadFrame) {
    for (int number = first; number <= last; ++number) {
        SpritePtr frame = loadFrame(number);
        // Frames taken so far stay: of pictures 1, 2 and 4, the first two are used.
        if (!frame) return;
        frames.push_back(std::move(frame));
    }
}

// The first picture bears no number, the others have two digits before the tier:
// fx_proj_r4_travel_q2, then fx_proj_r4_travel_02_q2. All frames come from one tier, so an
// animation never mixes two.
Frames TravelFrames(std::string_view slug, int tier) {
    Frames frames;
    Append(frames, 1, MostTravelFrames, [&](int number) {
        return number == 1 ? Load("fx_proj_{}_travel_q{}", slug, tier)
                           : Load("fx_proj_{}_travel_{:02}_q{}", slug, number, tier);
    });
    return frames;
}

Frames CastFrames(std::string_view slug, int tier) {
    Frames frames = {Load("fx_proj_{}_cast_q{}", slug, tier), Load("fx_proj_{}_cast_02_q{}", slug, tier)};
    // Either picture may be missing, and the second is kept without the first. Nulls must go: a
    // list of two nulls isn't empty, and FromTierDown would stop at it instead of trying a lower
    // tier.
    std::erase(frames, nullptr);
    return frames;
}

Frames HitFrames(std::string_view slug, int tier) {
    Frames frames;
    Append(frames, 1, MostHitFrames, [&](int number) { return Load("fx_proj_{}_hit_q{}_{:02}", slug, tier, number); });
    // The picture without a number is used only if there is no _01. If that is missing too, the
    // list stays empty and the search goes on below.
    if (frames.empty()) Append(frames, 1, 1, [&](int) { return Load("fx_proj_{}_hit_q{}", slug, tier); });
    return frames;
}

// Every volley asks for the same frames, so they are looked for once.
const Frames& Remembered(Frames (*find)(std::string_view, int), std::string_view slug, int tier) {
    using Key = std::tuple<Frames (*)(std::string_view, int), std::string, int>;
    // A std::map doesn't move its entries when others are added, so references returned earlier
    // stay valid. A vector in its place would break them. The key owns a copy of the slug, as the
    // caller's text may not last.
    static ProcessState<std::map<Key, Frames>> s_known;
    // `find` is part of the key, which keeps the travel, cast and hit frames of one slug and tier
    // apart.
    const auto [known, isNew] = s_known->try_emplace(Key{find, slug, tier});
    // A new entry starts as an empty list and stays so for slugs without pictures. A search that
    // finds nothing is remembered as well and isn't repeated.
    if (isNew && HasPictures(slug)) {
        known->second = FromTierDown(tier, [&](int lower) { return find(slug, lower); });
    }
    return known->second;
}

}  // namespace

namespace RelicProjectileArt {

// --- Numbers ---

const RelicProjectileSet& SetOf(std::string_view slug) {
    // Compares the text, not the pointers. The result refers to constant data of this file, so
    // callers may keep its address, as WeaponShot does.
    const auto found = std::ranges::find_if(Sets, [slug](const auto& set) { return slug == set.Slug; });
    return found != std::end(Sets) ? *found : Plain;
}

// For r4, a total range of 8 becomes 8 × 1.625 = 13.
float ResolveWeaponAttackRange(float totalAttackRange, std::string_view slug) {
    return std::max(ShortestRange, totalAttackRange) * SetOf(slug).AttackRangeMultiplier;
}

float GetProjectileSpeed(std::string_view slug, float baseSpeed) {
    return baseSpeed * SetOf(slug).ProjectileSpeedMultiplier;
}

// With r4 and a range of 8, the shot covers 13 × 1.05 = 13.65 units at 36 × 1.35 = 48.6 a second,
// which takes about 0.28 seconds. The default base speed is assumed: a shot launched at another
// speed gets a different distance out of this time.
float GetProjectileFlightSeconds(std::string_view slug, float totalAttackRange) {
    return std::max(ShortestFlightSeconds, ResolveWeaponAttackRange(totalAttackRange, slug) *
                                               ProjectileFlightOvershoot / GetProjectileSpeed(slug));
}

// --- Pictures ---

void Preload(std::string_view slug, int tier) {
    // Each phase steps down through the tiers on its own, since a tier may have a picture for one
    // phase and none for another.
    for (const char* phase : {"cast", "travel", "travel_02", "travel_03", "travel_04", "adhere", "hit"}) {
        FromTierDown(tier, [&](int lower) {
            const std::string path = fmt::format("{}fx_proj_{}_{}_q{}", ResourcesSubPath, slug, phase, lower);
            Resources::Preload(path);
            // Hit pictures may exist only as numbered ones. Counting _01 as found ends the search
            // at the tier that HitFrames will use, too.
            return Resources::Exists(path) || Resources::Exists(path + "_01");
        });
    }
}

const Frames& TryLoadTravelAnimationFrames(std::string_view slug, int tier) {
    return Remembered(TravelFrames, slug, tier);
}
const Frames& TryLoadCastAnimationFrames(std::string_view slug, int tier) { return Remembered(CastFrames, slug, tier); }
const Frames& TryLoadHitAnimationFrames(std::string_view slug, int tier) { return Remembered(HitFrames, slug, tier); }

SpritePtr TryLoadAdhereSprite(std::string_view slug, int tier) {
    return FromTierDown(tier, [slug](int lower) { return Load("fx_proj_{}_adhere_q{}", slug, lower); });
}

SpritePtr TryLoadTravelSprite(std::string_view slug, int tier) {
    // Must come before the missile below, which these two would otherwise get as their picture.
    if (slug == "e" || slug == "f") return nullptr;
    if (const Frames& frames = TryLoadTravelAnimationFrames(slug, tier); !frames.empty()) return frames.front();
    if (slug == "r1" || slug == "r2") return nullptr;
    // The borrowed missile is that of the highest tier, whatever tier was asked for. r1 and r2
    // have returned before this and go without a picture.
    const Frames& missile = TryLoadTravelAnimationFrames("r1", RelicUpgradeEconomy::MaxTier);
    return missile.empty() ? nullptr : missile.front();
}

SpritePtr TryLoadM3ShieldHitSprite(int tier) {
    return FromTierDown(tier, [](int lower) { return Load("fx_melee_m3_hit_q{}", lower); });
}

// Changes every two tiers. All above 6 share the last tint, whose blue exceeds 1.
Color TierTint(int tier) {
    if (tier <= 2) return {0.88f, 0.9f, 0.95f};
    if (tier <= 4) return Color::White;
    if (tier <= 6) return {0.98f, 0.98f, 1.0f};
    return {1.0f, 0.98f, 1.05f};
}

Color TierLight(int tier) { return Colors::Brighten(RelicTierColors::GetColor(tier), 0.2f); }

// --- Held weapons ---

float HeldWeaponAimAngleDeg(Vector2 aim) {
    // An aim too short to give a direction counts as pointing right.
    const Vector2 direction = aim.NormalizedOr({1.0f, 0.0f}, 0.01f);
    return Math::AngleOf(direction);
}

// Aiming left turns the picture by more than 90 degrees, which would leave it upside down, so it
// is mirrored vertically as well. The horizontal flip stays as the caller set it. Without a view,
// the node still turns.
void ApplyRangedHeldWeaponAim(SceneNode& weapon, SpriteView* view, Vector2 aim) {
    weapon.SetRotation(HeldWeaponAimAngleDeg(aim));
    if (view) view->SetFlip(view->FlipX(), aim.x < 0.0f);
}

}  // namespace RelicProjectileArt
