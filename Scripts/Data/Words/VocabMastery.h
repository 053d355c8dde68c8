// How much of a book the player has mastered.
#pragma once

struct VocabMastery {
    int Mastered = 0, Total = 0;  // words; what has left the book since no longer counts

    static VocabMastery Of(int vocabId);  // nothing of a book without words, and before the services exist
    float Share() const;                  // 0..1
    int Percent() const;                  // 100 only when no word is missing
};
