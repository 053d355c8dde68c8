// How much of a book the player has mastered.
#pragma once

struct VocabMastery {
    int Mastered = 0, Total = 0;  // words

    static VocabMastery Of(int vocabId);  // nothing of a book without words, and before the services exist
    float Share() const;                  // 0..1
};
