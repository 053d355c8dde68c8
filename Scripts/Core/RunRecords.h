// A relic during a run. None of this is saved.
#pragma once

#include <string>

// One relic: equipped, in the bag or on the ground.
struct RunRelicItem {
    int InstanceId = 0;  // unique while the process runs, from 1
    int WordId = 0;      // below 0 when no book has the word
    int SourceVocabId = 0;
    std::string English;
    int QualityTier = 1;  // 1..8
    bool IsStarter = false;

    static RunRelicItem Create(int wordId, std::string english, int qualityTier, bool isStarter, int sourceVocabId);
};
