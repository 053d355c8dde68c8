/*
 * Runs a monster's cloak as a cycle of phases: ready, fading, hidden, revealing, cooling and ready
 * again. Step counts the phase time up and the cooldown down, then acts by phase, while Show
 * writes the opacity as a tint under its own name. An attempt to strike comes in through
 * TryStrike, which can cut the cloak short and later hands out the one free strike that a finished
 * reveal has earned.
 */
#include "Battle/Enemies/Traits/LetterTraitStealth.h"

#include "Battle/Enemies/LetterMonster.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Engine/Base/Random.h"

using namespace LetterTraitTuning;

namespace {

constexpr float DetectRange = 22.0f;
constexpr float OpeningStrikeSeconds = 0.2f;
constexpr const char* TintName = "Stealth";

}  // namespace

void LetterTraitStealth::Init(int qualityTier) {
    _tier = qualityTier;
    // The first phase is Ready, so this random wait is what keeps monsters created together from
    // fading in the same step.
    _cooldown = Random::Range(0.4f, 1.6f);
}

void LetterTraitStealth::Enter(Phase phase) {
    _phase = phase;
    _timer = 0.0f;
}

void LetterTraitStealth::Show(float alpha) {
    _alpha = alpha;
    SpriteTints::SetOnBody(Unit().Node(), TintName, {.alpha = alpha});
}

void LetterTraitStealth::Step() {
    _timer += Clock::FixedDelta;
    _cooldown -= Clock::FixedDelta;
    switch (_phase) {
        case Phase::Ready: return StepReady();
        case Phase::Fading:
            Show(1.0f - Math::Clamp01(_timer / StealthFadeSec));
            if (_timer < StealthFadeSec) return;
            // Counted from the moment it is fully faded, so hiding and revealing use it up too: of
            // 8 seconds, 3 hidden and 0.5 revealing leave 4.5 to cool.
            _cooldown = StealthCooldownSec(_tier);
            return Enter(Phase::Hidden);
        case Phase::Hidden:
            if (_timer >= StealthDurationSec(_tier)) BeginReveal();
            return;
        case Phase::Revealing:
            Show(Math::Lerp(_revealFromAlpha, 1.0f, _timer / StealthRevealSec));
            if (_timer < StealthRevealSec) return;
            _openingStrikeArmed = true;
            _openingStrikeHold = OpeningStrikeSeconds;
            return Reappear();
        case Phase::Cooling:
            if (_cooldown <= 0.0f) Enter(Phase::Ready);
            return;
    }
}

void LetterTraitStealth::Rest() {
    if (HidesFromAim() || _phase == Phase::Revealing) Reappear();
}

void LetterTraitStealth::Reappear() {
    Show(1.0f);
    Enter(Phase::Cooling);
}

void LetterTraitStealth::StepReady() {
    // An unused free strike holds back the next fade for a moment, then lapses.
    if (_openingStrikeArmed) {
        _openingStrikeHold -= Clock::FixedDelta;
        if (_openingStrikeHold > 0.0f) return;
        _openingStrikeArmed = false;
    }
    const Vector2 place = Unit().Node().Position();
    if (_cooldown > 0.0f || !BattlePlayerSideThreatQueries::FindNearestThreatTarget(place, DetectRange, &Player())) {
        return;
    }
    Enter(Phase::Fading);
}

void LetterTraitStealth::BeginReveal() {
    if (_phase == Phase::Revealing) return;
    // A fade cut short never reached the line in Step that sets the cooldown, so it is set here.
    if (_phase == Phase::Fading) _cooldown = StealthCooldownSec(_tier);
    // Revealing starts from the present opacity, so nothing jumps: a fade stopped halfway goes on
    // from 0.5 up to 1.
    _revealFromAlpha = _alpha;
    Enter(Phase::Revealing);
}

LetterTrait::Strike LetterTraitStealth::TryStrike() {
    if (_openingStrikeArmed) {
        _openingStrikeArmed = false;
        return Strike::AtOnce;
    }
    // BeginReveal changes the phase at once, so the same call already answers NotNow below.
    if (HidesFromAim()) BeginReveal();
    return _phase == Phase::Revealing ? Strike::NotNow : Strike::Allowed;
}

void LetterTraits::Stealth(LetterMonster& monster) {
    monster.Node().Add<LetterTraitStealth>().Init(monster.QualityTier());
}
