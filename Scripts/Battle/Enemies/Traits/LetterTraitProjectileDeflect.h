// Letter p, hand to hand: bends the player's shots that come near it aside, the more the closer they are.
#pragma once

#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Units/ShotDeflection.h"

class LetterTraitProjectileDeflect : public LetterTrait {
public:
    void Init(int qualityTier);
    void InitCustom(float radius, float maxDeg);

    void OnEnable() override;
    void OnDisable() override;

protected:
    void Step() override {}

private:
    ShotDeflection::Deflector _deflector;
};
