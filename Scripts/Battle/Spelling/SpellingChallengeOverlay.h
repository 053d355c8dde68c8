// The modal spelling challenge: fill in a word's missing letters. It can't be asked yet, so whoever asks goes on as if
// the player had skipped it.
#pragma once

#include <functional>
#include <string>

class SceneNode;
struct WordEntry;

class SpellingChallengeOverlay {
public:
    enum class Outcome { Skipped = 0, Failed = 1, Success = 2 };

    struct Settings {
        bool TeachOnOpen = true;
        int SortingOrder = 520;
        bool EnablePaidHints = true;
        bool MasteryCheck = false;
        std::string Title;
    };

    static void Show(SceneNode* /*canvas*/, const WordEntry* /*word*/, int /*vocabId*/,
                     const std::function<void(Outcome)>& onDone, const std::string& /*successBonusMessage*/,
                     const std::string& /*failNoBonusMessage*/, const Settings& /*settings*/) {
        if (onDone) onDone(Outcome::Skipped);
    }
    static bool IsBlockingGameHotkeys() { return false; }
    static void DismissActive() {}
};
