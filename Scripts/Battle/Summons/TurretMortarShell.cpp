/*
 * Flies a mortar shell in two stages and makes it burst. Launch fixes the place of impact, the
 * damage and the radius. Rise lifts the shell out of the barrel and, at its end, works out the
 * speed for the arc; Fall then moves it under gravity until it counts as landed. The place never
 * follows the target, so a unit that walks out of the circle in time isn't hit.
 */
#include "Battle/Summons/TurretMortarShell.h"

#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/CombatImpact.h"

namespace {

constexpr SkillId Turret = SkillId::SummonTurret;
constexpr SkillPhase Shell{Turret, "projectile", {.tint = Color::White, .order = 52, .mostFrames = 1}};
constexpr SkillPhase Flash{Turret, "launch", {.tint = {0.92f, 0.78f, 0.55f, 0.9f}, .order = 74, .slowdown = 1.1f}};
constexpr SkillPhase Explosion{Turret, "hit", {.tint = {1.0f, 0.72f, 0.32f, 0.92f}, .order = 78, .slowdown = 1.05f}};
constexpr float FlashBehindMuzzle = 0.45f, NarrowestExplosion = 0.8f;

constexpr Vector2 Up{0.0f, 1.0f};
constexpr float Depth = -0.02f;
constexpr float RiseSeconds = 0.34f, RiseDistance = 0.95f, BarrelEmbed = 0.24f, RiseStartScale = 0.38f;
constexpr float SidewaysSpeed = 8.5f, ShortestArc = 0.55f, LongestArc = 1.45f;
constexpr float Gravity = 20.0f;
constexpr int RiseOrders = 26, ArcOrder = 76, ArcOrders = 8;  // the higher it is, the more it covers
constexpr float HitDistanceSq = 0.12f;

}  // namespace

void TurretMortarShell::Launch(Vector2 muzzle, Vector2 impact, float damage, float radius) {
    Flash.Play(muzzle - Up * FlashBehindMuzzle, {.degrees = 90.0f});
    SceneNode& node = SceneNode::Create("TurretMortarShell");
    auto& shell = node.Add<TurretMortarShell>();
    // The shell starts 0.24 below the muzzle and rises by 0.95, so its arc begins 0.71 above the
    // muzzle.
    shell._spawn = muzzle - Up * BarrelEmbed;
    shell._riseEnd = shell._spawn + Up * RiseDistance;
    shell._impact = impact;
    shell._damage = damage;
    shell._radius = radius;
    if (Shell.LoopOn(node)) shell._view = node.Get<SpriteView>();
    // Read after the picture is set up and before the shell is shrunk: this is the full size to
    // which Rise brings it back.
    shell._scale = node.LocalScale();
    node.SetPosition(Vector3{shell._spawn, Depth});
    node.SetLocalScale(shell._scale * RiseStartScale);
}

void TurretMortarShell::ShowExplosion(Vector2 place, float radius) {
    Explosion.Play(place, {.width = std::max(2.0f * radius, NarrowestExplosion)});
}

void TurretMortarShell::OnFrame() {
    _elapsed += Clock::Delta();
    if (_isRising) {
        Rise();
    } else {
        Fall();
    }
}

void TurretMortarShell::Rise() {
    const float t = Math::Clamp01(_elapsed / RiseSeconds);
    Node().SetPosition(Vector3{Math::Lerp(_spawn, _riseEnd, t), Depth});
    Node().SetLocalScale(_scale * Math::Lerp(RiseStartScale, 1.0f, t));
    if (_view) _view->SetSortingOrder(Shell.look.order + Math::RoundToInt(RiseOrders * t));
    if (t < 1.0f) return;

    _isRising = false;
    _elapsed = 0.0f;
    const Vector2 way = _impact - _riseEnd;
    // The flight time follows the sideways distance alone: 4.25 gives 0.5 + 0.28 = 0.78 s.
    // Straight up or down it is raised to 0.55 s, and a distance of 17 is cut to 1.45 s.
    _arcSeconds = Math::Clamp(std::abs(way.x) / SidewaysSpeed + 0.28f, ShortestArc, LongestArc);
    // Over the flight, gravity pulls the shell down by half of Gravity times the time squared. The
    // extra upward speed makes up for just that; for a flight of 1 s it is 10.
    _velocity = way / _arcSeconds + Up * (Gravity / 2.0f * _arcSeconds);
}

void TurretMortarShell::Fall() {
    _velocity.y -= Gravity * Clock::Delta();
    const Vector2 place = Vector2(Node().Position()) + _velocity * Clock::Delta();
    Node().SetPosition(Vector3{place, Depth});
    Node().SetRotation(Math::AngleOf(_velocity));
    // Zero at both ends of the arc and 1 in the middle, so the order climbs from 76 to 84 and
    // back. A quarter of the way along it is 80.
    const float height = 1.0f - std::abs(2.0f * _elapsed / _arcSeconds - 1.0f);
    if (_view) _view->SetSortingOrder(ArcOrder + Math::RoundToInt(ArcOrders * Math::Clamp01(height)));

    // The height counts only in the later part of the flight and while sinking, as the shell may
    // pass the same height on its way up. Coming within about 0.35 of the place also ends the
    // flight, and so does 1.08 times the planned time, so that a shell can't fly on for ever.
    const bool isDown = _elapsed > 0.55f * _arcSeconds && _velocity.y < 0.0f && place.y <= _impact.y + 0.08f;
    if (!isDown && SqrDistance(place, _impact) >= HitDistanceSq && _elapsed < 1.08f * _arcSeconds) return;
    Node().Destroy();
    Explode();
}

void TurretMortarShell::Explode() const {
    SkillAudio::PlayTurretHit();
    // The burst is centred on the aimed place, not on where the shell stopped, which can be
    // slightly off.
    ShowExplosion(_impact, _radius);
    for (BattleUnit* unit : BattleTargets::InCircle(_impact, _radius, Spare::Charmed | Spare::Summons)) {
        if (unit->IsDead()) continue;
        // A unit right in the centre has no direction away from it and gets an upward one.
        const Vector2 away = Vector2(unit->Node().Position()) - _impact;
        CombatImpact::Strike(*unit, _damage, DamageType::Spell, false,
                             {.ImpactDir = away.NormalizedOr(Up), .Skill = CombatImpactSkillKind::Summon});
    }
}
