// The consumables and loot that a player can carry. Members' names are the keys of the saved warehouse.
#pragma once

enum class ItemType {
    SmallHpPotion = 0,
    LargeHpPotion = 1,
    SmallManaPotion = 2,
    LargeManaPotion = 3,
    AttackPotion = 4,
    SpeedPotion = 5,
    AttackSpeedPotion = 6,
    DefensivePotion = 7,
    HintScroll = 8,
    RevivalPotion = 9,
    GoldBag = 10,
    ExpScroll = 11,
};

enum class ChestTier { Simple = 0, Advance = 1, Gold = 2, Diamond = 3 };
