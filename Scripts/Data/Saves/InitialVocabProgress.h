// What every account starts with: ten mastered words. Players who have played runs before there were lessons get these
// marked as done.
#pragma once

#include <string_view>

class DictService;
class IDataService;

namespace InitialVocabProgress {

inline constexpr int PrimaryVocabId = 1;
inline constexpr int JuniorVocabId = 2;
inline constexpr int DefaultMasteredCount = 10;

void EnsureHeadMastered(IDataService* data, DictService* dict);
void EnsureMastered(IDataService* data, DictService* dict, int vocabId, std::string_view english);

void EnsureLoadoutCapacityTeachMigrated(IDataService* data);
void EnsureInRunTeachMigrated(IDataService* data);

}  // namespace InitialVocabProgress
