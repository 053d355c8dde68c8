#include "Battle/Enemies/LetterTrait.h"

#include "Battle/Enemies/LetterMonster.h"
#include "Battle/Enemies/Traits/LetterTraitAuras.h"
#include "Battle/Enemies/Traits/LetterTraitProjectileDeflect.h"
#include "Battle/Enemies/Traits/LetterTraitStealth.h"
#include "Battle/Enemies/Traits/LetterTraitSuicideBomb.h"
#include "Battle/Enemies/Traits/LetterTraitSummon.h"
#include "Core/BattleGameplayPause.h"

void LetterTrait::OnFixedStep() {
    if (BattleGameplayPause::IsFrozen() || !_unit) return;
    if (_unit->IsDead() || _unit->IsCharmAlly()) return Rest();
    if (!_player) _player = BattleUnits::Player();
    if (_player) Step();
}

float LetterTrait::DistanceToPlayer() const { return Distance(Node().Position(), _player->Node().Position()); }

void LetterTraitInstaller::Install(LetterMonster& monster, LetterTraitId trait, bool isRanged, bool isSwarmMinion) {
    SceneNode& node = monster.Node();
    const int tier = monster.QualityTier();
    switch (trait) {
        case LetterTraitId::SuicideBomb: node.Add<LetterTraitSuicideBomb>().Init(tier, monster.ContactDamage()); break;
        case LetterTraitId::Stealth: node.Add<LetterTraitStealth>().Init(tier); break;
        case LetterTraitId::SlowAura: node.Add<LetterTraitSlowAura>().Init(tier); break;
        case LetterTraitId::EmpowerAura: node.Add<LetterTraitEmpowerAura>().Init(tier); break;
        case LetterTraitId::SpeedAura: node.Add<LetterTraitSpeedAura>().Init(tier); break;
        case LetterTraitId::HealAura: node.Add<LetterTraitHealAura>().Init(tier); break;
        case LetterTraitId::Summon:
            // Who was called calls nobody.
            if (!isSwarmMinion) node.Add<LetterTraitSummon>().Init(tier);
            break;
        case LetterTraitId::HomingOrDeflect:
            if (!isRanged)
                node.Add<LetterTraitProjectileDeflect>().Init(tier);  // the shots of ranged ones home instead
            break;
        // Numbers alone: of LetterMonsterProfile, LetterTraitTuning and the monster's blows.
        case LetterTraitId::None:
        case LetterTraitId::Baseline:
        case LetterTraitId::Bastion:
        case LetterTraitId::Evasion:
        case LetterTraitId::Dash:
        case LetterTraitId::FastAttack:
        case LetterTraitId::FastMove:
        case LetterTraitId::HighDamage:
        case LetterTraitId::LongRange:
        case LetterTraitId::FanShot:
        case LetterTraitId::BurstFire:
        case LetterTraitId::SpellImmune:
        case LetterTraitId::StunOnHit:
        case LetterTraitId::Tanky:
        case LetterTraitId::HighDef:
        case LetterTraitId::Regen:
        case LetterTraitId::HitBlink: break;
    }
}
