// The tables of skills and items, and the rules that read them.
#include <gtest/gtest.h>

#include "Core/ItemMeta.h"
#include "Core/RelicDurationRules.h"
#include "Core/SkillCatalog.h"
#include "Data/InMemoryDataService.h"
#include "Data/SkillUnlocks.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Text.h"

namespace {

TEST(SkillCatalogTest, HasOneRowForEachSkill) {
    // The catalog has no row for None, so it is put in front by hand. Comparing the joined names
    // finds a missing row, a double one and a wrong order at once.
    std::string rows = "None ", members;
    for (const SkillId id : SkillCatalog::EnumerateImplementedSkillIds()) rows += EnumNames::Of(id) + " ";
    for (const SkillId id : EnumNames::Members<SkillId>()) members += EnumNames::Of(id) + " ";
    EXPECT_EQ(rows, members) << "in the order of their numbers";

    EXPECT_FALSE(SkillCatalog::TryGet(SkillId::None));
    const SkillDefinition unknown = SkillCatalog::GetOrDefault(static_cast<SkillId>(99));
    EXPECT_EQ(unknown.DisplayName, "99");
    EXPECT_FALSE(unknown.IsImplemented);
    EXPECT_EQ(SkillCatalog::GetOrDefault(SkillId::None).DisplayName, "None");
}

TEST(SkillCatalogTest, SellsAllSkillsThatArentFree) {
    for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
        // Two booleans that must differ: a skill is either free from the start or for sale, never
        // both and never neither.
        EXPECT_NE(SkillCatalog::IsDefaultUnlocked(skill.Id), SkillCatalog::CanUnlockViaDiamond(skill.Id))
            << skill.DisplayName;
        // Together the two checks tie three things to each other: an aura is passive and costs no
        // mana, and whatever costs none is an aura.
        EXPECT_EQ(skill.IsPassiveAura, skill.Category == SkillCategory::Aura) << skill.DisplayName;
        EXPECT_EQ(skill.IsPassiveAura, skill.MpCost == 0.0f) << skill.DisplayName;
    }
    EXPECT_TRUE(SkillCatalog::IsDefaultUnlocked(SkillId::Fireball)) << "with which everybody begins";
    EXPECT_TRUE(SkillCatalog::CanPickAsInitialActiveSkill(SkillId::Fireball));
    EXPECT_FALSE(SkillCatalog::CanPickAsInitialActiveSkill(SkillId::FrostField)) << "it isn't cast";
    EXPECT_EQ(SkillCatalog::GetUnlockDiamondCost(SkillId::FrostField), 45);
    EXPECT_EQ(SkillCatalog::GetUnlockDiamondCost(SkillId::None), SkillCatalog::NotForSale);
    EXPECT_FALSE(SkillCatalog::CanUnlockViaDiamond(SkillId::None));

    const int slots[] = {99999, 99999, 40, 80, 120, 99999};
    // The index is the slot's number: 2, 3 and 4 cost 40, 80 and 120, while 0, 1 and 5 give 99999.
    for (int number = 0; number < 6; ++number) EXPECT_EQ(SkillCatalog::GetRunSlotUnlockCost(number), slots[number]);
}

TEST(SkillCatalogTest, BoughtSkillsAndThoseUnlockedForTheRunCanBeEquipped) {
    InMemoryDataService data;
    EXPECT_TRUE(SkillCatalog::CanEquipInLoadout(SkillId::Fireball, &data, {}));
    // Another skill unlocked for the run doesn't help; the list has to name this one.
    EXPECT_FALSE(SkillCatalog::CanEquipInLoadout(SkillId::ManaSurge, &data, {SkillId::UltraSnipe}));
    EXPECT_TRUE(SkillCatalog::CanEquipInLoadout(SkillId::ManaSurge, &data, {SkillId::ManaSurge}));
    data.SetSkillUnlocked("ManaSurge", true);
    EXPECT_TRUE(SkillCatalog::IsUnlockedForPlay(SkillId::ManaSurge, &data));
    // None stays out even when the run's list contains it.
    EXPECT_FALSE(SkillCatalog::CanEquipInLoadout(SkillId::None, &data, {SkillId::None}));
}

TEST(SkillCards, RoundHalvesUp) {
    // Each row picks one line of a card by its index. A value of 5.25 is exact in binary, and
    // rounding halves to even would print 5.2; 3.85 as a float lies just below the half and would
    // print 3.8. Both have to go up.
    const struct {
        SkillId skill;
        int level;
        size_t line;
        const char* text;
    } cases[] = {
        {SkillId::Fireball, 1, 1, "爆炸半径 3.1u"},       // 3.125
        {SkillId::CycloneBurst, 2, 2, "推开范围 3.9u"},   // 3.85
        {SkillId::CycloneBurst, 6, 2, "推开范围 5.3u"},   // 5.25
        {SkillId::CycloneBurst, 2, 3, "推开距离 2.04u"},  // 2.035
        {SkillId::CycloneBurst, 4, 3, "推开距离 2.41u"},  // 2.405
        {SkillId::CurseArmorBreak, 4, 0, "范围 5.9u"},    // 5.85
        {SkillId::StunHammer, 6, 1, "眩晕 5.3s"},         // 5.25
        {SkillId::SummonTurret, 4, 3, "爆炸范围 1.76u"},  // 1.755
        {SkillId::SummonTurret, 1, 5, "射击间隔 0.72s"},  // 0.715
        {SkillId::PhaseDash, 4, 1, "穿怪 0.33s"},         // 0.325
        // Computed in floats, these end up a hair below the half.
        {SkillId::CycloneBurst, 4, 2, "推开范围 4.6u"},
        {SkillId::StunHammer, 4, 1, "眩晕 4.6s"},
        {SkillId::SummonTurret, 3, 1, "攻击继承 59%"},
        {SkillId::SummonPet, 4, 1, "撕咬范围 2.67u"},
        {SkillId::SummonPet, 6, 1, "撕咬范围 3.08u"},
    };
    for (const auto& row : cases) {
        // at() throws if the card has fewer lines, so a removed line fails the test instead of
        // reading past the end.
        EXPECT_EQ(SkillCatalog::GetStatLines(row.skill, row.level).at(row.line).Format(), row.text) << row.level;
    }
}

// For a new player's stats: attack 32, spell factor 1.27.
TEST(SkillCards, ShowTheNumbersOfEachSkill) {
    // Handed over explicitly, since these numbers depend on the caster; the rounding test above
    // does without one.
    const SkillCaster player{.attack = 32.0f, .spell = 1.27f};
    const struct {
        SkillId skill;
        int level;
        const char* lines;
    } cases[] = {
        {SkillId::ManaSurge, 1, "伤害 98, 射程 9.6u"},
        {SkillId::UltraSnipe, 6, "伤害 324, 穿透 7个, 射程 45u"},
        {SkillId::AcidVenom, 3, "命中 28, 毒跳 11, 毒持续 4.8s"},
        {SkillId::BallLightning, 6, "单发 92, 发数 7发, 追踪 80°/s"},
        {SkillId::ChainLightning, 6, "伤害 71, 连锁次数 9次, 连锁范围 4.5u"},
        {SkillId::IceDrop, 1, "伤害 14, 冻结 6.0s, 范围 3.0u"},
        {SkillId::CharmKiss, 6, "魅惑 21.0s, 范围 3.0u"},
        {SkillId::FrostField, 6, "范围 7.5u, 减速 55%"},
        {SkillId::SummonMinion, 6, "上限 8个, 继承 65%"},
        {SkillId::SummonPet, 1, "生命 2.5x, 撕咬范围 2.05u, 吸血 20%"},
        {SkillId::AuraFocus, 2, "法强加成 19%"},
        {SkillId::AuraMana, 2, "耗蓝降低 19%"},
        {SkillId::AuraPulse, 6, "重置间隔 3.4s"},
        {SkillId::MarkReturn, 1, ""},
    };
    // All lines of a card are joined into one text, so an extra, missing or moved line fails as
    // well as a wrong number.
    for (const auto& row : cases) {
        std::vector<std::string> lines;
        for (const SkillStatLine& line : SkillCatalog::GetStatLines(row.skill, row.level, player)) {
            lines.push_back(line.Format());
        }
        EXPECT_EQ(Text::Join(lines, ", "), row.lines);
    }
}

TEST(ItemTables, HaveTextsForAllItemsAndForUnknownOnes) {
    EXPECT_EQ(ItemMeta::GetDesc(ItemType::SmallHpPotion), "3秒内缓慢恢复 30% 总血量");
    EXPECT_EQ(ItemMeta::GetDesc(ItemType::LargeHpPotion), "5秒内缓慢恢复 80% 总血量");
    EXPECT_EQ(ItemMeta::GetDesc(ItemType::ExpScroll), "立即获得 200 经验");
    EXPECT_EQ(ItemMeta::GetBackpackDesc(ItemType::ExpScroll), "立即获得 200 经验");
    EXPECT_EQ(ItemMeta::GetBackpackDesc(ItemType::AttackPotion), "攻击卷轴：攻击 +25%，持续 30 秒");
    // Goes through the whole enum, so a new item is covered without a change here.
    for (const ItemType type : EnumNames::Members<ItemType>()) {
        EXPECT_NO_THROW(ItemMeta::GetDesc(type); ItemMeta::GetBackpackDesc(type)) << "a number that no item has";
    }
    EXPECT_EQ(ItemMeta::GetName(ItemType::ExpScroll), "经验卷轴") << "the last row of the table";
    // The -1 is the bag's own entry in the table; types outside it get 99, as checked below.
    EXPECT_EQ(ItemMeta::Of(ItemType::GoldBag).gold, -1);
    // One number below the table and one above it. Both must give the fallback row, not read
    // outside the table.
    for (const int outside : {-1, 99}) {
        const auto type = static_cast<ItemType>(outside);
        EXPECT_EQ(ItemMeta::GetName(type), "未知道具");
        EXPECT_EQ(ItemMeta::Of(type).gold, 99);
        EXPECT_EQ(ItemMeta::GetDesc(type), "");
    }
}

TEST(ItemTables, ADurationBonusNeverShortens) {
    using ConsumableBuffRules::ScaledDuration;
    // A bonus of 0.5 turns 30 s into 45 s. One of -0.5 would give 15 s, but counts as none, so 30
    // s remain. The mana potion has no duration to stretch and stays at 0.
    EXPECT_FLOAT_EQ(ScaledDuration(ItemType::AttackPotion, 0.5f), 45.0f);
    EXPECT_FLOAT_EQ(ScaledDuration(ItemType::AttackPotion, -0.5f), 30.0f);
    EXPECT_FLOAT_EQ(ScaledDuration(ItemType::SmallManaPotion, 2.0f), 0.0f);
    // A remaining time below zero counts as zero, so the result is 4 and not 3.
    EXPECT_FLOAT_EQ(RelicDurationRules::ExtendRemain(-1.0f, 4.0f), 4.0f);
}

TEST(ItemTables, APotionHealsTheSameAtEveryFrameRate) {
    for (const float frame : {0.01f, 0.7f, 9.0f}) {
        float healed = 0.0f;
        // Time runs one frame past the end, so that the last step reaches the full 5 s. With
        // frames of 0.7 s the eighth step, at 5.6 s, brings the rest; with 9 s a single step has
        // to heal all 168.
        for (float elapsed = frame; elapsed < 5.0f + frame; elapsed += frame) {
            // The amount healed so far is passed back in, so each step yields what is still due at
            // that time and rounding errors don't add up.
            healed += HpPotionHeal::AdvanceChunk(168.0f, 5.0f, elapsed, healed);
        }
        EXPECT_NEAR(healed, 168.0f, 0.001f) << frame;
    }
    // A duration of zero heals nothing instead of dividing by it.
    EXPECT_EQ(HpPotionHeal::AdvanceChunk(168.0f, 0.0f, 1.0f, 0.0f), 0.0f);
}

}  // namespace
