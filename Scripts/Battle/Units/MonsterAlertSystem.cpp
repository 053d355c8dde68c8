/*
 * Passes the place of a threat on to the monsters in a circle and to the nearest living boss;
 * AlertFromAlly decides what a unit makes of it. Apart from that, Resolve picks what a spell does
 * to a unit with the immunity trait, and ScaleAmount turns that outcome into an amount.
 */
#include "Battle/Units/MonsterAlertSystem.h"

#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattleTargets.h"

void MonsterAlertSystem::PropagateAggro(Vector2 alertOrigin, Vector2 threat, float radius) {
    for (BattleUnit* unit : BattleTargets::InCircle(alertOrigin, radius, Spare::Nobody)) {
        if (unit->IsMonster()) unit->AlertFromAlly(threat);
    }
    // Bosses hear over their own range, whatever radius the caller gave.
    TryWakeBossNear(alertOrigin, threat, BossHearingRadius);
}

void MonsterAlertSystem::TryWakeBossNear(Vector2 alertOrigin, Vector2 threat, float searchRadius) {
    BattleUnit* nearest = nullptr;
    float best = searchRadius * searchRadius;
    for (const Ref<BattleUnit>& boss : BattleEnemyRegistry::Bosses()) {
        if (!boss || boss->IsDead()) continue;
        const float distance = SqrDistance(boss->Node().Position(), alertOrigin);
        if (distance > best) continue;
        best = distance;
        nearest = boss.Get();
    }
    if (nearest) nearest->AlertFromAlly(threat);
}

SpellDefenseRules::FloatKind SpellDefenseRules::Resolve(bool isBoss, bool hasSpellImmuneTrait, DamageType damageType) {
    if (!hasSpellImmuneTrait || damageType != DamageType::Spell) return FloatKind::None;
    return isBoss ? FloatKind::Resist : FloatKind::Immune;
}

float SpellDefenseRules::ScaleAmount(FloatKind kind, float amount, float bossResistFraction) {
    if (kind == FloatKind::Immune) return 0.0f;
    // An amount of 100 with a fraction of 0.3 leaves 70.
    return kind == FloatKind::Resist ? amount * (1.0f - Math::Clamp01(bossResistFraction)) : amount;
}
