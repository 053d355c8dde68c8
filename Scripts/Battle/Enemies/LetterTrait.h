// What sets a letter apart beyond its numbers: a bomb, a cloak, an aura. A trait is a component beside the unit that
// carries it; monsters and word bosses ask theirs through this alone. While a unit is charmed its trait rests.
#pragma once

#include "Battle/Units/BattleUnit.h"

class LetterTrait : public Component {
public:
    // --- What the unit asks ---
    virtual bool DrivesUnit() const { return false; }        // the unit neither walks nor attacks by itself
    virtual bool BlocksLocomotion() const { return false; }  // it stands, but may attack
    enum class Strike { Allowed, AtOnce, NotNow };
    virtual Strike TryStrike() { return Strike::Allowed; }  // asked before every attack
    virtual bool HidesFromAim() const { return false; }
    virtual bool LetsProjectilesPass() const { return false; }

    void OnFixedStep() final;

protected:
    virtual void Step() = 0;  // every physics step in which the trait works; the player exists then
    virtual void Rest() {}    // every step while the unit is charmed or dead: ends what Step began
    BattleUnit& Unit() const { return *_unit; }
    BattleUnit& Player() const { return *_player; }
    float DistanceToPlayer() const;

private:
    Neighbour<BattleUnit> _unit{*this};
    Ref<BattleUnit> _player;
};

class LetterMonster;
enum class LetterTraitId;
struct BossLetterTraitScaled;

namespace LetterTraits {

// Gives a monster the component of its letter's trait, if that is more than numbers.
void AddTo(LetterMonster& monster, LetterTraitId trait);

// What each of these traits adds to a monster, and to a boss. The linker names the ones that are missing. Where
// bosses have a class of their own, Boss/BossTraits.cpp adds it.
#define COMPONENT_TRAIT(name, ...)     \
    void name(LetterMonster& monster); \
    void name(BattleUnit& boss, const BossLetterTraitScaled& sig);
#include "Battle/Enemies/LetterTraits.def"

}  // namespace LetterTraits
