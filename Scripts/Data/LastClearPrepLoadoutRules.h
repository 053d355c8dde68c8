// The relic words and skills of the last confirmed loadout, remembered in two texts of the player record, so that the
// next run can start with the same set-up.
#pragma once

struct PlayerData;

namespace LastClearPrepLoadoutRules {

bool HasRemembered(const PlayerData& player);

// The later loadout of the two saves wins, whatever the rest of them says; one that remembers nothing never does.
void MergeCloud(PlayerData& local, const PlayerData& remote);

}  // namespace LastClearPrepLoadoutRules
