// Finds out who hurts the hero. A hit doesn't say it; but blows fall inside fixed steps and shots land between them, and
// whoever did it is the nearest of its kind at that moment.
#pragma once

#include <map>
#include <string>

#include "Battle/Units/BattleUnit.h"
#include "Engine/Base/Event.h"

class Assailants {
public:
    explicit Assailants(BattleUnit* hero);
    ~Assailants();

    const std::string& Last() const { return _last; }  // "letter b, shot", "boss apple"

private:
    void OnHealth(float now);
    std::string Nearest() const;

    Ref<BattleUnit> _hero;
    float _health = 0.0f;
    std::string _last;
    Subscription _onHealth;
};
