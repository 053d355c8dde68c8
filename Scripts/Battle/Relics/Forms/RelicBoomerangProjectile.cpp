/*
 * Flies a spinning blade and cuts the enemies around it, each on a timer of its own. A blade
 * circles the player if ordered, then sweeps an arc and flies home; _orbit and _arcLeft decide
 * which of these OnFrame does. Cutting comes before moving, and a bite that doesn't kill holds the
 * blade still for a moment. The first cuts also send out copies, which are new blades made from
 * the changed order, so counters have to be lowered or cleared before Spawn.
 */
#include "Battle/Relics/Forms/RelicBoomerangProjectile.h"

#include <algorithm>
#include <vector>

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Battle/Relics/RelicProjectileArt.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Base/Colors.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr float Speed = 10.2f;  // units a second
constexpr float BaseLifeSec = 3.5f;
constexpr float ArcRadiusRangeMul = 0.4f;
constexpr float SweepDeg = 250.0f;
constexpr float ShortestRange = 2.2f;
constexpr float CatchDistance = 0.38f;

constexpr float BaseCutRadius = 0.9f;
// Counted for each enemy separately, so a crowd doesn't slow the cuts down.
constexpr float CutTickSec = 0.13f;
constexpr float BiteSeconds = 1.0f / 30.0f;
constexpr float RicochetSearchRange = 18.0f;

constexpr float HomingEncounterCutMul = 2.8f, HomingEncounterMin = 2.4f;
constexpr float HomingCenterMaxDriftMul = 0.5f;
constexpr float SmallestDriftRadius = 0.5f;

constexpr float BaseVisualRadius = 0.98f, VisualGrowth = 0.55f;
constexpr float SpinDegPerSec = 640.0f;
constexpr int SortingOrder = 80;
constexpr int StarPoints = 8;
constexpr float StarInnerRadius = 0.28f, StarWidth = 0.13f;
constexpr Color BrightIce{0.88f, 0.98f, 1.0f};
constexpr Color SparkColor{0.95f, 0.98f, 1.0f, 0.9f}, SparkEnd{0.4f, 0.7f, 0.9f};

constexpr float ShortestWay = 0.01f;

// Each point of the star has a bright and a dark side.
Mesh StarOfIce(const std::vector<Vector3>& outline, Color tier) {
    // The triangles form a fan around the centre, one for each edge of the outline, and take the
    // two colours in turn.
    const Color sides[] = {Colors::Scale(tier, 0.7f).WithAlpha(1.0f), Math::Lerp(BrightIce, tier, 0.3f)};
    Mesh star;
    for (size_t i = 0; i < outline.size(); ++i) {
        for (const Vector3 corner : {Vector3{}, outline[i], outline[(i + 1) % outline.size()]}) {
            // Corners are not shared between triangles, because neighbours need different colours
            // at the same point. Eight outline points make 24 vertices.
            star.indices.push_back(static_cast<uint16_t>(star.vertices.size()));
            star.vertices.push_back({.position = corner, .uv = {}, .color = sides[i % 2]});
        }
    }
    return star;
}

// BeginArc and DirectionToHit both need this same radius, or aimed throws would miss. A range of 5
// gives 2; ranges below 2.2 give 0.88.
float ArcRadiusOf(float attackRange) { return std::max(ShortestRange, attackRange) * ArcRadiusRangeMul; }

}  // namespace

// A multiplier of 1.5 gives 5.25 s; one below 1 shortens nothing.
float RelicBoomerangProjectile::ResolveLifetime(float durationMul) { return BaseLifeSec * std::max(1.0f, durationMul); }

// The arc begins at `from`, and `target` is the other end of a chord.
Vector2 RelicBoomerangProjectile::DirectionToHit(Vector2 from, Vector2 target, float attackRange) {
    // A chord of length d leaves a circle of radius R at asin(d / 2R) from the tangent, so the
    // throw is turned right by that angle. With a range of 5, R is 2, and a target 2 units away
    // gives asin(0.5) = 30 degrees. Targets beyond 2R can't be reached; the share is then caped at
    // 1 and the throw turned by 90 degrees.
    const Vector2 way = target - from;
    const float share = way.Length() / (2.0f * ArcRadiusOf(attackRange));
    return Math::Rotate(way.NormalizedOr({1.0f, 0.0f}, ShortestWay),
                        -std::asin(std::min(share, 1.0f)) * Math::RadToDeg);
}

// --- Beginning ---

RelicBoomerangProjectile& RelicBoomerangProjectile::Spawn(const BoomerangOrder& order) {
    SceneNode& node = SceneNode::Create("RelicBoomerang");
    node.SetPosition(Vector3{order.From + order.Direction * order.Ahead});
    auto& blade = node.Add<RelicBoomerangProjectile>();
    blade._order = order;
    // Needs both the order and the position set above.
    blade.Begin();
    return blade;
}

void RelicBoomerangProjectile::Begin() {
    if (_order.OrbitLaps > 0) {
        const Vector2 player = _order.Player->Position();
        _orbit = RelicOrbitFlightState::CreateWhereFree(_order.OrbitLaps, _order.OrbitRadius, _order.Direction,
                                                        *_order.Player);
        if (_orbit.IsOrbiting()) Node().SetPosition(_orbit.WorldPosition(player));
    }
    // A blade that flies home gets no arc: _arcLeft stays zero, and OnFrame goes straight to
    // FlyHome. If no orbit was created, the arc begins at once.
    if (!_order.FliesHome && !_orbit.IsOrbiting()) BeginArc(_order.From);
    BuildVisual();
}

void RelicBoomerangProjectile::BeginArc(Vector2 from) {
    _arcRadius = ArcRadiusOf(_order.AttackRange);
    // The centre lies to the left of the throw, so the arc starts along Direction. _homeCenter
    // keeps this place while DriftToEnemy moves _arcCenter.
    _arcCenter = _homeCenter = from + _order.Direction.Perpendicular() * _arcRadius;
    // Taken from where the blade is, not from the start of the arc. With a radius of 2 and the
    // blade 0.4 ahead, it begins about 11 degrees along the circle.
    const Vector2 out = Vector2{Node().Position()} - _arcCenter;
    _arcAngle = Math::AngleOf(out.NormalizedOr(-_order.Direction.Perpendicular(), 0.1f));
    _arcLeft = SweepDeg;
}

void RelicBoomerangProjectile::BuildVisual() {
    using Kind = ParticleShape::Kind;
    using CombatSoftParticle::Shape;
    // The picture grows more slowly than the cut: a Scale of 1 gives 0.98 × 1.55 = 1.52 here, but
    // a CutRadius of 1.8.
    const float radius = BaseVisualRadius * (1.0f + VisualGrowth * _order.Scale);
    const Color tint = RelicProjectileArt::TierTint(_order.Tier);
    const Color blade{(tint.r + 0.4f) * 0.55f, 0.92f, (tint.b + 0.4f) * 0.82f, 0.95f};

    std::vector<Vector3> star;
    for (int i = 0; i < StarPoints; ++i) {
        // Points lie outside and inside in turn, so eight of them make a star with four tips.
        const float reach = i % 2 == 0 ? radius : radius * StarInnerRadius;
        star.emplace_back(Math::DirectionOf(360.0f * static_cast<float>(i) / StarPoints) * reach);
    }
    auto& line = SceneNode::Create("FuumaStar", &Node()).Add<LineView>();
    line.SetPoints(star);
    line.SetInWorldSpace(false);
    line.SetClosed(true);
    line.SetWidth(radius / BaseVisualRadius * StarWidth, radius / BaseVisualRadius * StarWidth);
    line.SetColors(blade, blade);
    line.SetMaterial(CombatSoftParticle::AdditiveMaterial());
    line.SetSortingOrder(SortingOrder);

    auto& body = SceneNode::Create("Body", &Node()).Add<MeshView>();
    body.SetMesh(StarOfIce(star, RelicProjectileArt::TierLight(_order.Tier)));
    body.SetSortingOrder(SortingOrder - 1);

    auto& trail = Node().Add<ParticleSystem>();
    CombatSoftParticle::ApplyRenderer(trail, SortingOrder - 2, Shape::Stretched);
    trail.lifetime = 0.28f;
    trail.speed = 0.15f;
    trail.size = {0.12f, 0.28f};
    trail.color = blade.WithAlpha(0.55f);
    trail.worldSpace = true;
    trail.maxParticles = 40;
    trail.rate = 0.0f;
    // Emission follows the distance flown, so a blade that stands still leaves no new trail.
    trail.ratePerUnit = 18.0f;
    trail.shape = {.kind = Kind::Circle, .radius = 0.35f * radius};
    trail.Play();

    auto& sparks = SceneNode::Create("BladeSparks", &Node()).Add<ParticleSystem>();
    CombatSoftParticle::ApplyRenderer(sparks, SortingOrder + 1, Shape::Stretched);
    sparks.lifetime = {0.08f, 0.16f};
    sparks.speed = {1.6f, 2.8f};
    sparks.size = {0.06f, 0.14f};
    sparks.color = SparkColor;
    sparks.maxParticles = 56;
    sparks.rate = 38.0f;
    sparks.shape = {.kind = Kind::Circle, .radius = 0.96f * radius, .thickness = 0.08f};
    sparks.velocity = ParticleVelocity{.orbital = 2.4f, .radial = 0.35f};
    sparks.colorOverLife = Gradient({{0.0f, Color::White}, {0.45f, blade}, {1.0f, SparkEnd}},
                                    {{0.0f, 0.95f}, {0.35f, 0.7f}, {1.0f, 0.0f}});
    sparks.Play();
}

// --- Flying ---

void RelicBoomerangProjectile::OnFrame() {
    if (!_order.Player) return Node().Destroy();
    const float delta = Clock::Delta();
    if (delta <= 0.0f) return;  // in a pause it cuts nobody either
    // Runs before the check for freezing, so a blade held still goes on cutting, and its life goes
    // on running down.
    TickCut();
    _order.LifeSeconds -= delta;
    if (_order.LifeSeconds <= 0.0f) return Node().Destroy();

    // Cut sets only _frozenFor; this call, later in the same frame, also stops the particles. When
    // the time is used up, the same call starts them again, and the blade moves on in the next
    // frame.
    if (_frozenFor > 0.0f) return SetFrozenFor(_frozenFor - delta);
    Node().Turn(SpinDegPerSec * delta);
    if (_orbit.IsOrbiting()) {
        Circle(delta);
    } else if (_arcLeft > 0.0f) {
        FlyArc(delta);
    } else {
        FlyHome(delta);
    }
}

void RelicBoomerangProjectile::SetFrozenFor(float seconds) {
    // Zero or less means free, so the last subtraction may go below zero.
    _frozenFor = seconds;
    for (ParticleSystem* particles : Node().GetAllInChildren<ParticleSystem>()) {
        particles->SetSimulationSpeed(seconds > 0.0f ? 0.0f : 1.0f);
    }
}

void RelicBoomerangProjectile::Circle(float delta) {
    const bool goesOn = _orbit.Advance(Speed, delta);
    const Vector2 player = _order.Player->Position();
    MoveTo(_orbit.WorldPosition(player));
    // Has to follow MoveTo, which clears _arcLeft at a wall and would otherwise end the new arc at
    // once.
    if (!goesOn) BeginArc(player);
}

void RelicBoomerangProjectile::FlyArc(float delta) {
    if (_order.HomingDegPerSec > 0.0f) DriftToEnemy(delta);
    // The same angle is added to the position and taken from the rest, so the arc ends after 250
    // degrees whatever its radius. With a radius of 2 that is a way of 8.7 units.
    const float turn = RelicOrbitFlight::AngularSpeedDegPerSec(Speed, _arcRadius) * delta;
    _arcAngle += turn;
    _arcLeft -= turn;
    MoveTo(_arcCenter + Math::DirectionOf(_arcAngle) * _arcRadius);
}

// Moves the whole arc towards an enemy near the blade, but not far from where it was thrown.
void RelicBoomerangProjectile::DriftToEnemy(float delta) {
    const Vector2 place = Node().Position();
    const float encounter = std::max(HomingEncounterMin, HomingEncounterCutMul * CutRadius());
    const BattleUnit* enemy = BattleEnemyQueries::FindNearestEnemy(place, encounter);
    // With no enemy near, the centre drifts back to where the throw put it.
    const Vector2 goal = enemy ? Vector2{enemy->Node().Position()} : _homeCenter;
    const float radius = std::max(SmallestDriftRadius, _arcRadius);
    // Turns degrees into a speed for the centre: 90 degrees a second at a radius of 2 gives 3.14
    // units a second.
    const float speed = _order.HomingDegPerSec * Math::DegToRad * radius;
    const Vector2 center = Math::MoveTowards(_arcCenter, goal, speed * delta);
    // Limits the total drift, not that of one frame: with a radius of 2 the centre stays within 1
    // unit of _homeCenter.
    _arcCenter = _homeCenter + Math::ClampLength(center - _homeCenter, HomingCenterMaxDriftMul * radius);
    const Vector2 out = place - _arcCenter;
    // The centre has moved but the blade hasn't, so its angle is measured again; with the old one
    // it would jump along with the centre. Very near the centre the direction means little, and
    // the old angle stays.
    if (out.Length() > 0.1f) _arcAngle = Math::AngleOf(out);
}

void RelicBoomerangProjectile::FlyHome(float delta) {
    const Vector2 player = _order.Player->Position();
    // MoveTowards doesn't pass the player, so a fast blade is caught in the next frame. One that a
    // wall keeps away lasts until LifeSeconds runs out.
    if (Distance(Node().Position(), player) < CatchDistance) return Node().Destroy();
    MoveTo(Math::MoveTowards(Node().Position(), player, Speed * delta));
}

// A wall ends the arc.
void RelicBoomerangProjectile::MoveTo(Vector2 next) {
    const auto wall = ProjectileLinecastHelper::TryGetWallBlockPoint(Node().Position(), next, _order.Player.Get());
    // From the next frame OnFrame chooses FlyHome. While the blade still circles this changes
    // nothing, as the orbit is checked first.
    if (wall) _arcLeft = 0.0f;
    Node().SetPosition(wall.value_or(next));
}

// --- Cutting ---

float RelicBoomerangProjectile::CutRadius() const { return BaseCutRadius * (1.0f + _order.Scale); }

void RelicBoomerangProjectile::TickCut() {
    for (BattleUnit* enemy : BattleTargets::InCircle(Node().Position(), CutRadius(), Spare::Summons)) {
        const auto known = _nextCutAt.find(enemy->Id());
        if (enemy->IsDead() || (known != _nextCutAt.end() && known->second > Clock::Now())) continue;
        Cut(*enemy);
    }
}

void RelicBoomerangProjectile::Cut(BattleUnit& enemy) {
    // Has to be read before the next line adds an entry.
    const bool isFirstOfAll = _nextCutAt.empty();
    // insert_or_assign starts the timer again in any case, and its second is true only for an
    // enemy that this blade has not cut before.
    const bool isFirst = _nextCutAt.insert_or_assign(enemy.Id(), Clock::Now() + CutTickSec).second;
    const Vector2 way = enemy.Node().Position() - Node().Position();
    WeaponHits::Strike(
        *_order.Player, enemy, {.Damage = _order.Damage, .IsCritical = _order.IsCritical},
        {.Form = RelicDeliveryForm::Boomerang,
         .Contact = isFirst ? CombatImpactContactKind::FirstSustain : CombatImpactContactKind::SustainTick,
         .ImpactDir = way.NormalizedOr(_order.Direction, 0.003f)});
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponHit("f");
    if (_order.TrimsCooldowns) _cooldownTrim.OnHit(*_order.Player, enemy);

    if (!enemy.IsDead()) {  // both stand still for a moment
        if (MonsterCombatState* status = enemy.Status()) status->ApplyLocalHitStop(BiteSeconds);
        // Set, not added, so several bites in one frame hold the blade no longer than one.
        _frozenFor = BiteSeconds;
    }
    if (isFirstOfAll) SendHome();
    // Also done when the cut killed the enemy, but only once for each enemy.
    if (isFirst) Ricochet(enemy);
}

// --- Copies ---

void RelicBoomerangProjectile::SendHome() {
    if (_order.Splits <= 0) return;
    BoomerangOrder copy = _order;
    copy.From = Node().Position();
    copy.Direction = (Vector2{_order.Player->Position()} - copy.From).NormalizedOr({1.0f, 0.0f}, ShortestWay);
    // Without these counters the copies can't multiply further.
    copy.Ricochets = copy.Splits = copy.OrbitLaps = 0;
    copy.Ahead = 0.0f;
    copy.FliesHome = true;
    // The count is cleared at once, so copies for which there is no room are dropped, not sent
    // later.
    for (int left = std::exchange(_order.Splits, 0); left > 0 && LiveShot::HasRoomForCopy(); --left) Spawn(copy);
}

void RelicBoomerangProjectile::Ricochet(BattleUnit& enemy) {
    if (_order.Ricochets <= 0) return;
    // Used up even if no enemy or no room is found. The copy below gets the lowered count and can
    // throw on: from 2, the blade and its copy each have 1 left, which makes up to four blades in
    // all.
    --_order.Ricochets;
    const Vector2 place = Node().Position();
    BattleUnit* const spared[] = {&enemy};
    const BattleUnit* next = BattleEnemyQueries::FindNearestEnemy(place, RicochetSearchRange, spared);
    if (!next || !LiveShot::HasRoomForCopy()) return;
    BoomerangOrder copy = _order;
    copy.From = place;
    // The copy has the same AttackRange and starts exactly at its From, so its arc matches the one
    // this direction was computed for.
    copy.Direction = DirectionToHit(place, next->Node().Position(), _order.AttackRange);
    copy.Splits = copy.OrbitLaps = 0;
    copy.Ahead = 0.0f;
    Spawn(copy);
}
