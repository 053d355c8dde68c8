// The letters j, c and i in a boss's word: it fades but can still be made out, it blasts again and again, it calls the
// monsters of the run to its side.
#pragma once

#include <optional>
#include <vector>

#include "Battle/Boss/BossLetterTraitScaled.h"
#include "Battle/Enemies/LetterTrait.h"

class RingView;
class SpriteView;
class WordBossBehaviour;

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

class BossTraitBlast : public LetterTrait {
public:
    void Init(float damage, const BossLetterTraitScaled& sig);

    bool BlocksLocomotion() const override { return _fuseLeft.has_value(); }  // who runs from the ring gets away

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

class BossTraitSummon : public LetterTrait {
public:
    void Init(const BossLetterTraitScaled& sig);

protected:
    void Step() override;

private:
    float _interval = 0.0f, _timer = 0.0f;
    int _cap = 0, _perPulse = 0;
    std::vector<Ref<BattleUnit>> _called;
};
