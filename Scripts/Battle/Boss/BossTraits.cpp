// The letters j, c and i in a boss's word: it fades but can still be made out, it blasts again and again, it calls the
// monsters of the run to its side.
#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterAuraRingVfx.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Enemies/Traits/LetterTraitSuicideBomb.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/BattleTargets.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/RingView.h"

namespace {

// Of the full cooldown; Break uses it.
constexpr float BriefHideCooldownShare = 0.4f;

constexpr float SmallestBlastDamage = 8.0f;
constexpr float SummonDamageShare = 0.85f;
// Added to the trigger radius when looking for the nearest threat. One found in this margin is
// still too far away to light the fuse.
constexpr float ThreatSearchMargin = 8.0f;
constexpr Color WarningRed{1.0f, 0.25f, 0.15f};
constexpr float RingRadiusAtRest = 0.6f;

constexpr float FirstSummonShare = 0.55f;  // of the interval
constexpr float SummonSpread = 1.8f;

// Goes from Ready to Fading, Hidden and Cooling, and from there to Fading again. Step drives the
// phases by time, while TryStrike can break off Fading or Hidden at any moment. Ready and Cooling
// behave alike: both wait for the cooldown.
class BossTraitHalfStealth : public LetterTrait {
public:
    void Init(const BossLetterTraitScaled& sig);

    Strike TryStrike() override;  // an attack shows the boss
    bool HidesFromAim() const override { return _phase == Phase::Fading || _phase == Phase::Hidden; }

protected:
    void Step() override;

private:
    enum class Phase { Ready = 0, Fading = 1, Hidden = 2, Cooling = 3 };
    void Show(float alpha);
    void Break();

    Phase _phase = Phase::Ready;
    float _cooldown = 0.0f, _timer = 0.0f;  // seconds; the timer in the phase
    float _fadeSec = 0.0f, _hiddenSec = 0.0f, _cooldownSec = 0.0f, _minAlpha = 1.0f;
    std::vector<Ref<SpriteView>> _fading;  // the letters and the hit points' bar
};

// Waits for a threat, burns a fuse, explodes and starts over. Whether _fuseLeft holds a value is
// the whole state: it decides what Step does and whether the boss stands still.
class BossTraitBlast : public LetterTrait {
public:
    void Init(float damage, const BossLetterTraitScaled& sig);

    bool BlocksLocomotion() const override { return _fuseLeft.has_value(); }  // so that the player can leave the ring

protected:
    void Step() override;

private:
    WordBossBehaviour& Boss() const;
    float DistanceToThreat() const;
    void Arm();
    void ShowFuse(float progress);
    void Explode();

    float _triggerRadius = 0.0f, _blastRadius = 0.0f;
    float _fuseSec = 0.0f, _cooldownSec = 0.0f, _cooldown = 0.0f;
    float _damage = 0.0f;
    std::optional<float> _fuseLeft;  // absent while it doesn't burn
    Ref<RingView> _ring;
};

// Calls monsters at a fixed interval, as long as fewer than _cap of those it called before still
// exist.
class BossTraitSummon : public LetterTrait {
public:
    void Init(const BossLetterTraitScaled& sig);

protected:
    void Step() override;

private:
    float _interval = 0.0f, _timer = 0.0f;
    int _cap = 0, _perPulse = 0;
    // Refs, so that a destroyed monster shows as empty and gives its place free.
    std::vector<Ref<BattleUnit>> _called;
};

// --- Letter j ---

void BossTraitHalfStealth::Init(const BossLetterTraitScaled& sig) {
    _fadeSec = sig.StealthFadeSec;
    _minAlpha = sig.StealthMinAlpha;
    _hiddenSec = sig.StealthHiddenSec;
    _cooldownSec = sig.StealthCooldownSec;
    // The first fade comes after a random wait, so bosses that appear together don't fade in step.
    _cooldown = Random::Range(1.2f, 3.0f);
    // What hangs on the boss later, such as ice, doesn't fade.
    for (SpriteView* view : Node().GetAllInChildren<SpriteView>(true)) _fading.emplace_back(view);
}

void BossTraitHalfStealth::Show(float alpha) {
    for (const Ref<SpriteView>& view : _fading) {
        // A view may have been destroyed since Init. The tint has a name of its own, so each call
        // replaces the last alpha.
        if (view) SpriteTints::Of(*view).Set("HalfStealth", {.alpha = alpha});
    }
}

// Both clocks run in every phase; the phase only decides which of them matters.
void BossTraitHalfStealth::Step() {
    _timer += Clock::FixedDelta;
    _cooldown -= Clock::FixedDelta;
    switch (_phase) {
        case Phase::Ready:
        case Phase::Cooling:
            if (_cooldown > 0.0f) return;
            _phase = Phase::Fading;
            _timer = 0.0f;
            return;
        case Phase::Fading:
            Show(Math::Lerp(1.0f, _minAlpha, _timer / _fadeSec));
            if (_timer < _fadeSec) return;
            _phase = Phase::Hidden;
            _timer = 0.0f;
            // The cooldown starts when the boss is hidden, not when it shows again. With a
            // cooldown of 6 seconds and 4 of hiding, 2 are left to wait afterwards.
            _cooldown = _cooldownSec;
            return;
        case Phase::Hidden:
            if (_timer >= _hiddenSec) Break();
            return;
    }
}

// A boss that was hidden only briefly may hide again sooner.
void BossTraitHalfStealth::Break() {
    Show(1.0f);
    _phase = Phase::Cooling;
    // With a full cooldown of 6 seconds, a boss that strikes 1 second after it was hidden waits
    // the remaining 5. One that strikes while still fading has its old cooldown used up, and gets
    // 0.4 * 6 = 2.4 seconds. Without this it could begin to fade again on the next step.
    if (_cooldown < 0.5f) _cooldown = BriefHideCooldownShare * _cooldownSec;
}

// Doesn't refuse a strike; it only ends the hiding first.
LetterTrait::Strike BossTraitHalfStealth::TryStrike() {
    if (HidesFromAim()) Break();
    return Strike::Allowed;
}

// --- Letter c ---

void BossTraitBlast::Init(float damage, const BossLetterTraitScaled& sig) {
    _triggerRadius = sig.BlastTriggerRadius;
    _blastRadius = sig.BlastRadius;
    _fuseSec = sig.BlastFuseSec;
    _cooldownSec = sig.BlastCooldownSec;
    _damage = std::max(SmallestBlastDamage, damage);
}

// The cast isn't checked, so this component may be added only to a WordBossBehaviour.
WordBossBehaviour& BossTraitBlast::Boss() const { return static_cast<WordBossBehaviour&>(Unit()); }

// The player's distance is the fallback when the search finds nobody within its radius.
float BossTraitBlast::DistanceToThreat() const {
    const BattleUnit* threat = BattlePlayerSideThreatQueries::FindNearestThreatTarget(
        Node().Position(), _triggerRadius + ThreatSearchMargin, &Player());
    return threat ? Distance(Node().Position(), threat->Node().Position()) : DistanceToPlayer();
}

void BossTraitBlast::Step() {
    // A burning fuse can't be put out by walking away: distance and aggro aren't asked again until
    // it has exploded. The cooldown stands still meanwhile.
    if (_fuseLeft) {
        *_fuseLeft -= Clock::FixedDelta;
        ShowFuse(1.0f - Math::Clamp01(*_fuseLeft / _fuseSec));
        if (*_fuseLeft <= 0.0f) Explode();
        return;
    }
    _cooldown -= Clock::FixedDelta;
    // The cooldown begins at 0, so the first blast may be armed as soon as the boss is aggro and a
    // threat is near.
    if (_cooldown <= 0.0f && Boss().IsAggro() && DistanceToThreat() <= _triggerRadius) Arm();
}

// Draws the first state at once, so that ring and tint are right before the next step.
void BossTraitBlast::Arm() {
    _fuseLeft = _fuseSec;
    _ring = LetterAuraRingVfx::CreateRing(&Node(), {1.0f, 0.35f, 0.12f, 0.75f}, RingRadiusAtRest);
    ShowFuse(0.0f);
}

void BossTraitBlast::ShowFuse(float progress) {
    SpriteTints::SetOnBody(Node(), "Blast", {.towards = WarningRed, .share = 0.35f + 0.65f * progress});
    // BossLunge sets the position of the same root, so the shake keeps off it while the boss is
    // busy moving.
    if (!Boss().IsBusyMoving()) {
        const float shake = 0.06f + 0.18f * progress;
        // Wrapped at 1000 seconds because a float loses fine steps as it grows, and the shake
        // would turn jerky in a long session.
        const auto time = static_cast<float>(std::fmod(Clock::RealNow(), 1000.0));
        Boss().VisualRoot().SetLocalPosition(Vector2{std::sin(58.0f * time), std::cos(49.0f * time)} * shake);
    }
    if (!_ring) return;
    // The square makes the ring grow slowly at first and fast at the end. From 0.6 to a blast
    // radius of 3, it has reached only 1.2 at half time.
    _ring->SetRadius(Math::Lerp(RingRadiusAtRest, _blastRadius, progress * progress));
    const Color color{1.0f, 0.25f + 0.2f * (1.0f - progress), 0.1f, 0.55f + 0.35f * progress};
    _ring->SetColors(color, color.WithAlpha(0.65f * color.a));
}

// Clears the fuse first, which lets the boss walk again, and then undoes what ShowFuse has
// changed: tint, offset and ring.
void BossTraitBlast::Explode() {
    _fuseLeft.reset();
    _cooldown = _cooldownSec;
    SpriteTints::ClearOnBody(Node(), "Blast");
    if (!Boss().IsBusyMoving()) Boss().VisualRoot().SetLocalPosition(Vector2{});
    if (_ring) _ring->Node().Destroy();

    const Vector2 place = Node().Position();
    LetterTraitSuicideBombVfx::Play(place, _blastRadius);
    const auto strike = [&](BattleUnit& unit, float share) {
        BattlePlayerSideThreatQueries::TryApplyThreatDamage(&unit, share * _damage, DamageType::Physical, &Node(),
                                                            DamageElement::None);
    };
    if (DistanceToPlayer() <= _blastRadius) strike(Player(), 1.0f);
    // The player was dealt with above, so only summons are taken from the circle and nobody is hit
    // twice. For a damage of 100 a summon receives 85 before any reduction.
    for (BattleUnit* unit : BattleTargets::InCircle(place, _blastRadius, Spare::Nobody)) {
        if (unit->IsPlayerSummon()) strike(*unit, SummonDamageShare);
    }
}

// --- Letter i ---

void BossTraitSummon::Init(const BossLetterTraitScaled& sig) {
    _interval = sig.SummonIntervalSec;
    // An interval of 10 seconds gives the first call after 5.5.
    _timer = FirstSummonShare * _interval;
    _cap = sig.SummonCap;
    _perPulse = sig.SummonPerPulse;
}

void BossTraitSummon::Step() {
    auto* spawner = LetterMonsterSpawner::Instance();
    // The timer stands still until the boss is aggro, so the first wait counts from the start of
    // the fight.
    if (!spawner || !static_cast<WordBossBehaviour&>(Unit()).IsAggro()) return;
    _timer -= Clock::FixedDelta;
    if (_timer > 0.0f) return;
    // Set before the places are counted: a pulse that finds the cap reached is lost, and the next
    // try comes a whole interval later.
    _timer = _interval;
    std::erase_if(_called, [](const Ref<BattleUnit>& monster) { return !monster; });
    // With a cap of 4, three monsters left and two per pulse, only one is called. At 0 or below
    // the loop doesn't run.
    const int free = _cap - static_cast<int>(_called.size());
    for (int i = 0; i < std::min(_perPulse, free); ++i) {
        const Vector2 place = Vector2(Node().Position()) + Random::InsideUnitCircle() * SummonSpread;
        // A failed spawn takes up no place under the cap.
        if (BattleUnit* monster = spawner->SpawnRunMonsterNear(place)) _called.emplace_back(monster);
    }
}

}  // namespace

void LetterTraits::Stealth(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    boss.Node().Add<BossTraitHalfStealth>().Init(sig);
}
void LetterTraits::SuicideBomb(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    // The contact damage is read once, here. Changes to it after this call don't reach the blast.
    boss.Node().Add<BossTraitBlast>().Init(sig.BlastDamageAtkMul * boss.ContactDamage(), sig);
}
void LetterTraits::Summon(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    boss.Node().Add<BossTraitSummon>().Init(sig);
}
