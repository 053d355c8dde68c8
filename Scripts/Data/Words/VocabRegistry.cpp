/*
 * Builds the list of books once from the rows of the .def file and answers questions about it. The
 * other functions all start from AllVocabs, so a new row there is enough to add a book.
 */
#include "Data/Words/VocabRegistry.h"

#include <algorithm>

const std::vector<VocabMeta>& VocabRegistry::AllVocabs() {
    // Made at the first call and never changed, so the pointers that GetMeta and GetCsvFileName
    // return into it stay valid. The macro uses a row's number twice, as the id and as the level.
    static const std::vector<VocabMeta> s_metaList = {
#define VOCAB_BOOK(number, name, difficulty, file) {number, name, number, difficulty, file},
#include "Data/Words/VocabRegistry.def"
    };
    return s_metaList;
}

const VocabMeta* VocabRegistry::GetMeta(int vocabId) {
    const auto found = std::ranges::find(AllVocabs(), vocabId, &VocabMeta::VocabId);
    return found == AllVocabs().end() ? nullptr : &*found;
}

bool VocabRegistry::IsPlayable(int vocabId) { return GetCsvFileName(vocabId) != nullptr; }

const std::string* VocabRegistry::GetCsvFileName(int vocabId) {
    const VocabMeta* meta = GetMeta(vocabId);
    return meta && !meta->CsvFileName.empty() ? &meta->CsvFileName : nullptr;
}

const std::vector<std::string>& VocabRegistry::CsvFileNamesForBootstrap() {
    static const std::vector<std::string> s_names = [] {
        std::vector<std::string> names;
        for (const VocabMeta& book : AllVocabs()) {
            if (!book.CsvFileName.empty()) names.push_back(book.CsvFileName);
        }
        return names;
    }();
    return s_names;
}
