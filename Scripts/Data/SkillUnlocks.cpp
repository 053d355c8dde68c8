/*
 * Decides by the cheapest test first: None is refused, default skills pass without a save, and the
 * save is asked last, by the skill's enum name.
 */
#include "Data/SkillUnlocks.h"

#include "Data/DataServiceLocator.h"
#include "Engine/Base/EnumNames.h"

bool SkillCatalog::IsUnlockedForPlay(SkillId id, IDataService* data) {
    if (id == SkillId::None) return false;
    if (IsDefaultUnlocked(id)) return true;
    if (!data) data = DataServiceLocator::Data();
    // Without any service, only default skills are unlocked.
    return data && data->IsSkillUnlocked(EnumNames::Of(id));
}

bool SkillCatalog::CanEquipInLoadout(SkillId id, IDataService* data, const std::set<SkillId>& runSessionUnlocked) {
    return id != SkillId::None && (runSessionUnlocked.contains(id) || IsUnlockedForPlay(id, data));
}
