// The enemies that are alive. Monsters, bosses and crystals join and leave it.
#pragma once

namespace BattleEnemyRegistry {

int ActiveCount();

}  // namespace BattleEnemyRegistry
