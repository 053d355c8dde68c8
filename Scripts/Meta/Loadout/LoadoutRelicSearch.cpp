/*
 * Makes one lower-case text for each relic and answers searches by looking for the query in those
 * texts. The constructor only queues jobs for the worker; the first Find with a non-blank query
 * finishes those that are left, and later ones just scan. Both sides share _texts: a job writes
 * its own range of indexes, and Find reads after the last job is done.
 */
#include "Meta/Loadout/LoadoutRelicSearch.h"

#include <algorithm>

#include <fmt/format.h>

#include "Data/GameConfig.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"
#include "Meta/Loadout/PrepRelicRules.h"
#include "Meta/Loadout/RunLoadout.h"
#include "UI/PhoneticTextHelper.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "UI/Relics/RelicWeaponTypeChip.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "Word/RelicWordLookup.h"

namespace {

constexpr size_t RelicsAtOnce = 200;  // texts of a job: closing the screen has to wait for the running one

std::string SearchTextOf(const LoadoutRelic& relic) {
    const WordEntry& word = *relic.word;
    // Lowered once here, since PrepRelicSearch::Matches lowers the query but not the text.
    return Text::Lower(fmt::format("{} {}\n{}\n{}\n{}", word.English, LoadoutRelicText::WordInfo(word),
                                   LoadoutRelicText::Stats(relic, RelicStatFormatter::BuildBrief), word.PhraseExample,
                                   RelicWeaponTypeChip::LabelOf(word.English)));
}

}  // namespace

std::string LoadoutRelicText::WordInfo(const WordEntry& word) {
    using RelicWordInfoLine::Bracket;
    return Bracket(word.Definition) + Bracket(word.PartOfSpeechRaw) +
           Bracket(PhoneticTextHelper::ToDisplaySafe(word.Phonetic));
}

std::string LoadoutRelicText::Stats(const LoadoutRelic& relic, std::string (*build)(const RelicStats&)) {
    const std::string stats =
        build(WordRelicCalculator::Calculate(relic.word->English, RelicWordLookup::PosOf(relic.word), relic.tier));
    return stats.empty() ? "暂无属性" : stats;
}

LoadoutRelicSearch::LoadoutRelicSearch(const std::vector<LoadoutRelic>& relics) : _texts(relics.size()) {
    GameConfig::Data();  // loads the configuration here and not on the thread
    // 450 relics make the jobs 0 to 199, 200 to 399 and 400 to 449, so no two jobs write the same
    // text.
    for (size_t first = 0; first < relics.size(); first += RelicsAtOnce) {
        const size_t end = std::min(first + RelicsAtOnce, relics.size());
        _writing.push_back(_writers.Add([this, &relics, first, end] {
            for (size_t i = first; i < end; ++i) _texts[i] = SearchTextOf(relics[i]);
        }));
    }
}

std::vector<int> LoadoutRelicSearch::Find(const std::vector<int>& relics, std::string_view query) {
    if (Text::IsBlank(query)) return relics;
    // The thread does the jobs from the front; this takes them from the end, so that both share what is left.
    for (; !_writing.empty(); _writing.pop_back()) _writing.back()->Finish();
    std::vector<int> found;
    // The numbers are positions in the vector that the constructor got, so its order must not
    // change afterwards.
    std::ranges::copy_if(relics, std::back_inserter(found), [&](int relic) {
        return PrepRelicSearch::Matches(query, _texts[static_cast<size_t>(relic)]);
    });
    return found;
}
