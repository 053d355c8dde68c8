// The line into which developers type commands during a run: Enter opens it and carries out what was typed. Players come
// upon it by accident, so it is plain to see and goes by itself, at once when they walk on; Escape and a tap beside it
// close it, too. What is typed means nothing to the fight. CheatCommands holds the commands.
#pragma once

#include <string>

#include "Battle/Flow/BattleRun.h"

class CheatLine : public Component {
public:
    void Begin(BattleRun& run) { _run = &run; }

    void OnFrame() override;
    void OnDisable() override { Close(); }
    void OnDebugDraw() override;

private:
    void Enter();
    void Open();
    void Close();
    void ReadText();

    BattleRun* _run = nullptr;
    Ref<SceneNode> _window;  // while it is open
    std::string _buffer;
    double _typedAt = 0.0;      // real time
    double _elsewhereAt = 0.0;  // Enter was last meant for something else
};
