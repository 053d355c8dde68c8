// What stands in the cave besides its walls. Springs, chests, crystals and the teacher have no components yet; each of
// these places them once they do.
#include "Battle/Map/BattleMap.h"

void BattleMap::SpawnRuneSprings() {}
void BattleMap::SpawnTreasureChests() {}
void BattleMap::SpawnMiningZone() {}
void BattleMap::SpawnNpcShops(int /*count*/) {}
