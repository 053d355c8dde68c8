// Whether the player may use a book: it has words, and it is free or was unlocked.
#pragma once

namespace VocabUnlock {

bool IsOpen(int vocabId);

}  // namespace VocabUnlock
