/*
 * Works in two passes: the first finds the English identity and row of each record, the second
 * builds a new collection from them. The old collection is replaced only at the end, and not at
 * all when the first pass finds nothing to change. RemapProgress and RemapWrongs share this one
 * template, and both rely on MapWordId to find the row.
 */
#include "Data/Saves/VocabIdentityMigration.h"

#include <vector>

#include "Data/Words/DictService.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"

namespace VocabIdentityMigration {

namespace {

struct Target {
    std::string English;
    int WordId;
};

// True when the book has another word in this row now, so that the record may not stay under this id.
bool IsOther(const WordEntry* inRow, const std::string& identity) {
    // A missing row or an unknown identity is no proof of another word, so both give false.
    return inRow && !identity.empty() && !WordIdentity::EqualsEnglish(inRow->English, identity);
}

template <class Record>
bool Remap(WordRecords<Record>& records, DictService* dict) {
    // One target for each record, in the order of the records. The second pass walks both in step,
    // so neither may be reordered or filtered in between.
    std::vector<Target> targets;
    targets.reserve(records.Count());
    bool hasChanged = false;
    for (const Record& record : records) {
        std::string identity = WordIdentity::Resolve(record.VocabId, record.WordId, record.English, dict);
        const int wordId = MapWordId(dict, record.VocabId, record.WordId, record.English, identity);
        // A record can need work although its id stays: its row may belong to another word now.
        hasChanged |= identity != record.English || wordId != record.WordId ||
                      IsOther(WordIdentity::FindWord(dict, record.VocabId, wordId), identity);
        targets.push_back({std::move(identity), wordId});
    }
    if (!hasChanged) return false;

    WordRecords<Record> renewed;
    auto target = targets.begin();
    for (const Record& stored : records) {
        Record record = stored;
        record.English = target->English;
        record.WordId = target->WordId;
        ++target;
        const WordEntry* word = WordIdentity::FindWord(dict, record.VocabId, record.WordId);
        if (IsOther(word, record.English)) {
            renewed.AddWithoutRow(std::move(record));
            continue;
        }
        if (word) renewed.MakeRoom(record);
        renewed.Add(std::move(record));
    }
    records = std::move(renewed);
    return true;
}

}  // namespace

bool RemapProgress(WordRecords<VocabProgressRecord>& progress, DictService* dict) { return Remap(progress, dict); }
bool RemapWrongs(WordRecords<WrongWordRecord>& wrongs, DictService* dict) { return Remap(wrongs, dict); }

int MapWordId(DictService* dict, int vocabId, int storedWordId, std::string_view storedEnglish,
              std::string_view identity) {
    if (!dict || !VocabRegistry::GetCsvFileName(vocabId)) return storedWordId;
    const WordEntry* word = WordIdentity::FindWord(dict, vocabId, storedWordId);
    // With an empty identity there is nothing to compare, so an existing row is accepted as it is.
    if (word && (identity.empty() || WordIdentity::EqualsEnglish(word->English, identity))) return storedWordId;

    // For example, "apple" was stored with row 4, which holds another word now. If the book has it
    // in row 5, the result is 5.
    word = dict->FindByEnglish(vocabId, storedEnglish);
    if (!word) word = dict->FindByEnglish(vocabId, identity);
    return word ? word->WordId : storedWordId;
}

}  // namespace VocabIdentityMigration
