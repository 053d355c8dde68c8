// Answers every question about the words of the books. A book is read at its first use and stays in memory; entries
// stay where they are for the life of the service.
#pragma once

#include <map>
#include <memory>
#include <string_view>
#include <vector>

struct WordEntry;

class DictService {
public:
    DictService();
    ~DictService();

    const std::vector<WordEntry>& GetVocabEntries(int vocabId);  // in file order; empty for a book without words
    const WordEntry* GetWord(int vocabId, int wordId);
    // The exact spelling first, else the first that differs only in capitals.
    const WordEntry* FindByEnglish(int vocabId, std::string_view english);

private:
    struct Book;
    const Book* Open(int vocabId);  // none for a book without file

    std::map<int, std::unique_ptr<Book>> _cache;
    static const std::vector<WordEntry> s_noWords;
};
