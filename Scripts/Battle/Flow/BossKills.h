// What happens when a task's word falls: rewards, a moment in which everything stands still and the camera watches it
// burst, the levels that it brought, and then its relic on the ground and the next task.
#pragma once

#include <optional>

#include "Battle/Flow/BattleRun.h"
#include "Core/RunRecords.h"

class BossKills : public Component {
public:
    void Begin(BattleRun& run);
    bool IsCeremonyRunning() const { return _isCeremonyRunning; }  // from the kill until the next task
    bool IsDeathShown() const { return _isDeathShown; }            // its first part: the boss bursts
    bool HasLastWordFallen() const { return _isCeremonyRunning && _run->IsLastTask(); }

    // The fallen word's relic belongs to the player from the kill on, and drops when the ceremony is over. Where nobody
    // will pick it up, it goes into the bag.
    const std::optional<RunRelicItem>& Prize() const { return _prize; }
    void PutPrizeIntoBag();

private:
    void OnBossKilled(int wordId);
    void RememberAsBeaten(int wordId);
    void GrantRewards(const WordEntry& word);
    Routine Ceremony(Vector2 place, int wordId);
    Routine TakeLevels();
    void DropPrize();
    void CompleteTask(int wordId);

    BattleRun* _run = nullptr;
    bool _isCeremonyRunning = false, _isDeathShown = false;
    std::optional<RunRelicItem> _prize;
};
