// Items, gold, diamonds and chests as they lie in the cave and in lists.
#include <gtest/gtest.h>

#include "Core/ItemMeta.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/UI/Ui.h"
#include "Tests/Support/GameDriver.h"
#include "UI/ItemUiIcon.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/UiPalette.h"

namespace {

using namespace ItemWorldSpriteArt;

TEST(ItemArt, MoreIsLarger) {
    // Amounts 0 and 1 share one size, and 10 and 11 lie on the two sides of a step, from 0.528 to
    // 0.6072.
    const std::pair<int, float> gold[] = {{0, 0.408f}, {1, 0.408f}, {10, 0.528f}, {11, 0.6072f}, {99999, 3.0535f}};
    for (const auto& [amount, scale] : gold) EXPECT_NEAR(GetGoldDropWorldScale(amount), scale, 1e-4f) << amount;
    // Neighbours are compared one by one: the scale may stay flat but must not drop where one
    // formula or tier gives way to the next.
    for (int amount = 1; amount < 9000; ++amount) {
        ASSERT_LE(GetGoldDropWorldScale(amount), GetGoldDropWorldScale(amount + 1)) << amount;
    }
    EXPECT_EQ(GetDiamondDropWorldScale(50), 1.15f);
    EXPECT_EQ(GetDiamondDropWorldScale(51), 1.28f);
    EXPECT_FLOAT_EQ(GetChestWorldScale(ChestTier::Diamond), 1.58976f);
}

TEST(ItemArt, EveryPictureIsThere) {
    GameDriver game;
    for (const ChestTier tier : EnumNames::Members<ChestTier>())
        EXPECT_TRUE(GetChestSprite(tier)) << EnumNames::Of(tier);
    for (const int amount : {1, 11, 51, 201, 601, 2001}) {
        EXPECT_TRUE(GetGoldDropSprite(amount)) << amount;
        EXPECT_TRUE(GetDiamondDropSprite(amount)) << amount;
    }
    Image& icon = Ui::Panel("Icon", Canvas::Create("Screen", 0), {}, Color::White);
    for (const ItemType type : EnumNames::Members<ItemType>()) {
        ItemUiIcon::Apply(&icon, type);
        // A picture needs both the drop's own sprite and a white tint. EXPECT_NE of the two flags
        // then demands that exactly one holds: the gold bag must not be a picture and every other
        // type must be.
        const bool isPicture = icon.GetSprite() == GetItemDropSprite(type) && icon.GetColor() == UiPalette::White;
        const bool isBag = type == ItemType::GoldBag;  // a swatch
        EXPECT_NE(isPicture, isBag) << EnumNames::Of(type) << ": Resources/Art/Items/Consumables/"
                                    << ItemMeta::Of(type).picture << ".png";
    }
    // The icon still carries the last type of the loop, so this checks that an empty type hides
    // what was there before.
    ItemUiIcon::Apply(&icon, {});
    EXPECT_EQ(icon.GetColor().a, 0.0f);
}

}  // namespace
