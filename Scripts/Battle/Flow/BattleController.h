// The director of one run: turns what the loadout left into a run, shows its words while the cave is made and puts the
// player into it. From then on its tasks, levels, boss kills and end are components beside it. One lives in every battle
// scene; others find it by searching the scene.
#pragma once

#include <optional>
#include <vector>

#include "Battle/Flow/BattleRun.h"

class BattleLoadScreen;

class BattleController : public Component {
public:
    static constexpr int DefaultTaskCount = 3;  // words of a run, 1..5

    // The run's task words in task order; none without a run.
    std::vector<const WordEntry*> GetRunTaskWords() const;

    // The run that GameManager describes, or none when its book can't give enough words.
    std::optional<RunState> InitRun();
    static std::vector<EquippedSkillEntry> DefaultEquippedSkills();

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    Routine BattleStartRoutine();
    Routine CreateMapAndPlayerRoutine(Ref<BattleLoadScreen> loadUi);
    void LeaveWithoutRun();
    void MirrorRunIntoGameManager();
    void CreatePlayer(Vector2 position);
    void SetUpCamera();
    void ResortTaskWordsByLength();
    void SyncGameplayPause();
    void SyncEquippedSkillsFromPlayer();
    void Depart();

    std::optional<BattleRun> _run;  // absent until it could be set up
    bool _hasDeparted = false;
};
