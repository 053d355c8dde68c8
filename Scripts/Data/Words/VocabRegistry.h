// The vocabulary books, from primary school to advanced exams, made from the rows of VocabRegistry.def.
#pragma once

#include <string>
#include <vector>

struct VocabMeta {
    int VocabId = 0;
    std::string Name;  // Chinese; also a folder name for recordings
    int Level = 0;     // equals the id
    std::string DifficultyLabel;
    std::string CsvFileName;  // empty for a book that is only announced
};

namespace VocabRegistry {

const std::vector<VocabMeta>& AllVocabs();
const VocabMeta* GetMeta(int vocabId);  // null for an id that no book has
bool IsPlayable(int vocabId);
const std::string* GetCsvFileName(int vocabId);  // null for a book without a file
const std::vector<std::string>& CsvFileNamesForBootstrap();

}  // namespace VocabRegistry
