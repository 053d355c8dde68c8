// Saved records about words, one for each word of a book, in the order in which they were added. A record's key is the
// word's book and row, but it belongs to the word: it is found by its English as well, and when an edited book has
// another word in that row, that word gets a record of its own. Records whose word has no row have negative row
// numbers.
#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <utility>

#include "Data/IDataService.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/OrderedMap.h"

// Merges two records of the same word: the better status, the larger counts, the first and the last date stay. Ids and
// English of `keep` don't change.
void MergeProgress(VocabProgressRecord& keep, const VocabProgressRecord& incoming);
void MergeProgress(WrongWordRecord& keep, const WrongWordRecord& incoming);

template <class Record>
class WordRecords {
    // A record with its JSON from the last save; empty after a change. A save is written after every change, and hardly
    // any record changes between two saves.
    struct Entry : Record {
        uint64_t Order = 0;
        std::string Json;
    };
    using List = std::list<Entry>;
    using Place = typename List::iterator;

public:
    WordRecords() = default;
    WordRecords(WordRecords&&) noexcept = default;
    WordRecords& operator=(WordRecords&&) noexcept = default;

    bool IsEmpty() const { return _entries.empty(); }
    size_t Count() const { return _entries.size(); }
    auto begin() const { return _entries.begin(); }  // elements are records
    auto end() const { return _entries.end(); }

    // The record of this word, to change it: found by its English, else by its row unless that record belongs to
    // another word. Never change its ids or its English directly, only with the operations below.
    Record* Find(int wordId, int vocabId, std::string_view identity) {
        Record* record = FindByEnglish(vocabId, identity);
        if (!record) record = FindByRow(wordId, vocabId);
        if (!record || AreDifferent(record->English, identity)) return nullptr;
        return &Touch(*record);
    }

    // The record of the word that its book has in this row today; a new one when there is none. If the record had
    // another row it moves to this one, and another word's record in this row moves away.
    struct Claimed {
        Record& Word;
        bool IsNew;
    };
    Claimed Claim(int wordId, int vocabId, const std::string& identity) {
        Record* record = Find(wordId, vocabId, identity);
        if (!record) {
            Record fresh;
            fresh.WordId = wordId;
            fresh.VocabId = vocabId;
            fresh.English = identity;
            MakeRoom(fresh);
            return {Append(std::move(fresh)), true};
        }
        if (record->WordId != wordId) {
            Record moved = Take(*record);
            moved.WordId = wordId;
            MakeRoom(moved);
            return {Add(std::move(moved)), false};
        }
        if (!identity.empty() && record->English != identity) SetEnglish(*record, identity);
        return {*record, false};
    }

    // Adds a record under its own row. If that row belongs to another word, the new record gets a free negative id. If
    // there is a record of the same word, the two are merged.
    Record& Add(Record record) {
        Record* holder = FindByRow(record.WordId, record.VocabId);
        if (holder && AreDifferent(holder->English, record.English)) {
            holder = FindByEnglish(record.VocabId, record.English);
            record.WordId = FreeId(record.VocabId);
        }
        if (!holder) return Append(std::move(record));
        if (holder->English.empty() && !record.English.empty()) SetEnglish(*holder, record.English);
        MergeProgress(*holder, record);
        return Touch(*holder);
    }

    // For the record of a word that its book no longer has: its old row belongs to another word now.
    Record& AddWithoutRow(Record record) {
        Record* holder = FindByEnglish(record.VocabId, record.English);
        record.WordId = holder ? holder->WordId : FreeId(record.VocabId);
        return Add(std::move(record));
    }

    // If another word's record has this word's row, it moves to a free negative id.
    void MakeRoom(const Record& word) {
        Record* holder = FindByRow(word.WordId, word.VocabId);
        if (!holder || !AreDifferent(holder->English, word.English)) return;
        Record moved = Take(*holder);
        moved.WordId = FreeId(moved.VocabId);
        Append(std::move(moved));
    }

    void Remove(Record& record) { Take(record); }

    // Writes all records as the elements of an array. Calls `write` only for records that have changed since the last
    // time.
    template <class Write>
    void WriteTo(JsonWriter& out, Write write) {
        for (Entry& entry : _entries) {
            if (entry.Json.empty()) {
                JsonWriter piece;
                write(piece, static_cast<const Record&>(entry));
                entry.Json = piece.Text();
            }
            out.Raw(entry.Json);
        }
    }

private:
    // Sorts by book and English, then by age, so that a search finds the oldest of several records.
    struct ByEnglish {
        using is_transparent = void;
        using Key = std::tuple<int, std::string_view, uint64_t>;
        static Key KeyOf(const Place& place) { return {place->VocabId, place->English, place->Order}; }
        static Key KeyOf(const Key& key) { return key; }
        template <class A, class B>
        bool operator()(const A& a, const B& b) const {
            return KeyOf(a) < KeyOf(b);
        }
    };

    static bool AreDifferent(std::string_view a, std::string_view b) { return !a.empty() && !b.empty() && a != b; }

    static Record& Touch(Record& record) {
        static_cast<Entry&>(record).Json.clear();
        return record;
    }

    Record* FindByRow(int wordId, int vocabId) {
        const auto found = _byRow.find({wordId, vocabId});
        return found == _byRow.end() ? nullptr : &*found->second;
    }
    Record* FindByEnglish(int vocabId, std::string_view identity) {
        if (identity.empty()) return nullptr;
        const auto found = _byEnglish.lower_bound(typename ByEnglish::Key(vocabId, identity, 0));
        const bool isIt = found != _byEnglish.end() && (*found)->VocabId == vocabId && (*found)->English == identity;
        return isIt ? &**found : nullptr;
    }

    Record& Append(Record record) {
        const Place place = _entries.insert(_entries.end(), Entry{std::move(record), _nextOrder++, {}});
        _byRow[{place->WordId, place->VocabId}] = place;
        if (!place->English.empty()) _byEnglish.insert(place);
        return *place;
    }
    Record Take(Record& record) {
        const auto row = _byRow.find({record.WordId, record.VocabId});
        const Place place = row->second;
        _byRow.erase(row);
        _byEnglish.erase(place);
        Record taken = std::move(static_cast<Record&>(*place));
        _entries.erase(place);
        return taken;
    }
    void SetEnglish(Record& record, const std::string& identity) {
        const Place place = _byRow.find({record.WordId, record.VocabId})->second;
        _byEnglish.erase(place);
        place->English = identity;
        _byEnglish.insert(place);
    }

    int FreeId(int vocabId) {
        int& id = _freeIds.try_emplace(vocabId, -1).first->second;
        while (FindByRow(id, vocabId)) --id;
        return id;
    }

    List _entries;
    uint64_t _nextOrder = 0;
    std::unordered_map<std::pair<int, int>, Place, KeyHash> _byRow;
    std::set<Place, ByEnglish> _byEnglish;
    std::map<int, int> _freeIds;  // by book: the id with which the next search for a free negative one begins
};
