/*
 * Flies one shot from Create to its end. Each frame takes it along its orbit or straight on, and
 * both ways go through MoveTo, which meets the enemies on that stretch and stops at a wall. Meet
 * turns a contact into a burst or a strike, and these call OnHit. A false result is handed up to
 * OnFrame, so that nothing more is done with a shot that has ended. The order is the shot's own:
 * pierces, ricochets and splits are counted down in it, and copies start with what it holds at
 * that moment.
 */
#include "Battle/Relics/AttackProjectile.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Relics/RelicProjectileArcLink.h"
#include "Battle/Relics/RelicProjectileEffects.h"
#include "Battle/Relics/WeaponHits.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattleTargets.h"
#include "Engine/Graphics/Pictures.h"
#include "UI/UiPalette.h"
#include "Word/RelicDeliveryRules.h"

namespace {

// Used for the line of flight and for blasts alike, so a blast doesn't catch a unit that the shot
// itself would fly past.
constexpr Spare Spared = Spare::Charmed | Spare::Hidden | Spare::Summons;
constexpr float HomingSearchRadius = 80.0f, RicochetSearchRadius = 18.0f;
constexpr float MissileRestSeconds = 1.0f / 30.0f;
constexpr float CriticalBurstScale = 1.25f;
// Holds even if the multiplier is zero or negative: 0.05 is raised to 0.2, a fifth of the usual
// flight time.
constexpr float ShortestDurationMul = 0.2f;
constexpr float HalfSquare = 0.2f;  // of the square that replaces a missing picture
constexpr float ShortestWay = 0.01f;

RelicDeliveryForm FormOf(const RelicProjectileSet& set) { return RelicDeliveryRules::FormFromSetSlug(set.Slug); }

}  // namespace

// --- Beginning ---

AttackProjectile& AttackProjectile::Create(AttackProjectileOrder order) {
    // Set and OnHit must be filled in, since both are used without a check. The order has to be in
    // place before Begin, which reads the set, the direction and the shooter from it.
    SceneNode& node = SceneNode::Create("Projectile");
    node.SetPosition(Vector3{order.From});
    auto& shot = node.Add<AttackProjectile>();
    shot._order = std::move(order);
    shot.Begin();
    return shot;
}

void AttackProjectile::Begin() {
    const SceneNode* shooter = _order.Shooter.Get();
    _direction = _order.Direction.NormalizedOr({1.0f, 0.0f}, ShortestWay);
    // The range found here is written back into the order, so copies fly with the same one without
    // asking the shooter again.
    if (!_order.AttackRange) {
        const auto* stats = shooter ? shooter->Get<PlayerStats>() : nullptr;
        _order.AttackRange = stats ? stats->Totals().TotalAttackRange : PlayerStats::BaseAttackRange;
    }
    _speed = RelicProjectileArt::GetProjectileSpeed(_order.Set->Slug);
    _flightSecondsLeft = std::max(_order.DurationMul, ShortestDurationMul) *
                         RelicProjectileArt::GetProjectileFlightSeconds(_order.Set->Slug, *_order.AttackRange);
    // The shot is put on its circle before the first frame. Otherwise its first stretch would run
    // from the muzzle to the circle and hit whoever stands between.
    if (_order.OrbitLaps > 0 && !_order.IsCopy && shooter) {
        _orbit = RelicOrbitFlightState::CreateWhereFree(_order.OrbitLaps, _order.OrbitRadius, _direction, *shooter);
        if (_orbit.IsOrbiting()) Node().SetPosition(_orbit.WorldPosition(shooter->Position()));
    }
    Show();
    if (!_order.IsCopy) RelicProjectileArcHub::TryAttach(Node());
}

void AttackProjectile::Show() {
    _pictures = &RelicProjectileArt::TryLoadTravelAnimationFrames(_order.Set->Slug, _order.Tier);
    // Without pictures the node gets no SpriteView, which is why ShowFlight leaves early in that
    // case.
    if (_pictures->empty()) {
        Pictures::FlatQuad(Node(), HalfSquare, HalfSquare, UiPalette::Warning);
        return;
    }
    auto& view = Node().Add<SpriteView>();
    view.SetSprite(_pictures->front());
    view.SetColor(RelicProjectileArt::TierTint(_order.Tier));
    view.SetSortingOrder(_order.Set->TravelSortingOrder());
    Pictures::FitWidth(view, _order.Set->TravelWorldWidth);
    Node().SetRotation(Math::AngleOf(_direction));
}

// --- Flying ---

void AttackProjectile::OnFrame() {
    const float delta = Clock::Delta();
    if (delta <= 0.0f) return;  // in a pause it hits nobody either
    // A missile at rest neither moves nor hits. This is where its node finally goes.
    if (_restsFor > 0.0f) {
        _restsFor -= delta;
        if (_restsFor <= 0.0f) Node().Destroy();
        return;
    }
    // If the shooter disappears during the laps, the shot flies straight on along its last
    // tangent, and only then does its flight time begin to run.
    const bool circles = _orbit.IsOrbiting() && _order.Shooter;
    if (circles ? Circle(delta) : FlyStraight(delta)) ShowFlight(delta);
}

// After its laps it goes for the nearest enemy.
bool AttackProjectile::Circle(float delta) {
    // The result is kept until after the move, so that the last step of the orbit still meets its
    // enemies. The tangent is set before the move because strikes use it as their direction.
    const bool goesOn = _orbit.Advance(_speed, delta);
    _direction = _orbit.TangentDir();
    if (!MoveTo(_orbit.WorldPosition(_order.Shooter->Position()))) return false;
    if (goesOn) return true;
    if (const BattleUnit* enemy = NearestEnemy()) {
        const Vector2 way = enemy->Node().Position() - Node().Position();
        _direction = way.NormalizedOr(_direction, ShortestWay);
    }
    return true;
}

bool AttackProjectile::FlyStraight(float delta) {
    _flightSecondsLeft -= delta;
    // On the frame when time runs out the shot no longer moves. It divides before it is destroyed,
    // since the copies start from its place and direction. A shot that ends at a wall or an enemy
    // doesn't come through here.
    if (_flightSecondsLeft <= 0.0f) {
        DivideAtEnd();
        Node().Destroy();
        return false;
    }
    if (_order.HomingDegPerSec > 0.0f) Home(delta);
    const float way = _speed * delta;
    if (!MoveTo(Node().Position() + _direction * way)) return false;
    // Bent only after the move, at the new place, so a deflection shows in the next frame's
    // stretch.
    _direction = _deflection.Bend(_direction, Node().Position(), way);
    return true;
}

const BattleUnit* AttackProjectile::NearestEnemy() const {
    return BattleEnemyQueries::FindNearestEnemy(Node().Position(), HomingSearchRadius);
}

// Turns to the nearest enemy, but never back.
void AttackProjectile::Home(float delta) {
    const BattleUnit* enemy = NearestEnemy();
    if (!enemy) return;
    const Vector2 way = enemy->Node().Position() - Node().Position();
    // Only the nearest enemy is considered: if that one is behind, the shot doesn't look for
    // another ahead of it.
    if (way.Length() <= ShortestWay || Dot(_direction, way) < 0.0f) return;
    // A limit on the turn, not a fixed turn: 180 degrees per second allows 3 degrees in a frame of
    // 1/60 second.
    _direction = Math::RotateTowards(_direction, way, _order.HomingDegPerSec * delta);
}

void AttackProjectile::ShowFlight(float delta) {
    if (_pictures->empty()) return;
    const size_t frame = _flightPlayer.Once(delta, _pictures->size());
    if (frame != FramePlayer::Ended) Get<SpriteView>()->SetSprite((*_pictures)[frame]);  // the last one stays
    Node().SetRotation(Math::AngleOf(_direction));
}

// --- What is in the way ---

bool AttackProjectile::MoveTo(Vector2 next) {
    const Vector2 from = Node().Position();
    // The wall is found first and cuts the line short, so enemies behind it aren't met. Those in
    // front of it are hit before the shot ends there.
    const auto wall = ProjectileLinecastHelper::TryGetWallBlockPoint(from, next, _order.Shooter.Get());
    for (BattleUnit* enemy : BattleTargets::AlongLine(from, wall.value_or(next), Spared)) {
        if (!Meet(*enemy)) return false;
    }
    if (!wall) {
        Node().SetPosition(next);
        return true;
    }
    // Remaining pierces don't help against a wall.
    Bursts() ? Burst(*wall) : ShowHit(*wall);
    Node().Destroy();
    return false;
}

bool AttackProjectile::HasHit(const BattleUnit& enemy) const {
    return std::ranges::any_of(_hit, [&enemy](const Ref<BattleUnit>& hit) { return hit == &enemy; });
}

// True means that the shot flies on. Enemies that are dead or already hit use up no pierce.
bool AttackProjectile::Meet(BattleUnit& enemy) {
    if (enemy.IsDead() || HasHit(enemy)) return true;
    const Vector2 place = enemy.Node().Position();
    Bursts() ? Burst(place) : Strike(enemy);
    // Counted after the hit: with a Penetration of 2 the shot passes through two enemies and ends
    // at the third. A copy sent by this very hit still carries the pierce that is used up here.
    if (_order.Penetration-- > 0) return true;

    // The node moves to the burst and stays for the rest, but the false result ends its flight at
    // once.
    if (Bursts()) {
        Node().SetPosition(place);
        _restsFor = MissileRestSeconds;
    } else {
        ShowHit(place);
        Node().Destroy();
    }
    return false;
}

void AttackProjectile::Burst(Vector2 center) {
    bool hitsAnybody = false;
    const float radius = _order.Set->ExplosionDamageRadiusWorld * _order.BlastScale;
    for (BattleUnit* enemy : BattleTargets::InCircle(center, radius, Spared)) {
        // A missile that pierces bursts again at the next enemy. The list keeps those caught by an
        // earlier blast from being hit twice.
        if (enemy->IsDead() || HasHit(*enemy)) continue;
        hitsAnybody = true;
        _hit.emplace_back(enemy);
        _order.OnHit(*enemy, CombatImpactFeedback::ExplosionRadialDir(center, enemy->Node().Position()));
    }
    ShowHit(center);
    if (GameAudio* audio = GameAudio::Instance()) {
        audio->PlayWeaponExplode(_order.Set->Slug);
        if (hitsAnybody) audio->PlayWeaponHit(_order.Set->Slug);
    }
    CombatImpactFeedback::NotifyExplosionImpulse(FormOf(*_order.Set), _order.IsCritical, {0.0f, 1.0f});
}

void AttackProjectile::Strike(BattleUnit& enemy) {
    // Taken before the hit and the push, so the copy starts where the enemy stood, whatever these
    // do to it.
    const Vector2 place = enemy.Node().Position();
    _hit.emplace_back(enemy);
    _order.OnHit(enemy, _direction);
    // The damage call above is made even when the shooter is gone; pushing and trimming need it.
    if (const SceneNode* shooter = _order.Shooter.Get()) {
        const CombatImpactContext blow{.Form = FormOf(*_order.Set), .ImpactDir = _direction};
        if (!_order.Set->NeverPushes) WeaponHits::Push(*shooter, enemy, blow, _order.IsCritical);
        if (_order.TrimsCooldowns) WeaponHits::TrimSkillCooldowns(*shooter);
    }
    // Splits is set to zero before the copy is made, so the copy can't divide and DivideAtEnd
    // finds nothing left. A shot divides once: at its first strike or at the end of its flight.
    if (std::exchange(_order.Splits, 0) > 0) SendCopy(place, _direction, &enemy);
    Ricochet(enemy);
}

void AttackProjectile::ShowHit(Vector2 at) {
    // Affects the picture only. A critical burst with a BlastScale of 1.2 is drawn at 1.5, while
    // its damage radius keeps 1.2.
    const float scale = Bursts() ? _order.BlastScale * (_order.IsCritical ? CriticalBurstScale : 1.0f) : 1.0f;
    if (_order.Set->UsesPoisonAdhereOnHit) return;  // the skill marks whom it poisons
    RelicProjectileHitEffect::Spawn(at, *_order.Set, _order.Tier, _direction, scale);
}

// --- Copies ---

// With the pierces and ricochets that this one has left.
void AttackProjectile::SendCopy(Vector2 from, Vector2 direction, BattleUnit* spared) {
    // Without room the copy is left out, but the split or ricochet has already been counted.
    if (!LiveShot::HasRoomForCopy()) return;
    AttackProjectileOrder copy = _order;
    copy.From = from;
    copy.Direction = direction;
    copy.DurationMul = 1.0f;
    copy.IsCopy = true;
    AttackProjectile& shot = Create(std::move(copy));
    // The copy starts close to this enemy and would otherwise hit it again at once. Others that
    // the first shot has hit are not on the copy's list.
    if (spared) shot._hit.emplace_back(spared);
}

void AttackProjectile::Ricochet(BattleUnit& enemy) {
    if (_order.Ricochets <= 0) return;
    std::vector<BattleUnit*> known;
    for (const Ref<BattleUnit>& hit : _hit) known.push_back(hit.Get());
    const BattleUnit* next = BattleEnemyQueries::FindNearestEnemy(enemy.Node().Position(), RicochetSearchRadius, known);
    if (!next) return;
    // Counted before sending, so the numbers fall along the chain: from 3 ricochets the copy gets
    // 2, and its own copy 1.
    --_order.Ricochets;
    // This is where the frame's stretch began, as MoveTo sets the new place only after the hits.
    // The direction is measured from there and not from the enemy.
    const Vector2 place = Node().Position();
    const Vector2 way = next->Node().Position() - place;
    SendCopy(place, way.NormalizedOr(_direction, ShortestWay), &enemy);
}

void AttackProjectile::DivideAtEnd() {
    if (std::exchange(_order.Splits, 0) <= 0) return;
    // Two copies leave at right angles, one to each side; none goes straight on.
    for (const Vector2 side : {_direction.Perpendicular(), -_direction.Perpendicular()}) {
        SendCopy(Node().Position(), side, nullptr);
    }
}
