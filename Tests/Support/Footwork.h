// Walks for a player who dodges: sees shots and enemies that come near, and goes where the player wants to, unless
// another way is worth the detour. Measures speeds from one look to the next.
#pragma once

#include <map>

#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleUnit.h"

class Footwork {
public:
    Footwork(BattleUnit* hero, BattleMap* map) : _hero(hero), _map(map) {}

    void Look();  // once a moment, before the step
    Vector2 Step(Vector2 wanted);

private:
    struct Threat {
        float reach = 0.0f;    // from its body to the hero's middle
        bool follows = false;  // the hero, wherever it goes
        Vector2 halfSize;      // of the body
        Vector2 place, velocity;
        double seenAt = 0.0;
    };
    void Notice(const SceneNode& node, Threat threat);
    float Danger(Vector2 way) const;

    Ref<BattleUnit> _hero;
    Ref<BattleMap> _map;
    Vector2 _last;
    std::map<uint32_t, Threat> _threats;
};
