// The traits that a word boss has from the letters of its word, and what they make of its stats.
#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Battle/Enemies/LetterMonsterProfile.h"

class WordBossBehaviour;
struct BossLetterTraitScaled;

class BossLetterTraitKit {
public:
    static constexpr int MaxThreatLabels = 3;

    static BossLetterTraitKit Resolve(std::string_view english);

    bool Has(LetterTraitId id) const { return _traits.contains(id); }
    const std::set<LetterTraitId>& Traits() const { return _traits; }
    bool ForcesRanged() const;

    void AddTo(WordBossBehaviour& boss) const;  // the traits that are components

    // Factors on the boss's stats; neutral without the trait.
    float HpMul(const BossLetterTraitScaled& sig) const;
    float AtkMul(const BossLetterTraitScaled& sig) const;
    float DefMul(const BossLetterTraitScaled& sig) const;
    float MoveMul(const BossLetterTraitScaled& sig) const;
    float AttackCdMul(const BossLetterTraitScaled& sig) const;
    float BastionRegenFracPerSec(const BossLetterTraitScaled& sig) const;  // 0 without the trait

    // What to beware of, the worst first.
    std::vector<std::string> PickThreatLabels(int max, bool shoots) const;
    std::string FormatThreatLine(int max, bool shoots) const;  // empty without traits

private:
    std::set<LetterTraitId> _traits;
};
