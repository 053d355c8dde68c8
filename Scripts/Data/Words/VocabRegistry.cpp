#include "Data/Words/VocabRegistry.h"

#include <algorithm>

namespace {

VocabMeta Playable(int id, const char* name, const char* difficulty) { return {id, name, id, difficulty, true, false}; }
VocabMeta ComingSoon(int id, const char* name, const char* difficulty) {
    return {id, name, id, difficulty, false, true};
}

}  // namespace

const std::vector<VocabMeta>& VocabRegistry::AllVocabs() {
    static const std::vector<VocabMeta> s_metaList = {
        Playable(1, "小学词库", "新手"),   Playable(2, "初中词库", "简单"),   Playable(3, "高中词库", "普通"),
        Playable(4, "四级词库", "困难"),   ComingSoon(5, "六级词库", "专家"), ComingSoon(6, "雅思词库", "大师"),
        ComingSoon(7, "托福词库", "王者"), ComingSoon(8, "专八词库", "巅峰"), ComingSoon(9, "GRE词库", "传说"),
    };
    return s_metaList;
}

const VocabMeta* VocabRegistry::GetMeta(int vocabId) {
    const auto found = std::ranges::find(AllVocabs(), vocabId, &VocabMeta::VocabId);
    return found == AllVocabs().end() ? nullptr : &*found;
}

bool VocabRegistry::IsPlayable(int vocabId) {
    const VocabMeta* meta = GetMeta(vocabId);
    return meta && meta->HasPlayableContent && !meta->ComingSoon;
}

const std::vector<std::string>& VocabRegistry::CsvFileNamesForBootstrap() {
    static const std::vector<std::string> s_names = {"vocab_01_primary.csv", "vocab_02_junior.csv",
                                                     "vocab_03_senior.csv", "vocab_04_cet4.csv"};
    return s_names;
}

const std::string* VocabRegistry::GetCsvFileName(int vocabId) {
    const auto& names = CsvFileNamesForBootstrap();
    return vocabId >= 1 && vocabId <= static_cast<int>(names.size()) ? &names[static_cast<size_t>(vocabId - 1)]
                                                                     : nullptr;
}
