// Where skills go: the part of SkillController that reads pointers and sticks, and finds the nearest enemy.
#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Summons/SummonTurretUnit.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Core/SkillRules.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Input/Input.h"

namespace {

using namespace SkillAimHelper;

constexpr float SmartCastSearchRadius = 48.0f;
constexpr float AheadWithoutEnemy = 3.0f;
constexpr float TurretAhead = 1.35f;
constexpr float ShortestAim = 0.1f;  // nearer ones have no direction

// Before a finger has moved, the place lies a little ahead.
constexpr float RestingShare = 0.35f, RestingAtMost = 4.5f;

// Ahead, or else beside or behind, so that a player in front of a wall can place a turret, too.
Vector2 WayToFreeTurretPlace(Vector2 here, Vector2 facing) {
    const BattleMap* map = BattleMapCache::Current();
    const Vector2 side = facing.Perpendicular();
    // The first way with room wins, so the sides are tried before the back.
    for (const Vector2 way : {facing, side, -side, -facing}) {
        // The place may be shifted by this call, and the shifted one is tested. What is returned
        // is still the plain way, which the caller scales by TurretAhead itself.
        const Vector2 place = SummonTurretUnit::ResolvePlacementPoint(here + way * TurretAhead, here, map);
        if (SummonTurretUnit::CanPlaceAt(place, here, map)) return way;
    }
    // With no room on any side the caller still gets a usable direction.
    return facing;
}

}  // namespace

Vector2 SkillController::Facing() const {
    // Without a controller, or with a last direction of almost no length, the result is (0, -1),
    // so callers can rely on a direction of length 1.
    const Vector2 facing = _controller ? _controller->LastFacingDirection : Vector2{};
    return facing.NormalizedOr({0.0f, -1.0f}, 0.01f);
}

float SkillController::RangeMul() const { return _stats ? _stats->SkillRangeRadiusMultiplier() : 1.0f; }

// --- Where the player aims ---

SkillController::Aim SkillController::PlayersAim(int slot) const {
    const SkillId id = GetSkillInSlot(slot);
    // Both parts are filled for every skill: one that isn't aimed along a direction gets the
    // facing, and one that isn't aimed at the ground gets the player's own place.
    return {.direction = IsDirectionAim(id) ? AimDirection() : Facing(),
            .point = IsGroundAim(id) ? AimPoint(slot) : Vector2(Node().Position())};
}

Vector2 SkillController::AimDirection() const {
    if (_stick.isActive) {
        const Vector2 offset = _stick.position - _stick.origin;
        // Stick offsets are in screen pixels. Below the tap threshold the finger counts as
        // resting, which also keeps a zero offset from being normalized.
        return offset.Length() < TapDragThresholdPx ? Facing() : offset.Normalized();
    }
    const Camera* camera = Camera::Main();
    if (!camera) return Facing();
    const Vector2 pointer = camera->ScreenToWorld(Input::PointerPosition());
    // A pointer almost on the player gives no steady direction, so the facing takes over.
    return (pointer - Vector2(Node().Position())).NormalizedOr(Facing(), ShortestAim);
}

Vector2 SkillController::AimPoint(int slot) const {
    if (_stick.isActive) return StickPoint(slot);
    const Camera* camera = Camera::Main();
    return camera ? camera->ScreenToWorld(Input::PointerPosition()) : Node().Position();
}

// From where the player is seen, so that the shown place doesn't tremble while the player walks.
Vector2 SkillController::StickPoint(int slot) const {
    // The row isn't checked for null: a skill without one must not get here. PlayersAim sees to
    // that by asking IsGroundAim first.
    const GroundAim& aim = *GroundAimOf(GetSkillInSlot(slot));
    const float range = SkillRules::Reach(aim.castRange, _loadout->GetLevel(slot), 0.1f, RangeMul());
    const Vector2 here = Node().DrawnPosition(), offset = _stick.position - _stick.origin;
    const float length = offset.Length();
    // A range of 10 puts the resting place 3.5 ahead; a range of 16 would give 5.6 and is held to
    // 4.5.
    if (length < TapDragThresholdPx) return here + Facing() * std::min(range * RestingShare, RestingAtMost);
    // Counts from the threshold, not from zero: a finger 114 pixels off gives 86 / 172, half the
    // range, and from 200 pixels on it is the full range.
    const float share = Math::Clamp01((length - TapDragThresholdPx) / (MaxDragPx - TapDragThresholdPx));
    return here + offset / length * (range * share);
}

SkillAimState SkillController::GetAimState() const {
    const SkillId id = IsAiming() ? GetSkillInSlot(_aimSlot) : SkillId::None;
    // Covers both not aiming and a skill that needs no aim. The empty state answers false to
    // IsValid.
    if (!RequiresHoldAim(id)) return {};
    const int level = _loadout->GetLevel(_aimSlot);
    const Aim aim = PlayersAim(_aimSlot);
    SkillAimState state{.Skill = id, .Origin = Node().Position(), .Direction = aim.direction, .GroundPoint = aim.point};
    if (const DirectionAim* band = DirectionAimOf(id)) {
        // With stats at hand, the snipe's range comes from the total attack range and the table's
        // value is passed over. Level growth and range multiplier apply to either.
        const float range = id == SkillId::UltraSnipe && _stats
                                ? UltraSnipeRules::GetBaseRange(_stats->Totals().TotalAttackRange)
                                : band->range;
        state.Range = SkillRules::Reach(range, level, band->growth, RangeMul());
        state.HalfWidth = SkillRules::Reach(band->halfWidth, level, band->growth, RangeMul());
        return state;
    }
    // The row exists here: the skill needs an aim, and the direction skills have returned above.
    state.Radius = GroundAimOf(id)->radius(level, RangeMul());
    if (id == SkillId::SummonTurret) {  // moves it to where there is room
        state.GroundPoint = SummonTurretUnit::ResolvePlacementPoint(aim.point, state.Origin, BattleMapCache::Current());
    }
    return state;
}

// --- Where a skill goes that isn't aimed ---

SkillController::Aim SkillController::SmartAim(int slot) const {
    const SkillId id = GetSkillInSlot(slot);
    const Vector2 here = Node().Position(), facing = Facing();
    // The turret is settled before the search for enemies, since its place depends on free ground
    // near the player and not on a target.
    if (id == SkillId::SummonTurret) {
        return {.direction = facing, .point = here + WayToFreeTurretPlace(here, facing) * TurretAhead};
    }
    const BattleUnit* target = BattleEnemyQueries::FindNearestEnemy(here, SmartCastSearchRadius);
    // With no enemy in reach the skill still goes somewhere: 3 units ahead.
    if (!target) return {.direction = facing, .point = here + facing * AheadWithoutEnemy};
    const Vector2 there = target->Node().Position();
    // An enemy closer than 0.1 gives no direction, so the facing is kept, while the point is still
    // the enemy's place.
    return {.direction = IsDirectionAim(id) ? (there - here).NormalizedOr(facing, ShortestAim) : facing,
            .point = there};
}
