#include "Battle/Summons/MinionUnit.h"

#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SparkEmitter.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr SummonBody::Look Look{.skill = SkillId::SummonMinion,
                                .directions = 8,
                                .width = 2.415f,
                                .secondsPerStep = 0.09f,
                                .secondsPerAttackFrame = 0.07f,
                                .muzzle = 1.2909f};
constexpr MonsterHpBar::Look HpBar{
    .width = 1.05f, .height = 0.09f, .offsetY = 1.55f, .fill = Color{0.35f, 0.88f, 0.42f}};

constexpr float GunRange = 9.5f;
constexpr float DeploySeconds = 0.34f, DeployStartScale = 0.08f, DeployHiddenShare = 0.12f;

// Each has its own place behind the player and before the enemy: closer together, several look like one.
constexpr float ElbowRoom = 1.0f, FanHalfWidth = 2.3f;
constexpr float BesidePlayer = 0.5f;  // a unit this near to the player is neither before nor behind
constexpr float FrontCosine = 0.35f;  // seen from the player, between the enemy and a minion in front
constexpr double LongestRun = 0.6;
constexpr float NearestPost = 2.2f, FarthestPost = 7.5f, FarthestPostInCrowd = 8.7f;
constexpr int Crowd = 3;

// The middle stays free for the pet.
float Aside(int slot, int slots) {
    const int fromMiddle = slot - slots / 2;
    const float room = std::min(ElbowRoom, FanHalfWidth / static_cast<float>((slots + 1) / 2));
    return room * static_cast<float>(fromMiddle < 0 ? fromMiddle : fromMiddle + 1);
}

// --- The shot: it hits at once; a tracer shows its way ---

constexpr int ShotOrder = 78;
constexpr float TracerAhead = 0.52f, ShortestTracer = 0.4f;
constexpr Color TracerCore{1.0f, 0.9f, 0.55f, 0.9f}, TracerTail{1.0f, 0.65f, 0.2f, 0.55f};
constexpr Color MuzzleFlash{1.0f, 0.82f, 0.38f, 0.75f};

void ShowShot(Vector2 muzzle, Vector2 direction, float range) {
    ParticleSystem& tracer =
        SparkEmitter::Create("MinionGunTracer", muzzle + direction * TracerAhead, 0.06f, ShotOrder);
    tracer.lifetime = {0.04f, 0.08f};
    tracer.speed = {range * 5.0f, range * 7.0f};
    tracer.size = {0.045f, 0.085f};
    tracer.color = {TracerCore, TracerTail};
    tracer.bursts = {{0.0f, Math::Clamp(Math::RoundToInt(1.6f * range), 3, 8)}};
    tracer.shape = {
        .kind = ParticleShape::Kind::Cone, .radius = 0.015f, .angle = 0.6f, .direction = Math::AngleOf(direction)};
    tracer.colorOverLife = Gradient({{0.0f, Color::White}, {1.0f, TracerTail}}, {{0.0f, 0.95f}, {1.0f, 0.0f}});
    SparkEmitter::Stretch(tracer, 1.4f, 0.06f);
    tracer.Play();

    ParticleSystem& flash = SparkEmitter::Create("MinionMuzzleFlash", muzzle, 0.04f, ShotOrder);
    flash.lifetime = {0.03f, 0.06f};
    flash.speed = {0.3f, 0.9f};
    flash.size = {0.06f, 0.12f};
    flash.color = MuzzleFlash;
    flash.bursts = {{0.0f, 4}};
    flash.shape = {
        .kind = ParticleShape::Kind::Cone, .radius = 0.01f, .angle = 18.0f, .direction = Math::AngleOf(direction)};
    flash.Play();
}

}  // namespace

MinionUnit& MinionUnit::Spawn(Vector2 place, PlayerStats& owner, float inherit, int slot, int slots) {
    auto& minion = MakeNode("SummonMinion", place, owner).Add<MinionUnit>();
    minion.Begin(owner, {.bodyName = "MinionUnit",
                         .look = Look,
                         .hpBar = HpBar,
                         .attackShare = inherit,
                         .maxHp = owner.Totals().TotalMaxHp * inherit});
    minion._slot = slot;
    minion._slots = std::max(1, slots);
    minion._aside = Aside(slot, minion._slots);
    minion._fullScale = minion._body->Node().LocalScale();
    minion.Deploy();
    return minion;
}

void MinionUnit::DismissAll() {
    for (MinionUnit* minion : Scene::FindAll<MinionUnit>()) minion->Node().Destroy();
}

// Grows out of the ground. Until it stands it neither moves nor fights.
void MinionUnit::Deploy() {
    const float rest = 1.0f - _deployed, eased = 1.0f - rest * rest;
    const float grown = Math::Clamp01(eased + 0.1f * std::sin(eased * Math::Pi));
    _body->Node().SetLocalScale(_fullScale * Math::Lerp(DeployStartScale, 1.0f, IsDeploying() ? grown : 1.0f));
    _body->SetVisible(_deployed > DeployHiddenShare);
}

void MinionUnit::OnFrame() {
    if (!IsDeploying()) return AllySummonUnit::OnFrame();
    _deployed = Math::Clamp01(_deployed + Clock::Delta() / DeploySeconds);
    Deploy();
}

AllySummonUnit::Phase MinionUnit::Decide(const BattleUnit& target, float distance) {
    const Vector2 enemy = target.Node().Position(), post = Post(target);
    const bool isInRange = distance <= GunRange;
    const bool canShoot = isInRange && ProjectileLinecastHelper::HasClearLineOfSight(Place(), enemy);
    // Once it runs to the player's front it gets there, instead of turning round at every step.
    const bool isThere = Distance(Place(), post) <= BesidePlayer;
    const bool isRunning = Clock::Now() < _runsUntil && !isThere;
    const bool isBehind = Sight().threats > 0 && !isThere && IsBehindPlayer(target);
    const bool hasRoom = distance < ElbowRoom || !StandsInComrade();
    if (canShoot && !isRunning && !isBehind && (hasRoom || !_isPostBlind)) return Phase::Engage;

    // A corner may hide the enemy from the post, or from the place just before it where the minion stopped. Then any
    // place with a clear line and room will do.
    const bool isHidden = isInRange && !canShoot && (isThere || _isPostBlind);
    _isPostBlind = isHidden || !ProjectileLinecastHelper::HasClearLineOfSight(post, enemy);
    if (_isPostBlind && canShoot && hasRoom) return Phase::Engage;
    if (isBehind && !isRunning) _runsUntil = Clock::Now() + LongestRun;
    return Phase::Pursue;
}

bool MinionUnit::IsBehindPlayer(const BattleUnit& target) const {
    const Vector2 player = Owner().Position();
    const Vector2 toEnemy = Vector2(target.Node().Position()) - player, toSelf = Place() - player;
    if (toEnemy.Length() < BesidePlayer || toSelf.Length() < BesidePlayer) return false;
    return Dot(toEnemy.Normalized(), toSelf.Normalized()) < FrontCosine;
}

// Only minions with a lower slot count: the others walk on past them.
bool MinionUnit::StandsInComrade() const {
    bool stands = false;
    BattlePlayerSideThreatQueries::ForEachRegisteredThreat([&](const BattleUnit& unit) {
        const auto* other = dynamic_cast<const MinionUnit*>(&unit);
        if (other && other->_slot < _slot) stands |= Distance(other->Place(), Place()) < ElbowRoom;
    });
    return stands;
}

void MinionUnit::Attack(BattleUnit& target, Vector2 direction) {
    _body->PlayAttack(direction);
    SkillAudio::PlaySummonFire(false);
    const Vector2 muzzle = _body->Muzzle();
    const float way = Distance(muzzle + direction * TracerAhead, target.Node().Position());
    ShowShot(muzzle, direction, Math::Clamp(way, ShortestTracer, GunRange));
    Strike(target, direction);
    SkillAudio::PlaySummonHit(false);
}

Vector2 MinionUnit::PursueGoal(const BattleUnit& target) const {
    return _isPostBlind ? Vector2(target.Node().Position()) : Post(target);
}

// On the line from the player to the enemy, farther out when many enemies are near the player.
Vector2 MinionUnit::Post(const BattleUnit& target) const {
    const Vector2 player = Owner().Position(), enemy = target.Node().Position();
    const float distance = Distance(player, enemy);
    if (distance < BesidePlayer) return enemy;
    const float post = Sight().threats >= Crowd ? std::min(0.62f * distance, FarthestPostInCrowd)
                                                : Math::Clamp(0.48f * distance, NearestPost, FarthestPost);
    return Beside(
        WalkSlide::SnapToWalkable(BattleMapCache::Current(), player + (enemy - player) / distance * post, enemy));
}

float MinionUnit::PursueSpeedMul() const {
    const int threats = Sight().threats;
    return threats >= 4 ? 2.35f : threats >= 2 ? 2.05f : 1.75f;
}
