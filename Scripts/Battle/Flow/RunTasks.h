// Leads from word to word: each task fills the cave, sends its word out as a boss and counts down until the boss escapes.
#pragma once

#include "Battle/Flow/BattleRun.h"

class RunTasks : public Component {
public:
    void Begin(BattleRun& run) { _run = &run; }

    void StartCurrentTask();
    // Once a frame while the run is live. The countdown rests from a boss's death until the next task begins, and once the
    // hero has fallen for good.
    void Tick();

private:
    void SpawnBoss(const WordEntry& word);
    Vector2 PickBossPlace() const;
    void IntroduceBoss();
    bool IsBossVisibleOnScreen() const;
    void LetBossEscape();
    void TellAnswer(const std::string& answer) const;
    void RememberAsSeen(int wordId) const;

    BattleRun* _run = nullptr;
    float _secondsLeft = 0.0f;
    bool _isBossIntroduced = false;
    double _introUnlockTime = 0.0;  // game clock
};
