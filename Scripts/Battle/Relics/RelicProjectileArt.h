// What the shots of relic weapons look like and how they fly. Everything belongs to a set of pictures, named by its slug:
// "r1" for missiles and so on (RelicDeliveryRules::SlugOf).
#pragma once

#include <string_view>
#include <vector>

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

class SceneNode;
class SpriteView;

struct RelicProjectileSet {
    const char* Slug = "";

    // × what the player's stats say.
    float AttackRangeMultiplier = 1.0f;
    float AttackSpeedMultiplier = 1.0f;
    float AttackDamageMultiplier = 1.0f;
    float ProjectileSpeedMultiplier = 1.0f;

    // World units. Pictures are scaled to these widths.
    float TravelWorldWidth = 0.45f;
    float CastWorldWidth = 0.55f;
    float HitWorldWidth = 0.9f;
    float AdhereWorldWidth = 0.9f;
    float MuzzleOffsetWorld = 0.28f;          // from the shooter to where shots begin
    bool CastsAtEdgeOfShooter = false;        // who would hide the small picture at the muzzle
    float ExplosionDamageRadiusWorld = 0.0f;  // 0 = hurts only what it touches

    bool UsesExplosionAreaDamage() const { return ExplosionDamageRadiusWorld > 0.0f; }
    bool UsesPoisonAdhereOnHit = false;                 // and therefore no picture of the hit
    bool NeverPushes = false;                           // whatever the player's relics promise
    bool HitEffectUsesOmnidirectionalRotation = false;  // others turn it to the flight's direction

    // Shots fly below the hero, blades above.
    bool IsMeleeWeaponSet = false;
    int TravelSortingOrder() const { return IsMeleeWeaponSet ? 80 : 45; }
    int CastSortingOrder() const { return IsMeleeWeaponSet ? 82 : 46; }
    int HitSortingOrder() const { return IsMeleeWeaponSet ? 80 : 47; }
};

namespace RelicProjectileArt {

// The sets of two skills.
inline constexpr const char* AcidVenomSlug = "r3";
inline constexpr const char* BallLightningSlug = "r5";

inline constexpr float DefaultProjectileSpeed = 36.0f;  // world units a second

const RelicProjectileSet& SetOf(std::string_view slug);  // a plain one for a slug that isn't known

float ResolveWeaponAttackRange(float totalAttackRange, std::string_view slug);
float GetProjectileSpeed(std::string_view slug, float baseSpeed = DefaultProjectileSpeed);
float GetProjectileFlightSeconds(std::string_view slug, float totalAttackRange);  // a little beyond the range

// --- Pictures for a quality tier: its own, else those of the next lower tier that has some; none without any ---

void Preload(std::string_view slug, int tier);  // decodes what a new weapon needs soon, on other threads
using Frames = std::vector<SpritePtr>;
const Frames& TryLoadTravelAnimationFrames(std::string_view slug, int tier);
const Frames& TryLoadCastAnimationFrames(std::string_view slug, int tier);
const Frames& TryLoadHitAnimationFrames(std::string_view slug, int tier);
SpritePtr TryLoadAdhereSprite(std::string_view slug, int tier);
SpritePtr TryLoadTravelSprite(std::string_view slug, int tier);  // a missile where others lack one
SpritePtr TryLoadM3ShieldHitSprite(int tier);

Color TierTint(int tier);   // of pictures, which have their tier's colours already
Color TierLight(int tier);  // of what is drawn without pictures

// Turns what a shooter holds to where it aims, never upside down.
float HeldWeaponAimAngleDeg(Vector2 aim);
void ApplyRangedHeldWeaponAim(SceneNode& weapon, SpriteView* view, Vector2 aim);

}  // namespace RelicProjectileArt
