// One modal dialog at a time above the menu: unlocking a vocabulary book with diamonds.
#pragma once

namespace MetaDialogs {

void ShowVocabDiamondUnlock(int targetVocabId);

}  // namespace MetaDialogs
