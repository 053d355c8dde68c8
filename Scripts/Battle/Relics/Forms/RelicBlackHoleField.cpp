/*
 * Flies a black hole out until its way ends, lets it linger and collapse, and meanwhile hurts and
 * pulls the units in its circle. Spawn copies the order into a new component; OnFrame then moves
 * it and deals damage in ticks, while the pulling runs in physics steps. The holes share one list
 * and one set of bodies already handled, so a body gets the sum of all pulls once in a step.
 * Bodies that haven't asked for it through ConsumeDisplacement are moved by OnFixedStep, so this
 * component has to run after the monsters.
 */
#include "Battle/Relics/Forms/RelicBlackHoleField.h"

#include <algorithm>
#include <vector>

#include "Battle/Relics/Forms/RelicBlackHoleVisual.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/OutsidePull.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr float Speed = 6.2f;  // units a second
constexpr float TickSec = 0.32f;
constexpr float PullEdgeSpeed = 3.2f, PullCoreSpeed = 8.2f;
constexpr float PullBossMul = 0.4f;
constexpr float CoreArriveDist = 0.06f;  // nobody is pulled any nearer
// An enemy this near has reached the centre: one that walks on is never exactly there.
constexpr float CoreReach = PullCoreSpeed * Clock::FixedDelta;
constexpr float SearchRange = 18.0f;
constexpr float SpinDegPerSec = 20.0f;
constexpr float LongestFlight = 2.0f;  // × MaxTravel: a homing one could circle an enemy for ever
constexpr float SmallestRadius = 0.9f, ShortestLife = 0.4f, ShortestTravel = 1.2f;
// Compared with squared lengths, so a pull under 0.0001 units counts as none.
constexpr float NoMoveSq = 1e-8f;
constexpr float ShortestWay = 0.01f;

// Shared by all black holes, so that each body is pulled once in a step: by its own movement or by a black hole.
struct PullHub {
    // Pointers without ownership: OnEnable adds a hole and OnDisable takes it out, so that none is
    // left behind here.
    std::vector<RelicBlackHoleField*> wells;
    std::unordered_set<uint32_t> appliedThisStep;
    int64_t step = -1;
};
SceneState<PullHub> s_pull;

}  // namespace

// A range of 10 and a scale of 0.2 give 10 × 0.38 × 1.03 = 3.91 units. A negative scale counts as
// zero, and short ranges still give 1.4.
float RelicBlackHoleField::MaxTravelDistance(float totalAttackRange, float scalePercent) {
    return std::max(1.4f, totalAttackRange * 0.38f * (1.0f + 0.15f * std::max(0.0f, scalePercent)));
}

// --- From creation to collapse ---

RelicBlackHoleField& RelicBlackHoleField::Spawn(const BlackHoleOrder& order) {
    SceneNode& node = SceneNode::Create("RelicBlackHole");
    node.SetPosition(Vector3{order.From + order.Direction * order.Ahead});
    auto& field = node.Add<RelicBlackHoleField>();
    field._order = order;
    // Raising small values also keeps DisplacementToward from dividing by a radius of zero.
    field._order.Radius = std::max(SmallestRadius, order.Radius);
    field._order.LifeSeconds = std::max(ShortestLife, order.LifeSeconds);
    field._order.MaxTravel = std::max(ShortestTravel, order.MaxTravel);
    // The first tick comes 0.32 s after the start, not in the first frame.
    field._untilTick = TickSec;
    if (order.OrbitLaps > 0) {
        field._orbit =
            RelicOrbitFlightState::CreateWhereFree(order.OrbitLaps, order.OrbitRadius, order.Direction, *order.Player);
        // Without an orbit the hole stays at its place ahead of From and flies straight from
        // there.
        if (field._orbit.IsOrbiting()) node.SetPosition(field._orbit.WorldPosition(order.Player->Position()));
    }
    RelicBlackHoleVisual::Build(node, field._order.Radius, order.Tier);
    return field;
}

void RelicBlackHoleField::OnEnable() {
    s_pull->wells.push_back(this);
    // One static function serves all holes, so setting it again changes nothing. It stays set
    // after the last hole is gone; ConsumeDisplacement then returns zero.
    OutsidePull::Source = &ConsumeDisplacement;
}

void RelicBlackHoleField::OnDisable() { std::erase(s_pull->wells, this); }

void RelicBlackHoleField::OnFrame() {
    if (!_order.Player) return Node().Destroy();
    const float delta = Clock::Delta();
    Node().Turn(SpinDegPerSec * delta);
    if (_orbit.IsOrbiting()) {
        _orbit.Advance(Speed, delta);
        Node().SetPosition(_orbit.WorldPosition(_order.Player->Position()));
        // Fly takes over with this direction, so the hole leaves its last lap along the tangent.
        _order.Direction = _orbit.TangentDir();
    } else if (!_lingers) {
        Fly(delta);
    } else {
        // Life runs down only here, so a long flight costs none of it.
        _order.LifeSeconds -= delta;
        if (_order.LifeSeconds <= 0.0f) return Collapse();
    }
    TickField(delta);
}

void RelicBlackHoleField::Fly(float delta) {
    const Vector2 place = Node().Position();
    const bool homes = _order.HomingDegPerSec > 0.0f;
    if (const BattleUnit* enemy = homes ? BattleEnemyQueries::FindNearestEnemy(place, SearchRange) : nullptr) {
        const Vector2 way = Vector2{enemy->Node().Position()} - place;
        _order.Direction = Math::RotateTowards(_order.Direction, way, _order.HomingDegPerSec * delta);
    }
    const Vector2 next = place + _order.Direction * (Speed * delta);
    const auto wall = ProjectileLinecastHelper::TryGetWallBlockPoint(place, next, _order.Player.Get());
    Node().SetPosition(wall.value_or(next));
    _flown += Speed * delta;
    // With a MaxTravel of 4 it stops 4 units away from From, after 8 units of winding flight, or
    // at a wall, whichever comes first.
    _lingers = wall || Distance(_order.From, next) >= _order.MaxTravel || _flown >= LongestFlight * _order.MaxTravel;
}

void RelicBlackHoleField::Collapse() {
    RelicBlackHoleVisual::Burst(Node().Position());
    Node().Destroy();
}

// --- Hurting ---

void RelicBlackHoleField::TickField(float delta) {
    // At most one tick a frame: with 0.02 s left, a frame of 0.05 s gives -0.03, ticks, and leaves
    // 0.29. After a very long frame the rest stays negative and the next frames catch up.
    _untilTick -= delta;
    if (_untilTick > 0.0f) return;
    _untilTick += TickSec;  // keeps the overshoot: as many ticks at every frame rate
    std::unordered_set<uint32_t> struck;
    for (BattleUnit* enemy : BattleTargets::InCircle(Node().Position(), _order.Radius, Spare::Summons)) {
        if (enemy->IsDead()) continue;
        struck.insert(enemy->Id());
        Strike(*enemy, _inWell.contains(enemy->Id()) ? CombatImpactContactKind::SustainTick
                                                     : CombatImpactContactKind::FirstSustain);
    }
    // Replaces the set instead of adding to it, so a unit that one tick misses counts as
    // FirstSustain when it comes back.
    _inWell = std::move(struck);
}

void RelicBlackHoleField::Strike(BattleUnit& enemy, CombatImpactContactKind contact) {
    // At the centre there is no way inwards, so the direction against the flight is used there.
    const Vector2 inwards = Node().Position() - enemy.Node().Position();
    WeaponHits::Strike(*_order.Player, enemy, {.Damage = _order.Damage, .IsCritical = _order.IsCritical},
                       {.Form = RelicDeliveryForm::BlackHole,
                        .Contact = contact,
                        .ImpactDir = inwards.NormalizedOr(-_order.Direction, 0.003f)});
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponHit("e");
    if (_order.TrimsCooldowns) _cooldownTrim.OnHit(*_order.Player, enemy);
}

// --- Pulling ---

// Never beyond the centre.
Vector2 RelicBlackHoleField::DisplacementToward(Vector2 place, bool isBoss) const {
    // The squared depth keeps the pull weak near the rim. With a radius of 2 and a distance of 1,
    // depth is 0.5 and speed 3.2 + 0.25 × 5 = 4.45 units a second, or 1.78 for a boss. The check
    // for CoreArriveDist also prevents a division by zero.
    const Vector2 way = Node().Position() - place;
    const float distance = way.Length();
    if (distance < CoreArriveDist || distance > _order.Radius) return {};
    const float depth = 1.0f - distance / _order.Radius;
    const float speed =
        Math::LerpUnclamped(PullEdgeSpeed, PullCoreSpeed, depth * depth) * (isBoss ? PullBossMul : 1.0f);
    return way / distance * std::min(speed * Clock::FixedDelta, distance);
}

Vector2 RelicBlackHoleField::CombinedDisplacement(Vector2 place, bool isBoss) {
    Vector2 sum;
    // Pulls from opposite sides cancel each other out.
    for (const RelicBlackHoleField* well : s_pull->wells) sum += well->DisplacementToward(place, isBoss);
    if (sum.SqrLength() < NoMoveSq) return {};
    // front() needs a hole in the list; ConsumeDisplacement has already returned if there is none.
    const SceneNode* player = s_pull->wells.front()->_order.Player.Get();
    return ProjectileLinecastHelper::TryGetWallBlockPoint(place, place + sum, player).value_or(place + sum) - place;
}

Vector2 RelicBlackHoleField::ConsumeDisplacement(PhysicsBody& body) {
    if (s_pull->wells.empty()) return {};
    // The first call in a new step empties the set. std::exchange stores the new step and returns
    // the old one, so later calls in that step keep the set.
    if (std::exchange(s_pull->step, Clock::StepCount()) != Clock::StepCount()) s_pull->appliedThisStep.clear();
    // Asking uses up the pull, so a caller has to apply the result itself: nobody else will move
    // the body in this step.
    if (!s_pull->appliedThisStep.insert(body.Id()).second) return {};
    const BattleUnit* unit = BattleUnits::Of(&body);
    return CombinedDisplacement(body.Position(), unit && unit->IsBoss());
}

// Moves the bodies that didn't move themselves in this step.
void RelicBlackHoleField::OnFixedStep() {
    const Vector2 center = Node().Position();
    for (BattleUnit* unit : BattleTargets::InCircle(center, _order.Radius, Spare::Summons)) {
        const Vector2 place = unit->Node().Position();
        // Comes before the look for a body, so a unit without PhysicsBody can trigger the split
        // too.
        if (Distance(place, center) <= CoreReach) TrySplitAtCore(*unit);
        auto* body = unit->Get<PhysicsBody>();
        // The first hole to get here moves the body for all holes; the others then receive zero.
        const Vector2 pull = body ? ConsumeDisplacement(*body) : Vector2{};
        if (pull.SqrLength() > NoMoveSq) body->MoveTo(body->Position() + pull);
    }
}

void RelicBlackHoleField::TrySplitAtCore(BattleUnit& arrived) {
    // Set to zero before the order is copied below: the hole splits only once, and its children
    // inherit zero and never split. The count is used up even if no other enemy is found.
    const int count = std::exchange(_order.Splits, 0);
    if (count <= 0) return;
    const Vector2 center = Node().Position();
    BattleUnit* const spared[] = {&arrived};
    const float range = std::max(SearchRange, 3.0f * _order.MaxTravel);
    for (const BattleUnit* enemy : BattleEnemyQueries::CollectNearestEnemies(center, range, count, spared)) {
        // The child gets what is left of LifeSeconds, which Spawn raises to at least 0.4 s.
        BlackHoleOrder child = _order;
        child.From = center;
        child.Ahead = 0.0f;
        const Vector2 way = Vector2{enemy->Node().Position()} - center;
        child.Direction = way.NormalizedOr(_order.Direction, ShortestWay);
        child.OrbitLaps = 0;
        Spawn(child);
    }
}
