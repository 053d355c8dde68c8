#include "Battle/Enemies/Traits/LetterTraitProjectileDeflect.h"

#include <algorithm>

#include "Battle/Enemies/LetterTraitTuning.h"

void LetterTraitProjectileDeflect::Init(int qualityTier) {
    InitCustom(LetterTraitTuning::DeflectRadius(qualityTier), LetterTraitTuning::DeflectMaxDeg(qualityTier));
}

void LetterTraitProjectileDeflect::InitCustom(float radius, float maxDeg) {
    _deflector.radius = std::max(0.4f, radius);
    _deflector.maxDegrees = std::max(1.0f, maxDeg);
}

void LetterTraitProjectileDeflect::OnEnable() {
    _deflector.unit = Get<BattleUnit>();
    ShotDeflection::Add(&_deflector);
}

void LetterTraitProjectileDeflect::OnDisable() { ShotDeflection::Remove(&_deflector); }
