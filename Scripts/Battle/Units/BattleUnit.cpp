/*
 * Answers questions about a unit's kind, finds the unit that a part belongs to, and keeps the
 * membership of UnitList. Leaving a list is done in two steps: Remove clears the unit's flag, and
 * the entry is erased later, when no walk is under way. The flag sits in the unit and not in the
 * list, so a unit can be in only one UnitList at a time.
 */
#include "Battle/Units/BattleUnit.h"

#include <algorithm>

#include "Battle/Units/MonsterCombatState.h"
#include "Battle/Units/UnitList.h"

bool BattleUnit::IsMonster() const { return UnitKind() == Kind::MeleeMonster || UnitKind() == Kind::RangedMonster; }

bool BattleUnit::IsPlayerSummon() const { return UnitKind() == Kind::Turret || UnitKind() == Kind::Minion; }

MonsterCombatState* BattleUnit::Status() const { return _status.Get(); }

bool BattleUnit::IsCharmAlly() const {
    const MonsterCombatState* status = Status();
    return status && status->IsCharmed();
}

BattleUnit* BattleUnits::Of(const SceneNode* part) { return part ? part->GetInParents<BattleUnit>() : nullptr; }

BattleUnit* BattleUnits::Of(const Component* part) { return part ? Of(&part->Node()) : nullptr; }

BattleUnit* BattleUnits::Player() {
    const SceneNode* player = Scene::FindByTag("Player");
    return player ? player->Get<BattleUnit>() : nullptr;
}

void UnitList::Add(BattleUnit* unit) {
    if (!unit || unit->_listed) return;
    // Has to come before the flag is set. Otherwise the old entry of a unit that had left would be
    // kept as listed, and a second one added below.
    DropThoseWhoLeft();
    unit->_listed = true;
    // A unit that was removed and is added again within one ForEach is still in the list.
    if (!_someLeft || std::ranges::find(_units, unit, &Ref<BattleUnit>::Get) == _units.end()) _units.emplace_back(unit);
}

void UnitList::Remove(BattleUnit* unit) {
    if (!unit || !unit->_listed) return;
    unit->_listed = false;
    _someLeft = true;
}

int UnitList::Count() const {
    int count = 0;
    // Entries of units that left or were destroyed may still be here, so the size of the list
    // would be too high.
    for (const Ref<BattleUnit>& unit : _units) count += unit && unit->_listed;
    return count;
}

void UnitList::DropThoseWhoLeft() {
    // Erasing would shift the entries under a running walk. _someLeft stays set, so a later call
    // does it.
    if (_walks > 0) return;
    if (_someLeft) std::erase_if(_units, [](const Ref<BattleUnit>& unit) { return !unit || !unit->_listed; });
    _someLeft = false;
}
