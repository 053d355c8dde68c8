#include "Core/ItemMeta.h"

#include <fmt/format.h>

#include "Core/RelicDurationRules.h"
#include "Engine/Base/Math.h"

namespace {

struct Item {
    const char* name;
    int price;
    float seconds;
    const char* desc;  // none = a healing potion, which tells its numbers
};
constexpr Item Items[] = {
    {"小血瓶", 15, 3.0f, nullptr},
    {"大血瓶", 45, 5.0f, nullptr},
    {"小蓝瓶", 12, 0.0f, "恢复 40% 最大法力"},
    {"大蓝瓶", 35, 0.0f, "恢复 80% 最大法力"},
    {"攻击卷轴", 30, 30.0f, "攻击 +25% 持续 30s"},
    {"速度卷轴", 21, 20.0f, "移速 +30% 持续 20s"},
    {"攻速药剂", 35, 30.0f, "攻速 +50% 持续 30s"},
    {"防御药剂", 26, 45.0f, "防御 +30% 持续 45s"},
    {"提示卷轴", 20, 10.0f, "拼写+发音+10s 最短路径指引 BOSS"},
    {"复活卷轴", 88, 5.0f, "HP<1 自动复活 50% 血+5s 无敌"},
    {"金币袋", -1, 0.0f, "获得金币（拾取用）"},
    {"经验卷轴", 48, 0.0f, "立即获得 200 经验"},
};
constexpr Item Unknown{"未知道具", 99, 0.0f, ""};

const Item& Find(ItemType type) {
    const auto index = static_cast<size_t>(type);  // huge for a negative one
    return index < std::size(Items) ? Items[index] : Unknown;
}

}  // namespace

std::string ItemMeta::GetName(ItemType type) { return Find(type).name; }

std::string ItemMeta::GetDesc(ItemType type) {
    const char* desc = Find(type).desc;
    return desc ? desc : HpPotionHeal::FormatDesc(type);
}

int ItemMeta::GetBasePrice(ItemType type) { return Find(type).price; }

float ConsumableBuffRules::ScaledDuration(ItemType type, float durationPercent) {
    return RelicDurationRules::Scale(Find(type).seconds, durationPercent);
}

std::optional<HpPotionHeal::Spec> HpPotionHeal::TryGetSpec(ItemType type) {
    switch (type) {
        case ItemType::SmallHpPotion: return Spec{0.3f, Find(type).seconds};
        case ItemType::LargeHpPotion: return Spec{0.8f, Find(type).seconds};
        default: return {};
    }
}

std::string HpPotionHeal::FormatDesc(ItemType type) {
    const std::optional<Spec> spec = TryGetSpec(type);
    if (!spec) return "";
    return fmt::format("{}秒内缓慢恢复 {}% 总血量", spec->durationSeconds,
                       Math::RoundToInt(spec->maxHpPercent * 100.0f));
}

float HpPotionHeal::AdvanceChunk(float total, float duration, float elapsed, float healedSoFar) {
    if (total <= 0.0f || duration <= 0.0f) return 0.0f;
    return std::max(0.0f, Math::Clamp01(elapsed / duration) * total - healedSoFar);
}
