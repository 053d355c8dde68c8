// The director of one run: begins it with what was packed in the loadout, shows its words while the cave is made and
// puts the player into it. From then on its tasks, levels, boss kills and end are components beside it. One lives in
// every battle scene.
#pragma once

#include <optional>

#include "Battle/Flow/BattleRun.h"

class BattleLoadScreen;

class BattleController : public Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    Routine BattleStartRoutine();
    Routine CreateMapAndPlayerRoutine(Ref<BattleLoadScreen> loadUi);
    void LeaveWithoutRun();
    void CreatePlayer(Vector2 position);
    void SetUpCamera();
    void ResortTaskWordsByLength();
    void SyncGameplayPause();
    void SyncEquippedSkillsFromPlayer();
    void Depart();

    std::optional<BattleRun> _run;  // absent until it could be set up
    bool _hasDeparted = false;
};
