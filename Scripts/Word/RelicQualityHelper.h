// What a relic's quality tier is worth, and how it is rolled.
#pragma once

namespace RelicQualityHelper {

float GetMultiplier(int qualityTier);           // stats, verbs, nouns
float GetMechanismMultiplier(int qualityTier);  // mechanisms
float GetPosSoftMultiplier(int qualityTier);    // the other parts of speech

// The share of a book's words that the player has mastered.
float QueryVocabUnlockProgress01(int vocabId);

// The tier of the relic that a killed word boss drops: better for hard books and good learners, never below the
// relic's permanent tier.
int RollBossRelicQuality(int vocabLevel, float vocabUnlockProgress01, int metagameTierFloor);

}  // namespace RelicQualityHelper
