/*
 * Keeps the contexts of the open scopes on a stack, so that code run by TakeDamage can read the
 * hit's context through Current.
 */
#include "Battle/Units/CombatImpact.h"

#include <vector>

namespace {

std::vector<CombatImpactContext> s_contexts;  // of the scopes that are open, the innermost last

}  // namespace

CombatImpact::Scope::Scope(const CombatImpactContext& context) { s_contexts.push_back(context); }

// Drops the last entry, whichever scope made it, so scopes must close in reverse order.
CombatImpact::Scope::~Scope() { s_contexts.pop_back(); }

CombatImpactContext CombatImpact::Current() { return s_contexts.empty() ? CombatImpactContext{} : s_contexts.back(); }

bool CombatImpact::HasContext() { return !s_contexts.empty(); }

void CombatImpact::Strike(BattleUnit& target, float amount, DamageType damageType, bool isCritical,
                          const CombatImpactContext& context) {
    const Scope scope(context);
    target.TakeDamage(amount, damageType, isCritical);
}
