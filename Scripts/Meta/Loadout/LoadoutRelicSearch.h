// What the rows of the loadout say about relic words, and which words a search finds by all that their rows say.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Base/Workers.h"

struct LoadoutRelic;
struct RelicStats;
struct WordEntry;

namespace LoadoutRelicText {

std::string WordInfo(const WordEntry& word);
// In the words of a function of RelicStatFormatter.
std::string Stats(const LoadoutRelic& relic, std::string (*build)(const RelicStats&));

}  // namespace LoadoutRelicText

// Finds relics by the texts of their rows. To make those of thousands of words takes longer than a frame, so a thread
// does it while the screen opens, and they are ready when the first letter is typed.
class LoadoutRelicSearch {
public:
    explicit LoadoutRelicSearch(const std::vector<LoadoutRelic>& relics);  // which have to outlive it

    // Those of the relics that match, in their order. A blank query finds all.
    std::vector<int> Find(const std::vector<int>& relics, std::string_view query);

private:
    std::vector<std::string> _texts;
    std::vector<Workers::JobPtr> _writing;
    Workers _writers{1};  // the last member, so that it stops before _texts is destroyed
};
