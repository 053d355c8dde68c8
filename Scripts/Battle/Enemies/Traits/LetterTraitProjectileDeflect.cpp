// Letter p as a melee monster or a boss: bends the player's shots aside, the more the nearer they come.
#include <algorithm>

#include "Battle/Enemies/BossLetterTraitScaled.h"
#include "Battle/Enemies/LetterMonster.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Units/ShotDeflection.h"

namespace {

// Has no work per step: while the component is enabled its deflector stands in ShotDeflection's
// list, and the bending is left to that.
class LetterTraitProjectileDeflect : public LetterTrait {
public:
    void Init(float radius, float maxDeg);

    void OnEnable() override;
    void OnDisable() override;

protected:
    void Step() override {}

private:
    ShotDeflection::Deflector _deflector;
};

void LetterTraitProjectileDeflect::Init(float radius, float maxDeg) {
    // Floors for tuning numbers that are too small or negative: a radius of 0.1 becomes 0.4, an
    // angle of 0 becomes 1 degree.
    _deflector.radius = std::max(0.4f, radius);
    _deflector.maxDegrees = std::max(1.0f, maxDeg);
}

// The list is given the address of a member, so OnDisable has to take out that same address before
// this component goes away.
void LetterTraitProjectileDeflect::OnEnable() {
    _deflector.unit = Get<BattleUnit>();
    ShotDeflection::Add(&_deflector);
}

void LetterTraitProjectileDeflect::OnDisable() { ShotDeflection::Remove(&_deflector); }

}  // namespace

void LetterTraits::HomingOrDeflect(LetterMonster& monster) {
    if (monster.UnitKind() == BattleUnit::Kind::RangedMonster) return;  // its own shots home instead
    const int tier = monster.QualityTier();
    monster.Node().Add<LetterTraitProjectileDeflect>().Init(LetterTraitTuning::DeflectRadius(tier),
                                                            LetterTraitTuning::DeflectMaxDeg(tier));
}
// The boss brings ready numbers, so neither its kind nor a tier is asked for.
void LetterTraits::HomingOrDeflect(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    boss.Node().Add<LetterTraitProjectileDeflect>().Init(sig.DeflectRadius, sig.DeflectMaxDeg);
}
