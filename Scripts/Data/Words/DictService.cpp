/*
 * Loads books on demand and answers look-ups from memory. The look-ups go through Open, which
 * serves a book from _cache, takes over one that ReadAhead started, or loads it on the calling
 * thread. Worker threads write only into their own entry of _readings; a book moves to _cache once
 * its job has finished. _cache, _readings and _readers have no lock, so the public methods belong
 * on one thread.
 */
#include "Data/Words/DictService.h"

#include <algorithm>
#include <string>
#include <unordered_map>

#include "Data/Words/CsvDictLoader.h"
#include "Data/Words/DictRuntimeBootstrap.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Text.h"

namespace {

constexpr int Readers = 3;

}  // namespace

// A book with its look-up tables. When two words have the same key, the tables hold the first one.
struct DictService::Book {
    // Both tables point into this vector and into its strings, so it must not change after the
    // constructor.
    std::vector<WordEntry> words;
    std::unordered_map<std::string_view, const WordEntry*> byExactEnglish, byIdentity;

    explicit Book(std::vector<WordEntry> entries) : words(std::move(entries)) {
        for (const WordEntry& word : words) {
            byExactEnglish.emplace(word.English, &word);
            byIdentity.emplace(word.Identity, &word);
        }
    }
};

const std::vector<WordEntry> DictService::s_noWords;

DictService::DictService() = default;
DictService::~DictService() = default;

void DictService::ReadAhead() {
    if (!_readers) _readers = std::make_unique<Workers>(Readers);
    for (const VocabMeta& meta : VocabRegistry::AllVocabs()) {
        const std::string* file = VocabRegistry::GetCsvFileName(meta.VocabId);
        if (!file || _cache.contains(meta.VocabId) || _readings.contains(meta.VocabId)) continue;
        // The threads only read. A missing or broken book is installed again when somebody asks for it.
        const std::string path = Files::Join(DictRuntimeBootstrap::ResolvedDictRoot(), *file);
        if (!Files::Exists(path)) continue;
        Reading& reading = _readings[meta.VocabId];
        // The job keeps a reference to its map entry. That works because a std::map doesn't move
        // its entries when others are added or erased.
        reading.job = _readers->Add([&reading, id = meta.VocabId, path] {
            reading.book = std::make_unique<Book>(CsvDictLoader::ReadBook(id, path));
        });
    }
}

bool DictService::IsReadingAhead() const { return _readers && _readers->IsBusy(); }

const DictService::Book* DictService::Open(int vocabId) {
    const auto cached = _cache.find(vocabId);
    if (cached != _cache.end()) return cached->second.get();
    const std::string* file = VocabRegistry::GetCsvFileName(vocabId);
    if (!file) {
        Log::Warning("[DictService] No CSV for vocab_id={}", vocabId);
        return nullptr;
    }
    std::unique_ptr<Book> book;
    if (const auto reading = _readings.find(vocabId); reading != _readings.end()) {
        // Wait before touching the entry: until the job ends, its thread may still write the book,
        // and erasing the entry would destroy the place it writes to.
        reading->second.job->Finish();
        book = std::move(reading->second.book);
        _readings.erase(reading);
    }
    // An empty result of reading ahead counts as a failure, so the book is loaded again here by
    // the full loader.
    if (!book || book->words.empty()) {
        book = std::make_unique<Book>(CsvDictLoader::LoadVocabCsv(vocabId, *file));
    }
    // A book that is still empty is kept as well, so later calls don't load it again.
    return _cache.emplace(vocabId, std::move(book)).first->second.get();
}

const std::vector<WordEntry>& DictService::GetVocabEntries(int vocabId) {
    const Book* book = Open(vocabId);
    return book ? book->words : s_noWords;
}

const WordEntry* DictService::GetWord(int vocabId, int wordId) {
    // Ids rise from 0 and have gaps where rows were skipped, so a word's index is never larger than its id.
    const std::vector<WordEntry>& words = GetVocabEntries(vocabId);
    // Searches backwards from the highest possible index. For id 5 it starts at index 5 at most;
    // if row 2 was skipped, that word has id 6 and the next step finds id 5 at index 4. A negative
    // id gives an end of 0, so the loop doesn't run.
    for (size_t i = std::min(words.size(), static_cast<size_t>(std::max(wordId, -1)) + 1); i-- > 0;) {
        if (words[i].WordId == wordId) return &words[i];
        if (words[i].WordId < wordId) break;
    }
    return nullptr;
}

const WordEntry* DictService::FindByEnglish(int vocabId, std::string_view english) {
    const std::string wanted = Text::Trim(english);
    if (vocabId <= 0 || wanted.empty()) return nullptr;
    const Book* book = Open(vocabId);
    if (!book) return nullptr;
    // The exact spelling goes first, so that a book with both "May" and "may" returns the one that
    // was asked for.
    if (const auto exact = book->byExactEnglish.find(wanted); exact != book->byExactEnglish.end()) return exact->second;
    const auto similar = book->byIdentity.find(Text::Lower(wanted));
    return similar == book->byIdentity.end() ? nullptr : similar->second;
}
