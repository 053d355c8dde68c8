#include "Battle/Loot/MonsterLoot.h"

void MonsterLoot::SetRunCurrencyContext(int, float) {}
int MonsterLoot::ScaleGold(int baseGold, float) { return baseGold; }
void MonsterLoot::TryDropForQualityTier(int, Vector2, float) {}
void MonsterLoot::TryDropDiamond(int, Vector2, float) {}
void MonsterLoot::TryDropTempRelic(int, Vector2, float) {}
