// All that a player can count in a save, each by its name: "diamonds", "SmallHpPotion", "fragments of apple", "mastered
// apple". Ledger compares them with what the screens have said.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "Data/Saves/SaveDocument.h"

using Belongings = std::map<std::string, int>;

Belongings Count(const SaveDto& save);
Belongings Changes(const Belongings& before, const Belongings& after);
std::string Describe(const Belongings& changes);  // " +5 diamonds -1 SmallHpPotion"

std::optional<SaveDto> ReadSave();  // of the player who is signed in without a store; none before the first one
