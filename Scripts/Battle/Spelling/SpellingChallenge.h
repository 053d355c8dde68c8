// One open spelling challenge, on the dialog that it fills. SpellingChallengeOverlay opens it.
#pragma once

#include <functional>
#include <string>

#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Spelling/SpellingPuzzleGenerator.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Scene/Component.h"

class Button;
class Image;
class SpellingBlankSession;
class UiText;

// Open is called once, right after the component is added, and builds what the other methods use.
// The challenge ends through Close, which reports an outcome, or by the destruction of its node
// from outside, and then OnDone is not called.
class SpellingChallenge : public Component {
public:
    using Outcome = SpellingChallengeOverlay::Outcome;
    // Holds its own copy of the word and the texts, so those of the caller needn't live as long as
    // the challenge.
    struct Task {
        WordEntry Word;
        int VocabId = 0;
        std::function<void(Outcome)> OnDone;
        std::string SuccessText, FailText, Title;
        bool EnablePaidHints = true, MasteryCheck = false;
    };

    void Open(Task task);

private:
    void BuildTexts(Image& box);
    void BuildHints(Image& box);

    void BuyExample();
    void BuyPronunciation();
    bool PayGold(int price);
    void Pronounce() const;

    void Submit();
    void FailWrong();
    void RememberAsMastered() const;
    void RecordWrongWord() const;
    void Celebrate();
    void Finish(const std::string& message, Color color, Outcome outcome, double holdSeconds);
    Routine CoClose(double seconds, Outcome outcome);
    void Close(Outcome outcome);
    void Say(const std::string& message, Color color);

    Task _task;
    SpellingPuzzleGenerator::Puzzle _puzzle;
    // Starts at MaxAttempts and is lowered by FailWrong alone; at 0 the challenge has failed.
    int _attemptsLeft = 0;

    Ref<Image> _box;
    Ref<SceneNode> _attempt;  // holds the button that submits
    Ref<SpellingBlankSession> _session;
    Ref<UiText> _defLine, _example, _attemptsLine, _feedback;
    Ref<Button> _exampleBtn;  // none when there is nothing to buy
};
