// The line into which developers type commands during a run. Return opens it and carries out what was typed, Escape
// closes it; all keys keep their meaning for the fight meanwhile. CheatCommands holds the commands.
#pragma once

#include <string>

#include "Battle/Flow/BattleRun.h"

class CheatLine : public Component {
public:
    void Begin(BattleRun& run) { _run = &run; }

    void OnFrame() override;
    void OnDebugDraw() override;

private:
    void ReadText();

    BattleRun* _run = nullptr;
    std::string _buffer;
    bool _isOpen = false;
    bool _wasSpelling = false;  // a spelling challenge was open in the last frame
};
