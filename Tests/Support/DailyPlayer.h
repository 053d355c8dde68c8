// Lives with the game as a learner does: reads the story or skips it, does what the lessons light up, chooses a book and
// words, plays runs, reads the settlement, and begins again. It knows screens by what stands on them and presses only what
// a finger can reach.
//
//     DailyPlayer player(game);
//     while (player.PlayRun()) fmt::print("{}\n", player.LastRun().Line());
//     fmt::print("{}\n", player.Trouble());
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Tests/Support/GameDriver.h"
#include "Tests/Support/Learner.h"
#include "Tests/Support/Ledger.h"
#include "Tests/Support/Pilot.h"
#include "Tests/Support/RestlessPlayer.h"

class SceneNode;

class DailyPlayer {
public:
    struct Habits {
        bool followsLessons = true;  // else it ends them as soon as it can
        double longestRun = 900.0;   // seconds of play, after which it gives up
        Pilot::Talents talents = {};
    };

    explicit DailyPlayer(GameDriver& game) : DailyPlayer(game, Habits{}) {}
    DailyPlayer(GameDriver& game, Habits habits) : _game(game), _habits(habits) {}

    void ChooseBook(int vocabId) { _book = vocabId; }  // from the next run on; the first one is there from the start

    // From wherever the game is, through a run and back into the menu. False when something happened that no player
    // should see: Trouble() tells what.
    bool PlayRun();

    const RunReport& LastRun() const { return _lastRun; }
    const std::string& Trouble() const { return _trouble; }

private:
    bool PressWhatIsNext();
    void SpendEarnings();
    bool PackForRun();
    std::vector<std::string> InReach(std::string_view prefix);  // what begins with it and can be pressed
    bool Press(const SceneNode* element);
    bool Press(const char* element);
    void PlayBattle();
    void LeaveBattle();
    void WaitForSettlement();
    void WaitForBooks();
    bool PressAnything();
    void Audit(const char* moment);
    bool HasTrouble();

    GameDriver& _game;
    Learner _learner{_game};
    RestlessPlayer _searching{_game, 1};
    Habits _habits;
    Ledger _ledger;
    RunReport _lastRun;
    std::string _trouble;
    int _book = 1;
    bool _hasSpent = false, _hasPacked = false;  // since the last run
};
