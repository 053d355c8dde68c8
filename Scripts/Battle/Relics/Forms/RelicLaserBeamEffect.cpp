/*
 * Each beam is a component on a node of its own, and EnsureChain finds it again by weapon slot and
 * first enemy. In each frame Shine checks that the beam may go on, FindReached rebuilds _points,
 * LightUp moves the glow, and Tick deals damage when its time has come. OnLateFrame then draws the
 * same points, so everything depends on FindReached having run first. The planned enemies stay in
 * _targets between volleys, while _points holds only what the beam gets to in this frame.
 */
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"

#include <algorithm>

#include "Battle/Feedback/EnemyHitFlash.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Relics/AttackTargets.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Battle/Relics/RelicProjectileEffects.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"

namespace {

constexpr float TickIntervalSeconds = 0.2f, MinTickIntervalSeconds = 0.05f;
constexpr float SlowestTicks = 0.2f;
constexpr float TickDamageRatio = 0.5f;  // of one damage roll
constexpr int InnateRefractionCount = 1;
constexpr float MuzzleOffsetWorld = 0.28f;
constexpr float TargetReachEpsilon = 0.35f;
constexpr float ShortestWay = 0.01f;

constexpr float CoreWidth = 0.22f, GlowWidth = 0.48f, EndWidthMul = 0.85f;
constexpr int GlowOrder = 44, CoreOrder = 45;
constexpr int GunOrderBehindPlayer = 46, GunOrderInFrontOfPlayer = 51;
constexpr float TowardsViewer = 0.02f;

Color CoreColor(int tier) {
    const Color tint = RelicProjectileArt::TierTint(tier);
    // Each channel is lifted by the tint and capped at 1. A white tint gives red 0.95, while green
    // would be 1.25 and stops at 1.
    return {std::min(1.0f, 0.55f + 0.4f * tint.r), std::min(1.0f, 0.85f + 0.4f * tint.g),
            std::min(1.0f, 1.0f + 0.4f * tint.b), 0.95f};
}

Vector2 MuzzleTowards(const WeaponShot& shot, const BattleUnit& target) {
    const Vector2 center = shot.Player().Position();
    const Vector2 aim = target.Node().Position() - center;
    // The muzzle lies half the gun's width from the player's center, but no closer than 0.28. An
    // enemy exactly on the player gives no direction, so the beam then points right.
    return center + aim.NormalizedOr({1.0f, 0.0f}) * std::max(MuzzleOffsetWorld, 0.5f * shot.Set->CastWorldWidth);
}

// From enemy to enemy, each time to the nearest one that isn't part of the beam.
std::vector<BattleUnit*> BuildRefractionChain(const WeaponShot& shot, BattleUnit& first) {
    std::vector<BattleUnit*> chain = {&first};
    // Two ricochets and the innate refraction make three jumps, so at most four enemies.
    for (int left = InnateRefractionCount + shot.Mods.RicochetCount; left > 0; --left) {
        const Vector2 from = chain.back()->Node().Position();
        // The chain itself is the list of enemies to leave out, so the beam can't return to one it
        // already has. Reach is measured from the last enemy, not from the player.
        BattleUnit* next = BattleEnemyQueries::FindNearestEnemy(from, shot.Reach(), chain);
        if (!next) break;
        chain.push_back(next);
    }
    return chain;
}

}  // namespace

// A fire rate of 0.5 and an attack speed of 1.2 give 1.5 * 1.2 = 1.8, so a tick every 0.11 s. A
// negative fire rate counts as 0 and attack speed as at least 0.2, so the interval stays between
// 0.05 s and 1 s.
float RelicLaserBeamEffect::ResolveTickInterval(float fireRatePercent, float attackSpeedMul) {
    const float speed = (1.0f + std::max(0.0f, fireRatePercent)) * std::max(SlowestTicks, attackSpeedMul);
    return std::max(MinTickIntervalSeconds, TickIntervalSeconds / std::max(SlowestTicks, speed));
}

// --- Aiming ---

std::vector<BattleUnit*> RelicLaserBeamEffect::EnsureChain(const WeaponShot& shot, BattleUnit& first, int forks,
                                                           bool persists) {
    const std::vector<BattleUnit*> chain = BuildRefractionChain(shot, first);
    const std::vector<RelicLaserBeamEffect*> beams = Scene::FindAll<RelicLaserBeamEffect>();
    const auto known = std::ranges::find_if(beams, [&](const RelicLaserBeamEffect* beam) {
        // The chain starts with `first`, so _targets has a front element from the moment a beam is
        // set up.
        return beam->_shot.Slot == shot.Slot && beam->_targets.front() == &first;
    });
    const bool isNew = known == beams.end();
    RelicLaserBeamEffect& beam = isNew ? SceneNode::Create("LaserChain_r4").Add<RelicLaserBeamEffect>() : **known;
    // Aiming again replaces the shot and the enemies but leaves _untilTick alone, so a new volley
    // doesn't bring the next tick forward.
    beam._shot = shot;
    beam._targets.assign(chain.begin(), chain.end());
    beam._cooldownTrim = {};
    // Once a beam persists, a later volley that passes false doesn't take that away.
    beam._persists |= persists;
    beam._forks = std::max(beam._forks, forks);
    // Comes last, since Begin reads the shot and the targets and may already deal the first tick.
    if (isNew) beam.Begin();
    return chain;
}

void RelicLaserBeamEffect::PruneChainsExcept(const WeaponShot& shot, std::span<BattleUnit* const> firstTargets) {
    for (RelicLaserBeamEffect* beam : Scene::FindAll<RelicLaserBeamEffect>()) {
        // Beams of other weapon slots are left alone, as are those that Fork started.
        if (beam->_shot.Slot != shot.Slot || beam->_persists) continue;
        if (std::ranges::find(firstTargets, beam->_targets.front().Get()) == firstTargets.end()) beam->Node().Destroy();
    }
}

void RelicLaserBeamEffect::ShutdownAll() {
    for (RelicLaserBeamEffect* beam : Scene::FindAll<RelicLaserBeamEffect>()) beam->Node().Destroy();
    if (GameAudio* audio = GameAudio::Instance()) audio->ForceStopWeaponLoop("r4");
}

// --- Its look ---

void RelicLaserBeamEffect::Begin() {
    _core = AddLine("Core", CoreWidth, CoreColor(_shot.Tier), CoreOrder);
    _glow = AddLine("Glow", GlowWidth, RelicProjectileArt::TierLight(_shot.Tier).WithAlpha(0.6f), GlowOrder);
    AddGun();
    Shine();  // ticks at once: a hit stop of the blade that fires beside it would end it before its first frame
}

LineView& RelicLaserBeamEffect::AddLine(const char* name, float width, Color color, int order) {
    auto& line = SceneNode::Create(name, &Node()).Add<LineView>();
    // The beam tapers to 85 % of its width: the core goes from 0.22 to 0.187.
    line.SetWidth(width, width * EndWidthMul);
    line.SetColors(color, color);
    line.SetRoundness(4, 4);
    line.SetSortingOrder(order);
    return line;
}

void RelicLaserBeamEffect::AddGun() {
    const auto& frames = RelicProjectileArt::TryLoadCastAnimationFrames(_shot.Set->Slug, _shot.Tier);
    // Without a picture _gun stays empty, and OnLateFrame draws only the two lines.
    if (frames.empty()) return;
    SceneNode& gun = SceneNode::Create("LaserGun", &Node());
    auto& view = gun.Add<SpriteView>();
    view.SetSprite(frames.front());
    view.SetColor(RelicProjectileArt::TierTint(_shot.Tier));
    Pictures::FitWidth(view, _shot.Set->CastWorldWidth);
    _gun = gun;
}

// Units are drawn between two physics steps, and the beam has to meet them there.
void RelicLaserBeamEffect::OnLateFrame() {
    if (_points.size() < 2) return;
    std::vector<Vector3> drawn;
    for (const Point& point : _points) {
        Vector3 place = point.place;
        // Shifts the point by as much as its unit is drawn away from its physics position. The
        // muzzle carries the player's unit, so it follows the player in the same way.
        if (point.unit) place = place + point.unit->Node().DrawnPosition() - point.unit->Node().Position();
        place.z = -TowardsViewer;
        drawn.push_back(place);
    }
    _core->SetPoints(drawn);
    _glow->SetPoints(drawn);
    if (!_gun) return;
    const Vector2 aim = drawn[1] - drawn[0];
    auto* view = _gun->Get<SpriteView>();
    // When the beam points upwards the gun goes behind the player, otherwise in front.
    view->SetSortingOrder(aim.y > 0.0f ? GunOrderBehindPlayer : GunOrderInFrontOfPlayer);
    _gun->SetPosition(drawn[0]);
    RelicProjectileArt::ApplyRangedHeldWeaponAim(*_gun, view, aim);
}

// --- Burning ---

void RelicLaserBeamEffect::OnFrame() { BattleGameplayPause::IsFrozen() ? Node().Destroy() : Shine(); }

// A charmed enemy ends the beam here, since without another enemy there is no volley that would.
bool RelicLaserBeamEffect::IsValid() const {
    // Only the first enemy decides whether the beam lives. When a later one dies, FindReached
    // merely cuts the beam short there.
    const BattleUnit* first = _targets.front().Get();
    if (!_shot.Attack || !first || !BattleEnemyQueries::IsTarget(*first)) return false;
    const SceneNode& player = _shot.Player();
    const auto* hero = player.Get<BattleUnit>();
    return !(hero && hero->IsDead()) && Distance(player.Position(), first->Node().Position()) <= _shot.Reach();
}

void RelicLaserBeamEffect::Shine() {
    // Has to come before FindReached, which dereferences the first target without a check.
    if (!IsValid()) return Node().Destroy();
    FindReached();
    // Only the muzzle is left when a wall stands before the first enemy.
    if (_points.size() < 2) return Node().Destroy();
    if (!_loop) _loop.emplace("r4");
    LightUp();
    _untilTick -= Clock::Delta();
    // _untilTick starts at 0, so a new beam ticks in its first Shine. At most one tick falls in a
    // frame.
    if (_untilTick <= 0.0f) Tick();
}

// Up to the first wall, or to an enemy that is out of reach from the one before.
void RelicLaserBeamEffect::FindReached() {
    const SceneNode& player = _shot.Player();
    // Point 0 is the muzzle and not an enemy, which is why the loops over enemies start at 1.
    _points.assign(1, {MuzzleTowards(_shot, *_targets.front()), player.Get<BattleUnit>()});
    for (const Ref<BattleUnit>& target : _targets) {
        if (!target || !BattleEnemyQueries::IsTarget(*target)) return;
        const Vector2 from = _points.back().place, to = target->Node().Position();
        // A blocked stretch isn't drawn at all: the beam ends at the point before it, not at the
        // wall.
        if (!ProjectileLinecastHelper::HasClearLineOfSight(from, to, &player)) return;
        const Vector2 end = from + Math::ClampLength(to - from, _shot.Reach());
        // With a reach of 5, an enemy 5.3 away is 0.3 beyond the end and still counts, and the
        // beam snaps to it. One 5.5 away doesn't: the beam is drawn towards it but stops short and
        // deals it no damage.
        const bool isReached = Distance(end, to) <= TargetReachEpsilon;
        _points.push_back({isReached ? to : end, target, isReached});
        if (!isReached) return;
    }
}

void RelicLaserBeamEffect::LightUp() {
    std::vector<Ref<BattleUnit>> reached;
    for (size_t i = 1; i < _points.size(); ++i) {
        if (_points[i].isReached) reached.push_back(_points[i].unit);
    }
    for (const Ref<BattleUnit>& unit : _glowing) {
        if (!unit || std::ranges::find(reached, unit) != reached.end()) continue;
        EnemyHitFlash::SetSustainGlowOn(&unit->Node(), false);
        // Forgetting the unit makes its next hit a first contact again if the beam comes back to
        // it.
        _burnt.erase(unit->Id());
    }
    // Set anew in each frame, so a unit that another beam has just let go lights up again.
    for (const Ref<BattleUnit>& unit : reached) EnemyHitFlash::SetSustainGlowOn(&unit->Node(), true);
    _glowing = std::move(reached);
}

void RelicLaserBeamEffect::OnDisable() {
    // Without this, enemies would go on glowing after their beam has ended.
    for (const Ref<BattleUnit>& unit : _glowing) {
        if (unit) EnemyHitFlash::SetSustainGlowOn(&unit->Node(), false);
    }
    _glowing.clear();
}

// One damage roll for all enemies on the beam.
void RelicLaserBeamEffect::Tick() {
    const auto* stats = _shot.Player().Get<PlayerStats>();
    const float faster = stats ? stats->Totals().WeaponSpeedBonusPercent : 0.0f;
    // Added to what is left, not assigned: a tick that comes 0.01 s late shortens the next wait of
    // 0.2 s to 0.19 s.
    _untilTick += ResolveTickInterval(_shot.Mods.FireRatePercent, 1.0f + faster);
    const PlayerStats::Roll roll = _shot.Attack->RollDamage();
    // A roll of 30 burns for 15, and weak rolls still do 1.
    const float damage = std::max(1.0f, TickDamageRatio * roll.damage);
    bool isAnybodyHit = false;
    for (size_t i = 1; i < _points.size(); ++i) {
        BattleUnit* target = _points[i].unit.Get();
        if (!_points[i].isReached || !target || target->IsDead()) continue;
        isAnybodyHit = true;
        const Vector2 way = _points[i].place - _points[i - 1].place;
        Burn(*target, way.NormalizedOr({1.0f, 0.0f}, ShortestWay), damage, roll.isCritical);
        // Other beams start only after a hit on the first enemy.
        if (i == 1) Fork();
    }
    if (isAnybodyHit) _shot.PlayHitSound();
}

void RelicLaserBeamEffect::Burn(BattleUnit& target, Vector2 direction, float damage, bool isCritical) {
    const SceneNode& player = _shot.Player();
    // The insertion succeeds only for an id that isn't there yet, which tells the first contact
    // from later ticks.
    const bool isFirst = _burnt.insert(target.Id()).second;
    CombatImpact::Strike(
        target, damage, DamageType::Spell, isCritical,
        {.Form = RelicDeliveryForm::Laser,
         .Contact = isFirst ? CombatImpactContactKind::FirstSustain : CombatImpactContactKind::SustainTick,
         .ImpactDir = direction});
    if (_shot.TrimsCooldowns()) _cooldownTrim.OnHit(player, target);
    if (target.IsDead()) WeaponHits::HealOnKill(player);
    RelicProjectileHitEffect::Spawn(target.Node().Position(), *_shot.Set, _shot.Tier, direction);
}

// Once for each beam, to enemies where no other beam begins.
void RelicLaserBeamEffect::Fork() {
    // _hasForked is set only when there are forks, so a beam that gets some from a later volley
    // can still use them.
    if (_forks <= 0 || std::exchange(_hasForked, true)) return;
    std::vector<BattleUnit*> spared;
    for (const RelicLaserBeamEffect* beam : Scene::FindAll<RelicLaserBeamEffect>()) {
        // This beam's own first enemy gets onto the list too, so it isn't chosen again.
        if (beam->_shot.Slot == _shot.Slot) spared.push_back(beam->_targets.front().Get());
    }
    for (int left = _forks; left > 0; --left) {
        BattleUnit* other = AttackTargets::FindNearest(_shot.Player(), {.Range = _shot.Reach()}, spared);
        if (!other) return;
        spared.push_back(other);
        // It gets no forks, so forking can't cascade. It persists, because otherwise
        // PruneChainsExcept would end it at the next volley that doesn't aim at its first enemy.
        EnsureChain(_shot, *other, 0, true);
    }
}
