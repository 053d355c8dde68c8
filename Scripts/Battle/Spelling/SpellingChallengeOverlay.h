// The spelling challenge: a word's missing letters are filled in, in three attempts, while the battle stands still. Any
// battle feature can open it for a word; it tells how it went and pays nothing by itself. One is open at a time.
#pragma once

#include <functional>
#include <string>

class Component;
class SceneNode;
struct WordEntry;

namespace SpellingChallengeOverlay {

enum class Outcome { Skipped = 0, Failed = 1, Success = 2 };

struct Settings {
    int SortingOrder = 0;         // 0 = that of a challenge in battle
    bool EnablePaidHints = true;  // for run gold
    bool MasteryCheck = false;    // more letters are missing, and solving it masters the word
    std::string Title;            // none = the usual one
    bool TeachOnOpen = true;      // a lesson may explain it
};

// `onDone` runs once, after the challenge is gone, unless it is dismissed or another one takes its place. Without a
// canvas or a word it is skipped at once. The messages are shown at the end; there is one for each when none is given.
// Returns the open challenge: a Ref to it reads as absent once it has ended, in whatever way.
Component* Show(SceneNode* canvas, const WordEntry* word, int vocabId, std::function<void(Outcome)> onDone,
                const std::string& successBonusMessage = {}, const std::string& failNoBonusMessage = {},
                const Settings& settings = {});

void DismissActive();          // without calling onDone
bool IsBlockingGameHotkeys();  // one is open: keys are letters now

}  // namespace SpellingChallengeOverlay
