/*
 * Turns one reported hit into its effects. Notify resolves a recipe from the current CombatImpact
 * and the tier, settles on one direction, and hands these to the flash, recoil, hit-stop, camera,
 * sound and sparks. On the way it stores the direction and, for kills, a shatter strength under
 * the target's id, which the Consume functions hand out once. That memory and the two throttles
 * share one scene state.
 */
#include "Battle/Feedback/CombatImpactFeedback.h"

#include <algorithm>
#include <unordered_map>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/CombatHitStop.h"
#include "Battle/Feedback/CombatImpactSignatures.h"
#include "Battle/Feedback/CritHitSparkVfx.h"
#include "Battle/Feedback/EnemyHitFlash.h"
#include "Battle/Feedback/TargetThrottle.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/SharedState.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr float KillShatterMul = 1.3f, ExecuteShatterMul = 1.5f;
constexpr float MaxTraumaPerEvent = 0.55f;
constexpr float BossRecoilMul = 0.25f, BossJitterMul = 0.5f;
constexpr float StrongestRecoil = 13.0f;  // the mine's; stronger pushes are cut to it
constexpr float ShortestDirection = 0.01f;

// Seconds between two flashes, or two bursts of sparks, on one target: a barrage hits faster than flashes can be seen.
constexpr double BarrageFlashMinInterval = 0.06, CritSparkMinInterval = 0.08;

// The key is the target's id.
template <class T>
using PerTarget = std::unordered_map<uint32_t, T>;
struct Memory {
    PerTarget<Vector2> impactDirs;
    PerTarget<float> killPresentations;
    TargetThrottle barrageFlashes, critSparks;
};
SceneState<Memory> s_memory;

// A null target finds nothing and yields the default. A found entry is erased, so a second call
// for the same target gets the default too.
template <class T>
T Take(PerTarget<T>& remembered, const SceneNode* target, T otherwise) {
    const auto found = target ? remembered.find(target->Id()) : remembered.end();
    if (found == remembered.end()) return otherwise;
    const T value = found->second;
    remembered.erase(found);
    return value;
}

// The caller's direction, else the one of the current CombatImpact, else away from the player.
Vector2 DirectionOf(const BattleUnit& target, Vector2 impactDir, const CombatImpactContext& context) {
    for (const Vector2 told : {impactDir, context.ImpactDir}) {
        // A nearly zero vector is passed over, as normalizing it would turn mere noise into a full
        // direction.
        if (told.Length() > ShortestDirection) return told.Normalized();
    }
    const BattleUnit* player = BattleUnits::Player();
    const Vector2 away = player ? target.Node().Position() - player->Node().Position() : Vector3{};
    // Without a player, or with it on the same spot, the difference is about zero and the blow
    // counts as going right.
    return away.NormalizedOr({1.0f, 0.0f}, ShortestDirection);
}

void ShakeBody(BattleUnit& target, const CombatImpactRecipe& recipe, Vector2 dir) {
    // An empty recipe, as damage over time gets, leaves the body alone: no flash means no flinch
    // or jitter either.
    if (recipe.FlashSec <= 0.0f) return;
    EnemyHitFlash& flash = EnemyHitFlash::Of(target.Node());
    flash.Play(recipe.FlashIntensity, recipe.FlashSec, dir, recipe.Flinch);
    flash.PlayJitter(recipe.Jitter * (target.IsBoss() ? BossJitterMul : 1.0f), recipe.JitterSec);
}

void ShakeCamera(float trauma, Vector2 dir) {
    CameraFollow* follow = trauma > 0.0f ? CameraFollow::Main() : nullptr;
    if (follow) follow->AddTrauma(std::min(trauma, MaxTraumaPerEvent), dir);
}

void PlaySound(CombatImpactTier tier) {
    GameAudio* audio = GameAudio::Instance();
    if (!audio || tier == CombatImpactTier::Light) return;
    tier == CombatImpactTier::Crit ? audio->PlayCombatCritLayer() : audio->PlayCombatKillShatter();
}

}  // namespace

// Critical wins over killed, so a critical kill is Crit, and Notify learns of the death from its
// own flag.
CombatImpactTier CombatImpactFeedback::ResolveTier(bool isCritical, bool killed) {
    if (isCritical) return CombatImpactTier::Crit;
    return killed ? CombatImpactTier::Kill : CombatImpactTier::Light;
}

void CombatImpactFeedback::Notify(BattleUnit& target, CombatImpactTier tier, Vector2 impactDir, bool killed) {
    if (tier == CombatImpactTier::None) return;
    const bool isExecution = tier == CombatImpactTier::Execute;
    // The flag is needed for critical kills, whose tier is Crit. An execution counts even when
    // killed is false.
    if (killed || isExecution || tier == CombatImpactTier::Kill) {
        RememberKillPresentation(&target.Node(), isExecution ? ExecuteShatterMul : KillShatterMul);
    }
    const CombatImpactContext context = CombatImpact::Current();
    const CombatImpactRecipe recipe = CombatImpactSignatures::Resolve(context, tier);
    const Vector2 dir = DirectionOf(target, impactDir, context);
    RememberImpactDir(&target.Node(), dir);

    // Only barrages get as far as Pass, so other forms neither wait for the interval nor use it
    // up.
    if (context.Form != RelicDeliveryForm::Barrage ||
        s_memory->barrageFlashes.Pass(target.Node(), BarrageFlashMinInterval)) {
        ShakeBody(target, recipe, dir);
    }
    ApplyRecoil(target, dir, recipe.Recoil);
    CombatHitStop::TryBegin(recipe.HitStopSec);
    ShakeCamera(recipe.Trauma, dir);
    PlaySound(tier);
    // SkillDot is asked for here because its empty recipe would not stop the sparks. Pass comes
    // last, so that only hits entitled to sparks use up the interval.
    if (tier == CombatImpactTier::Crit && context.Contact != CombatImpactContactKind::SkillDot &&
        s_memory->critSparks.Pass(target.Node(), CritSparkMinInterval)) {
        CritHitSparkVfx::Play(CritHitSparkVfx::ContactPoint(UnitBody::Center(&target.Node()), dir), dir);
    }
}

void CombatImpactFeedback::NotifyExplosionImpulse(RelicDeliveryForm form, bool isCritical, Vector2 dir) {
    const CombatImpactContext blast{.Form = form, .Contact = CombatImpactContactKind::Explosion};
    // A blast is never graded as a kill: a mine shakes by 0.2, or by 0.35 when critical.
    ShakeCamera(CombatImpactSignatures::Resolve(blast, ResolveTier(isCritical, false)).Trauma, dir);
}

void CombatImpactFeedback::ApplyRecoil(BattleUnit& target, Vector2 dir, float force) {
    if (force <= 0.0f || dir.Length() < ShortestDirection) return;
    // The cut comes before the boss's share: a force of 20 becomes 13, and 3.25 on a boss.
    target.ApplyRecoil(dir.Normalized(), std::min(force, StrongestRecoil) * (target.IsBoss() ? BossRecoilMul : 1.0f));
}

// --- For death effects ---

void CombatImpactFeedback::RememberImpactDir(const SceneNode* target, Vector2 dir) {
    // A direction too short to normalize leaves the older one in place.
    if (target && dir.SqrLength() >= 1e-6f) s_memory->impactDirs[target->Id()] = dir / dir.Length();
}

Vector2 CombatImpactFeedback::ConsumeImpactDir(const SceneNode* target) {
    return Take(s_memory->impactDirs, target, Vector2{});
}

void CombatImpactFeedback::RememberKillPresentation(const SceneNode* target, float mul) {
    if (!target || mul <= 1.001f) return;
    float& remembered = s_memory->killPresentations[target->Id()];
    // The strongest wins: a kill's 1.3 followed by an execution's 1.5 leaves 1.5, in either order.
    remembered = std::max(remembered, mul);
}

float CombatImpactFeedback::ConsumeKillPresentation(const SceneNode* target) {
    return Take(s_memory->killPresentations, target, 1.0f);
}
