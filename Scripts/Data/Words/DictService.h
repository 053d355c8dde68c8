// Finds the words of the books. A book is read when it is first needed, or ahead by ReadAhead, and stays in memory.
// Pointers to its words are valid as long as the service lives.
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

    void ReadAhead();  // reads all books on other threads; a call that needs one book waits only for that one
    bool IsReadingAhead() const;

    const std::vector<WordEntry>& GetVocabEntries(int vocabId);  // in file order; empty for a book without words
    const WordEntry* GetWord(int vocabId, int wordId);
    // The word with exactly this spelling, else the first one that differs only in capitals.
    const WordEntry* FindByEnglish(int vocabId, std::string_view english);

private:
    struct Book;
    const Book* Open(int vocabId);  // null for a book without a file

    struct Reading {
        std::unique_ptr<Book> book;
        Workers::JobPtr job;
    };

    std::map<int, std::unique_ptr<Book>> _cache;
    std::map<int, Reading> _readings;
    std::unique_ptr<Workers> _readers;  // declared last, so that it ends first: its threads write into _readings
    static const std::vector<WordEntry> s_noWords;
};
