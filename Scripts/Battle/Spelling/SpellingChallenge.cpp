/*
 * Runs one spelling challenge from the building of its dialog to its outcome. Open makes the
 * puzzle first, because the texts, the hint prices and the row of letters are all derived from it.
 * Submit, reached from the button or from Enter in the session, lets the puzzle judge the
 * session's answer and goes on to Celebrate or FailWrong. A final result passes through Finish,
 * which bars input and closes after a pause, while giving up closes at once. Hints are paid from
 * the run's gold in GameManager and leave the attempts alone.
 */
#include "Battle/Spelling/SpellingChallenge.h"

#include <algorithm>

#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Battle/Spelling/SpellingBlankSession.h"
#include "Battle/Spelling/SpellingRival.h"
#include "Battle/Spelling/SpellingSuccessShine.h"
#include "Core/DebugSessionLog.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/DictService.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Text.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

namespace {

constexpr int MaxAttempts = 3;
constexpr float BlankFraction = 0.35f, MasteryBlankFraction = 0.5f;  // of long words

// The example's price grows with the letters that are missing: three blanks make it 45 gold. The
// pronunciation costs the same for every word.
constexpr int ExampleGoldPerBlank = 15;
constexpr int PronounceGold = 3;

// Real time that a result stands before the challenge closes.
constexpr double ResultDisplaySeconds = 1.35, SuccessCelebrateSeconds = 2.1;

constexpr float TitleSize = 30.0f, DefinitionSize = 26.0f, ExampleSize = 22.0f, AttemptsSize = 26.0f;
constexpr float FeedbackSize = 22.0f, HintSize = 22.0f, ButtonSize = 24.0f;
constexpr float SolvedDefinitionSize = 28.0f, SolvedExampleSize = 24.0f, SolvedFeedbackSize = 30.0f;
constexpr float TightLines = -8.0f;

// A blank phrase gives an empty text instead of a label with nothing behind it. Celebrate relies
// on that to see whether there is an example to show.
std::string ExampleLine(std::string_view phrase) {
    return Text::IsBlank(phrase) ? "" : fmt::format("例句：{}", phrase);
}

// For the log that tells where a device froze.
void Note(const char* message, const std::string& word = {}, const std::string& puzzle = {}) {
    JsonWriter data;
    data.BeginObject();
    if (!word.empty()) data.Member("word", word);
    if (!puzzle.empty()) data.Member("template", puzzle);
    AgentDebugLog::Write("FZ1", "SpellingChallengeOverlay.Show", message, data.EndObject().Text());
}

// The label's colour is worked out from the fill, so a button can get another fill without a
// second colour to keep in step.
Button& AddButton(const char* name, Ui::Parent box, const Ui::Place& place, Color fill, const std::string& label,
                  float size, std::optional<UiAudio::Kind> sound = {}) {
    return GameButton::Create(
        name, box, place, label,
        {.fill = fill,
         .label = {.size = size, .color = GameButton::ContrastingLabelOn(fill), .extraLineSpacing = TightLines},
         .labelPlace = {0.06f, 0.08f, 0.94f, 0.92f},
         .sound = sound,
         .isLightBox = true});
}

void Highlight(UiText& label, float size) {
    label.SetColor(UiPalette::Relic);
    label.SetBold(true);
    label.SetSize(size);
}

}  // namespace

void SpellingChallenge::Open(Task task) {
    _task = std::move(task);
    _attemptsLeft = MaxAttempts;
    Note("enter", _task.Word.English);
    // Without a dictionary there are no rivals, and the generator then keeps its first random
    // choice of blanks.
    DictService* dict = DataServiceLocator::Dict();
    _puzzle = SpellingPuzzleGenerator::Build(
        _task.Word.English, _task.MasteryCheck ? MasteryBlankFraction : BlankFraction, _task.MasteryCheck,
        dict ? SpellingRival::Of(_task.Word, dict->GetVocabEntries(_task.VocabId)) : std::vector<SpellingRival>{});
    Note("puzzle built", _task.Word.English, _puzzle.Template);

    Image& box = Kit::OutlineBox("Box", *this, {0.14f, 0.4f, 0.86f, 0.95f}, UiPalette::SurfaceDeep.WithAlpha(0.95f));
    _box = box;
    BuildTexts(box);
    if (_task.EnablePaidHints) BuildHints(box);

    // The session sits on the challenge's own node, so Close takes it away together with the
    // dialog. The keyboard hangs on that node too, not in the box, which ends above it.
    _session = Node().Add<SpellingBlankSession>();
    _session->BuildWord(Ui::Create("LettersRow", box, {0.04f, 0.26f, 0.96f, 0.44f}), _puzzle);
    _session->BuildKeyboard(*this, {0.05f, 0.015f, 0.95f, 0.385f});
    _session->Submitted().Add(this, &SpellingChallenge::Submit);
    AddButton("Btn", box, {0.05f, 0.02f, 0.47f, 0.13f}, UiPalette::P24, "放弃挑战", ButtonSize, UiAudio::Kind::Cancel)
        .Clicked()
        .Add(this, [this] { Close(Outcome::Skipped); });
    // The submit button gets a parent of its own, whose name FailWrong changes after a wrong
    // answer. The button keeps its name through all attempts.
    UiRect& attempt = Ui::Create("Attempt", box, {});
    _attempt = attempt.Node();
    AddButton("Tut_SpellingSubmit", attempt, {0.53f, 0.02f, 0.95f, 0.13f}, UiPalette::SuccessPressed, "提交答案",
              ButtonSize, UiAudio::Kind::Confirm)
        .Clicked()
        .Add(this, &SpellingChallenge::Submit);
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    Note("ui built, awaiting input");
}

void SpellingChallenge::BuildTexts(Image& box) {
    Kit::Header(box, {0.0f, 0.88f, 1.0f, 1.0f}, _task.Title,
                {.size = TitleSize, .color = UiPalette::Warning, .bold = true});
    const WordEntry& word = _task.Word;
    const auto addLine = [&box](const char* name, const Ui::Place& place, const std::string& text, float size,
                                Color color) -> UiText& {
        return Ui::Label(name, box, place, text, {.size = size, .color = color, .tags = false});
    };
    const std::string partOfSpeech = word.PartOfSpeechRaw.empty() ? "" : " [" + word.PartOfSpeechRaw + "]";
    _defLine = addLine("Definition", {0.05f, 0.74f, 0.95f, 0.88f}, word.Definition + partOfSpeech, DefinitionSize,
                       UiPalette::TextPrimary);
    // An example costs gold by the missing letter, so that a word without any shows it for nothing.
    const bool isFree = _task.EnablePaidHints && _puzzle.BlankCount() == 0;
    // The line is made even when it has nothing to show yet: BuyExample and Celebrate write into
    // it later.
    _example = addLine("Example", {0.06f, 0.64f, 0.94f, 0.74f}, isFree ? ExampleLine(word.PhraseExample) : "",
                       ExampleSize, UiPalette::P23.WithAlpha(0.9f));
    _attemptsLine =
        addLine("Attempts", {0.1f, 0.585f, 0.9f, 0.635f}, fmt::format("剩余尝试：{}/{}", MaxAttempts, MaxAttempts),
                AttemptsSize, UiPalette::TextSecondary);
    _feedback = addLine("Feedback", {0.05f, 0.16f, 0.95f, 0.24f}, "", FeedbackSize, UiPalette::White);
}

// --- Hints ---

void SpellingChallenge::BuildHints(Image& box) {
    // With no letter missing BuildTexts has already shown the example, and without a phrase there
    // is nothing to sell. In both cases _exampleBtn stays absent. BuyExample can use it unchecked,
    // as it is reached through that button alone.
    const bool sellsExample = _puzzle.BlankCount() > 0 && !Text::IsBlank(_task.Word.PhraseExample);
    const Ui::Place alone{0.365f, 0.45f, 0.635f, 0.575f}, left{0.22f, 0.45f, 0.49f, 0.575f},
        right{0.51f, 0.45f, 0.78f, 0.575f};
    if (sellsExample) {
        _exampleBtn = AddButton("ExampleHintBtn", box, left, UiPalette::CtaPressed,
                                fmt::format("查看例句\n{}金币", _puzzle.BlankCount() * ExampleGoldPerBlank), HintSize);
        _exampleBtn->Clicked().Add(this, &SpellingChallenge::BuyExample);
    }
    AddButton("PronounceHintBtn", box, sellsExample ? right : alone, UiPalette::CtaPressed,
              fmt::format("听读音\n{}金币", PronounceGold), HintSize)
        .Clicked()
        .Add(this, &SpellingChallenge::BuyPronunciation);
}

// Takes the whole price or nothing; on false the callers must grant no hint. Having exactly the
// price is enough: 45 gold pay for 45 and leave 0. The event comes after the subtraction, so that
// listeners read the new amount.
bool SpellingChallenge::PayGold(int price) {
    int& gold = GameManager::Instance().RunGold;
    if (gold < price) return false;
    gold -= price;
    GameEvents::RaiseRunResourcesChanged();
    return true;
}

void SpellingChallenge::BuyExample() {
    // The same product stands on the button that BuildHints makes; change both together, or the
    // label names another price than the one taken.
    const int price = _puzzle.BlankCount() * ExampleGoldPerBlank;
    if (!PayGold(price)) {
        return Say(fmt::format("金币不足，查看例句需要 {} 金币（待填 {} 个字母 × {}）。", price, _puzzle.BlankCount(),
                               ExampleGoldPerBlank),
                   UiPalette::Warning);
    }
    _example->SetText(ExampleLine(_task.Word.PhraseExample));
    // The example can be bought once. The pronunciation button stays usable and takes its price
    // again at each click.
    _exampleBtn->SetInteractable(false);
    Say(fmt::format("已花费 {} 金币查看例句。", price), UiPalette::TextSecondary);
}

void SpellingChallenge::BuyPronunciation() {
    if (!PayGold(PronounceGold)) {
        return Say(fmt::format("金币不足，听读音需要 {} 金币。", PronounceGold), UiPalette::Warning);
    }
    Say(fmt::format("已花费 {} 金币听读音。", PronounceGold), UiPalette::TextSecondary);
    Pronounce();
}

// Costs nothing by itself: BuyPronunciation takes the gold beforehand, and Submit plays the word
// for free once it is solved.
void SpellingChallenge::Pronounce() const {
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWordPronunciation(_task.VocabId, _task.Word.English);
}

// --- Answering ---

void SpellingChallenge::Submit() {
    if (!_puzzle.IsSolvedBy(_session->Answer())) return FailWrong();
    if (GameAudio* audio = GameAudio::Instance()) audio->PlaySpellingOk();
    Pronounce();
    if (_task.MasteryCheck) RememberAsMastered();
    // Finish has to come before Celebrate: it puts the message into the feedback line, which
    // Celebrate then enlarges and the shine measures.
    Finish(_task.SuccessText, UiPalette::Relic, Outcome::Success, SuccessCelebrateSeconds);
    Celebrate();
}

void SpellingChallenge::FailWrong() {
    if (GameAudio* audio = GameAudio::Instance()) audio->PlaySpellingBad();
    // Recorded at each wrong answer, so a word that is solved at the second attempt still counts
    // as one to practise.
    RecordWrongWord();
    // The count is lowered inside this call, and the test below depends on it. From 3 attempts the
    // line shows 2, 1 and 0, and the third wrong answer ends the challenge.
    _attemptsLine->SetText(fmt::format("剩余尝试：{} / {}", --_attemptsLeft, MaxAttempts));
    if (_attemptsLeft == 0) {
        return Finish(_task.FailText, UiPalette::Danger, Outcome::Failed, ResultDisplaySeconds);
    }
    _attempt->SetName(fmt::format("Attempt_{}", _attemptsLeft));  // so that a double tap isn't the next attempt
    Say(fmt::format("回答错误，还可尝试 {} 次。", _attemptsLeft), UiPalette::WarningPressed);
    // Only reached with attempts left. After the last one the cells are not emptied, and the wrong
    // answer stays in view with the result.
    _session->Refuse();
}

// Saved at once: the screen says so from now on, and the game may be closed before the challenge is.
void SpellingChallenge::RememberAsMastered() const {
    IDataService* data = DataServiceLocator::Data();
    if (data) data->UpsertVocabProgress(_task.Word.WordId, _task.VocabId, VocabProgressStatus::Mastered);
}

// The data service hears of every wrong answer, while the run's list takes an id once, in the
// order of the first mistakes.
void SpellingChallenge::RecordWrongWord() const {
    const int id = _task.Word.WordId;
    if (IDataService* data = DataServiceLocator::Data()) data->RecordWrongWord(id, _task.VocabId);
    std::vector<int>& ofRun = GameManager::Instance().RunWrongWordIds;
    if (std::ranges::find(ofRun, id) == ofRun.end()) ofRun.push_back(id);
}

// --- The end ---

void SpellingChallenge::Celebrate() {
    _session->RestoreCapitals();
    Highlight(*_defLine, SolvedDefinitionSize);
    // Shown now whether it was bought or not. A word without an example leaves the line as it was.
    const std::string example = ExampleLine(Text::Trim(_task.Word.PhraseExample));
    if (!example.empty()) {
        _example->SetText(example);
        Highlight(*_example, SolvedExampleSize);
    }
    // The size is set before the shine starts, because Play takes the measure of the text for its
    // lights. Their parent is the box, so they can spread beyond the feedback line.
    _feedback->SetSize(SolvedFeedbackSize);
    _feedback->Node().Add<SpellingSuccessShine>().Play(_box->Rect());
}

void SpellingChallenge::Finish(const std::string& message, Color color, Outcome outcome, double holdSeconds) {
    Say(message, color);
    // Two locks for two ways in: the session stops taking letters, and the group switches off the
    // buttons. That includes the one for giving up, which could otherwise report Skipped while a
    // result is on show.
    _session->Lock();
    Node().GetOrAdd<UiGroup>().SetInteractable(false);
    Start(CoClose(holdSeconds, outcome));
}

// Both parameters are values, since they are read after Finish has returned.
Routine SpellingChallenge::CoClose(double seconds, Outcome outcome) {
    co_await RealSeconds(seconds);
    Close(outcome);
}

// Destroyed before OnDone runs, which may open the next challenge.
void SpellingChallenge::Close(Outcome outcome) {
    // Taken out of the task first, because the task goes with the node. After Destroy only the two
    // locals may be used, no member.
    const auto onDone = std::move(_task.OnDone);
    Node().Destroy();
    if (onDone) onDone(outcome);
}

void SpellingChallenge::Say(const std::string& message, Color color) {
    _feedback->SetText(message);
    _feedback->SetColor(color);
}
