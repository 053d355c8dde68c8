// A status that hurts in a counted number of even ticks and is over with the last one. Applied again it starts anew, with
// the new damage.
//
//     class Burn : public DamageOverTime { public: Burn() : DamageOverTime(3, 1.0f) {} };
//     DamageOverTime::Apply<Burn>(enemy, "FireballBurn", damage);
#pragma once

#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Units/BattleUnit.h"

class DamageOverTime : public UnitEffect {
public:
    template <class T>
    static void Apply(BattleUnit& unit, const char* name, float damagePerTick) {
        if (damagePerTick <= 0.0f || unit.IsDead()) return;
        DamageOverTime* effect = UnitEffect::Apply<T>(&unit.Node(), name, UntilItsLastTick, Renew::Replace);
        effect->Begin(damagePerTick);
    }

protected:
    DamageOverTime(int ticks, float interval) : _ticks(ticks), _interval(interval) {}
    void OnTick(float delta) override;

private:
    static constexpr float UntilItsLastTick = 3600.0f;
    void Begin(float damagePerTick);

    int _ticks;
    float _interval;  // game seconds
    int _ticksLeft = 0;
    float _untilTick = 0.0f;
    float _damage = 0.0f;
};
