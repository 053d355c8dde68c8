/*
 * Turns an order into a finished unit and runs its life until the reward is paid. Setup computes
 * the numbers first and builds the body from them. OnFixedStep turns away paused, frozen, sleeping
 * and trait-driven monsters, then hands over to the subclass through Act or ActCharmed. Damage
 * passes immunity, evasion and mitigation, alerts the surroundings and may end in Die. The
 * subclass supplies its numbers through GetBuild, CoreStats and SetUpReach, so nothing here may
 * assume melee.
 */
#include "Battle/Enemies/LetterMonster.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Enemies/MonsterDeathShatterVfx.h"
#include "Battle/Enemies/MonsterMoveSquashVisual.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/MonsterHpBar.h"
#include "Battle/Loot/MonsterLoot.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/MonsterAlertSystem.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/VocabEconomyProfile.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr float SwarmArmour = 0.85f;  // of defence and resist
constexpr float SwarmReward = 0.32f;
constexpr float FullBodyScale = 1.5f;
constexpr LetterTraitTuning::Floats TierBodyScale = {1.22f, 1.42f, 1.7f, 1.0f};
constexpr float DashBodyScale = 0.9f, RegenBodyScale = 1.15f;

constexpr float SleepDistMul = 2.35f;  // × chase range
constexpr float TapDamage = 18.0f;
constexpr float ExecuteAmount = 1'000'000'000.0f;

constexpr LetterTraitTuning::Floats RewardFactor = {3.0f, 8.0f, 20.0f, 1.0f};
constexpr float GoldShare = 0.23333333f;
constexpr float SmallestRewardWithLoot = 0.5f;

constexpr float AllyAlertMargin = 2.0f, AllyAlertExtension = 4.0f;

}  // namespace

// --- Being made ---

void LetterMonster::Setup(const LetterMonsterOrder& order) {
    // The order, trait and letter stats come first, because CoreStats and SetUpReach, called
    // further down, read these fields.
    _order = order;
    const LetterMonsterProfile::Profile& profile = LetterMonsterProfile::Get(order.letter);
    _special = profile.Special;
    _trait = profile.Trait;
    _letterStats = LetterMonsterCombatStats::Resolve(order.letter, order.qualityTier);

    const LetterMonsterCoreStats core = CoreStats();
    // The letter's bonuses are added before the tier multiplies, so the multiplier scales them
    // too: 100 + 20 at a factor of 1.5 gives 180, not 170.
    _maxHp = core.Hp + _letterStats.BonusHp;
    _damage = core.Atk + _letterStats.BonusAtk;
    _def = core.Def + _letterStats.BonusDef;
    _resist = core.Res;
    SetUpReach(profile);
    // Has to follow SetUpReach, which may assign _moveSpeed outright and would wipe the bonus. It
    // goes by the order's separate speed tier, not by its quality tier.
    _moveSpeed += LetterMonsterCombatStats::Resolve(order.letter, order.moveSpeedQualityTier).BonusMoveSpeed;
    ApplyTierAndTrait();
    if (order.isSwarmMinion) ApplySwarm();
    // Filled after the last multiplier, so the monster starts at full health. Any later change to
    // _maxHp has to see to _hp as well, as ScaleAsTraitSummon does.
    _hp = _maxHp;

    const Build& build = GetBuild();
    // A random first wait keeps monsters spawned together from leaping in the same step.
    _dashTimer = Random::Range(build.firstDashMin, build.firstDashMax);
    BuildBody(profile);
    Node().Add<MonsterCombatState>();
    BattleEnemyRegistry::Register(this);
    CharacterBlockerIdentity::Ensure(&Node(), IsRanged() ? CharacterBlockerIdentity::Kind::RangedMonster
                                                         : CharacterBlockerIdentity::Kind::MeleeMonster);
    // The trait comes last, when the numbers, the body and the registration are in place.
    LetterTraits::AddTo(*this, _trait);
}

void LetterMonster::ApplyTierAndTrait() {
    using namespace LetterTraitTuning;
    const int tier = _order.qualityTier;
    _maxHp *= TrackA_HpMul(tier);
    _moveSpeed *= TrackA_MoveMul(_order.moveSpeedQualityTier);
    _def *= TrackA_DefMul(tier) * DefMulForTrait(_trait);
    _damage *= TrackA_DamageMul(tier);
}

void LetterMonster::ApplySwarm() {
    const Build& build = GetBuild();
    _moveSpeed *= build.swarmSpeed;
    _rewardMul = SwarmReward;
    _maxHp *= build.swarmHp;
    _damage *= build.swarmDamage;
    _def *= SwarmArmour;
    _resist *= SwarmArmour;
}

void LetterMonster::BuildBody(const LetterMonsterProfile::Profile& profile) {
    const Build& build = GetBuild();
    const int tier = _order.qualityTier;
    float scale = LetterTraitTuning::BodyScaleForTrait(_trait) * Random::Range(0.9f, 1.1f);
    scale *= _order.isSwarmMinion ? build.swarmBodyScale : FullBodyScale;
    scale *= TierBodyScale(tier);
    // Tough, slow letters look bigger and quick, frail ones smaller. The square roots soften this:
    // 1.44 times the hit points at normal speed gives 1.2. Four times would give 2, which the
    // clamp cuts to 1.45.
    scale *= Math::Clamp(std::sqrt(profile.HpMul) / std::sqrt(profile.MoveSpeedMul), 0.85f, 1.45f);
    if (_special == LetterMonsterSpecial::Dash) scale *= DashBodyScale;
    if (_special == LetterMonsterSpecial::Regen) scale *= RegenBodyScale;
    Node().SetLocalScale(scale);

    _hitbox = Node().Add<BoxCollider>();
    _hitbox->SetSize({build.hitboxSize, build.hitboxSize});
    Node().Add<PhysicsBody>();

    SceneNode& visual = LetterMonsterArt::CreateBodyVisual(Node());
    // Melee monsters ask for the capital, ranged ones for the small letter. What is no letter
    // yields no sprite, and the subclass then supplies a plain body.
    if (const SpritePtr letter = LetterMonsterArt::LoadLetterSprite(_order.letter, !IsRanged())) {
        auto& view = visual.Add<SpriteView>();
        view.SetSprite(letter);
        view.SetColor(LetterMonsterArt::GetQualityTint(tier, IsRanged()));
        LetterMonsterArt::ApplyBodyRendererSorting(view);
    } else {
        MakeBodyWithoutPicture(visual);
    }
    MonsterMoveSquashVisual::Bind(Node(), visual, build.gaitAmplitude, build.gaitTilt);

    const std::string name =
        LetterMonsterProfile::BuildFloatingLabelText(_order.letter, tier, profile, _order.isSwarmMinion, IsRanged());
    if (!name.empty()) FloatingLabel::Create(&Node(), name, {.fontSize = tier < 3 ? 16.0f : 20.0f});
    MonsterHpBar::Create(*this, {.width = 0.72f, .height = 0.07f, .offsetY = 0.45f});
}

void LetterMonster::OnFirstFrame() {
    _player = BattleUnits::Player();
    _map = BattleMapCache::Current();
}

void LetterMonster::OnDestroy() { BattleEnemyRegistry::Unregister(this); }

void LetterMonster::ConfigureAsBossEscort(float distToBoss) {
    _moveSpeed *= GetBuild().escortSpeedMul;
    // An escort that starts further from its boss gets a longer range. With a base of 32 and a
    // distance of 10 it is 35.5. The maximum keeps a range that is already longer.
    _chaseRange = std::max(_chaseRange, GetBuild().escortChaseRange + 0.35f * distToBoss);
}

void LetterMonster::ScaleAsTraitSummon(float hpShare, float damageShare) {
    // Divides the swarm factor out again before applying the share, so this fits only a monster
    // ordered as a swarm minion. With a swarm factor of 0.4, a full 100 became 40; a share of 0.25
    // turns that into 25. Swarm speed, armour and reward stay as they are.
    _maxHp = _maxHp / GetBuild().swarmHp * hpShare;
    _hp = _maxHp;
    _damage = _damage / GetBuild().swarmDamage * damageShare;
}

// --- Being hit ---

void LetterMonster::TakeDamage(float amount, DamageType damageType, bool isCritical) {
    // Keeps a second hit on a dead monster from calling Die again and paying twice.
    if (IsDead()) return;
    const auto luckyBy = [](float chance) { return chance > 0.0f && Random::Value() < chance; };
    if (_trait == LetterTraitId::SpellImmune && damageType == DamageType::Spell) {
        return FloatingDamageNumber::ShowSpellImmune(&Node());
    }
    const bool evades = _trait == LetterTraitId::Evasion && damageType == DamageType::Physical &&
                        luckyBy(LetterTraitTuning::EvasionChance(_order.qualityTier));
    // The trait and the letter roll separately, and the letter's evasion also works against
    // spells. With chances of 0.2 and 0.1, a physical hit lands in 0.8 × 0.9 = 72 percent of
    // cases.
    if (evades || luckyBy(_letterStats.Evasion)) return FloatingDamageNumber::ShowMiss(&Node());

    // An amount this large means a kill outright: mitigation is skipped, and an execute number
    // appears instead of a huge damage figure. Immunity and evasion have been tested by now, so
    // they can still stop it.
    if (amount >= ExecuteAmount) {
        _hp = 0.0f;
        FloatingDamageNumber::ShowExecute(&Node());
        CombatImpactFeedback::Notify(*this, CombatImpactTier::Execute, {}, true);
        return Die();
    }

    // The letter's own spell resistance comes off before the shared mitigation: at 0.2, a spell of
    // 100 goes on as 80.
    if (damageType == DamageType::Spell) amount *= 1.0f - _letterStats.SpellResist;
    const float dealt =
        DamageCalculator::ApplyMitigation(amount * Status()->IncomingDamageMultiplier(), damageType, _def, _resist);
    _hp -= dealt;
    FloatingDamageNumber::Show(&Node(), dealt, damageType, isCritical);
    const bool isKilled = _hp <= 0.0f;
    CombatImpactFeedback::Notify(*this, CombatImpactFeedback::ResolveTier(isCritical, isKilled), {}, isKilled);
    // Comes before Die, which destroys the node whose position the alert needs. So a killing blow
    // still wakes the others.
    WakeNeighbours();
    if (isKilled) Die();
}

void LetterMonster::WakeNeighbours() {
    if (!_player) return;
    const BattleUnit* nearest = NearestThreatWithin(2.0f * _chaseRange);
    // A hit can come from beyond twice the chase range. The player then stands in as the threat,
    // so threat isn't null below.
    const BattleUnit* threat = nearest ? nearest : _player.Get();
    _brain.AlertFromDamage(*this, _chaseRange, threat);
    MonsterAlertSystem::PropagateAggro(Node().Position(), threat->Node().Position(), MonsterAlertSystem::AlertRadius);
}

void LetterMonster::AlertFromAlly(Vector2 threat) {
    if (IsDead()) return;
    _brain.ForceAggro = true;
    const float distance = Distance(Node().Position(), threat);
    // Widens the range until the threat is well inside it, and never narrows it. At distance 20, a
    // range of 19 is below 22 and becomes 24, while a range of 22 stays.
    if (_chaseRange < distance + AllyAlertMargin) _chaseRange = distance + AllyAlertExtension;
    MonsterAlertSystem::TryWakeBossNear(Node().Position(), threat, MonsterAlertSystem::BossHearingRadius);
}

// A tap is an ordinary physical hit, so evasion, defence, alerts and death apply to it as usual.
void LetterMonster::OnWorldTap(PointerEvent&) { TakeDamage(TapDamage, DamageType::Physical, false); }

float LetterMonster::HealByMaxHpFraction(float share) {
    // Returns what was really healed: at 95 of 100 hit points, a share of 0.1 gives 5. The dead
    // stay dead.
    if (_maxHp <= 0.0f || share <= 0.0f || IsDead()) return 0.0f;
    const float before = _hp;
    _hp = std::min(_maxHp, _hp + _maxHp * share);
    return _hp - before;
}

bool LetterMonster::IsHiddenFromAim() const { return _traitPart && _traitPart->HidesFromAim(); }

bool LetterMonster::IsPassedByProjectiles() const { return _traitPart && _traitPart->LetsProjectilesPass(); }

// --- Dying ---

void LetterMonster::DieFromTraitSuicide() {
    // Goes straight to Die, so the reward is paid but no damage number shows and no neighbours are
    // alerted. The check makes a repeated call harmless.
    if (_hp <= 0.0f) return;
    _hp = 0.0f;
    Die();
}

void LetterMonster::Die() {
    _hp = 0.0f;
    MonsterDeathShatterVfx::Play(&Node(), _order.qualityTier);
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayMonsterDeathCry(_order.letter, IsRanged());
    // The shatter effect gets the node before its views are hidden, and the reward is paid before
    // Destroy because it reads the node's position.
    for (WorldView* view : Node().GetAllInChildren<WorldView>(true)) view->SetVisible(false);
    PayReward();
    Node().Destroy();
}

void LetterMonster::PayReward() {
    const int tier = _order.qualityTier;
    const float worth = VocabEconomyProfile::GetKDiff(_order.vocabLevel);
    const auto amount = [&](int offset, float share) {
        // The letter's character code less the offset is its base worth, so later letters pay
        // more. With offsets of 92 and 95, 'c' (99) counts 7 for experience and 4 for gold. At a
        // worth of 1 and a factor of 3 that makes 21 experience and 4 × 3 × 0.2333 = 2.8, rounded
        // to 3 gold. Rounding comes once, at the end.
        return Math::RoundToInt(worth * static_cast<float>(_order.letter - offset) * RewardFactor(tier) * _rewardMul *
                                share);
    };
    const Vector2 place = Node().Position();
    GameEvents::RaiseLetterMonsterKilled({.Letter = _order.letter,
                                          .QualityTier = tier,
                                          .IsRanged = IsRanged(),
                                          .Exp = amount(GetBuild().expOffset, 1.0f),
                                          .Gold = MonsterLoot::ScaleGold(amount(GetBuild().goldOffset, GoldShare)),
                                          .WorldDropPosition = place});
    // A swarm minion's multiplier of 0.32 is below this limit: it pays experience and gold but
    // rolls for no loot.
    if (_rewardMul < SmallestRewardWithLoot) return;
    MonsterLoot::TryDropForQualityTier(tier, place);
    MonsterLoot::TryDropDiamond(tier, place);
    MonsterLoot::TryDropTempRelic(tier, place);
}

// --- One step ---

void LetterMonster::OnFixedStep() {
    // A freeze that is merely a hit stop doesn't count as a pause, so monsters keep stepping
    // through it.
    const bool isPaused = BattleGameplayPause::IsFrozen() && !BattleGameplayPause::IsCombatHitStopOnly();
    if (!_player || !_body || isPaused || IsDead()) return;
    // Has to come before the return below. Otherwise a push received while held would be stored
    // and fling the monster once it is free.
    if (Status()->IsHeld()) _recoilVelocity = {};
    if (Status()->IsLocomotionFrozen() || IsAsleep()) return;
    // A trait that moves the unit itself takes over the whole step: no targeting, walking or
    // recoil happens here.
    if (_traitPart && _traitPart->DrivesUnit()) return;

    BattleUnit* target = NearestThreatWithin(_chaseRange);
    // Without a target in range the player's place serves as the direction for getting unstuck.
    const Vector2 toward = (target ? target : _player.Get())->Node().Position();
    EnemyLocomotion::CorrectIfStuck(_body.Get(), _map.Get(), toward);
    if (IsCharmAlly()) return ActCharmed();
    // Even an idle monster commits a move, or a push from a hit would not show.
    if (!target) return DriftWithRecoil(toward);
    Act(*target);
}

// Hundreds of monsters stand far away. This cheap check is all that they do.
bool LetterMonster::IsAsleep() const {
    // Once roused, a monster stays awake at whatever distance. Otherwise it sleeps beyond 2.35
    // times its chase range from the player: 44.65 for a range of 19. Squares are compared to save
    // the root.
    if (_brain.ForceAggro || _brain.WasAggro()) return false;
    const float range = SleepDistMul * _chaseRange;
    return SqrDistance(Node().Position(), _player->Node().Position()) > range * range;
}

BattleUnit* LetterMonster::NearestThreatWithin(float range) const {
    return BattlePlayerSideThreatQueries::FindNearestThreatTarget(Node().Position(), range, _player.Get());
}

float LetterMonster::DistanceTo(const BattleUnit& target) const {
    return Distance(Node().Position(), target.Node().Position());
}

bool LetterMonster::IsMeleeContact(const BattleUnit& target, float slack) const {
    return BattlePlayerSideThreatQueries::IsInPhysicalContact(_hitbox.Get(), &target, slack);
}

void LetterMonster::Regenerate() {
    if (_hp >= _maxHp) return;
    if (_special == LetterMonsterSpecial::Regen) {
        // Both kinds of regeneration add up, and the cap below covers their sum. The share is per
        // second: 0.02 of 200 hit points heals 4 a second.
        _hp += _maxHp * LetterTraitTuning::RegenHpFracPerSec(_order.qualityTier) * Clock::FixedDelta;
    }
    _hp = std::min(_maxHp, _hp + _letterStats.HpRegenPerSec * Clock::FixedDelta);
}

float LetterMonster::RollDamage() const {
    return _letterStats.RollAttackDamage(_damage) * Status()->LetterEmpowerDamageMul();
}

EnemyLocomotion::MoveResult LetterMonster::PlanWalk(const EnemyAiIntent& intent) {
    const Vector2 place = Node().Position();
    if (!intent.WantsMove) return EnemyLocomotion::IdleAt(place);
    const float ground = _map ? _map->GetMoveSpeedMultiplier(place) : 1.0f;
    // The distance for this one step. Ground and statuses multiply: a speed of 3 on ground of 0.5,
    // slowed to 0.8, covers 1.2 units a second.
    const float step = _moveSpeed * ground * Status()->GetMoveSpeedMultiplier() * Clock::FixedDelta;
    const auto move = _locomotion.Execute(intent.MoveMode, place, intent.Goal, intent.Direction, step, _map.Get());
    // The brain gets both the step that was planned and the move that came of it, and what it
    // returns is the move to make.
    return _brain.Judge(intent, move, step);
}

void LetterMonster::Commit(EnemyLocomotion::MoveResult move, Vector2 extra, Vector2 toward) {
    // Walk, leap and recoil are summed into one move, so the body is moved once a step. The stuck
    // check follows, since it concerns the place where the body ended up.
    move.Add(extra + EnemyLocomotion::ConsumeRecoilDelta(_recoilVelocity, _body.Get(), _map.Get()));
    EnemyLocomotion::ApplyMove(_body.Get(), _hitbox.Get(), move);
    EnemyLocomotion::CorrectIfStuck(_body.Get(), _map.Get(), toward);
}

void LetterMonster::DriftWithRecoil(Vector2 toward) { Commit(EnemyLocomotion::IdleAt(Node().Position()), {}, toward); }
