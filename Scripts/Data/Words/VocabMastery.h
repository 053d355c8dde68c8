// How much of a book the player has mastered.
#pragma once

struct VocabMastery {
    int Mastered = 0, Total = 0;  // words that the book has today

    static VocabMastery Of(int vocabId);  // 0 of 0 for a book without words
    float Share() const;                  // 0..1
    int Percent() const;                  // 100 only when no word is missing
};
