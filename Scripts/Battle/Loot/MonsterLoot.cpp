/*
 * Rolls what a monster drops and scales its gold and diamonds. Each roll multiplies a base chance
 * for the quality tier by the bonuses and scales in force, and on success hands over to the pickup
 * or relic code. The currency scale and the relic multiplier are set from outside and must be in
 * place before the rolls they should affect. A negative drop rate bonus means that the player's
 * own is looked up at that moment.
 */
#include "Battle/Loot/MonsterLoot.h"

#include <algorithm>

#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Loot/ItemPickup.h"
#include "Battle/Loot/TempRelicDrops.h"
#include "Battle/Player/PlayerStats.h"
#include "Core/ItemMeta.h"
#include "Core/VocabEconomyProfile.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/SharedState.h"

namespace {

constexpr float DropRateScale = 0.23333334f;

// By quality tier.
struct Odds {
    float item, diamond;  // chances before all scales
    int fewestDiamonds, mostDiamonds;
};
constexpr Odds ByTier[] = {
    {0.05f, 0.05f, 1, 1},
    {0.175f, 0.12f, 1, 2},
    {0.35f, 0.25f, 2, 3},
    {0.5f, 0.5f, 3, 5},
};
// Any tier outside 1 to 3 gets the first row, so 0, -1 and 7 all have the lowest odds.
const Odds& OddsOf(int qualityTier) { return ByTier[qualityTier >= 1 && qualityTier <= 3 ? qualityTier : 0]; }

struct Scales {
    float currency = 1.0f;
    float tempRelicCheat = 1.0f;
};
ProcessState<Scales> s_scales;
SceneState<float> s_owedGold;  // the fraction of a coin that the gold bonus hasn't paid yet

// Zeros without a player.
const PlayerTotals& OfPlayer() {
    // Static, because a reference to it is returned.
    static const PlayerTotals s_nobody;
    const PlayerStats* stats = Scene::Find<PlayerStats>();
    return stats ? stats->Totals() : s_nobody;
}

float DiamondMul() { return 1.0f + std::max(0.0f, OfPlayer().DiamondDropRateBonusPercent); }

// A bonus of a few percent on a few coins would always be rounded to 0, so the fraction is kept for the next kill.
int PayGoldBonus(float gold) {
    *s_owedGold += std::max(0.0f, OfPlayer().GoldBonusPercent) * gold;
    // A bonus of 0.05 on 7 gold owes 0.35; the third such kill brings it to 1.05, which pays 1 and
    // keeps 0.05.
    const int paid = Math::FloorToInt(*s_owedGold);
    *s_owedGold -= static_cast<float>(paid);
    return paid;
}

}  // namespace

// --- The run's scales ---

void MonsterLoot::SetRunCurrencyContext(int vocabLevel, float unlockProgress01) {
    s_scales->currency = VocabEconomyProfile::GetCurrencyDropScale(vocabLevel, unlockProgress01);
}

float MonsterLoot::CurrencyScale() { return s_scales->currency; }

void MonsterLoot::SetTempRelicDropCheatMul(float mul) { s_scales->tempRelicCheat = mul > 0.0f ? mul : 1.0f; }

// --- Amounts ---

float MonsterLoot::GetNounDropRateMul(float dropRateBonusPercent) {
    // An explicit 0 means no bonus at all, while a negative value falls back to the player's.
    // Bonuses are fractions: 0.25 gives a factor of 1.25.
    const float bonus = dropRateBonusPercent < 0.0f ? OfPlayer().DropRateBonusPercent : dropRateBonusPercent;
    return 1.0f + std::max(0.0f, bonus);
}

int MonsterLoot::ScaleGold(int baseGold, float dropRateBonusPercent) {
    const float gold =
        std::max(0.0f, CurrencyScale() * static_cast<float>(baseGold) * GetNounDropRateMul(dropRateBonusPercent));
    // The gold bonus is reckoned on the unrounded gold and paid only with the player's own drop
    // rate. A call with an explicit rate leaves the owed fraction untouched.
    return Math::RoundToInt(gold) + (dropRateBonusPercent < 0.0f ? PayGoldBonus(gold) : 0);
}

int MonsterLoot::ScaleDiamondAmount(int baseAmount, float dropRateBonusPercent) {
    const float mul = DiamondMul() * GetNounDropRateMul(dropRateBonusPercent);
    return std::max(0, Math::RoundToInt(mul * static_cast<float>(baseAmount)));
}

// --- A monster's rolls ---

void MonsterLoot::TryDropForQualityTier(int qualityTier, Vector2 position, float dropRateBonusPercent) {
    // With all other factors at 1, tier 1 has 0.175 * 0.2333, a chance of about 4 percent.
    const float chance =
        OddsOf(qualityTier).item * GetNounDropRateMul(dropRateBonusPercent) * DropRateScale * CurrencyScale();
    if (!Random::Chance(chance)) return;
    const std::vector<ItemType>& items = ItemMeta::AllButGold();
    ItemPickup::Spawn(items[static_cast<size_t>(Random::Range(0, static_cast<int>(items.size())))], position);
}

void MonsterLoot::TryDropDiamond(int qualityTier, Vector2 position, float dropRateBonusPercent) {
    const Odds& odds = OddsOf(qualityTier);
    const float chance =
        odds.diamond * DiamondMul() * CurrencyScale() * DropRateScale * GetNounDropRateMul(dropRateBonusPercent);
    if (!Random::Chance(chance)) return;

    int amount = Random::RangeInclusive(odds.fewestDiamonds, odds.mostDiamonds);
    // A scale below 1 also shrinks the heap, but not below one diamond: 3 at 0.4 become 1. A scale
    // above 1 raises only the chance.
    if (CurrencyScale() < 1.0f) {
        amount = std::max(1, Math::RoundToInt(CurrencyScale() * static_cast<float>(amount)));
    }
    // The diamond and drop rate bonuses have raised the chance already and now raise the amount
    // too.
    CurrencyPickup::SpawnDiamond(ScaleDiamondAmount(amount, dropRateBonusPercent), position);
}

void MonsterLoot::TryDropTempRelic(int qualityTier, Vector2 position, float dropRateBonusPercent) {
    // Unlike the other two rolls, this one leaves out DropRateScale and the currency scale.
    const float chance = GetNounDropRateMul(dropRateBonusPercent) *
                         VocabEconomyProfile::GetTempRelicDropChance(qualityTier) * s_scales->tempRelicCheat;
    if (!Random::Chance(chance)) return;
    if (auto* drops = Scene::Find<TempRelicDrops>()) drops->TrySpawnForMonster(position, qualityTier);
}
