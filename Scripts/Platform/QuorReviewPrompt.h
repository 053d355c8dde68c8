// Asks for a review in the store after 12, 30 and 72 mastered words, each time once for a save. A milestone is noted
// when a battle reaches it, and the question comes after the run's settlement.
#pragma once

namespace QuorReviewPrompt {

void TryShowAfterMasteryUpdate();      // a word was just saved as mastered
void TryShowPendingAfterSettlement();  // the settlement is on the screen
int CountMasteredWords();

}  // namespace QuorReviewPrompt
