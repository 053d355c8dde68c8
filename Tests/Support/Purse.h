// Spends what a run brings, through its windows: points on strength, gold on room for relics, on what revives and on what
// heals; and puts on the relics that fit.
#pragma once

#include "Battle/Units/BattleUnit.h"
#include "Core/ItemType.h"
#include "Tests/Support/GameDriver.h"

class RelicEquipment;

class Purse {
public:
    Purse(GameDriver& game, BattleUnit* hero) : _game(game), _hero(hero) {}

    // --- Is there a reason to open one? ---
    static int Points();
    bool WantsToTidy() const;  // in the backpack
    bool WantsToShop() const;

    // --- It is open. False when nothing is left to do there. ---
    bool SpendPoints();
    bool Tidy();
    bool Shop();

private:
    int Count(ItemType item) const;
    int RelicToWear() const;  // in the bag; -1 when none fits
    bool HasUseForRoom() const;
    bool Wear(int relic);
    bool BuyRoom();

    GameDriver& _game;
    Ref<BattleUnit> _hero;
    double _nextTidyAt = 0.0;
};
