// Kills pay experience, and experience pays levels: each with a celebration while the fight stands still, then the choice
// of what to learn. Everything here runs on real time.
#pragma once

#include "Battle/Flow/BattleRun.h"

struct LetterMonsterKill;

class RunLevelUps : public Component {
public:
    void Begin(BattleRun& run);

    void GainExp(int amount);  // with the player's bonus

    // Levels wait for ceremonies, panels and the end of a fight; a boss's ceremony takes them itself.
    void Tick();
    bool TryConsumeOneLevelUp(int& newLevel, bool ignoreBossCeremony);
    Routine LevelUpCeremonyRoutine(int newLevel);
    void TryTriggerLevelUp();

    bool IsCeremonyRunning() const { return _isCeremonyRunning; }
    bool IsLevelDue() const;  // lessons wait while it is true; false once the run has ended

private:
    void OnLetterMonsterKilled(const LetterMonsterKill& kill);
    void BlockUpgradePanelFor(double seconds);
    bool CanTakeLevel(bool ignoreBossCeremony) const;
    void UpdateCameraFocus();

    BattleRun* _run = nullptr;
    float _leftOverExp = 0.0f;  // of a bonus, less than one point
    bool _isCeremonyRunning = false;
    double _earliestPanel = 0.0;  // real time
    bool _isCameraFocused = false;
};
