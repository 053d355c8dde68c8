#include "Data/LastClearPrepLoadoutRules.h"

#include "Data/IDataService.h"
#include "Engine/Base/Text.h"

namespace LastClearPrepLoadoutRules {

bool HasRemembered(const PlayerData& player) {
    return !Text::IsBlank(player.LastClearPrepRelicEnglishes) || !Text::IsBlank(player.LastClearPrepSkillIds);
}

void MergeCloud(PlayerData& local, const PlayerData& remote) {
    if (!HasRemembered(remote)) return;
    if (HasRemembered(local) && remote.UpdatedAt < local.UpdatedAt) return;
    local.LastClearPrepRelicEnglishes = remote.LastClearPrepRelicEnglishes;
    local.LastClearPrepSkillIds = remote.LastClearPrepSkillIds;
}

}  // namespace LastClearPrepLoadoutRules
