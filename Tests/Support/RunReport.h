// How a run went, in one line: made to stand below fifty others.
#pragma once

#include <string>

struct RunReport {
    static constexpr const char* TimeIsUp = "time is up";

    int book = 1;
    double seconds = 0.0;  // of play
    int task = 0, tasks = 0;
    bool victory = false;
    std::string end;  // "won", who dealt the last blow, or that the last word has escaped
    int level = 1;
    int seen = 0, mastered = 0, misspelled = 0;  // words
    int gold = 0, diamonds = 0, relics = 0;
    double worstFrame = 0.0;  // milliseconds of processor time, without drawing
    double memory = 0.0;      // of the program, back in the menu: MB
    double objects = 0.0;     // what of it is neither free nor a whole page of pictures or letters

    static std::string Heading();
    std::string Line() const;

    static double MemoryNow();
    static double ObjectsNow();
};
