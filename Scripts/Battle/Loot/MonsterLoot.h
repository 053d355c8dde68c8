// What a dying letter monster leaves behind: a consumable, diamonds, a relic word, and how much its gold is worth. A drop
// bonus below 0 stands for the player's own.
#pragma once

#include "Engine/Base/Math.h"

namespace MonsterLoot {

void SetRunCurrencyContext(int vocabLevel, float unlockProgress01);
int ScaleGold(int baseGold, float dropRateBonusPercent);
void TryDropForQualityTier(int qualityTier, Vector2 position, float dropRateBonusPercent);
void TryDropDiamond(int qualityTier, Vector2 position, float dropRateBonusPercent);
void TryDropTempRelic(int qualityTier, Vector2 position, float dropRateBonusPercent);

}  // namespace MonsterLoot
