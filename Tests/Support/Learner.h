// Follows lessons as a patient learner: reads each tip and then presses its button or, without one, what is lit.
#pragma once

#include <string>
#include <vector>

#include "Tests/Support/GameDriver.h"

class SceneNode;

class Learner {
public:
    explicit Learner(GameDriver& game) : _game(game) {}

    // With a finger on its middle.
    static bool CanReach(const SceneNode& element);
    static bool Press(GameDriver& game, const SceneNode* element);  // false when that does nothing

    static bool IsTaught();
    bool FollowTip();                                               // false when there is none
    const std::vector<std::string>& Read() const { return _read; }  // every tip so far

private:
    GameDriver& _game;
    std::vector<std::string> _read;
};
