/*
 * Shortens a unit's wanted movement so that it stops just before the character in its way, and
 * turns the rest into a slide along that character's side. The search casts the unit's collider
 * along the movement: monsters and bosses test only the registered stoppers, players and turrets
 * whatever the cast meets. Both ways end in the same check of the two root nodes, so a unit
 * without a CharacterBlockerIdentity on its root neither blocks nor is blocked. Nothing is moved
 * here; the caller gets the clipped delta.
 */
#include "Battle/Units/BattleCharacterColliderBlocker.h"

#include <algorithm>
#include <array>
#include <optional>
#include <span>

#include "Battle/Units/BattleUnit.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Engine/Physics/Physics.h"

namespace {

constexpr float Gap = 0.03f;  // how far from a blocker a unit stops

using Kind = CharacterBlockerIdentity::Kind;

// Which kinds of units block each other. Companions pass through all.
bool Blocks(Kind mover, Kind other, bool moverIsCharmed) {
    if (mover == Kind::Companion || other == Kind::Companion) return false;
    switch (mover) {
        // The rule isn't the same in both directions: the player walks through turrets, but a
        // turret is stopped by the player.
        case Kind::Player: return other != Kind::Turret;
        case Kind::MeleeMonster:
        // Letter monsters pass through each other and through bosses. A charmed one passes turrets
        // as well, since they are on its side.
        case Kind::RangedMonster: return other == Kind::Player || (other == Kind::Turret && !moverIsCharmed);
        case Kind::Boss:
            return other == Kind::Player || other == Kind::Boss || (other == Kind::Turret && !moverIsCharmed);
        case Kind::Turret: return other != Kind::Turret;
        default: return false;
    }
}

// Casts against the listed stoppers one by one, so a crowd of monsters that don't stop each other
// adds no casts. Bosses are in that list too; the identity check sorts them out for letter
// monsters, and a boss's own entry for itself.
std::optional<Hit> NearestStopperOfMonsters(const Collider& self, const SceneNode& selfRoot, Vector2 movement) {
    std::optional<Hit> nearest;
    for (const auto& stopper : CharacterBlockerIdentity::StoppersOfMonsters()) {
        auto* body = stopper ? stopper->Get<Collider>() : nullptr;
        const auto hit = body ? Physics::CastAgainst(self, movement, *body) : std::nullopt;
        // The distance is compared first, so the identity check runs only for a hit that would
        // become the nearest. Of equal distances the earlier entry stays.
        if (!hit || (nearest && hit->distance >= nearest->distance)) continue;
        if (BattleCharacterColliderBlocker::IsOtherCharacterBlocker(body, &selfRoot)) nearest = hit;
    }
    return nearest;
}

std::optional<Hit> NearestOfAll(const Collider& self, const SceneNode& selfRoot, Vector2 movement) {
    // One buffer serves all calls. The hit is returned as a copy, so the second search for the
    // slide can't change the first result.
    static std::array<Hit, Physics::MaxCastHits> s_hits;
    const auto count = static_cast<size_t>(Physics::Cast(self, movement, s_hits));
    for (const Hit& hit : std::span(s_hits).first(count)) {
        // The first hit that passes is the answer, which relies on Cast listing the nearest hits
        // first.
        if (BattleCharacterColliderBlocker::IsOtherCharacterBlocker(hit.collider, &selfRoot)) return hit;
    }
    return {};
}

// The nearest character in the way of a movement, if it is nearer than the movement is long.
std::optional<Hit> FindBlocker(const Collider& self, const SceneNode& selfRoot, Vector2 movement) {
    const auto* identity = selfRoot.Get<CharacterBlockerIdentity>();
    // Blocks would refuse a companion anyway; leaving here saves the casts.
    if (!identity || identity->BlockerKind == Kind::Companion) return {};
    const bool isMonster = identity->BlockerKind != Kind::Player && identity->BlockerKind != Kind::Turret;
    const auto hit = (isMonster ? NearestStopperOfMonsters : NearestOfAll)(self, selfRoot, movement);
    return hit && hit->distance < movement.Length() ? hit : std::nullopt;
}

}  // namespace

bool BattleCharacterColliderBlocker::IsOtherCharacterBlocker(const Collider* collider, const SceneNode* selfRoot) {
    if (!collider || !selfRoot || collider->IsTrigger()) return false;
    const SceneNode& otherRoot = collider->Node().Root();
    if (&otherRoot == selfRoot) return false;
    const auto* self = selfRoot->Get<CharacterBlockerIdentity>();
    const auto* other = otherRoot.Get<CharacterBlockerIdentity>();
    // Charm is read from the mover alone. A root without a BattleUnit counts as not charmed.
    const auto* selfUnit = selfRoot->Get<BattleUnit>();
    return self && other && Blocks(self->BlockerKind, other->BlockerKind, selfUnit && selfUnit->IsCharmAlly());
}

Vector2 BattleCharacterColliderBlocker::ClipDeltaAgainstCharacters(Vector2 delta, const Collider* selfCol,
                                                                   const SceneNode* selfRoot) {
    // A movement shorter than 0.00001 is returned as it is, which also keeps the division by the
    // length below away from zero.
    if (!selfCol || !selfCol->IsEnabled() || !selfRoot || delta.SqrLength() < 1e-10f) return delta;
    const float length = delta.Length();
    const auto blocker = FindBlocker(*selfCol, *selfRoot, delta);
    if (!blocker || blocker->distance >= length - 0.0001f) return delta;

    const Vector2 direction = delta / length;
    // A movement of 1.0 with a blocker at 0.4 leaves 0.37 free and 0.63 for the slide. With a
    // blocker at 0.02 the result is 0 and not -0.01, so the unit isn't pushed backwards.
    const float free = std::max(blocker->distance - Gap, 0.0f);
    const Vector2 upToIt = direction * free;
    if (length - free < 0.0001f) return upToIt;

    // The rest of the movement goes along the blocker's side, up to the next unit there.
    const Vector2 rest = direction * (length - free);
    // Takes out the part that runs into the blocker. A rest of (0.6, 0.3) against the normal (-1,
    // 0) has the dot product -0.6, and (0, 0.3) remains.
    Vector2 slide = rest - blocker->normal * Dot(rest, blocker->normal);
    // In a head-on hit nothing is left to slide, and the division below would have no length.
    if (slide.SqrLength() < 1e-10f) return upToIt;
    if (const auto second = FindBlocker(*selfCol, *selfRoot, slide)) {
        slide = slide / slide.Length() * std::max(second->distance - Gap, 0.0f);
    }
    return upToIt + slide;
}
