// Plays a battle as a careful learner would, by keys and taps alone: fights what it sees, keeps its distance, casts, drinks
// when it is hurt, takes what lies there and spells what it is asked. Between fights it runs its errands and spends what it
// has. Where a player looks at the screen it looks into the scene.
//
//     Pilot pilot(game);               // the hero has departed
//     pilot.Play(120);                 // of game time; ends with the run
//     fmt::print("{}\n", pilot.Report().Line());
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleUnit.h"
#include "Engine/Base/Event.h"
#include "Tests/Support/Assailants.h"
#include "Tests/Support/Errands.h"
#include "Tests/Support/Footwork.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/Learner.h"
#include "Tests/Support/Purse.h"
#include "Tests/Support/RunReport.h"
#include "Word/RelicDeliveryRules.h"

class Pilot {
public:
    struct Talents {          // 0 to 1: how often it does well
        float dodges = 1.0f;  // else it stands still for a moment
        float aims = 1.0f;    // else a skill flies anywhere
        float spells = 0.8f;  // at the first try
    };

    struct Diary {
        double played = 0.0;              // seconds of game time
        int kills = 0, bosses = 0;        // beaten
        int casts = 0, potions = 0;       // used
        int spelled = 0, misspelled = 0;  // answers
        float lowestHp = 1.0f;            // share
        double stuck = 0.0;               // seconds in which it walked and got nowhere
        double longestPause = 0.0;        // real seconds in which the game clock stood still
        std::vector<std::string> idlers;  // monsters that saw the hero near and did nothing
        std::set<int> words;              // that it met: as bosses, or to be spelled
        std::string trouble;              // what must never happen, and when it did
        std::optional<bool> victory;      // once the run has ended
    };

    explicit Pilot(GameDriver& game) : Pilot(game, Talents{}) {}
    Pilot(GameDriver& game, Talents talents);
    ~Pilot();

    // Until the time is up, the run has ended or there is trouble. `onMoment` runs ten times a second.
    void Play(double seconds, const std::function<void()>& onMoment = {});

    const Diary& GetDiary() const { return _diary; }
    RunReport Report() const;
    std::string Details() const;  // what the report has no room for

private:
    void AnswerWindow();
    bool Spell();
    bool SpendWhatItHas();
    void Act();
    Vector2 Way(const BattleUnit* enemy);
    Vector2 WayWhenCalm();
    RelicDeliveryForm MainWeapon() const;
    bool Drink(const BattleUnit* enemy);
    void Cast(const BattleUnit& enemy);
    void CastTowards(Key key, Vector2 pixels);
    BattleUnit* NearestInSight() const;
    Vector2 WayTo(Vector2 goal);
    Vector2 WayAround(const BattleUnit& enemy);
    Vector2 WayFrom(const BattleUnit& enemy) const;
    void Steer(Vector2 direction);
    void NoticeStuck(Vector2 wanted);
    void NoticeIdlers();
    void NoticeTrouble();

    struct Watched {
        Vector2 place;
        double since = 0.0;
    };

    GameDriver& _game;
    Learner _learner{_game};
    Talents _talents;
    Ref<BattleUnit> _hero;
    Ref<BattleMap> _map;
    Assailants _assailants{_hero.Get()};
    Footwork _feet{_hero.Get(), _map.Get()};
    Purse _purse{_game, _hero.Get()};
    Errands _errands{_game, _hero.Get(), _purse};
    Diary _diary;
    bool _isAlert = true;
    double _alertUntil = 0.0, _nextLook = 0.0, _wentOnAt = 0.0;
    std::vector<Vector2> _way;
    double _wayFoundAt = -10.0, _nextDrinkAt = 0.0;
    Vector2 _lastSeen;  // an enemy that was too far away
    double _seeksUntil = 0.0;
    float _turn = 1.0f;  // around an enemy: 1 or -1
    Vector2 _lastPlace;
    double _lastMovedAt = 0.0;
    std::map<const BattleUnit*, Watched> _watched;
    Subscription _onKill, _onBoss, _onEnd;
};
