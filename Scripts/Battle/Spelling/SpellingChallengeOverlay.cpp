/*
 * Opens a challenge on a modal of its own and keeps track of the one that is open. Show checks its
 * input, removes the previous challenge, fills in default texts and hands everything to
 * SpellingChallenge as a task. The one shared state is the reference in Active, which needs no
 * clearing because it reads as absent once the node is destroyed.
 */
#include "Battle/Spelling/SpellingChallengeOverlay.h"

#include "Battle/Spelling/SpellingChallenge.h"
#include "Core/GameEvents.h"
#include "Data/Words/WordEntry.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"

namespace {

constexpr Color Dim = UiPalette::P07.WithAlpha(0.84f);

Ref<SpellingChallenge>& Active() {
    static Ref<SpellingChallenge> s_active;
    return s_active;
}

}  // namespace

Component* SpellingChallengeOverlay::Show(SceneNode* canvas, const WordEntry* word, int vocabId,
                                          std::function<void(Outcome)> onDone, const std::string& successBonusMessage,
                                          const std::string& failNoBonusMessage, const Settings& settings) {
    // Comes before DismissActive, so a call that can't open anything leaves a running challenge
    // alone.
    if (!canvas || !word || word->English.empty()) {
        if (onDone) onDone(Outcome::Skipped);
        return nullptr;
    }
    DismissActive();
    const int order = settings.SortingOrder > 0 ? settings.SortingOrder : CanvasOrders::Spelling;
    auto& challenge = Kit::Modal("SpellingChallenge", *canvas, order, Dim).Node().Add<SpellingChallenge>();
    // Set before Open, so that hotkeys are already blocked while the dialog is being built.
    Active() = challenge;
    challenge.Open({.Word = *word,
                    .VocabId = vocabId,
                    .OnDone = std::move(onDone),
                    .SuccessText = successBonusMessage.empty() ? "挑战成功！已获得额外奖励。" : successBonusMessage,
                    .FailText = failNoBonusMessage.empty() ? "挑战失败：未能获得额外奖励。" : failNoBonusMessage,
                    .Title = settings.Title.empty() ? "单词拼写挑战" : settings.Title,
                    .EnablePaidHints = settings.EnablePaidHints,
                    .MasteryCheck = settings.MasteryCheck});
    // Lessons have nothing to say on the load screen.
    if (settings.TeachOnOpen && order < CanvasOrders::MasteryCheck) GameEvents::RaiseSpellingChallengeOpened();
    return &challenge;
}

void SpellingChallengeOverlay::DismissActive() {
    if (Active()) Active()->Node().Destroy();
}

// Stays true while a result is on show, until the node is gone.
bool SpellingChallengeOverlay::IsBlockingGameHotkeys() { return static_cast<bool>(Active()); }
