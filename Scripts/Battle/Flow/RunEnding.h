// How a run ends: the hero's last moment, what the run was worth, and what is written when the player leaves. A victory may
// be followed by free exploration, after which it ends once more; rewards are written once.
#pragma once

#include <set>

#include "Battle/Flow/BattleRun.h"

class RunEnding : public Component {
public:
    void Begin(BattleRun& run);  // the player has departed

    void EndRun(bool victory);
    bool IsHeroLost() const { return _outro.IsRunning(); }  // the hero's death is being shown
    bool TryAbandonRunToSettlement();                       // false when the run has ended already
    void CommitRunLeaveRewards();

    void OnApplicationQuit() override;

private:
    void OnPlayerDefeatPending();
    Routine DefeatOutro();
    bool IsZeroSettlement() const;
    std::vector<RelicFragmentSettleLine> CollectFragmentLines() const;
    std::vector<RunRelicItem> HeldRelics() const;
    void EnterFreeExploration();
    void RememberWhatIsOwed();
    Routine RememberOnceItCounts();

    BattleRun* _run = nullptr;
    RoutineHandle _outro;
    double _departedAt = 0.0;      // real time
    std::set<int> _broughtRelics;  // instance ids
    bool _isZeroSettlement = false;
    bool _isExploringFreely = false;
    bool _isCommitted = false;
};
