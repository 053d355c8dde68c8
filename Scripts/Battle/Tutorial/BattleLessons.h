// What a new player is taught in a battle. To add a lesson, write its routine and its line in the table; TutorialDirector
// gives it its turn.
#pragma once

#include <span>

#include "Core/BattleGameplayPause.h"
#include "Engine/Scene/Routine.h"

class TutorialDirector;

struct BattleLesson {
    // The window that the lesson explains, or None for what is always on the screen. It begins when that is in front,
    // and ends with the window. A lesson for None that is interrupted by a window comes again later.
    BattleGameplayPause::Reason place;
    BattleGameplayPause::Reason leadsTo;  // the window that it asks the player to open; else the same
    Routine (*teach)(TutorialDirector&);
    bool (*isDue)(const TutorialDirector&) = nullptr;  // none: always
};

std::span<const BattleLesson> AllBattleLessons();  // in the order in which they are given
