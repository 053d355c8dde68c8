/*
 * Counts a status down: Begin sets damage and counters, then OnTick strikes the unit until the
 * last tick or its death.
 */
#include "Battle/Skills/DamageOverTime.h"

#include "Battle/Skills/SkillStrikes.h"

namespace {

constexpr float LeastDamage = 1.0f;

}  // namespace

void DamageOverTime::Begin(float damagePerTick) {
    _damage = std::max(LeastDamage, damagePerTick);
    _ticksLeft = _ticks;
    _untilTick = _interval;
}

void DamageOverTime::OnTick(float delta) {
    auto* unit = Unit().Get<BattleUnit>();
    if (!unit || unit->IsDead()) return Node().Destroy();
    _untilTick -= delta;
    if (_untilTick > 0.0f) return;
    // Adding keeps the overshoot, so late frames don't delay later ticks.
    _untilTick += _interval;
    SkillStrikes::Tick(*unit, _damage);
    if (--_ticksLeft <= 0) Node().Destroy();
}
