#include "Battle/Enemies/LetterTrait.h"

#include "Battle/Enemies/LetterMonsterProfile.h"
#include "Core/BattleGameplayPause.h"

void LetterTrait::OnFixedStep() {
    if (BattleGameplayPause::IsFrozen() || !_unit) return;
    if (_unit->IsDead() || _unit->IsCharmAlly()) return Rest();
    if (!_player) _player = BattleUnits::Player();
    if (_player) Step();
}

float LetterTrait::DistanceToPlayer() const { return Distance(Node().Position(), _player->Node().Position()); }

void LetterTraits::AddTo(LetterMonster& monster, LetterTraitId trait) {
    // Every trait has its case, so that the compiler refuses two with the same number.
    switch (trait) {
// clang-format off
#define NUMBERS_TRAIT(name, ...) case LetterTraitId::name: return;
#define COMPONENT_TRAIT(name, ...) case LetterTraitId::name: return name(monster);
// clang-format on
#include "Battle/Enemies/LetterTraits.def"
        default: return;
    }
}
