// A shot of a small letter or a boss: flies straight or homes, stops at walls and at the player's orbiting shields, and
// hurts the first of the player's side that it touches. A charmed monster's shots hurt enemies instead.
#pragma once

#include "Battle/Units/BattleUnit.h"

class MonsterProjectile : public Component {
public:
    struct Shot {
        BattleUnit* target = nullptr;  // without one it flies until it hits something or its time is over
        Vector2 direction{1.0f, 0.0f};
        float speed = 0.0f;
        float damage = 0.0f;
        DamageType damageType = DamageType::Physical;
        float homingDegPerSec = 0.0f;  // 0 = straight
        bool isAlliedToPlayer = false;
        float stunOnHitSec = 0.0f;
    };
    void Init(const Shot& shot);

    void OnFrame() override;

private:
    void Steer(float delta);
    bool HitsBetween(Vector2 from, Vector2 to);
    bool HitsAt(Vector2 point);
    bool CanHit(const BattleUnit& unit) const;
    void Hit(BattleUnit& unit);
    void End();

    Shot _shot;
    Ref<BattleUnit> _target;
    bool _hadTarget = false;
    float _lifetime = 3.0f;  // game seconds
};
