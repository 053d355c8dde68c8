// The line into which developers type commands during a run: Enter opens it and carries out what was typed, Escape closes
// it. What is typed means nothing to the fight. CheatCommands holds the commands.
#pragma once

#include <string>

#include "Battle/Flow/BattleRun.h"

class CheatLine : public Component {
public:
    void Begin(BattleRun& run) { _run = &run; }

    void OnFrame() override;
    void OnDisable() override;
    void OnDebugDraw() override;

private:
    bool IsListening() const;
    void Enter();
    void ReadText();

    BattleRun* _run = nullptr;
    bool _isOpen = false;
    bool _hasKeys = false;  // a spelling challenge takes them while the line is open
    std::string _buffer;
};
