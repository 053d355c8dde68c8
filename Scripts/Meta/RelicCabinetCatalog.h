// The mastered words as permanent relics, which fragments raise to higher tiers.
#pragma once

#include <string>
#include <vector>

class DictService;
class IDataService;
struct WordEntry;

struct RelicCabinetEntry {
    std::string English;
    std::string RelicKey;             // under which its tier and fragments are kept
    const WordEntry* Word = nullptr;  // none when it isn't in any book any more
    int Tier = 1;
    int Fragments = 0;

    bool CanUpgrade() const;
    void Refresh(IDataService& data);  // its tier and fragments
};

namespace RelicCabinetCatalog {

// Each word once; those that can be raised first, then by letters and alphabet.
std::vector<RelicCabinetEntry> CollectMastered(IDataService& data, DictService* dict);
bool HasAnyUpgradeable(IDataService* data, DictService* dict);

}  // namespace RelicCabinetCatalog
