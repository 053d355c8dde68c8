// What happens when a task's word falls: rewards, a moment in which everything stands still and the camera watches it
// burst, the levels that it brought, and then its relic on the ground and the next task.
#pragma once

#include "Battle/Flow/BattleRun.h"

class BossKills : public Component {
public:
    void Begin(BattleRun& run);
    bool IsCeremonyRunning() const { return _isCeremonyRunning; }  // from the kill until the next task
    bool IsDeathShown() const { return _isDeathShown; }            // its first part: the boss bursts

private:
    void OnBossKilled(int wordId);
    void RememberAsBeaten(int wordId);
    void GrantRewards(const WordEntry& word);
    Routine Ceremony(Vector2 place, int wordId);
    Routine WaitForUpgradePanel();
    void CompleteTask(int wordId);

    BattleRun* _run = nullptr;
    bool _isCeremonyRunning = false, _isDeathShown = false;
};
