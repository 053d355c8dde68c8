/*
 * Lists the words of the coming run as rows on the load screen and replaces one when the player
 * proves to know it. A click on a row leads through a confirmation to a spelling challenge, whose
 * outcome may put another id into RunTaskWordIds and fill the rows again. The screen counts as
 * modal from the start of the challenge until its outcome has been handled.
 */
#include "Battle/Flow/LoadPreviewSwaps.h"

#include "Battle/Flow/BattleLoadScreen.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/TaskWordSelector.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Scene/SceneNode.h"
#include "Platform/QuorReviewPrompt.h"
#include "UI/CanvasOrders.h"

// Dereferenced without a test: this component needs a BattleLoadScreen beside it.
BattleLoadScreen& LoadPreviewSwaps::Screen() const { return *Get<BattleLoadScreen>(); }

const WordEntry* LoadPreviewSwaps::WordOfTask(size_t task) const {
    return DataServiceLocator::Dict()->GetWord(Game().CurrentVocabId, Game().RunTaskWordIds[task]);
}

// Tasks whose word is unknown have no row, so rows and tasks count differently.
void LoadPreviewSwaps::ShowWords() {
    std::vector<const WordEntry*> words;
    std::vector<size_t> taskOfRow;
    for (size_t task = 0; task < Game().RunTaskWordIds.size(); ++task) {
        const WordEntry* word = WordOfTask(task);
        if (!word) continue;
        words.push_back(word);
        taskOfRow.push_back(task);
    }
    // With tasks 0, 1 and 2 and no entry for task 1, taskOfRow is {0, 2}, so a click on row 1
    // reaches task 2. The callback holds its own copy, as the local one is gone by then.
    Screen().BindTaskWords(Game().CurrentVocabId, words,
                           [this, taskOfRow](int row) { OnPreviewSwapClicked(taskOfRow[static_cast<size_t>(row)]); });
}

const WordEntry* LoadPreviewSwaps::PickReplacement() const {
    IDataService* data = DataServiceLocator::Data();
    DictService* dict = DataServiceLocator::Dict();
    // The word to be replaced is taken as well, so it can't return as its own replacement.
    // Comparing normalized English also rules out another entry with the same spelling.
    WordIdentity::Set taken;
    for (size_t task = 0; task < Game().RunTaskWordIds.size(); ++task) {
        if (const WordEntry* word = WordOfTask(task)) taken.insert(WordIdentity::Normalize(word->English));
    }
    return TaskWordSelector::TryPickReplacement(dict->GetVocabEntries(Game().CurrentVocabId),
                                                data->QueryVocabProgress(Game().CurrentVocabId),
                                                TaskWordSelector::CollectMasteredEnglish(data, dict), taken);
}

void LoadPreviewSwaps::OnPreviewSwapClicked(size_t task) {
    const WordEntry* word = WordOfTask(task);
    if (Screen().ModalOpen() || !word) return;
    // This pick only tells whether there is any word left, before the player spells for nothing.
    // The real pick follows after success.
    if (!PickReplacement()) return Screen().SetHint("本词库已没有可替换的新词。");
    Screen().ShowSwapConfirm(
        word->English, [this, task, word] { BeginPreviewMasteryCheck(task, *word); }, nullptr);
}

void LoadPreviewSwaps::BeginPreviewMasteryCheck(size_t task, const WordEntry& word) {
    Screen().SetModalOpen(true);
    // The callback keeps a reference to the entry, which therefore has to outlive the challenge.
    SpellingChallengeOverlay::Show(
        &Node(), &word, Game().CurrentVocabId,
        [this, task, &word](auto outcome) { HandlePreviewMasteryOutcome(task, word, outcome); },
        "验证成功：该词已掌握。", "验证未通过：该词仍为本局任务。",
        {.SortingOrder = CanvasOrders::MasteryCheck,
         .EnablePaidHints = false,
         .MasteryCheck = true,
         .Title = "掌握验证",
         .TeachOnOpen = false});
}

void LoadPreviewSwaps::HandlePreviewMasteryOutcome(size_t task, const WordEntry& word,
                                                   SpellingChallengeOverlay::Outcome outcome) {
    using enum SpellingChallengeOverlay::Outcome;
    // Whatever happens here, the player must be able to depart.
    const ScopeExit leaveModal([this] { Screen().SetModalOpen(false); });
    // The challenge itself has saved each wrong answer, and that the word is mastered.
    if (outcome == Failed) return Screen().SetHint("验证未通过，「" + word.English + "」仍为本局任务。");
    if (outcome == Skipped) return;

    // Recorded before the search for a replacement, so the settlement lists the word even if it
    // has to stay a task.
    Game().RunVerifiedWordIds.push_back(word.WordId);
    QuorReviewPrompt::TryShowAfterMasteryUpdate();
    const WordEntry* replacement = PickReplacement();
    if (!replacement) return Screen().SetHint("已掌握「" + word.English + "」，但本词库已没有可替换的新词。");
    Game().RunTaskWordIds[task] = replacement->WordId;
    ShowWords();
    Screen().SetHint("已掌握「" + word.English + "」，本局换成「" + replacement->English + "」。");
}
