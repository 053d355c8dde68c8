// The tables of skills and items, and the rules that hang on them.
#include <gtest/gtest.h>

#include "Core/ItemMeta.h"
#include "Core/RelicDurationRules.h"
#include "Core/SkillCatalog.h"
#include "Core/SkillStatLine.h"
#include "Data/InMemoryDataService.h"
#include "Data/SkillUnlocks.h"
#include "Engine/Base/EnumNames.h"

namespace {

TEST(SkillCatalogTest, HoldsEverySkillOnce) {
    std::vector<SkillId> members = EnumNames::Members<SkillId>();
    std::erase(members, SkillId::None);
    EXPECT_EQ(SkillCatalog::EnumerateImplementedSkillIds(), members) << "in the order of their numbers";

    EXPECT_FALSE(SkillCatalog::TryGet(SkillId::None));
    const SkillDefinition unknown = SkillCatalog::GetOrDefault(static_cast<SkillId>(99));
    EXPECT_EQ(unknown.DisplayName, "99");
    EXPECT_FALSE(unknown.IsImplemented);
    EXPECT_EQ(SkillCatalog::GetOrDefault(SkillId::None).DisplayName, "None");
}

TEST(SkillCatalogTest, SellsWhatNotEverybodyOwns) {
    int owned = 0, sold = 0, forTheStart = 0;
    for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
        owned += SkillCatalog::IsDefaultUnlocked(skill.Id);
        sold += SkillCatalog::CanUnlockViaDiamond(skill.Id);
        forTheStart += SkillCatalog::CanPickAsInitialActiveSkill(skill.Id);
        EXPECT_EQ(skill.IsPassiveAura, skill.Category == SkillCategory::Aura) << skill.DisplayName;
        EXPECT_EQ(skill.IsPassiveAura, skill.MpCost == 0.0f) << skill.DisplayName;
    }
    EXPECT_EQ(owned, 8);
    EXPECT_EQ(sold, 12);
    EXPECT_EQ(forTheStart, 15);
    EXPECT_EQ(SkillCatalog::GetUnlockDiamondCost(SkillId::FrostField), 45);
    EXPECT_EQ(SkillCatalog::GetUnlockDiamondCost(SkillId::None), SkillCatalog::NotForSale);
    EXPECT_FALSE(SkillCatalog::CanUnlockViaDiamond(SkillId::None));

    const int slots[] = {99999, 99999, 40, 80, 120, 99999};
    for (int number = 0; number < 6; ++number) EXPECT_EQ(SkillCatalog::GetRunSlotUnlockCost(number), slots[number]);
}

TEST(SkillCatalogTest, WhatIsBoughtOrUnlockedForTheRunCanBeEquipped) {
    InMemoryDataService data;
    EXPECT_TRUE(SkillCatalog::CanEquipInLoadout(SkillId::Fireball, &data, {}));
    EXPECT_FALSE(SkillCatalog::CanEquipInLoadout(SkillId::ManaSurge, &data, {SkillId::UltraSnipe}));
    EXPECT_TRUE(SkillCatalog::CanEquipInLoadout(SkillId::ManaSurge, &data, {SkillId::ManaSurge}));
    data.SetSkillUnlocked("ManaSurge", true);
    EXPECT_TRUE(SkillCatalog::IsUnlockedForPlay(SkillId::ManaSurge, &data));
    EXPECT_FALSE(SkillCatalog::CanEquipInLoadout(SkillId::None, &data, {SkillId::None}));
}

TEST(SkillCatalogTest, NumbersOnCardsRoundTheirHalvesUp) {
    const struct {
        float value;
        int decimals;
        const char* shown;
    } cases[] = {
        {3.125f, 1, "3.1u"}, {3.85f, 1, "3.9u"}, {5.25f, 1, "5.3u"}, {2.035f, 2, "2.04u"}, {120.0f, 0, "120u"}};
    for (const auto& row : cases)
        EXPECT_EQ((SkillStatLine{"半径", row.value, "u", row.decimals}.FormatValue()), row.shown);
    EXPECT_EQ((SkillStatLine{"伤害", 120.0f, "", 0}.Format()), "伤害 120");
}

TEST(ItemTables, AnswerForEveryItem) {
    EXPECT_EQ(ItemMeta::GetDesc(ItemType::SmallHpPotion), "3秒内缓慢恢复 30% 总血量");
    EXPECT_EQ(ItemMeta::GetDesc(ItemType::LargeHpPotion), "5秒内缓慢恢复 80% 总血量");
    EXPECT_EQ(ItemMeta::GetName(ItemType::ExpScroll), "经验卷轴") << "the last row of the table";
    EXPECT_EQ(ItemMeta::GetBasePrice(ItemType::GoldBag), -1);
    for (const int outside : {-1, 12}) {
        const auto type = static_cast<ItemType>(outside);
        EXPECT_EQ(ItemMeta::GetName(type), "未知道具");
        EXPECT_EQ(ItemMeta::GetBasePrice(type), 99);
        EXPECT_EQ(ItemMeta::GetDesc(type), "");
    }
}

TEST(ItemTables, ADurationBonusNeverShortens) {
    using ConsumableBuffRules::ScaledDuration;
    EXPECT_FLOAT_EQ(ScaledDuration(ItemType::AttackPotion, 0.5f), 45.0f);
    EXPECT_FLOAT_EQ(ScaledDuration(ItemType::AttackPotion, -0.5f), 30.0f);
    EXPECT_FLOAT_EQ(ScaledDuration(ItemType::SmallManaPotion, 2.0f), 0.0f);
    EXPECT_FLOAT_EQ(RelicDurationRules::ExtendRemain(-1.0f, 4.0f), 4.0f);
}

TEST(ItemTables, APotionHealsAllItPromisesWhateverTheFrames) {
    for (const float frame : {0.01f, 0.7f, 9.0f}) {
        float healed = 0.0f;
        for (float elapsed = frame; elapsed < 5.0f + frame; elapsed += frame) {
            healed += HpPotionHeal::AdvanceChunk(168.0f, 5.0f, elapsed, healed);
        }
        EXPECT_NEAR(healed, 168.0f, 0.001f) << frame;
    }
    EXPECT_EQ(HpPotionHeal::AdvanceChunk(168.0f, 0.0f, 1.0f, 0.0f), 0.0f);
}

}  // namespace
