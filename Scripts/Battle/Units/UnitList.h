// Units that joined, in order. Walks tolerate everything: units that leave, die or join inside a walk, and further walks
// inside it. Destroyed units are never visited.
#pragma once

#include <vector>

#include "Battle/Units/BattleUnit.h"

class UnitList {
public:
    void Add(BattleUnit* unit);  // once
    void Remove(BattleUnit* unit);
    int Count() const;

    // Calls action(BattleUnit&), the newest first. Those who join meanwhile are not visited.
    template <class Action>
    void ForEach(Action action) {
        DropThoseWhoLeft();
        const Walk walk(*this);
        for (size_t i = _units.size(); i-- > 0;) {
            BattleUnit* unit = _units[i].Get();
            if (unit && unit->_listed) {
                action(*unit);
            } else {
                _someLeft = true;
            }
        }
    }

private:
    struct Walk {
        explicit Walk(UnitList& list) : list(list) { ++list._walks; }
        ~Walk() { --list._walks; }
        UnitList& list;
    };
    void DropThoseWhoLeft();  // not while anybody walks

    std::vector<Ref<BattleUnit>> _units;
    int _walks = 0;
    bool _someLeft = false;
};
