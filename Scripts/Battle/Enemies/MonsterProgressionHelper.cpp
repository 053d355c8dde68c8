/*
 * Narrows the alphabet down to one monster in steps. Level and mastery give the number of unlocked
 * letters, the pool holds each of them as melee and as ranged, a run draws a few forms from the
 * pool, and each monster draws one of those. Nothing is kept between calls, so the caller passes
 * the run's forms and frontier letters back in.
 */
#include "Battle/Enemies/MonsterProgressionHelper.h"

#include <algorithm>

#include "Core/Letters.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Random.h"

namespace {

using MonsterProgressionHelper::MonsterForm;
using Forms = std::vector<MonsterForm>;

struct UnlockRow {
    int floor, cap;  // letters without any word mastered, and with a quarter of the book
};
constexpr UnlockRow BelowFirstLevel = {5, 9};
constexpr UnlockRow UnlockByLevel[] = {{5, 9}, {7, 13}, {9, 17}, {11, 20}, {14, 25}, {18, 26}};  // from level 1 on
constexpr int FirstFullLevel = 7;

constexpr float FrontierWeight = 2.0f;

// A random form, likelier the more it weighs.
template <class WeightOf>
MonsterForm PickByWeight(const Forms& forms, WeightOf weightOf) {
    // Needs at least one form. With weights 1, 2 and 1 the total is 4; a roll of 2.5 leaves 1.5
    // after the first form and −0.5 after the second, which is returned.
    float total = 0.0f;
    for (const MonsterForm& form : forms) total += weightOf(form);
    float rest = Random::Range(0.0f, total);
    for (const MonsterForm& form : forms) {
        rest -= weightOf(form);
        if (rest <= 0.0f) return form;
    }
    return forms.back();  // rounding left a little
}

int CountRanged(const Forms& forms) {
    return static_cast<int>(std::ranges::count(forms, true, &MonsterForm::IsRanged));
}

}  // namespace

namespace MonsterProgressionHelper {

int GetUnlockedLetterCount(int vocabLevel, float masteryProgress01) {
    if (vocabLevel >= FirstFullLevel) return Letters::Count;
    // Level 7 and above have returned already, so the index stays within 0 to 5.
    const UnlockRow row = vocabLevel < 1 ? BelowFirstLevel : UnlockByLevel[vocabLevel - 1];
    const float more = GetLetterUnlockT(masteryProgress01) * static_cast<float>(row.cap - row.floor);
    // The small addition keeps a product just below a whole number from costing a letter. Level 3
    // with an unlock share of 0.5 gives 9 + 4 = 13.
    return row.floor + Math::FloorToInt(more + 0.0001f);
}

Forms BuildUnlockedPool(int vocabLevel, float progress01) {
    Forms pool;
    const int count = GetUnlockedLetterCount(vocabLevel, progress01);
    for (char letter = 'a'; letter < 'a' + count; ++letter) {
        pool.push_back({letter, false});
        pool.push_back({letter, true});
    }
    return pool;
}

std::string GetFrontierLetters(int vocabLevel, float progress01) {
    const char newest = static_cast<char>('a' + GetUnlockedLetterCount(vocabLevel, progress01) - 1);
    return {static_cast<char>(newest - 1), newest};
}

bool FrontierContains(std::string_view frontierLetters, char letter) {
    return frontierLetters.find(letter) != frontierLetters.npos;
}

Forms PickRunForms(int vocabLevel, float progress01, int count) {
    Forms remaining = BuildUnlockedPool(vocabLevel, progress01);
    // A pool that is too small goes out whole, without regard to the ranged share.
    if (count >= static_cast<int>(remaining.size())) return remaining;
    const std::string frontier = GetFrontierLetters(vocabLevel, progress01);
    const float share = VocabEconomyProfile::GetRemoteRatio(vocabLevel) * static_cast<float>(count);
    // For 6 forms and a ratio of 0.3 the share is 1.8, so 2 are to be ranged and 4 melee.
    const int rangedWanted = std::min(std::max(Math::RoundToInt(share), 1), count - 1);

    Forms picked;
    const auto pick = [&](bool melee, bool ranged, float frontierWeight) {
        Forms candidates = remaining;
        std::erase_if(candidates, [&](const MonsterForm& form) { return !(form.IsRanged ? ranged : melee); });
        // When the allowed kinds have run out, whatever remains will do, so each call still adds a
        // form.
        if (candidates.empty()) candidates = remaining;
        picked.push_back(PickByWeight(candidates, [&](const MonsterForm& form) {
            return FrontierContains(frontier, form.Letter) ? frontierWeight : 1.0f;
        }));
        std::erase(remaining, picked.back());
    };
    // These two secure one form of each kind; the frontier counts double only from the third pick
    // on.
    pick(true, false, 1.0f);
    pick(false, true, 1.0f);
    while (static_cast<int>(picked.size()) < count) {
        const int ranged = CountRanged(picked), melee = static_cast<int>(picked.size()) - ranged;
        // Each kind closes when its quota is full. As the sum is still below count, at least one
        // of them is open.
        pick(melee < count - rangedWanted, ranged < rangedWanted, FrontierWeight);
    }
    return picked;
}

MonsterForm PickWeightedRunForm(const Forms& runForms, std::string_view frontierLetters, int vocabLevel) {
    if (runForms.empty()) return {};
    const auto ranged = static_cast<float>(CountRanged(runForms));
    const float melee = static_cast<float>(runForms.size()) - ranged;
    const float rangedShare = VocabEconomyProfile::GetRemoteRatio(vocabLevel);
    // With one kind alone there is nothing to split, and a share of 0 or 1 could bring every
    // weight to zero.
    const bool isMixed = ranged > 0.0f && melee > 0.0f;

    return PickByWeight(runForms, [&](const MonsterForm& form) {
        // Each kind's share is divided among its forms: at 0.3 with one ranged and four melee
        // forms, the ranged one weighs 0.3 and each melee one 0.175, so melee totals 0.7. The
        // other factors then shift this.
        const float mix = form.IsRanged ? rangedShare / ranged : (1.0f - rangedShare) / melee;
        return (FrontierContains(frontierLetters, form.Letter) ? FrontierWeight : 1.0f) *
               GetXyzLetterWeight(vocabLevel, form.Letter) * (isMixed ? mix : 1.0f);
    });
}

float GetXyzLetterWeight(int vocabLevel, char letter) {
    if (Letters::Lower(letter) < 'x') return 1.0f;
    switch (vocabLevel) {
        case 6: return 0.55f;
        case 7: return 0.7f;
        case 8: return 0.85f;
        default: return 1.0f;
    }
}

}  // namespace MonsterProgressionHelper
