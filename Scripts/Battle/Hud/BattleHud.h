// The interface of a battle. The run's director calls this class; each panel is a class of its own. The director adds
// it to its own node when the scene has none. The panels' widgets are children of the canvas "BattleCanvas".
#pragma once

#include <concepts>
#include <functional>
#include <vector>

#include "Battle/Hud/HudPanel.h"
#include "Battle/Units/BattleUnit.h"
#include "Data/RunSettlementRules.h"

struct WordEntry;

// The run's functions that the interface calls. The director sets them.
struct RunCommands {
    std::function<void()> SyncGameplayPause;             // a panel has opened or closed
    std::function<void()> SyncEquippedSkillsFromPlayer;  // skills were learned or moved
    std::function<bool()> TryAbandonRunToSettlement;     // false when the run has ended already
    std::function<void()> CommitRunLeaveRewards;         // before the battle is left in any other way
};

// The task whose boss the player hunts now.
struct HudTask {
    const WordEntry* word = nullptr;
    int vocabId = 0;
    int index = 0, total = 0;
    float timeRemaining = 0.0f;  // seconds
};

struct RunSettlement {
    std::string lastWord;  // if the last boss escaped: its word and meaning, as the player reads them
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
    static BattleHud* Instance() { return s_instance.Get(); }  // the enabled one, if any

    void EnsureCanvas();  // builds the widgets, once
    template <class T>
    T& AddPanel();  // drawn over those that were added before
    void SetCommands(RunCommands commands) { _commands = std::move(commands); }
    void RegisterPlayer(SceneNode& player);
    Routine CoRehearse();  // opens each window once behind the load screen: later they open without a delay

    // --- Tasks ---
    void BindTask(const HudTask& task);
    void SetTimeRemaining(float seconds);
    void SetCurrentBoss(BattleUnit* boss) { _currentBoss = boss; }
    void OnAllTasksProcessed();  // the player explores freely

    // --- Level-ups ---
    bool IsUpgradePanelVisible() const { return IsOpen(BattleGameplayPause::UpgradePanel); }
    void ShowUpgradePanel(int newLevel);

    void ShowSettlement(RunSettlement settlement);

    // Sets or clears the pause reasons of all windows and of the spelling challenge, and the director's two.
    void ApplyCombatPauseFromUi(bool levelUpCeremony, bool bossKillCinematic);

    // --- Windows, by the reason for which they pause the fight. One that doesn't exist is never open. ---
    bool IsOpen(BattleGameplayPause::Reason window) const;
    BattleGameplayPause::Reason FrontWindow() const;  // None while the fight is in front
    void Close(BattleGameplayPause::Reason window);   // nothing when it isn't open
    void CloseAllBut(BattleGameplayPause::Reason window);
    void Toggle(BattleGameplayPause::Reason window);  // what its button does; a window may keep its key from it
    void HandleEscapeCloseTop();  // closes the topmost window, or asks whether to quit when there is none

    // --- For the panels ---
    SceneNode& CanvasNode() { return EnsureCanvas(), *_canvasGo; }
    template <class T>
    T* Panel() const {  // none before the widgets are built
        return _canvasGo ? _canvasGo->Get<T>() : nullptr;
    }
    SceneNode* Player() const { return _player.Get(); }
    template <class T>
    T* OfPlayer() const {
        return _player ? _player->Get<T>() : nullptr;
    }
    BattleUnit* CurrentBoss() const { return _currentBoss.Get(); }
    const HudTask& Task() const { return _task; }  // the last one when all are done; no word before the first
    const RunCommands& Commands() const { return _commands; }
    void SyncPause() const;  // after a window opened or closed
    void LeaveToMainMenu(std::string_view reason);

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnFrame() override;
    void OnApplicationFocus(bool focused) override;

private:
    void AddPanels();
    Routine CoDrawLetters();
    void Take(HudPanel& panel, HudWindow* window);
    HudWindow* Window(BattleGameplayPause::Reason reason) const;
    HudWindow* TopWindow() const;
    bool IsInTheWay(const HudWindow* top, const HudWindow& wanted) const;
    bool CancelAim() const;  // false when no skill is being aimed
    void PauseWhenUnattended();

    static inline Ref<BattleHud> s_instance;

    Ref<SceneNode> _canvasGo;  // absent until the widgets are built
    std::vector<HudPanel*> _panels;
    std::vector<HudWindow*> _windows;  // those of the panels that are windows
    RunCommands _commands;
    HudTask _task;
    Ref<SceneNode> _player;
    Ref<BattleUnit> _currentBoss;
    bool _isUnattended = false;  // the player went to another window, and the fight hasn't been paused for it yet
};

template <class T>
T& BattleHud::AddPanel() {
    T& panel = CanvasNode().Add<T>();
    if constexpr (std::derived_from<T, HudWindow>) Take(panel, &panel);
    else Take(panel, nullptr);
    return panel;
}
