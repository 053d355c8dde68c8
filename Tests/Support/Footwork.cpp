/*
 * Steers the hero around shots and enemies by giving each possible step a cost and taking the
 * cheapest. Look refreshes the threats in sight and, through Notice, works out how fast they move
 * from where they were at the look before. Step then weighs eight directions and standing still,
 * asking Danger what each would cost in hits. So Look has to come before Step, or it decides on
 * old places.
 */
#include "Tests/Support/Footwork.h"

#include <algorithm>
#include <cmath>

#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Enemies/MonsterProjectile.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/WalkSlide.h"
#include "Engine/Physics/Collider.h"

namespace {

constexpr float Sight = 16.0f;
constexpr float ShotReach = 1.6f, BlowReach = 1.5f, BlastReach = 6.5f;

constexpr float Foresight = 0.8f, Interval = 0.1f;  // seconds

// What dangers and detours cost, counted in hits.
constexpr float Detour = 0.5f;  // straight across the way that it wants to go
constexpr float Crowd = 0.6f;   // almost in reach of somebody
constexpr float Depth = 0.3f;   // each unit further in
constexpr float Habit = 0.1f;   // saved by keeping the direction: turning to and fro gets it hit
constexpr float Corner = 0.5f;  // against a wall

constexpr float Room = 1.5f;  // to walk anywhere at all

}  // namespace

void Footwork::Look() {
    const auto isNear = [this](const Component& thing) {
        return Distance(thing.Node().Position(), _hero->Node().Position()) < Sight;
    };
    for (const auto* shot : Scene::FindAll<MonsterProjectile>()) {
        // A shot keeps a half size of zero, so its reach counts from its middle.
        if (isNear(*shot)) Notice(shot->Node(), {.reach = ShotReach});
    }
    BattleEnemyRegistry::ForEach([&](const BattleUnit& unit) {
        if (!unit.IsMonsterOrBoss() || unit.IsDead() || unit.IsCharmAlly() || !isNear(unit)) return;
        const auto* trait = unit.Get<LetterTrait>();
        const bool isBurning = trait && trait->DrivesUnit();
        const auto* body = unit.Get<Collider>();
        Notice(unit.Node(), {.reach = isBurning ? BlastReach : BlowReach,
                             .follows = !isBurning && unit.UnitKind() == BattleUnit::Kind::MeleeMonster,
                             .halfSize = body ? body->WorldBounds().Size() / 2.0f : Vector2{}});
    });
    // Whatever this look noticed carries the present time; anything older is dead, gone or out of
    // sight.
    std::erase_if(_threats, [](const auto& threat) { return threat.second.seenAt < Clock::Now(); });
}

void Footwork::Notice(const SceneNode& node, Threat threat) {
    threat.place = node.Position();
    threat.seenAt = Clock::Now();
    Threat& known = _threats[node.Id()];
    const auto passed = static_cast<float>(threat.seenAt - known.seenAt);
    // At the first sight there is no earlier place, so the velocity stays zero. It would also be
    // lost by a second look at the same moment, when no time has passed.
    if (known.seenAt > 0.0 && passed > 0.0f) threat.velocity = (threat.place - known.place) / passed;
    known = threat;
}

// The cheapest of the eight directions of the keys and of standing still.
Vector2 Footwork::Step(Vector2 wanted) {
    if (_threats.empty()) return wanted;
    wanted = wanted.Normalized();
    Vector2 best;
    // Standing still costs 0.5 if it wants to go somewhere, as much as a step sideways; going
    // straight there costs 0 and turning back 1.
    float least = Danger({}) + Detour * wanted.Length();
    for (int i = 0; i < 8; ++i) {
        const Vector2 way = Math::DirectionOf(45.0f * static_cast<float>(i));
        float cost = Danger(way) + Detour * (1.0f - Dot(way, wanted));
        // Only the same direction gets past 0.9, since the next one, 45 degrees off, has 0.71.
        if (Dot(way, _last) > 0.9f) cost -= Habit;
        if (cost >= least) continue;
        least = cost;
        best = way;
    }
    return _last = best;
}

// About how often it would be hit on this way.
float Footwork::Danger(Vector2 way) const {
    const Vector2 from = _hero->Node().Position();
    const auto* stats = _hero->Get<PlayerStats>();
    const float length = stats ? stats->Totals().TotalMoveSpeed * Foresight : 0.0f;
    const bool isFree = WalkSlide().IsSegmentClear(_map.Get(), from, from + way * Room);
    // A blocked way counts as standing where it is, plus the cost of the wall.
    const Vector2 end = isFree ? from + way * length : from;
    float danger = isFree ? 0.0f : Corner;
    for (const auto& [id, threat] : _threats) {
        float nearest = Sight;
        for (float time = Interval; time <= Foresight; time += Interval) {
            const Vector2 place = Math::Lerp(from, end, time / Foresight);
            // A follower is taken to head for wherever the hero would be at that time, at the
            // speed measured; others keep flying straight on.
            const Vector2 velocity =
                threat.follows ? (place - threat.place).Normalized() * threat.velocity.Length() : threat.velocity;
            const Vector2 gap = place - threat.place - velocity * time;
            // The gap to the edge of the body's box, zero on an axis where they overlap.
            const Vector2 beyondBody{std::max(0.0f, std::abs(gap.x) - threat.halfSize.x),
                                     std::max(0.0f, std::abs(gap.y) - threat.halfSize.y)};
            nearest = std::min(nearest, beyondBody.Length());
        }
        const float left = nearest - threat.reach;
        // Half a unit inside the reach costs 1.15. Outside it, only followers still count: 0.6 at
        // the very edge and 0.3 one unit away.
        if (left < 0.0f) danger += 1.0f - Depth * left;
        else if (threat.follows) danger += Crowd / (1.0f + left * left);
    }
    return danger;
}
