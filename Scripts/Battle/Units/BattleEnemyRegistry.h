// The enemies that are alive: monsters, bosses and crystals join and leave it. Nothing that could join exists yet.
#pragma once

namespace BattleEnemyRegistry {

inline int ActiveCount() { return 0; }

}  // namespace BattleEnemyRegistry
