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
// Whom the pull of one step takes to the centre has reached it: walking on, it would never stand there.
constexpr float CoreReach = PullCoreSpeed * Clock::FixedDelta;
constexpr float SearchRange = 18.0f;
constexpr float SpinDegPerSec = 20.0f;
constexpr float SmallestRadius = 0.9f, ShortestLife = 0.4f, ShortestTravel = 1.2f;
constexpr float NoMoveSq = 1e-8f;
constexpr float ShortestWay = 0.01f;

// The pull of all black holes: each body gets it once in a step, from whoever moves it first.
struct PullHub {
    std::vector<RelicBlackHoleField*> wells;
    std::unordered_set<uint32_t> appliedThisStep;
    int64_t step = -1;
};
SceneState<PullHub> s_pull;

}  // namespace

float RelicBlackHoleField::MaxTravelDistance(float totalAttackRange, float scalePercent) {
    return std::max(1.4f, totalAttackRange * 0.38f * (1.0f + 0.15f * std::max(0.0f, scalePercent)));
}

// --- A life ---

RelicBlackHoleField& RelicBlackHoleField::Spawn(const BlackHoleOrder& order) {
    SceneNode& node = SceneNode::Create("RelicBlackHole");
    node.SetPosition(Vector3{order.From + order.Direction * order.Ahead});
    auto& field = node.Add<RelicBlackHoleField>();
    field._order = order;
    field._order.Radius = std::max(SmallestRadius, order.Radius);
    field._order.LifeSeconds = std::max(ShortestLife, order.LifeSeconds);
    field._order.MaxTravel = field._travel = std::max(ShortestTravel, order.MaxTravel);
    field._untilTick = TickSec;
    if (order.OrbitLaps > 0) {
        field._orbit =
            RelicOrbitFlightState::CreateWhereFree(order.OrbitLaps, order.OrbitRadius, order.Direction, *order.Player);
        if (field._orbit.IsOrbiting()) node.SetPosition(field._orbit.WorldPosition(order.Player->Position()));
    }
    RelicBlackHoleVisual::Build(node, field._order.Radius, order.Tier);
    return field;
}

void RelicBlackHoleField::OnEnable() {
    s_pull->wells.push_back(this);
    OutsidePull::Source = &ConsumeDisplacement;
}

void RelicBlackHoleField::OnDisable() { std::erase(s_pull->wells, this); }

void RelicBlackHoleField::OnFrame() {
    if (!_order.Player) return Node().Destroy();
    const float delta = Clock::Delta();
    Node().Turn(SpinDegPerSec * delta);
    if (_orbit.IsOrbiting()) {
        const bool goesOn = _orbit.Advance(Speed, delta);
        Node().SetPosition(_orbit.WorldPosition(_order.Player->Position()));
        _order.Direction = _orbit.TangentDir();
        if (!goesOn) FlyOnFromRing();
    } else if (!_lingers) {
        Fly(delta);
    } else {
        _order.LifeSeconds -= delta;
        if (_order.LifeSeconds <= 0.0f) return Collapse();
    }
    TickField(delta);
}

// To the nearest enemy, and no farther: there it stays for as much longer.
void RelicBlackHoleField::FlyOnFromRing() {
    _order.From = Node().Position();
    const BattleUnit* enemy = BattleEnemyQueries::FindNearestEnemy(_order.From, SearchRange);
    if (!enemy) return;
    const Vector2 way = Vector2{enemy->Node().Position()} - _order.From;
    _order.Direction = way.NormalizedOr(_order.Direction, ShortestWay);
    _travel = std::min(_travel, way.Length());
    _order.LifeSeconds += (_order.MaxTravel - _travel) / Speed;
    _untilTick = TickSec;  // it hurts as often whatever its laps took
}

void RelicBlackHoleField::Fly(float delta) {
    const Vector2 place = Node().Position();
    if (_order.HomingDegPerSec > 0.0f) TurnToEnemy(place, _order.HomingDegPerSec * delta);
    const Vector2 flown = place + _order.Direction * (Speed * delta) - _order.From;
    // Not a step too far at any frame rate: a blade just reaches whom it holds there.
    const Vector2 next = _order.From + Math::ClampLength(flown, _travel);
    const auto wall = ProjectileLinecastHelper::TryGetWallBlockPoint(place, next, _order.Player.Get());
    Node().SetPosition(wall.value_or(next));
    _lingers = wall || flown.Length() >= _travel;
}

// While somebody stands where its way ends, it keeps to it: the nearest one would lead it out of a crowd. Nor does it turn
// back to those whom it drags along.
void RelicBlackHoleField::TurnToEnemy(Vector2 place, float degrees) {
    const float left = _travel - Distance(_order.From, place);
    if (BattleEnemyQueries::FindNearestEnemy(place + _order.Direction * left, _order.Radius)) return;
    const std::vector<BattleUnit*> caught = BattleTargets::InCircle(place, _order.Radius, Spare::Summons);
    const BattleUnit* enemy = BattleEnemyQueries::FindNearestEnemy(place, SearchRange, caught);
    if (!enemy) return;
    const Vector2 way = Vector2{enemy->Node().Position()} - place;
    _order.Direction = Math::RotateTowards(_order.Direction, way, degrees);
}

void RelicBlackHoleField::Collapse() {
    RelicBlackHoleVisual::Burst(Node().Position());
    Node().Destroy();
}

// --- Hurting ---

void RelicBlackHoleField::TickField(float delta) {
    _untilTick -= delta;
    if (_untilTick > 0.0f) return;
    _untilTick += TickSec;  // as often at every frame rate
    std::unordered_set<uint32_t> struck;
    for (BattleUnit* enemy : BattleTargets::InCircle(Node().Position(), _order.Radius, Spare::Summons)) {
        if (enemy->IsDead()) continue;
        struck.insert(enemy->Id());
        Strike(*enemy, _inWell.contains(enemy->Id()) ? CombatImpactContactKind::SustainTick
                                                     : CombatImpactContactKind::FirstSustain);
    }
    _inWell = std::move(struck);
}

void RelicBlackHoleField::Strike(BattleUnit& enemy, CombatImpactContactKind contact) {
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
Vector2 RelicBlackHoleField::DisplacementToward(Vector2 place) const {
    const Vector2 way = Node().Position() - place;
    const float distance = way.Length();
    if (distance < CoreArriveDist || distance > _order.Radius) return {};
    const float depth = 1.0f - distance / _order.Radius;
    const float speed = Math::LerpUnclamped(PullEdgeSpeed, PullCoreSpeed, depth * depth);
    return way / distance * std::min(speed * Clock::FixedDelta, distance);
}

Vector2 RelicBlackHoleField::CombinedDisplacement(Vector2 place, bool isBoss) {
    Vector2 sum;
    for (const RelicBlackHoleField* well : s_pull->wells) sum += well->DisplacementToward(place);
    if (sum.SqrLength() < NoMoveSq) return {};
    // However many pull: else a row of them around the player would take along whom it meets.
    sum = Math::ClampLength(sum, PullCoreSpeed * Clock::FixedDelta) * (isBoss ? PullBossMul : 1.0f);
    const SceneNode* player = s_pull->wells.front()->_order.Player.Get();
    return ProjectileLinecastHelper::TryGetWallBlockPoint(place, place + sum, player).value_or(place + sum) - place;
}

int RelicBlackHoleField::CountAround(Vector2 place) {
    return static_cast<int>(std::ranges::count_if(s_pull->wells, [place](const RelicBlackHoleField* well) {
        return well->_lingers && Distance(place, well->Node().Position()) <= well->_order.Radius;
    }));
}

Vector2 RelicBlackHoleField::PullAt(Vector2 place) {
    return s_pull->wells.empty() ? Vector2{} : CombinedDisplacement(place, false);
}

Vector2 RelicBlackHoleField::ConsumeDisplacement(PhysicsBody& body) {
    if (s_pull->wells.empty()) return {};
    if (std::exchange(s_pull->step, Clock::StepCount()) != Clock::StepCount()) s_pull->appliedThisStep.clear();
    if (!s_pull->appliedThisStep.insert(body.Id()).second) return {};
    const BattleUnit* unit = BattleUnits::Of(&body);
    return CombinedDisplacement(body.Position(), unit && unit->IsBoss());
}

// Moves those who didn't move themselves in this step. Crystals have no body and stay in the ground.
void RelicBlackHoleField::OnFixedStep() {
    const Vector2 center = Node().Position();
    for (BattleUnit* unit : BattleTargets::InCircle(center, _order.Radius, Spare::Summons)) {
        const Vector2 place = unit->Node().Position();
        if (Distance(place, center) <= CoreReach) TrySplitAtCore(*unit);
        auto* body = unit->Get<PhysicsBody>();
        const Vector2 pull = body ? ConsumeDisplacement(*body) : Vector2{};
        if (pull.SqrLength() > NoMoveSq) body->MoveTo(body->Position() + pull);
    }
}

void RelicBlackHoleField::TrySplitAtCore(BattleUnit& arrived) {
    const int count = std::exchange(_order.Splits, 0);
    if (count <= 0) return;
    const Vector2 center = Node().Position();
    BattleUnit* const spared[] = {&arrived};
    const float range = std::max(SearchRange, 3.0f * _order.MaxTravel);
    for (const BattleUnit* enemy : BattleEnemyQueries::CollectNearestEnemies(center, range, count, spared)) {
        BlackHoleOrder child = _order;
        child.From = center;
        child.Ahead = 0.0f;
        const Vector2 way = Vector2{enemy->Node().Position()} - center;
        child.Direction = way.NormalizedOr(_order.Direction, ShortestWay);
        child.MaxTravel = std::min(child.MaxTravel, way.Length());  // farther on it would tear the crowd apart
        child.OrbitLaps = 0;
        Spawn(child);
    }
}
