// Letter e: the boss vanishes and stands somewhere else at once. A melee boss comes closer, a ranged one steps aside.
#pragma once

#include <optional>

#include "Engine/Base/Math.h"

class BattleUnit;
class WordBossBehaviour;

class BossDash {
public:
    explicit BossDash(WordBossBehaviour& boss);

    bool TryDash(const BattleUnit& target, float distance);  // whether it took the step

private:
    std::optional<Vector2> Landing(Vector2 direction) const;

    WordBossBehaviour& _boss;
    float _timer;  // seconds
};
