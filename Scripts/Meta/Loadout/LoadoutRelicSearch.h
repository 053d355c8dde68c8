// What the rows of the loadout say about relic words, and which words a search finds by all that their rows say.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Base/Workers.h"

struct LoadoutRelic;
struct WordEntry;

namespace LoadoutRelicText {

std::string WordInfo(const WordEntry& word);
std::string Stats(const LoadoutRelic& relic);

}  // namespace LoadoutRelicText

// The texts of thousands of words take longer than a frame. A thread writes them down while the screen opens, so that
// they are there when the first letter is typed.
class LoadoutRelicSearch {
public:
    explicit LoadoutRelicSearch(const std::vector<LoadoutRelic>& relics);  // which have to outlive it

    // Those of the relics that match, in their order. A blank query finds all.
    std::vector<int> Find(const std::vector<int>& relics, std::string_view query);

private:
    std::vector<std::string> _texts;
    std::vector<Workers::JobPtr> _writing;
    Workers _writers{1};  // last: it writes into the texts
};
