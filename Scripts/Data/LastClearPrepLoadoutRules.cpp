/*
 * Packs the last confirmed loadout into two comma-separated texts of the player record, reads it
 * back, and chooses between two saves' loadouts. Nothing here writes the save; the caller has to
 * do that after a change.
 */
#include "Data/LastClearPrepLoadoutRules.h"

#include "Data/IDataService.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Text.h"

namespace {

// The comma goes before every name but the first. Names must not contain one, since reading splits
// at it.
void Append(std::string& packed, std::string_view name) {
    if (!packed.empty()) packed += ',';
    packed += name;
}

}  // namespace

namespace LastClearPrepLoadoutRules {

// One filled text is enough: a loadout may have relics without skills, or the reverse.
bool HasRemembered(const PlayerData& player) {
    return !Text::IsBlank(player.LastClearPrepRelicEnglishes) || !Text::IsBlank(player.LastClearPrepSkillIds);
}

void Remember(PlayerData& player, const std::vector<std::string>& englishes, const std::vector<SkillId>& skills) {
    // Both texts are emptied first, so confirming an empty loadout forgets the previous one.
    player.LastClearPrepRelicEnglishes.clear();
    player.LastClearPrepSkillIds.clear();
    for (const std::string& english : englishes) Append(player.LastClearPrepRelicEnglishes, Text::Trim(english));
    for (const SkillId skill : skills) {
        if (skill != SkillId::None) Append(player.LastClearPrepSkillIds, EnumNames::Of(skill));
    }
}

std::vector<std::string> RememberedEnglishes(const PlayerData& player) {
    return Text::SplitClean(player.LastClearPrepRelicEnglishes, ",");
}

std::vector<SkillId> RememberedSkills(const PlayerData& player) {
    std::vector<SkillId> skills;
    for (const std::string& name : Text::SplitClean(player.LastClearPrepSkillIds, ",")) {
        const auto skill = EnumNames::ParseIgnoringCase<SkillId>(name);
        if (skill && *skill != SkillId::None) skills.push_back(*skill);
    }
    return skills;
}

void MergeCloud(PlayerData& local, const PlayerData& remote) {
    if (!HasRemembered(remote)) return;
    // At equal times the remote loadout wins. With local at 200 and remote at 150, the local one
    // stays.
    if (HasRemembered(local) && remote.UpdatedAt < local.UpdatedAt) return;
    // Both texts are taken together, so relics and skills never come from different loadouts.
    local.LastClearPrepRelicEnglishes = remote.LastClearPrepRelicEnglishes;
    local.LastClearPrepSkillIds = remote.LastClearPrepSkillIds;
}

}  // namespace LastClearPrepLoadoutRules
