// Answers every question about the words of the books. A book is read when it is first asked for, or ahead by threads, and
// stays in memory; entries stay where they are for the life of the service.
#pragma once

#include <map>
#include <memory>
#include <string_view>
#include <vector>

#include "Engine/Base/Workers.h"

struct WordEntry;

class DictService {
public:
    DictService();
    ~DictService();

    void ReadAhead();  // all books that can be played; whoever asks for one meanwhile waits for no other
    bool IsReadingAhead() const;

    const std::vector<WordEntry>& GetVocabEntries(int vocabId);  // in file order; empty for a book without words
    const WordEntry* GetWord(int vocabId, int wordId);
    // The exact spelling first, else the first that differs only in capitals.
    const WordEntry* FindByEnglish(int vocabId, std::string_view english);

private:
    struct Book;
    const Book* Open(int vocabId);  // none for a book without file

    struct Reading {
        std::unique_ptr<Book> book;
        Workers::JobPtr job;
    };

    std::map<int, std::unique_ptr<Book>> _cache;
    std::map<int, Reading> _readings;
    std::unique_ptr<Workers> _readers;  // last: they write into the readings
    static const std::vector<WordEntry> s_noWords;
};
