/*
 * Lets a boss with the Dash trait jump to a new place in a single step. TryDash waits for its
 * timer and for a target at the right distance, then goes through a list of directions and takes
 * the first for which Landing finds a free place. It has to be called once per fixed step, since
 * each call takes one step off the timer.
 */
#include "Battle/Boss/BossDash.h"

#include <array>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterTraitDashVfx.h"
#include "Battle/Map/BattleMap.h"
#include "Engine/Base/Random.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr float RetrySec = 0.35f;
// Ten halvings shrink the range to 1/1024 of its length: 4 units to about 0.004.
constexpr int Halvings = 10;  // in search of the farthest free place

}  // namespace

BossDash::BossDash(WordBossBehaviour& boss) : _boss(boss), _timer(Random::Range(0.8f, 1.6f)) {}

bool BossDash::TryDash(const BattleUnit& target, float distance) {
    const BossLetterTraitScaled& sig = _boss.Signature();
    // The timer stands still while the boss is busy moving or held.
    if (!_boss.Kit().Has(LetterTraitId::Dash) || _boss.IsBusyMoving() || _boss.IsHeldByTrait()) return false;
    _timer -= Clock::FixedDelta;
    // The timer goes on falling while the target is out of range, so a dash that is due happens in
    // the first step that fits.
    if (_timer > 0.0f || distance < sig.DashMinDist || distance > sig.DashMaxDist) return false;

    const Vector2 from = _boss.Place();
    const Vector2 toward = (Vector2(target.Node().Position()) - from).NormalizedOr({1.0f, 0.0f});
    // A ranged boss dodges sideways, to a random side; others go straight for the target.
    const Vector2 first =
        _boss.IsRangedBoss() ? toward.Perpendicular() * (Random::Value() < 0.5f ? 1.0f : -1.0f) : toward;
    // The first three are in order of preference. The other eight start as zero and are filled
    // below with directions 45 degrees apart.
    std::array<Vector2, 11> directions{first, -first, toward};
    for (size_t i = 0; i < 8; ++i) directions[3 + i] = Math::DirectionOf(45.0f * static_cast<float>(i));

    for (const Vector2 direction : directions) {
        const std::optional<Vector2> landing = Landing(direction);
        if (!landing) continue;
        _boss.Body().Teleport(*landing);
        LetterTraitDashVfx::PlayBoss(from, *landing);
        _timer = sig.DashCooldownSec;
        return true;
    }
    // With no free place in any direction, it waits a little instead of searching again every
    // step.
    _timer = RetrySec;
    return false;
}

// Only the end point is tested, not the way there, so a dash can cross ground that isn't walkable.
std::optional<Vector2> BossDash::Landing(Vector2 direction) const {
    const BossLetterTraitScaled& sig = _boss.Signature();
    const BattleMap* map = _boss.Map();
    const Vector2 from = _boss.Place();
    const auto isFree = [&](float length) { return !map || map->IsWalkableForMovement(from + direction * length); };
    if (isFree(sig.DashDistance)) return from + direction * sig.DashDistance;

    std::optional<Vector2> farthest;
    // If the full distance is blocked, halves the range between the shortest useful dash and the
    // full one. From 1 to 5 it tries 3, then 4 if that was free or 2 if not. The result stays
    // empty if no length tried is free.
    float shortest = sig.DashMinEffective, longest = sig.DashDistance;
    for (int i = 0; i < Halvings; ++i) {
        const float middle = (shortest + longest) / 2.0f;
        if (isFree(middle)) {
            farthest = from + direction * middle;
            shortest = middle;
        } else {
            longest = middle;
        }
    }
    return farthest;
}
