// What a dying letter monster leaves behind: a consumable, diamonds, a relic word, and how much its gold is worth.
#pragma once

#include "Engine/Base/Math.h"

namespace MonsterLoot {

inline constexpr float OwnDropBonus = -1.0f;  // stands for the player's bonus at that moment

// --- The run's scales; they last until they are set again ---
void SetRunCurrencyContext(int vocabLevel, float unlockProgress01);
float CurrencyScale();
void SetTempRelicDropCheatMul(float mul);  // for developers; 0 and less = none

// --- Amounts ---
float GetNounDropRateMul(float dropRateBonusPercent);
int ScaleGold(int baseGold, float dropRateBonusPercent = OwnDropBonus);
int ScaleDiamondAmount(int baseAmount, float dropRateBonusPercent = OwnDropBonus);

// --- A monster's three rolls; quality tiers 0 to 3 ---
void TryDropForQualityTier(int qualityTier, Vector2 position, float dropRateBonusPercent = OwnDropBonus);
void TryDropDiamond(int qualityTier, Vector2 position, float dropRateBonusPercent = OwnDropBonus);
void TryDropTempRelic(int qualityTier, Vector2 position, float dropRateBonusPercent = OwnDropBonus);

}  // namespace MonsterLoot
