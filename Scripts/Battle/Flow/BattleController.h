// The director of one run: turns what the loadout left into a run, shows its words while the cave is made, puts the
// player into it and leads from task to task. One lives in every battle scene; others find it by searching the scene.
#pragma once

#include <optional>
#include <vector>

#include "Core/RunRecords.h"
#include "Engine/Scene/Component.h"

class BattleHud;
class BattleLoadScreen;
class BattleMap;
class CameraFollow;
class SceneNode;
struct WordEntry;

class BattleController : public Component {
public:
    static constexpr int DefaultTaskCount = 3;  // words of a run, 1..5

    // The run's task words in task order; none without a run.
    std::vector<const WordEntry*> GetRunTaskWords() const;
    int GetRunVocabId() const { return _state ? _state->VocabId : 0; }

    // The run that GameManager describes, or none when its book can't give enough words.
    std::optional<RunState> InitRun();
    static std::vector<EquippedSkillEntry> DefaultEquippedSkills();

    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    Routine BattleStartRoutine();
    Routine CreateMapAndPlayerRoutine(Ref<BattleLoadScreen> loadUi);
    void LeaveWithoutRun();
    void MirrorRunIntoGameManager();
    void CreatePlayer(Vector2 position);
    void SetUpCamera();
    void ResortTaskWordsByLength();
    void MarkCombatOperableStart();
    void StartCurrentTask();

    std::optional<RunState> _state;  // absent until the run could be set up
    Ref<BattleHud> _hud;
    Ref<BattleMap> _map;
    Ref<SceneNode> _playerInstance;
    Ref<CameraFollow> _cameraFollow;

    // What the settlement will count from, once there is one; absent before the departure.
    struct CombatStart {
        double RealTime;
        int Diamonds;  // the saved balance
    };
    std::optional<CombatStart> _combatStart;
};
