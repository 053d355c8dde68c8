// Letter j: fades away before a fight, and strikes at once when it shows itself again. Bosses have a weaker cloak of
// their own.
#pragma once

#include "Battle/Enemies/LetterTrait.h"

class LetterTraitStealth : public LetterTrait {
public:
    enum class Phase { Ready = 0, Fading = 1, Hidden = 2, Revealing = 3, Cooling = 4 };

    void Init(int qualityTier);
    Phase CurrentPhase() const { return _phase; }

    bool BlocksLocomotion() const override { return _phase == Phase::Revealing; }
    Strike TryStrike() override;
    bool HidesFromAim() const override { return _phase == Phase::Fading || _phase == Phase::Hidden; }
    bool LetsProjectilesPass() const override { return _phase == Phase::Hidden; }

protected:
    void Step() override;
    void Rest() override;

private:
    void StepReady();
    void BeginReveal();
    void Reappear();
    void Enter(Phase phase);
    void Show(float alpha);

    Phase _phase = Phase::Ready;
    int _tier = 0;
    float _timer = 0.0f;     // seconds spent in the phase
    float _cooldown = 0.0f;  // seconds until it may fade again
    float _alpha = 1.0f, _revealFromAlpha = 0.0f;
    float _openingStrikeHold = 0.0f;  // seconds for which the next strike is free
    bool _openingStrikeArmed = false;
};
