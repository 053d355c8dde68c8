// A consumable on the ground.
#pragma once

#include "Battle/Loot/LootVacuumMotion.h"
#include "Core/ItemType.h"

class ItemPickup : public LootVacuumMotion {
public:
    // A gold bag becomes the gold that is in it.
    static void Spawn(ItemType type, Vector2 position, std::optional<Vector2> scatterFrom = {});

private:
    void Grant() override;

    ItemType _itemType = ItemType::SmallHpPotion;
};
