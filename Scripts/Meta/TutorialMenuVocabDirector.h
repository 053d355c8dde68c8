// The menu's lesson: leads a new player into the first vocabulary book, and again whenever they come back from the
// loadout without having learned it. The menu adds it to itself; it goes when the lesson isn't due any more.
#pragma once

#include "Tutorial/TutorialCoachMark.h"

class TutorialMenuVocabDirector : public Component {
public:
    static void TryStart(Component& menu);

    void OnFirstFrame() override;
    void OnDisable() override;

private:
    Routine Run();
    Routine CoachUntilNamed(std::string objectName, std::string tip, std::string awaitedName);

    TutorialCoachMark::Handle _mark;  // absent between two steps
};
