// Gives the lessons of the first battles their turn: each when the player first meets what it explains, one at a time, and
// never over a window that it isn't about. They find elements by their names; no screen knows them. There is one director
// in a battle as long as the teaching is due.
#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>

#include "Battle/Hud/BattleHud.h"
#include "Tutorial/TutorialCoachMark.h"

struct BattleLesson;

class TutorialDirector : public Component {
public:
    using Condition = std::function<bool()>;

    // The hero has departed. `isLevelDue` tells that the choice after a level is about to open.
    static void Ensure(BattleHud& hud, Condition isLevelDue);

    // --- For the lessons, which are routines of this component ---
    BattleHud& Hud() const { return *_hud; }
    // By its name, or that of something around it and the way from there: "SpellingChallenge/Box". None while it is hidden.
    UiRect* Element(std::string_view path) const;

    // Lights elements, by their names with "|" in between, until the player has read the tip. With a condition, what is
    // lit can be used, and the tip closes when it holds.
    Routine Tell(std::string elements, std::string tip, Condition isDone = nullptr);
    // Lights what the player has to use, until the condition holds or it is gone.
    Routine Ask(std::string element, std::string tip, Condition isDone);

    // What has happened since the departure.
    bool HasFoundRelic() const { return _hasFoundRelic; }
    bool HasBaggedRelic() const { return _hasBaggedRelic; }
    bool HasChallengeToExplain() const { return _hasChallengeToExplain; }

    void OnFrame() override;
    void OnDestroy() override;

private:
    void Begin(BattleHud& hud, Condition isLevelDue);
    std::optional<BattleGameplayPause::Reason> Front() const;
    void Interrupt();
    Routine Light(std::string elements, std::string tip, TutorialCoachMark::Settings settings);

    Ref<BattleHud> _hud;
    Condition _isLevelDue;
    double _departedAt = 0.0;
    bool _hasFoundRelic = false, _hasBaggedRelic = false, _hasChallengeToExplain = false;

    std::set<const BattleLesson*> _given;
    const BattleLesson* _lesson = nullptr;  // the last one
    RoutineHandle _teaching;                // of the same
    TutorialCoachMark::Handle _tip;
};
