// Letter i: calls weaker small i to its side while the player is near, as many at once as its tier allows.
#pragma once

#include <vector>

#include "Battle/Enemies/LetterTrait.h"

class LetterTraitSummon : public LetterTrait {
public:
    void Init(int qualityTier);

protected:
    void Step() override;

private:
    int _tier = 0;
    float _timer = 0.0f;          // seconds to the next call
    float _wakePollTimer = 0.0f;  // while the player is far away
    std::vector<Ref<BattleUnit>> _called;
};
