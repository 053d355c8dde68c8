/*
 * Picks the skills for a level-up and describes what one more level changes. While a slot is free,
 * Draw takes skills from the catalogue by weight, each one leaving the pool once drawn. When all
 * slots are full it takes held skills below the highest level, without weights. DescribeUpgrade
 * doesn't depend on a draw and compares two levels number by number.
 */
#include "Battle/Hud/Windows/SkillOffers.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/SkillLoadout.h"
#include "Core/GameManager.h"
#include "Core/SkillCatalog.h"
#include "Data/DataServiceLocator.h"
#include "Data/SkillUnlocks.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Random.h"

namespace {

constexpr float RunSessionUnlockOfferWeightMul = 1.04f;  // for skills that were bought for this run only

// Smaller changes aren't worth a line.
constexpr float LeastCooldown = 0.01f, LeastCooldownChange = 0.05f, LeastMana = 0.01f, LeastChange = 0.0001f;

// A skill that isn't held counts as improvable, so new ones pass too.
bool CanImprove(const SkillLoadout& skills, SkillId id) {
    const int slot = SkillOffers::SlotOf(skills, id);
    return slot < 0 || skills.GetLevel(slot) < EquippedSkillEntry::MaxLevel;
}

float OfferWeight(SkillId id) {
    return GameManager::Instance().RunSessionUnlockedSkills.contains(id) ? RunSessionUnlockOfferWeightMul : 1.0f;
}

std::vector<SkillId> DrawWeighted(std::vector<SkillId> pool, int count) {
    std::vector<SkillId> drawn;
    while (static_cast<int>(drawn.size()) < count && !pool.empty()) {
        // Summed again in each round, because the pool has lost the last skill drawn.
        const float total = std::accumulate(pool.begin(), pool.end(), 0.0f,
                                            [](float sum, SkillId id) { return sum + OfferWeight(id); });
        const float target = Random::Value() * total;
        auto chosen = pool.begin();
        // Walks on until the running sum reaches the target: weights 1, 1.04 and 1 with a target
        // of 1.52 give the second. The last skill is the limit, so rounding can't lead past the
        // end.
        for (float sum = OfferWeight(*chosen); sum < target && chosen + 1 != pool.end();) sum += OfferWeight(*++chosen);
        drawn.push_back(*chosen);
        pool.erase(chosen);
    }
    return drawn;
}

// "增加15%"
std::string Change(float from, float to) {
    // The old value must be above zero, which the callers check. 20 -> 17 gives 15%.
    return fmt::format("（{}{}%）", to > from ? "增加" : "减少",
                       Numbers::Fixed(std::abs(to - from) / from * 100.0f, 0));
}

}  // namespace

int SkillOffers::SlotOf(const SkillLoadout& skills, SkillId id) {
    for (int slot = 0; slot < SkillLoadout::SlotCount; ++slot) {
        if (skills.GetSkill(slot) == id) return slot;
    }
    return -1;
}

std::vector<SkillId> SkillOffers::Draw(const SkillLoadout& skills, int count) {
    std::vector<SkillId> pool;
    if (skills.FindEmptySlot() >= 0) {
        const std::set<SkillId>& unlockedForRun = GameManager::Instance().RunSessionUnlockedSkills;
        for (const SkillId id : SkillCatalog::EnumerateImplementedSkillIds()) {
            const bool isOwned = SkillCatalog::CanEquipInLoadout(id, DataServiceLocator::Data(), unlockedForRun);
            if (isOwned && CanImprove(skills, id)) pool.push_back(id);
        }
        return DrawWeighted(std::move(pool), count);
    }
    for (int slot = 0; slot < SkillLoadout::SlotCount; ++slot) {
        const SkillId id = skills.GetSkill(slot);
        // A skill held twice enters once, by its first slot, whose level is the one CanImprove
        // looks at.
        if (SlotOf(skills, id) == slot && CanImprove(skills, id)) pool.push_back(id);
    }
    Random::Shuffle(pool);
    // The minimum keeps resize from padding a short pool with default ids.
    pool.resize(std::min(pool.size(), static_cast<size_t>(count)));
    return pool;
}

std::string SkillOffers::DescribeUpgrade(SkillId id, int level, const PlayerStats* stats) {
    // At the highest level both sides are the same, so no line is added and the plain description
    // is returned.
    const int next = std::min(level + 1, EquippedSkillEntry::MaxLevel);
    std::string text;
    const auto add = [&text](const std::string& line) {
        text += (text.empty() ? "<nobr>" : "\n<nobr>") + line + "</nobr>";
    };

    const float cooldown = SkillLoadout::CooldownAt(id, level), nextCooldown = SkillLoadout::CooldownAt(id, next);
    if (nextCooldown > LeastCooldown && cooldown - nextCooldown > LeastCooldownChange) {
        add(fmt::format("CD {}s -> {}s（减少{}s）", Numbers::Fixed(cooldown, 1), Numbers::Fixed(nextCooldown, 1),
                        Numbers::Fixed(cooldown - nextCooldown, 1)));
    }
    const float mana = SkillLoadout::MpCostAt(id, level), nextMana = SkillLoadout::MpCostAt(id, next);
    if (nextMana > LeastMana && mana - nextMana > LeastMana) {
        // The aura scales only the costs shown. The percentage is the same without it: 20 -> 18 at
        // 0.8 reads 16 -> 14, still 10%.
        const float share = stats ? stats->SkillAuraMpCostMultiplier() : 1.0f;
        add(fmt::format("耗蓝 {} -> {}{}", Numbers::Fixed(mana * share, 0), Numbers::Fixed(nextMana * share, 0),
                        Change(mana, nextMana)));
    }

    const SkillCaster caster = stats ? stats->AsSkillCaster() : SkillCaster{};
    const std::vector<SkillStatLine> now = SkillCatalog::GetStatLines(id, level, caster);
    const std::vector<SkillStatLine> then = SkillCatalog::GetStatLines(id, next, caster);
    for (size_t i = 0; i < std::min(now.size(), then.size()); ++i) {
        const float from = now[i].Value, to = then[i].Value;
        if (std::abs(to - from) < LeastChange) continue;
        // A number that starts at or near zero gets no percentage, as that would divide by it.
        add(fmt::format("{} {} -> {}{}", now[i].Label, now[i].FormatValue(), then[i].FormatValue(),
                        from > LeastChange ? Change(from, to) : ""));
    }
    return text.empty() ? SkillCatalog::GetOrDefault(id).Description : text;
}
