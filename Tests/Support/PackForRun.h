// Lets the loadout remember a weapon and a skill, so that one press of "Tut_ReadyConfirm" begins a run.
#pragma once

#include "Data/DataServiceLocator.h"
#include "Data/IDataService.h"
#include "Data/LastClearPrepLoadoutRules.h"

inline void PackForRun() {
    IDataService& data = *DataServiceLocator::Data();
    PlayerData& player = data.GetOrCreatePlayerData();
    LastClearPrepLoadoutRules::Remember(player, {"be"}, {SkillId::PhaseDash});
    data.UpdatePlayerData(player);
}
