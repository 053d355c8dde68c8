// Where a careful learner goes between two fights: into a spring when it is hurt, to chests, to the altar for its relics,
// and to the teacher with the run's gold. Knows what the minimap shows.
//
//     const SceneNode* place = errands.Next();    // walk there until
//     errands.Use();                              // answers true
#pragma once

#include <map>

#include "Battle/Units/BattleUnit.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/Purse.h"

class Errands {
public:
    Errands(GameDriver& game, BattleUnit* hero, const Purse& purse) : _game(game), _hero(hero), _purse(purse) {}

    const SceneNode* Next();  // none when nothing is worth the way
    bool Use();               // presses what offers itself; false when nothing does

private:
    const SceneNode* Nearest() const;
    bool IsWorthIt(const SceneNode& place) const;
    bool IsOver() const;

    GameDriver& _game;
    Ref<BattleUnit> _hero;
    const Purse& _purse;
    Ref<const SceneNode> _place;
    double _until = 0.0;
    std::map<uint32_t, double> _restsUntil;  // places that had their turn
};
