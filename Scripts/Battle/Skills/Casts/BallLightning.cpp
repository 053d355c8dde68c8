// A volley of homing balls. Each slows the enemy that it hits.
#include "Audio/GameAudio.h"
#include "Audio/SkillAudio.h"
#include "Battle/Relics/AttackProjectile.h"
#include "Battle/Relics/RelicElectricParalysisOverlay.h"
#include "Battle/Relics/RelicProjectileEffects.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Scene/Delayed.h"

namespace {

constexpr const char* Set = RelicProjectileArt::BallLightningSlug;
constexpr float ShotInterval = 0.12f;
constexpr float FlightSecondsMul = 1.15f;
constexpr float SearchRadius = 80.0f;  // when the first target has fallen
constexpr float SlowMul = 0.3f, SlowSeconds = 1.2f;
constexpr Vector2 Right{1.0f, 0.0f};

void OnHit(const SkillCast& cast, BattleUnit& target, PlayerStats::Roll roll) {
    SkillStrikes::LandRolled(cast, target, roll, CombatImpactSkillKind::BallLightning);
    // The slow and its overlay get the same 1.2 seconds, so that they end together. A target
    // killed by the hit gets neither.
    if (!target.IsDead()) {
        SkillStrikes::StatusOf(target).ApplyAdverbSlow(SlowMul, SlowSeconds);
        RelicElectricParalysisOverlay::Apply(&target.Node(), 1, SlowSeconds);
    }
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponHit(Set);
}

void Shoot(const SkillCast& cast, PlayerStats::Roll roll) {
    // Runs from a delay, and the player may be gone by then.
    if (!cast.Player) return;
    // Read anew for each ball, so that the volley leaves from where the player is now and not from
    // where the cast began.
    const Vector2 from = cast.Player->Position();
    // Prefers the target chosen at the cast while it still counts as one, then the nearest enemy
    // within SearchRadius. With neither, the ball flies to the right, as it also does when the
    // target stands practically on the player.
    const BattleUnit* target = cast.Target && BattleEnemyQueries::IsTarget(*cast.Target)
                                   ? cast.Target.Get()
                                   : BattleEnemyQueries::FindNearestEnemy(from, SearchRadius);
    const Vector2 aim = target ? (Vector2(target->Node().Position()) - from).NormalizedOr(Right, 0.01f) : Right;
    const RelicProjectileSet& set = RelicProjectileArt::SetOf(Set);
    RelicProjectileCastEffect::Spawn(*cast.Player, aim, set, 1);
    AttackProjectile::Create({.Shooter = cast.Player,
                              .From = from + aim * set.MuzzleOffsetWorld,
                              .Direction = aim,
                              .Set = &set,
                              .OnHit = [=](BattleUnit& hit, Vector2) { OnHit(cast, hit, roll); },
                              .DurationMul = FlightSecondsMul,
                              .HomingDegPerSec = BallLightningRules::HomingDegPerSec(cast.Level)});
}

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::BallLightning);
    // A single roll serves the whole volley, so all balls of one cast carry the same result.
    const PlayerStats::Roll roll = SkillStrikes::Roll(cast, BallLightningRules::HitDamage(cast.Power, cast.Level));
    for (int shot = 0; shot < BallLightningRules::ShotCount(cast.Level); ++shot) {
        // The first ball has no delay, the second waits 0.12 seconds and the third 0.24. The cast
        // and the roll are captured by value, because OnCast has returned before the later ones
        // fire.
        Delayed::Run(ShotInterval * static_cast<float>(shot), [=] { Shoot(cast, roll); });
    }
}

}  // namespace

const ActiveSkill SkillCasts::BallLightning = {.Cast = OnCast, .Prepare = SkillCasts::FindTarget};
