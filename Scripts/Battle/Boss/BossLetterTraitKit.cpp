/*
 * Reduces a word to a set of traits and answers from that set what the boss gains: components,
 * stat factors and warning labels. Resolve fills the set once; the other methods only read it, and
 * take the sizes of the effects from the signature passed in. The order of the BossTraits table,
 * not that of the letters, decides in which order components are added and labels appear.
 */
#include "Battle/Boss/BossLetterTraitKit.h"

#include <algorithm>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Core/Letters.h"
#include "Engine/Base/Text.h"

namespace {

using enum LetterTraitId;

// What a boss makes of a letter's trait. Those without a component are numbers: of its stats (below), its shots
// (BossShooter), its blows and its ways (WordBossBehaviour, BossDash).
struct BossTrait {
    LetterTraitId trait;
    const char* label;  // what to beware of
    // Null for a trait that is only numbers; AddTo skips such a row.
    void (*add)(BattleUnit& boss, const BossLetterTraitScaled& sig);
};
// The list is expanded with both macros, so a trait entered there as COMPONENT_TRAIT needs a
// function of the same name in LetterTraits.
constexpr BossTrait BossTraits[] = {
#define NUMBERS_TRAIT(name, number, label) {name, label, nullptr},
#define COMPONENT_TRAIT(name, number, label) {name, label, &LetterTraits::name},
#include "Battle/Enemies/LetterTraits.def"
};

}  // namespace

// A letter that occurs twice counts once, as the traits form a set. Traits without a row in the
// table are dropped, so Has is false for them.
BossLetterTraitKit BossLetterTraitKit::Resolve(std::string_view english) {
    BossLetterTraitKit kit;
    for (const char letter : english) {
        if (!Letters::Contains(letter)) continue;
        const LetterTraitId trait = LetterMonsterProfile::GetTrait(letter);
        if (std::ranges::find(BossTraits, trait, &BossTrait::trait) != std::end(BossTraits)) kit._traits.insert(trait);
    }
    return kit;
}

void BossLetterTraitKit::AddTo(WordBossBehaviour& boss) const {
    for (const BossTrait& row : BossTraits) {
        // A ranged boss gets no component for this trait, because BossShooter makes its shots
        // home.
        const bool homesInstead = row.trait == HomingOrDeflect && boss.IsRangedBoss();
        if (row.add && Has(row.trait) && !homesInstead) row.add(boss, boss.Signature());
    }
}

bool BossLetterTraitKit::ForcesRanged() const { return Has(FanShot) || Has(BurstFire); }

float BossLetterTraitKit::HpMul(const BossLetterTraitScaled& sig) const {
    return (Has(Bastion) ? sig.BastionHpMul : 1.0f) * (Has(HighDamage) ? sig.HighDamageHpMul : 1.0f);
}
float BossLetterTraitKit::AtkMul(const BossLetterTraitScaled& sig) const {
    return Has(HighDamage) ? sig.HighDamageAtkMul : 1.0f;
}
float BossLetterTraitKit::DefMul(const BossLetterTraitScaled& sig) const {
    return Has(Bastion) ? sig.BastionDefMul : 1.0f;
}
float BossLetterTraitKit::MoveMul(const BossLetterTraitScaled& sig) const {
    return Has(FastMove) ? sig.FastMoveMul : 1.0f;
}
float BossLetterTraitKit::AttackCdMul(const BossLetterTraitScaled& sig) const {
    return Has(FastAttack) ? sig.FastAttackCdMul : 1.0f;
}
float BossLetterTraitKit::BastionRegenFracPerSec(const BossLetterTraitScaled& sig) const {
    return Has(Bastion) ? sig.BastionRegenFracPerSec : 0.0f;
}

std::vector<std::string> BossLetterTraitKit::PickThreatLabels(int max, bool shoots) const {
    std::vector<std::string> labels;
    for (const BossTrait& row : BossTraits) {
        // Tested before a label is added, so a max of 0 or less gives none, and a max of 5 still
        // gives 3.
        if (static_cast<int>(labels.size()) >= std::min(max, MaxThreatLabels)) break;
        const bool comes = shoots || row.trait != HomingOrDeflect;
        if (Has(row.trait) && comes) labels.emplace_back(row.label);
    }
    return labels;
}

std::string BossLetterTraitKit::FormatThreatLine(int max, bool shoots) const {
    const std::vector<std::string> labels = PickThreatLabels(max, shoots);
    return labels.empty() ? "" : "威胁：" + Text::Join(labels, " · ");
}
