/*
 * Spawns the short-lived pictures of a shot. The cast and hit effects take frames, widths and
 * sorting order from a set, look up in small tables how often and how fast to play them, and hand
 * everything to a SkillSequenceEffect. The blade mark is instead a single sprite laid over the
 * enemy, removed after a fixed time.
 */
#include "Battle/Relics/RelicProjectileEffects.h"

#include <algorithm>
#include <string_view>

#include "Battle/Feedback/SkillSequenceEffect.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"

namespace {

// How often a set shows its only picture, and how fast. Sets of several pictures play them once.
struct Playing {
    std::string_view set;
    size_t repeats;
    float fps;
};
constexpr Playing Casts[] = {{"r2", 3, 12.0f}, {"r3", 6, 8.0f}, {"r5", 8, 10.0f}};
constexpr Playing Hits[] = {{"r2", 4, 18.0f}, {"r4", 5, 20.0f}};
constexpr Playing OtherCasts{"", 1, 16.0f}, OtherHits{"", 1, 14.0f};

template <size_t Count>
const Playing& Find(const Playing (&list)[Count], std::string_view set, const Playing& others) {
    const auto found = std::ranges::find(list, set, &Playing::set);
    return found != std::end(list) ? *found : others;
}

// Works on a copy: the list passed in belongs to the shared cache of RelicProjectileArt, and
// resizing it there would change later shots. An empty list stays empty.
RelicProjectileArt::Frames Repeated(RelicProjectileArt::Frames frames, const Playing& playing) {
    if (playing.set == "r5" && !frames.empty()) frames.resize(1);  // its second picture is left out
    if (frames.size() == 1) frames.resize(playing.repeats, frames.front());
    return frames;
}

// The hero stands on his place: his picture reaches higher above it than to the sides.
constexpr float EdgeAside = 0.8f, EdgeAbove = 1.8f;

// `aim` must have length 1. With r1's cast width of 0.55, the distance is 0.8 + 0.275 = 1.075 to
// the side or downwards, 2.075 straight up, and 1.575 at 45 degrees, where up * up is 0.5.
float CastOffset(const RelicProjectileSet& set, Vector2 aim) {
    if (!set.CastsAtEdgeOfShooter) return set.MuzzleOffsetWorld;
    const float up = std::max(0.0f, aim.y);
    return Math::Lerp(EdgeAside, EdgeAbove, up * up) + 0.5f * set.CastWorldWidth;
}

constexpr float SmallestScale = 0.2f;
constexpr float MarkSeconds = 0.3f, MarkWidth = 1.1f;
constexpr int MarkSortingOrder = 91;

}  // namespace

void RelicProjectileCastEffect::Spawn(SceneNode& shooter, Vector2 aim, const RelicProjectileSet& set, int tier) {
    const Playing& playing = Find(Casts, set.Slug, OtherCasts);
    // Comes before CastOffset, which needs length 1, and before the product that places the
    // effect.
    aim = aim.NormalizedOr({1.0f, 0.0f}, 0.01f);
    auto* effect = SkillSequenceEffect::Spawn(
        shooter.Position() + Vector3{aim * CastOffset(set, aim)},
        Repeated(RelicProjectileArt::TryLoadCastAnimationFrames(set.Slug, tier), playing), playing.fps,
        set.CastWorldWidth, 0.0f, RelicProjectileArt::TierTint(tier), set.CastSortingOrder());
    if (!effect) return;
    // The effect was spawned with an angle of 0 and is turned here, because aiming left needs the
    // flip besides the rotation.
    RelicProjectileArt::ApplyRangedHeldWeaponAim(effect->Node(), effect->Get<SpriteView>(), aim);
    effect->Follow(shooter);
}

void RelicProjectileHitEffect::Spawn(Vector2 at, const RelicProjectileSet& set, int tier, Vector2 flightDirection,
                                     float scale) {
    const Playing& playing = Find(Hits, set.Slug, OtherHits);
    const float angle = set.HitEffectUsesOmnidirectionalRotation ? 0.0f : Math::AngleOf(flightDirection);
    SkillSequenceEffect::Spawn(at, Repeated(RelicProjectileArt::TryLoadHitAnimationFrames(set.Slug, tier), playing),
                               playing.fps, std::max(scale, SmallestScale) * set.HitWorldWidth, angle,
                               RelicProjectileArt::TierTint(tier), set.HitSortingOrder());
}

void RelicMeleeM1HitMarkOverlay::Apply(SceneNode& enemy) {
    const SpritePtr picture = Resources::LoadSprite("Art/VFX/RelicProjectiles/fx_melee_m1_blade_mark");
    // Checked before the overlay is made, so that a missing picture leaves no empty node on the
    // enemy.
    if (!picture || enemy.IsDestroyed()) return;
    SceneNode& mark = UnitBody::CreateOverlay("M1BladeMark", enemy);
    auto& view = mark.Add<SpriteView>();
    view.SetSprite(picture);
    view.SetSortingOrder(MarkSortingOrder);
    Pictures::FitWidth(view, MarkWidth);
    mark.DestroyAfter(MarkSeconds);
}
