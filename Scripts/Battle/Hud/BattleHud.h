// The interface of a battle: what the director tells it stands here, each of its panels is a class of its own. The
// director adds it to itself when the scene has none; the widgets go with the scene.
#pragma once

#include <functional>
#include <vector>

#include "Battle/Hud/RunRelicFragmentSettlement.h"
#include "Battle/Units/BattleUnit.h"

struct WordEntry;

// What the interface asks of the run. The director hands it in.
struct RunCommands {
    std::function<void()> SyncGameplayPause;             // a panel has opened or closed
    std::function<void()> SyncEquippedSkillsFromPlayer;  // skills were learned or moved
    std::function<bool()> TryAbandonRunToSettlement;     // false when the run has ended already
    std::function<void()> CommitRunLeaveRewards;         // before the battle is left in any other way
};

// The task whose boss is out there.
struct HudTask {
    const WordEntry* word = nullptr;
    int vocabId = 0;
    int index = 0, total = 0;
    float timeRemaining = 0.0f;  // seconds
};

struct RunSettlement {
    std::vector<int> masteredWordIds;
    int vocabId = 0;
    bool victory = false;
    bool disableContinueExplore = false;
    bool zeroSettlement = false;  // too short or without any find: it pays nothing
    std::vector<RelicFragmentSettleLine> fragmentLines;
    std::function<void()> onContinueExplore;
    std::function<void()> onCommitLeave;
};

class BattleHud : public Component {
public:
    static BattleHud* Instance() { return s_instance.Get(); }  // the one that is switched on, if any

    void EnsureCanvas();  // builds the widgets, once
    void SetCommands(RunCommands commands) { _commands = std::move(commands); }
    void RegisterPlayer(SceneNode& player);

    // --- Tasks ---
    void BindTask(const HudTask& task);
    void SetTimeRemaining(float seconds);
    void SetCurrentBoss(BattleUnit* boss) { _currentBoss = boss; }
    void OnAllTasksProcessed();  // the player explores freely

    // --- Level-ups ---
    bool IsUpgradePanelVisible() const;
    void ShowUpgradePanel(int newLevel);
    void CancelUpgradePanel();

    void ShowSettlement(RunSettlement settlement);

    // Sets all reasons for a pause that the interface knows, and the director's two.
    void ApplyCombatPauseFromUi(bool levelUpCeremony, bool bossKillCinematic);

    void OnEnable() override;
    void OnDisable() override;

private:
    // --- BattleHudLayout.cpp ---
    void CreateVirtualJoystick();
    void ApplyResolutionLayoutTuning();  // moves widgets to where thumbs reach them on this screen
    float ResolveHudRelicLaneWidthPx() const;
    float ResolveJoystickPadLeftFrac() const;

    static inline Ref<BattleHud> s_instance;

    Ref<SceneNode> _canvasGo;  // absent until the widgets are built
    RunCommands _commands;
    Ref<SceneNode> _player;
    Ref<BattleUnit> _currentBoss;
};
