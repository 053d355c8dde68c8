/*
 * Turns a word into a fighting unit and then drives it one fixed step at a time. Creation resolves
 * the letter traits first, because fighting style, stats and trait components come from them. A
 * step regenerates, stops early while the boss can't move, looks for a target, offers the turn to
 * dash, breakout, lunge and walking in that order, and ends with the recoil. Hits arrive between
 * steps and change aggro, hit points and recoil velocity, which the next step reads. Death marks
 * the boss, hides parts of it and raises an event, but leaves the node for others to remove.
 */
#include "Battle/Boss/WordBossBehaviour.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Enemies/MonsterDeathShatterVfx.h"
#include "Battle/Enemies/MonsterHitPlayer.h"
#include "Battle/Enemies/MonsterMoveGait.h"
#include "Battle/Enemies/MonsterMoveSquashVisual.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/MonsterHpBar.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/MonsterAlertSystem.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Battle/Units/UnitBody.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "UI/UiPalette.h"
#include "Word/BossStatsCalculator.h"

using namespace BossLetterTraitTuning;

namespace {

constexpr float RangedSpeed = 6.24f, MeleeSpeed = 6.96f;
constexpr float MeleeCooldownBase = 0.6f, ShotCooldownBase = 0.95f;
constexpr float ShootRangeBase = 22.0f;
// The preferred distance of 13 becomes 14.56 with this trait.
constexpr float LongRangePreferredMul = 1.12f;
constexpr float SmallestHitboxWidth = 2.0f, HitboxHeight = 1.8f;

// A boss that already hunts keeps its target up to 58, an idle one notices it only within 52. At a
// distance of 55 the state therefore stays what it was, instead of flickering at a single border.
constexpr float DetectRange = 52.0f, LoseAggroRange = 58.0f;
// Almost none, so that touching means real contact, unlike the longer melee range that melee
// bosses strike from.
constexpr float MeleeContactSlack = 0.02f;
constexpr float KiteSpeedMul = 0.92f;
// Below this distance the shooter gets the same flag as when the bodies touch.
constexpr float CloseQuarters = 4.0f;
// Seconds between two recoils: else a boss under constant fire would never reach a player who stands still.
constexpr double RecoilInterval = 0.3;

}  // namespace

// --- Being made ---

WordBossBehaviour& WordBossBehaviour::Create(const WordEntry& word, int vocabId, Vector2 position) {
    SceneNode& node = SceneNode::Create("WordBoss_" + word.English);
    node.SetPosition(Vector3{position, 0.0f});
    auto& boss = node.Add<WordBossBehaviour>();
    boss.Setup(word, vocabId);
    return boss;
}

// The order matters: the kit must be known before the style, the style before the speed, and the
// hitbox and visuals must exist before the traits are added and the boss can act. Meant to run
// once for a boss.
void WordBossBehaviour::Setup(const WordEntry& word, int vocabId) {
    _entry = word;
    _kit = BossLetterTraitKit::Resolve(word.English);
    // One noun meaning among several is enough to make the boss ranged.
    const bool isNoun = std::ranges::find(word.PartOfSpeechList, PartOfSpeech::Noun) != word.PartOfSpeechList.end();
    _isRanged = isNoun || _kit.ForcesRanged();
    const VocabMeta* book = VocabRegistry::GetMeta(vocabId);
    // A book that isn't registered counts as level 1.
    SetUpStats(book ? book->Level : 1);
    BuildBody();

    Node().Add<MonsterCombatState>();
    BattleEnemyRegistry::Register(this);
    CharacterBlockerIdentity::Ensure(&Node(), CharacterBlockerIdentity::Kind::Boss);
    _kit.AddTo(*this);
    // Collected once, after the kit has added them; a trait added later would not be asked for
    // stealth, holding or striking. The references may become empty, so users check them.
    for (LetterTrait* trait : Node().GetAll<LetterTrait>()) _traits.emplace_back(trait);
}

void WordBossBehaviour::SetUpStats(int vocabLevel) {
    const std::string& word = _entry.English;
    // Comes first: the multipliers below read the numbers of this level from it.
    _sig = BossLetterTraitScaled::Resolve(vocabLevel);
    _maxHp = BossStatsCalculator::CalculateBossHp(word, vocabLevel) * (_kit.HpMul(_sig) * BaseHpMul);
    _atk = BossStatsCalculator::CalculateBossAtk(word, vocabLevel) * (_kit.AtkMul(_sig) * BaseAtkMul);
    _def = BossStatsCalculator::CalculateBossDef(word, vocabLevel) * (_kit.DefMul(_sig) * BaseDefMul);
    // Has no trait multiplier, unlike the three above.
    _resist = BossStatsCalculator::CalculateBossResist(word, vocabLevel) * BaseResMul;
    _hp = _maxHp;
    _regenShare = _kit.BastionRegenFracPerSec(_sig);

    _moveSpeed = (_isRanged ? RangedSpeed : MeleeSpeed) * _kit.MoveMul(_sig);
    // The floor keeps stacked speed-ups from making blows too frequent: a multiplier of 0.7 gives
    // 0.42 seconds, which becomes 0.45. The shots below have their own floor of 0.55.
    _meleeCooldown = std::max(MinMeleeDamageCooldown, _kit.AttackCdMul(_sig) * MeleeCooldownBase);
    float shootRange = ShootRangeBase;
    if (_kit.Has(LetterTraitId::LongRange)) {
        // These fields are multiplied in place, so a second call would lengthen them again. At
        // level 1 the melee range grows from 1.85 to 2.072 and the shooting range from 22 to
        // 30.36.
        _preferredDist *= LongRangePreferredMul;
        _meleeRange *= _sig.LongRangeMeleeReachMul;
        shootRange *= _sig.LongRangeShootMul;
    }
    _shooter.SetUp(std::max(MinProjCooldown, _kit.AttackCdMul(_sig) * ShotCooldownBase), shootRange);
}

void WordBossBehaviour::BuildBody() {
    const float wordWidth = LetterMonsterArt::EstimateBossWordWidth(_entry.English);
    _hitbox = Node().Add<BoxCollider>();
    // As wide as the word is estimated to be drawn, so longer words are easier to hit; a very
    // short one still gets a width of 2.
    _hitbox->SetSize({std::max(SmallestHitboxWidth, wordWidth), HitboxHeight});
    Node().Add<PhysicsBody>();

    _visualRoot = SceneNode::Create(UnitBody::BossVisualName, &Node());
    // If the letters can't be built, a plain square stands in, so the boss is still visible.
    if (!LetterMonsterArt::BuildWordComposite(*_visualRoot, _entry.English, UiPalette::Warning, true)) {
        Pictures::FlatQuad(*_visualRoot, 1.0f, 1.0f, UiPalette::Warning);
    }
    MonsterMoveSquashVisual::Bind(Node(), *_visualRoot, MonsterMoveGait::AmpBoss, MonsterMoveGait::TiltBossDeg);

    // A definition that is blank after trimming would leave an empty label, so the word itself is
    // shown.
    const std::string meaning = Text::Trim(_entry.Definition);
    FloatingLabel::Create(&Node(), meaning.empty() ? _entry.English : meaning, {.isBoss = true});
    MonsterHpBar::Create(*this, {.width = BossHpBarLayout::WidthForWordWidth(wordWidth),
                                 .height = BossHpBarLayout::Height,
                                 .offsetY = BossHpBarLayout::OffsetY,
                                 .fill = UiPalette::Danger,
                                 .isBoss = true});
}

// Until this has run there is no player, and the fixed step returns at once.
void WordBossBehaviour::OnFirstFrame() {
    _player = BattleUnits::Player();
    _map = BattleMapCache::Current();
}

void WordBossBehaviour::OnDestroy() { BattleEnemyRegistry::Unregister(this); }

// --- Being hit ---

void WordBossBehaviour::TakeDamage(float amount, DamageType damageType, bool isCritical) {
    // Also makes sure that Die runs only once, as it has no check of its own.
    if (_isDead) return;
    // Set before the dodge, so even a missed hit provokes the boss.
    _isAggro = true;
    // Only physical hits can be dodged, and a dodge ends here: no damage, no impact feedback.
    if (_kit.Has(LetterTraitId::Evasion) && damageType == DamageType::Physical &&
        Random::Value() < _sig.EvasionChance) {
        return FloatingDamageNumber::ShowMiss(&Node());
    }
    // Spell defence and status effects scale the raw amount first; armour or resistance is applied
    // to what remains.
    const auto defence = SpellDefenseRules::Resolve(true, _kit.Has(LetterTraitId::SpellImmune), damageType);
    amount = SpellDefenseRules::ScaleAmount(defence, amount, _sig.SpellResist) * Status()->IncomingDamageMultiplier();
    const float taken = DamageCalculator::ApplyMitigation(amount, damageType, _def, _resist);
    _hp -= taken;
    FloatingDamageNumber::Show(&Node(), taken, damageType, isCritical);
    if (defence == SpellDefenseRules::FloatKind::Resist) FloatingDamageNumber::ShowSpellResist(&Node());
    const bool isKilled = _hp <= 0.0f;
    CombatImpactFeedback::Notify(*this, CombatImpactFeedback::ResolveTier(isCritical, isKilled), {}, isKilled);
    if (isKilled) Die();
}

// The dead flag is set before anything is announced, so whoever handles the event already finds
// the boss dead.
void WordBossBehaviour::Die() {
    _hp = 0.0f;
    _isDead = true;
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayBossDeath();

    Reveal();
    const bool shatters = MonsterDeathShatterVfx::PlayBoss(&Node());  // the letters stay until each has burst
    // The corpse must not take part in contacts while it is still shown.
    _hitbox->SetEnabled(false);
    // Time stands still during the ceremony: what hangs on the boss would hang in the air until its end.
    for (SceneNode* part : Node().Children()) {
        // The bar always stays. The letters stay only if the shatter effect has started; otherwise
        // they are hidden here with the rest.
        const bool isBar = part->Get<MonsterHpBar>() != nullptr;
        if (!isBar && (!shatters || part != _visualRoot.Get())) part->SetActive(false);
    }
    GameEvents::RaiseBossKilled(_entry.WordId);
}

// A new push replaces the old velocity and doesn't add to it. After a push at 10.0 seconds,
// another at 10.0 replaces it, one at 10.2 is ignored and one at 10.4 counts. Ignored pushes don't
// renew the time, so constant fire still pushes now and then.
void WordBossBehaviour::ApplyRecoil(Vector2 direction, float force) {
    const double now = Clock::Now();
    // A hit pushes by itself and again with the weapon's knock-back, in the same moment.
    if (now != _pushedAt && now < _pushedAt + RecoilInterval) return;
    _pushedAt = now;
    _recoilVelocity = direction.Normalized() * force;
}

// Returns what was really restored, not what was asked for: with 195 of 200 hit points, a share of
// 0.05 asks for 10 and returns 5. The dead are not healed.
float WordBossBehaviour::HealByMaxHpFraction(float share) {
    if (share <= 0.0f || _isDead || _maxHp <= 0.0f) return 0.0f;
    const float before = _hp;
    _hp = std::min(_maxHp, _hp + _maxHp * share);
    return _hp - before;
}

bool WordBossBehaviour::IsHiddenFromAim() const {
    return std::ranges::any_of(_traits, [](const Ref<LetterTrait>& trait) { return trait && trait->HidesFromAim(); });
}

// The place is not used. Setting aggro makes the next search use the longer range, and that search
// clears it again if nobody is found.
void WordBossBehaviour::AlertFromAlly(Vector2 /*threat*/) {
    if (_isDead) return;
    _isAggro = true;
    _brain.WakeBoss();
}

// --- One step ---

void WordBossBehaviour::OnFixedStep() {
    if (_isDead || !_player || BattleGameplayPause::IsFrozen()) return;
    // The share is per second, hence the step's length; freezing stops the regeneration.
    if (_regenShare > 0.0f && !Status()->IsFrozen()) HealByMaxHpFraction(_regenShare * Clock::FixedDelta);
    if (Status()->IsHeld()) {
        // Motion under way is dropped, so the boss doesn't finish an old push or lunge once it is
        // released.
        _recoilVelocity = {};
        _lunge.CutOff();
        _breakout.CutOff();
    }
    // Returns before the search for a target, so aggro and the stun cooldown stand still
    // meanwhile.
    if (Status()->IsLocomotionFrozen()) return;

    BattleUnit* target = FindTarget();
    if (target) {
        Fight(*target);
    } else {
        _breakout.CutOff();
        _lunge.Step();  // the letters return from a target that they have killed
    }
    DriftWithRecoil((target ? target : _player.Get())->Node().Position());
}

// Picks the nearest threat and settles aggro for this step.
BattleUnit* WordBossBehaviour::FindTarget() {
    const float range = _isAggro ? LoseAggroRange : DetectRange;
    BattleUnit* target = BattlePlayerSideThreatQueries::FindNearestThreatTarget(Place(), range, _player.Get());
    // With no target, the player's place still gives a direction for freeing a stuck body.
    const Vector2 toward = (target ? target : _player.Get())->Node().Position();
    EnemyLocomotion::CorrectIfStuck(_body.Get(), _map.Get(), toward);
    // Must come before the flag is overwritten, as it wakes the brain only on the change from idle
    // to hunting.
    if (target && !_isAggro) _brain.WakeBoss();
    _isAggro = target != nullptr;
    _brain.SetBossEngaged(_isAggro);
    return target;
}

// The first way of moving that claims the step ends it, so two of them never steer the body
// together.
void WordBossBehaviour::Fight(BattleUnit& target) {
    const float distance = Distance(Place(), target.Node().Position());
    // Runs down only in steps with a target.
    _stunCooldown = std::max(0.0f, _stunCooldown - Clock::FixedDelta);
    if (_dash.TryDash(target, distance)) return;
    if (_breakout.IsCharging()) return _breakout.StepCharge();
    if (_isRanged) return FightFromAfar(target, distance);
    FightHandToHand(target, distance);
}

void WordBossBehaviour::FightHandToHand(BattleUnit& target, float distance) {
    const bool isInReach = BattlePlayerSideThreatQueries::IsInPhysicalContact(_hitbox.Get(), &target, _meleeRange);
    // A running lunge goes on even if the target has left its reach; a new one is tried only when
    // none runs.
    if (_lunge.IsRunning() || _lunge.TryStart(target, isInReach)) {
        _lunge.Step();
        return _breakout.Watch(target, distance, isInReach, false);
    }
    const EnemyAiIntent intent = _brain.TickBossMelee(Place(), &target, distance, isInReach);
    const bool moved = intent.WantsMove && Walk(intent, 1.0f);
    if (!intent.WantsMove) _locomotion.ResetNavigation();
    // The last flag reports a boss that wants to walk but got nowhere, which is what the breakout
    // watches for.
    _breakout.Watch(target, distance, isInReach, intent.WantsMove && !moved);
}

void WordBossBehaviour::FightFromAfar(BattleUnit& target, float distance) {
    const bool touches = IsTouching(target);
    // A ranged boss lunges only on contact, and its shooter keeps ticking meanwhile.
    if (_lunge.IsRunning() || (touches && _lunge.TryStart(target, true))) {
        _lunge.Step();
        _breakout.Watch(target, distance, touches, false);
        return _shooter.Tick(target, distance, true);
    }
    const EnemyAiIntent intent = _brain.TickBossRangedKite(Place(), &target, _preferredDist, distance);
    // Called even without a wish to move; Walk then applies only the recoil.
    const bool moved = Walk(intent, KiteSpeedMul);
    // Being cornered counts as blocked too, even if the boss still moved a little.
    _breakout.Watch(target, distance, touches, intent.IsCornered || (intent.WantsMove && !moved));
    _shooter.Tick(target, distance, touches || distance < CloseQuarters);
}

bool WordBossBehaviour::Walk(const EnemyAiIntent& intent, float speedMul) {
    auto move = EnemyLocomotion::IdleAt(Place());
    if (intent.WantsMove && !IsHeldByTrait()) {
        float status = Status()->GetMoveSpeedMultiplier();
        if (_kit.Has(LetterTraitId::FastMove) || _kit.Has(LetterTraitId::SpeedAura)) {
            // Limits the total boost for bosses that already have a speed trait. At level 1 a
            // status multiplier of 1.6 counts as 1.35, while a slow of 0.7 stays.
            status = std::min(status, _sig.MoveSpeedMulCap);
        }
        // The distance for this one step, not a speed.
        const float step = _moveSpeed * speedMul * GroundSpeedMul() * status * Clock::FixedDelta;
        move = _brain.Judge(
            intent, _locomotion.Execute(intent.MoveMode, Place(), intent.Goal, intent.Direction, step, _map.Get()),
            step);
    }
    move.Add(EnemyLocomotion::ConsumeRecoilDelta(_recoilVelocity, _body.Get(), _map.Get()));
    EnemyLocomotion::ApplyMove(_body.Get(), _hitbox.Get(), move);
    return move.Moved;
}

// The last move of a step counts, so a boss that is hit recoils instead of walking.
void WordBossBehaviour::DriftWithRecoil(Vector2 toward) {
    auto move = EnemyLocomotion::IdleAt(Place());
    move.Add(EnemyLocomotion::ConsumeRecoilDelta(_recoilVelocity, _body.Get(), _map.Get()));
    EnemyLocomotion::ApplyMove(_body.Get(), _hitbox.Get(), move);
    EnemyLocomotion::CorrectIfStuck(_body.Get(), _map.Get(), toward);
}

// --- For its ways of fighting ---

float WordBossBehaviour::ExtentTowards(Vector2 direction) const {
    // For a box of 6 by 1.8 the halves are 3 and 0.9. Straight to the side gives 3; towards (0.6,
    // 0.8) the sides lie at 5 and 1.125, and the nearer one, 1.125, is the edge. The tiny minimum
    // prevents a division by zero along an axis.
    const Vector2 half = _hitbox ? _hitbox->Size() / 2.0f : Vector2{1.0f, 1.0f};
    return std::min(half.x / std::max(std::abs(direction.x), 1e-4f), half.y / std::max(std::abs(direction.y), 1e-4f));
}

float WordBossBehaviour::GroundSpeedMul() const { return _map ? _map->GetMoveSpeedMultiplier(Place()) : 1.0f; }

bool WordBossBehaviour::IsHeldByTrait() const {
    return std::ranges::any_of(_traits,
                               [](const Ref<LetterTrait>& trait) { return trait && trait->BlocksLocomotion(); });
}

bool WordBossBehaviour::IsTouching(const BattleUnit& target) const {
    return BattlePlayerSideThreatQueries::IsInPhysicalContact(_hitbox.Get(), &target, MeleeContactSlack);
}

float WordBossBehaviour::OutgoingDamage(float base) const { return base * Status()->LetterEmpowerDamageMul(); }

void WordBossBehaviour::StrikeMelee(BattleUnit& target) {
    // Set before the outcome is known, so a blow that does no damage costs the same rest.
    _lunge.RestFor(_meleeCooldown);
    const bool hits = BattlePlayerSideThreatQueries::TryApplyThreatDamage(
        &target, OutgoingDamage(_atk), DamageType::Physical, &Node(), DamageElement::None);
    _shooter.ShowAttack(target.Node().Position());
    // The stun is taken only after a hit on the player; blows on others don't use up its cooldown.
    if (hits && target.IsPlayer()) MonsterHitPlayer::ApplyStun(target, TakeStunSeconds());
    Reveal();
}

// Asking has a cost: a result above 0 starts the cooldown, so call it once per hit and only when
// the stun will be applied. At level 1 it gives 0.5 seconds, then 0 for the next 2.
float WordBossBehaviour::TakeStunSeconds() {
    if (!_kit.Has(LetterTraitId::StunOnHit) || _stunCooldown > 0.0f) return 0.0f;
    _stunCooldown = _sig.StunIcdSec;
    return _sig.StunOnHitSec;
}

void WordBossBehaviour::Reveal() {
    for (const Ref<LetterTrait>& trait : _traits) {
        if (trait) trait->TryStrike();
    }
}
