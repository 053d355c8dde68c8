#include "Battle/Enemies/BattleEnemyRegistry.h"

// Nothing that could join exists yet.
int BattleEnemyRegistry::ActiveCount() { return 0; }
