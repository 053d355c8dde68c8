/*
 * Finds a word's entry by its id first, trusting the id only while the English agrees, and then by
 * the English alone, book after book. Without a dictionary or a match the result is null, which
 * PosOf turns into a noun.
 */
#include "Word/RelicWordLookup.h"

#include "Core/RunRecords.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"

const WordEntry* RelicWordLookup::Resolve(int wordId, int sourceVocabId, std::string_view english, int currentVocabId) {
    DictService* dict = DataServiceLocator::Dict();
    if (!dict) return nullptr;
    // A source book of 0 or less is replaced: with 0 and a current book of 5, both places hold 5.
    const int likely[] = {sourceVocabId > 0 ? sourceVocabId : currentVocabId, currentVocabId};

    if (wordId >= 0) {
        const WordEntry* entry = nullptr;
        for (const int book : likely) {
            if (!entry && book > 0) entry = dict->GetWord(book, wordId);
        }
        // On a mismatch the id is dropped and the search by English begins. An empty English can't
        // contradict the id.
        if (entry && (english.empty() || Text::EqualsIgnoringCase(english, entry->English))) return entry;
    }

    for (const int book : likely) {
        if (const WordEntry* entry = dict->FindByEnglish(book, english)) return entry;
    }
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        if (!VocabRegistry::GetCsvFileName(book.VocabId)) continue;
        if (const WordEntry* entry = dict->FindByEnglish(book.VocabId, english)) return entry;
    }
    return nullptr;
}

const WordEntry* RelicWordLookup::Resolve(const RunRelicItem& relic, int currentVocabId) {
    return Resolve(relic.WordId, relic.SourceVocabId, relic.English, currentVocabId);
}

std::vector<PartOfSpeech> RelicWordLookup::ResolvePos(const RunRelicItem& relic, int currentVocabId) {
    return PosOf(Resolve(relic, currentVocabId));
}

const std::vector<PartOfSpeech>& RelicWordLookup::PosOf(const WordEntry* entry) {
    // Static, because PosOf returns a reference that must outlive the call.
    static const std::vector<PartOfSpeech> s_noun = {PartOfSpeech::Noun};
    return entry && !entry->PartOfSpeechList.empty() ? entry->PartOfSpeechList : s_noun;
}
