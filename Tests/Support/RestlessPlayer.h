// Presses whatever can be pressed, mostly what a finger finds, and keys, Escape and empty places in between; resizes
// the window, waits, and sometimes ends the lessons. Afterwards a DailyPlayer has to find the way on.
//
//     RestlessPlayer player(game, seed);
//     for (int i = 0; i < 100; ++i) player.Move();
//     fmt::print("{}\n", player.Way());     // what it did
#pragma once

#include <string>

#include "Engine/Base/Random.h"
#include "Tests/Support/GameDriver.h"

class RestlessPlayer {
public:
    RestlessPlayer(GameDriver& game, uint32_t seed) : _game(game), _random(seed) {}

    void Move();
    bool PressSomething();  // false when no finger finds anything
    const std::string& Way() const { return _way; }

private:
    Vector2 Somewhere();

    GameDriver& _game;
    SeededRandom _random;
    std::string _way;
};
