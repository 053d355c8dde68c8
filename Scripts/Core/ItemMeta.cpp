/*
 * Keeps the item table and answers questions about it. Of finds a row by using the enum value as
 * its index, and the texts and durations are derived from that row. Compile-time checks guard what
 * the lookups and the shops rely on, so an incomplete row stops the build. The healing calculation
 * at the end is independent of the table.
 */
#include "Core/ItemMeta.h"

#include <algorithm>

#include <fmt/format.h>

#include "Core/RelicDurationRules.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Math.h"

namespace {

using enum ItemType;

// A field that a row leaves out takes its default from ItemMeta::Item. Several defaults are chosen
// so that the checks below notice the omission.
constexpr ItemMeta::Item Items[] = {
    {.type = SmallHpPotion,
     .name = "小血瓶",
     .gold = 15,
     .diamonds = 13,
     .seconds = 3.0f,
     .share = 0.3f,
     .shortText = "{seconds}秒内缓慢恢复 {percent}% 总血量",
     .picture = "smallhealthpotion",
     .pictureScale = 0.58f,
     .color = ItemColor::Red,
     .markerPlace = 1},
    {.type = LargeHpPotion,
     .name = "大血瓶",
     .gold = 45,
     .diamonds = 28,
     .seconds = 5.0f,
     .share = 0.8f,
     .shortText = "{seconds}秒内缓慢恢复 {percent}% 总血量",
     .picture = "bighealthpotion",
     .pictureScale = 0.72f,
     .color = ItemColor::DarkRed},
    {.type = SmallManaPotion,
     .name = "小蓝瓶",
     .gold = 12,
     .diamonds = 10,
     .seconds = 0.0f,
     .share = 0.4f,
     .shortText = "恢复 {percent}% 最大法力",
     .picture = "smallmanapotion",
     .pictureScale = 0.58f,
     .color = ItemColor::Ice},
    {.type = LargeManaPotion,
     .name = "大蓝瓶",
     .gold = 35,
     .diamonds = 22,
     .seconds = 0.0f,
     .share = 0.8f,
     .shortText = "恢复 {percent}% 最大法力",
     .picture = "bigmanapotion",
     .pictureScale = 0.72f,
     .color = ItemColor::Blue},
    {.type = AttackPotion,
     .name = "攻击卷轴",
     .gold = 30,
     .diamonds = 19,
     .seconds = 30.0f,
     .share = 0.25f,
     .shortText = "攻击 +{percent}% 持续 {seconds}s",
     .backpackText = "攻击卷轴：攻击 +{percent}%，持续 {seconds} 秒",
     .picture = "attackscroll",
     .color = ItemColor::Orange,
     .markerPlace = 3},
    {.type = SpeedPotion,
     .name = "速度卷轴",
     .gold = 21,
     .diamonds = 13,
     .seconds = 20.0f,
     .share = 0.3f,
     .shortText = "移速 +{percent}% 持续 {seconds}s",
     .backpackText = "速度卷轴：移速 +{percent}%，持续 {seconds} 秒",
     .picture = "speedscroll",
     .color = ItemColor::Ice,
     .markerPlace = 5},
    {.type = AttackSpeedPotion,
     .name = "攻速药剂",
     .gold = 35,
     .diamonds = 22,
     .seconds = 30.0f,
     .share = 0.5f,
     .shortText = "攻速 +{percent}% 持续 {seconds}s",
     .backpackText = "攻速药剂：攻击速度 +{percent}%，持续 {seconds} 秒",
     .picture = "attackspeed",
     .color = ItemColor::Orange,
     .markerPlace = 2},
    {.type = DefensivePotion,
     .name = "防御药剂",
     .gold = 26,
     .diamonds = 16,
     .seconds = 45.0f,
     .share = 0.3f,
     .shortText = "防御 +{percent}% 持续 {seconds}s",
     .backpackText = "防御药剂：防御力 +{percent}%，持续 {seconds} 秒",
     .picture = "defensivepotion",
     .color = ItemColor::Ice,
     .markerPlace = 6},
    {.type = HintScroll,
     .name = "提示卷轴",
     .gold = 20,
     .diamonds = 20,
     .seconds = 10.0f,
     .shortText = "拼写+发音+{seconds}s 最短路径指引 BOSS",
     .backpackText = "拼写+发音+{seconds}秒最短路径指引 BOSS",
     .picture = "infoscroll",
     .color = ItemColor::Yellow},
    {.type = RevivalPotion,
     .name = "复活卷轴",
     .gold = 88,
     .diamonds = 55,
     .seconds = 5.0f,
     .share = 0.5f,
     .shortText = "HP<1 自动复活 {percent}% 血+{seconds}s 无敌",
     .backpackText = "复活卷轴：HP<1 自动复活 {percent}% 生命+{seconds}秒无敌（可多次）",
     .picture = "rebornscroll",
     .pictureScale = 0.65f,
     .color = ItemColor::Violet,
     .markerPlace = 4},
    {.type = GoldBag,
     .name = "金币袋",
     .gold = -1,
     .seconds = 0.0f,
     .shortText = "获得金币（拾取用）",
     .backpackText = "拾取即转化为金币（不入背包）",
     .color = ItemColor::Gold},
    {.type = ExpScroll,
     .name = "经验卷轴",
     .gold = 48,
     .diamonds = 30,
     .seconds = 0.0f,
     .exp = 200,
     .shortText = "立即获得 {exp} 经验",
     .picture = "XPscroll",
     .color = ItemColor::Green},
};
// Of depends on this: with two rows swapped, it would give one item the name, prices and effect of
// the other.
static_assert(EnumNames::HasEachRow(Items, &ItemMeta::Item::type), "a row for each ItemType, in their order");

// A forgotten price stays 0 and fails here. GoldBag is exempt, with -1 gold and no diamond price.
constexpr bool HasPrices(const ItemMeta::Item& item) { return item.gold > 0 && item.diamonds > 0; }
static_assert(std::ranges::all_of(Items, [](const auto& item) { return item.type == GoldBag || HasPrices(item); }),
              "each has .gold and .diamonds: both shops sell all but gold");
// The default is -1, so even an item that acts at once must write 0 explicitly.
static_assert(std::ranges::all_of(Items, [](const auto& item) { return item.seconds >= 0.0f; }), "each has .seconds");
static_assert(std::ranges::all_of(Items, [](const auto& item) { return item.shortText != nullptr; }),
              "each has a .shortText");
// The count includes the item itself, hence more than 1. Place 0 means no icon and may be shared
// by many rows.
constexpr bool SharesItsMarkerPlace(const ItemMeta::Item& item) {
    return item.markerPlace > 0 && std::ranges::count(Items, item.markerPlace, &ItemMeta::Item::markerPlace) > 1;
}
static_assert(std::ranges::none_of(Items, SharesItsMarkerPlace), "icons in the same .markerPlace cover each other");

// Its type is SmallHpPotion because ItemType has no member for an unknown item, so a caller can't
// recognise this row by its type.
constexpr ItemMeta::Item Unknown{
    .type = SmallHpPotion, .name = "未知道具", .gold = 99, .seconds = 0.0f, .shortText = ""};

// The texts come from the table while the program runs, so fmt can't check them at compile time; a
// placeholder with a name other than these three would throw. A text may leave out the ones it
// doesn't need. Rounding turns a share of 0.3f, which float can't hold exactly, into a plain 30.
std::string FillIn(const char* text, const ItemMeta::Item& item) {
    return fmt::format(fmt::runtime(text), fmt::arg("seconds", item.seconds),
                       fmt::arg("percent", Math::RoundToInt(item.share * 100.0f)), fmt::arg("exp", item.exp));
}

}  // namespace

const ItemMeta::Item& ItemMeta::Of(ItemType type) {
    const auto index = static_cast<size_t>(type);  // a negative type becomes a huge index
    // One comparison thus covers both ends: 11 gives the last row, while 12 and -1 both give
    // Unknown.
    return index < std::size(Items) ? Items[index] : Unknown;
}

std::string ItemMeta::GetDesc(ItemType type) { return FillIn(Of(type).shortText, Of(type)); }

std::string ItemMeta::GetBackpackDesc(ItemType type) {
    const Item& item = Of(type);
    return FillIn(item.backpackText ? item.backpackText : item.shortText, item);
}

// Renaming a member of ItemType changes this key, and saved counts under the old name would no
// longer match it.
std::string ItemMeta::GetInventoryId(ItemType type) { return EnumNames::Of(type); }

const std::vector<ItemType>& ItemMeta::AllButGold() {
    // Built at the first call and kept until the program ends, so callers may hold on to the
    // reference. A new member of ItemType joins by itself.
    static const std::vector<ItemType> s_types = [] {
        std::vector<ItemType> types = EnumNames::Members<ItemType>();
        std::erase(types, GoldBag);
        return types;
    }();
    return s_types;
}

float ConsumableBuffRules::ScaledDuration(ItemType type, float durationPercent) {
    // An attack scroll of 30 seconds lasts 36 with a bonus of 0.2, and still 30 with -0.5. A type
    // without a row gives 0.
    return RelicDurationRules::Scale(ItemMeta::Of(type).seconds, durationPercent);
}

// The caller has to add each result to healedSoFar before the next call, or the same share is
// healed again.
float HpPotionHeal::AdvanceChunk(float total, float duration, float elapsed, float healedSoFar) {
    if (total <= 0.0f || duration <= 0.0f) return 0.0f;
    // Works from the whole elapsed time, so uneven frames don't shift the sum. With a total of 60
    // over 3 seconds, 1 second passed and 15 healed, it gives 20 - 15 = 5. After the end the
    // fraction stays at 1, which yields just the remainder.
    return std::max(0.0f, Math::Clamp01(elapsed / duration) * total - healedSoFar);
}
