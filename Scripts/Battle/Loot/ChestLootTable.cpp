/*
 * Chooses a chest's tier by weight and drops its loot around a centre. For each tier the tables
 * hold a weight, a number of rounds and the lines that a round tries one by one, independently of
 * each other. Opening spawns the pickups and counts them as it goes; the guaranteed minimum reads
 * those counts, so it has to come after the last round. The drop rate bonus raises the lines'
 * chances and gold amounts, while item amounts stay as rolled.
 */
#include "Battle/Loot/ChestLootTable.h"

#include <algorithm>
#include <span>

#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Loot/ItemPickup.h"
#include "Battle/Loot/MonsterLoot.h"
#include "Engine/Base/Random.h"

namespace {

using enum ItemType;

constexpr float ChestDropRateMul = 1.2f;
constexpr float NearestLanding = 0.9f, FarthestLanding = 1.85f;

constexpr ItemType SmallRestore[] = {SmallHpPotion, SmallManaPotion};
constexpr ItemType LargeRestore[] = {LargeHpPotion, LargeManaPotion};
constexpr ItemType BasicCombat[] = {AttackPotion, SpeedPotion};
constexpr ItemType AdvanceCombat[] = {AttackPotion, SpeedPotion, AttackSpeedPotion};
constexpr ItemType Defense[] = {DefensivePotion};
constexpr ItemType Hint[] = {HintScroll};
constexpr ItemType Exp[] = {ExpScroll};
constexpr ItemType Revival[] = {RevivalPotion};
// An empty pool is how TryLine recognises a gold line.
constexpr std::span<const ItemType> Gold;  // no items

struct Amounts {
    int least, most;
    int Roll() const { return Random::RangeInclusive(least, most); }
};
struct Line {
    float chance;
    std::span<const ItemType> pool;  // one of them
    Amounts amounts;                 // of items, or gold in one heap
};
constexpr Line SimpleLines[] = {
    {0.40f, SmallRestore, {1, 1}},
    {0.15f, BasicCombat, {1, 1}},
    {0.06f, Hint, {1, 1}},
    {0.55f, Gold, {8, 20}},
};
constexpr Line AdvanceLines[] = {
    {0.35f, SmallRestore, {1, 2}}, {0.12f, LargeRestore, {1, 1}}, {0.28f, AdvanceCombat, {1, 1}},
    {0.10f, Defense, {1, 1}},      {0.18f, Hint, {1, 1}},         {0.05f, Exp, {1, 1}},
    {0.40f, Gold, {20, 45}},
};
// The two gold lines are tried separately, so one round can drop both heaps.
constexpr Line GoldLines[] = {
    {0.32f, LargeRestore, {1, 2}}, {0.20f, SmallRestore, {1, 2}}, {0.30f, AdvanceCombat, {1, 1}},
    {0.22f, Defense, {1, 1}},      {0.22f, Exp, {1, 1}},          {0.15f, Hint, {1, 1}},
    {0.05f, Revival, {1, 1}},      {0.30f, Gold, {40, 80}},       {0.08f, Gold, {81, 120}},
};
constexpr Line DiamondLines[] = {
    {0.28f, LargeRestore, {1, 2}}, {0.15f, SmallRestore, {1, 2}}, {0.30f, AdvanceCombat, {1, 2}},
    {0.25f, Defense, {1, 1}},      {0.28f, Exp, {1, 2}},          {0.10f, Hint, {1, 1}},
    {0.10f, Revival, {1, 1}},      {0.18f, Gold, {60, 120}},
};

struct Chest {
    float weight;            // among all chests
    float nearMul, deepMul;  // of the weight, around the start and in the depth
    Amounts rolls;           // how often all lines are tried
    std::span<const Line> lines;
};
// The order must follow ChestTier, as tiers are cast to indices of this table and back.
constexpr Chest Chests[] = {
    {55.0f, 1.0f, 1.0f, {1, 2}, SimpleLines},
    {28.0f, 0.85f, 1.7f, {2, 3}, AdvanceLines},
    {12.0f, 0.6f, 2.6f, {3, 4}, GoldLines},
    {5.0f, 0.4f, 3.2f, {4, 5}, DiamondLines},
};
constexpr Amounts Diamonds{3, 8}, MoreDiamonds{2, 5};
constexpr float MoreDiamondsChance = 0.35f;

// The pool must not be empty; TryLine deals with gold before it gets here.
ItemType PickFrom(std::span<const ItemType> pool) {
    return pool[static_cast<size_t>(Random::Range(0, static_cast<int>(pool.size())))];
}

// One chest that is being opened.
class Opening {
public:
    // A negative bonus leaves the multiplier at 1, so it can't lower the lines' chances or their
    // gold.
    Opening(Vector2 center, float dropRateBonus)
        : _center(center), _dropRateBonus(dropRateBonus), _mul(1.0f + std::max(0.0f, dropRateBonus)) {}

    void TryLine(const Line& line) {
        // 0.40 in a table means 0.48 without a bonus and 0.72 with one of 0.5.
        if (!Random::Chance(line.chance * ChestDropRateMul * _mul)) return;
        const int amount = line.amounts.Roll();
        // Gold profits twice from the bonus, in chance and in amount: 20 rolled with a bonus of
        // 0.5 become 30, in one heap.
        if (line.pool.empty()) return DropGold(std::max(1, Math::RoundToInt(static_cast<float>(amount) * _mul)));
        const ItemType item = PickFrom(line.pool);
        for (int i = 0; i < amount; ++i) DropItem(item);
    }

    void DropDiamonds() {
        DropDiamonds(Diamonds);
        if (Random::Chance(MonsterLoot::GetNounDropRateMul(_dropRateBonus) * MoreDiamondsChance)) {
            DropDiamonds(MoreDiamonds);
        }
    }

    // No chest is empty: each tier drops at least this.
    void GrantWhatIsMissing(ChestTier tier) {
        // Both are read before anything is granted, so one grant doesn't affect the other's test.
        const bool hasNoItem = result.ConsumableCount == 0, hasNoGold = result.GoldCount == 0;
        switch (tier) {
            case ChestTier::Simple:
                // Either an item or gold is enough here, while Gold chests are topped up with
                // both.
                if (hasNoItem && hasNoGold) DropGold(10);
                return;
            case ChestTier::Advance:
                if (hasNoItem) DropItem(SmallHpPotion);
                return;
            case ChestTier::Gold:
                if (hasNoItem) DropItem(PickFrom(SmallRestore));
                if (hasNoGold) DropGold(20);
                return;
            case ChestTier::Diamond:
                if (hasNoItem) DropItem(LargeHpPotion);
                return;
        }
    }

    ChestLootTable::OpenResult result;

private:
    void DropItem(ItemType type) {
        // Counts single items, while GoldCount counts heaps and DiamondCount the diamonds
        // themselves.
        ++result.ConsumableCount;
        ItemPickup::Spawn(type, RollLanding(), _center);
    }
    void DropGold(int amount) {
        ++result.GoldCount;
        CurrencyPickup::SpawnGold(amount, RollLanding(), _center);
    }
    void DropDiamonds(const Amounts& amounts) {
        const int amount = std::max(1, MonsterLoot::ScaleDiamondAmount(amounts.Roll(), _dropRateBonus));
        result.DiamondCount += amount;
        CurrencyPickup::SpawnDiamond(amount, RollLanding(), _center);
    }
    Vector2 RollLanding() const {
        // Loot lands in a ring from 0.9 to 1.85 around the centre, never on it.
        const float distance = Random::Range(NearestLanding, FarthestLanding);
        return _center + Math::DirectionOf(Random::Range(0.0f, 360.0f)) * distance;
    }

    Vector2 _center;
    float _dropRateBonus, _mul;
};

}  // namespace

ChestTier ChestLootTable::RollRandomTier(float risk01) {
    float weights[std::size(Chests)], sum = 0.0f;
    for (size_t tier = 0; tier < std::size(Chests); ++tier) {
        // Risk 0 gives 55, 23.8, 7.2 and 2, so Diamond has about 2.3%; risk 1 gives 55, 47.6, 31.2
        // and 16, about 10.7%.
        weights[tier] = Chests[tier].weight * Math::Lerp(Chests[tier].nearMul, Chests[tier].deepMul, risk01);
        sum += weights[tier];
    }
    float rest = Random::Value() * sum;
    for (size_t tier = 0; tier < std::size(Chests); ++tier) {
        if (rest < weights[tier]) return static_cast<ChestTier>(tier);
        rest -= weights[tier];
    }
    // Reached only when the roll lies so close to the sum that the last weight doesn't use it up.
    return ChestTier::Diamond;
}

ChestLootTable::OpenResult ChestLootTable::Open(ChestTier tier, Vector2 center, float dropRateBonus) {
    Opening chest(center, dropRateBonus);
    // Diamonds come apart from the lines and count as neither items nor gold, so
    // GrantWhatIsMissing still adds a potion when no item fell.
    if (tier == ChestTier::Diamond) chest.DropDiamonds();
    const auto& [weight, nearMul, deepMul, rolls, lines] = Chests[static_cast<size_t>(tier)];
    for (int left = rolls.Roll(); left > 0; --left) {
        for (const Line& line : lines) chest.TryLine(line);
    }
    chest.GrantWhatIsMissing(tier);
    return chest.result;
}
