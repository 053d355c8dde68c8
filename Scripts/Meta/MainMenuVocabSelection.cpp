// The vocabulary books, with the player's progress in each: the menu's way into a run.
#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "Core/GameManager.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/DataServiceLocator.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/VocabMastery.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/VocabUnlock.h"
#include "Data/Words/WordEntry.h"
#include "Meta/MainMenuController.h"
#include "Meta/MetaDialogs.h"
#include "Meta/MetaUi.h"
#include "Meta/RunLoadoutOverlay.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/UiArt.h"
#include "UI/UiFontSizes.h"
#include "UI/UiPalette.h"

namespace {

constexpr float VocabRowHeight = 118.0f;
constexpr float LeastShareShown = 0.06f;  // the width of the progress bar's two ends, which is the least it can show
constexpr const char* BattleSceneName = "Battle";
constexpr Button::Tints EnterTints{
    .highlighted = {1.25f, 1.25f, 1.25f}, .pressed = {0.72f, 0.72f, 0.72f}, .disabled = {0.55f, 0.55f, 0.55f, 0.85f}};

// Decides how a book's row looks and what its button does. Playability is asked first, so a book
// that can't be played counts as Unwritten even if it is already unlocked; ownership matters only
// for a playable one.
enum class BookState { Unwritten, ForSale, Open };
BookState StateOf(const VocabMeta& book) {
    if (!VocabRegistry::IsPlayable(book.VocabId)) return BookState::Unwritten;
    return VocabUnlock::IsOpen(book.VocabId) ? BookState::Open : BookState::ForSale;
}

struct Entrance {
    std::string label;
    float labelSize;
    Color fill;
    UiAudio::Kind sound;
};
// Only ForSale uses the price: with 300 the label reads "解锁 ◆300". Unwritten breaks out of the
// switch and gets the return at the end, so the function has a result on every path.
Entrance EntranceOf(BookState state, int price) {
    switch (state) {
        case BookState::Unwritten: break;
        case BookState::ForSale:
            return {fmt::format("解锁 ◆{}", price), 18.0f, UiPalette::Warning, UiAudio::Kind::Confirm};
        case BookState::Open: return {"进入 ▶", 25.0f, UiPalette::Cta, UiAudio::Kind::Select};
    }
    return {"敬请期待", 22.0f, UiPalette::P11, UiAudio::Kind::Confirm};
}

// Both ways into the loadout pass through here, so a lesson's lock holds even when the call
// doesn't come from a row's button. When a check fails, CurrentVocabId keeps its former value and
// the caller must not open the overlay.
bool TryChoose(int vocabId) {
    if (!TutorialConfig::CanEnterVocabNow(vocabId) || !VocabRegistry::IsPlayable(vocabId)) return false;
    GameManager::Instance().CurrentVocabId = vocabId;
    return true;
}

// The index is the clamped level minus MinLevel. The assert ties the table's length to MaxLevel,
// which suits levels counted from 1: level 3 then reads index 2, P27. Raising MaxLevel without
// adding a colour stops the build.
Color ColorOfLevel(int level) {
    using namespace UiPalette;
    constexpr std::array ByLevel = {P10, P11, P27, P28, P25, P26, P19, P20, P17};
    static_assert(ByLevel.size() == VocabEconomyProfile::MaxLevel);
    return ByLevel[static_cast<size_t>(VocabEconomyProfile::ClampLevel(level) - VocabEconomyProfile::MinLevel)];
}

void AddDifficulty(Image& row, const VocabMeta& book) {
    Image& tag = Ui::Panel("DiffTag", row, {0.205f, 0.55f, 0.475f, 0.9f}, Color::White,
                           GameButtonSprite::CreateBadge(ColorOfLevel(book.Level)));
    tag.SetHitTarget(false);
    // The book's own label wins; one without a label takes the wording of its level.
    const std::string difficulty =
        book.DifficultyLabel.empty() ? VocabEconomyProfile::GetDifficultyLabel(book.Level) : book.DifficultyLabel;
    UiText& text = Ui::Label("T", tag, {}, "游戏难度：" + difficulty,
                             {.size = 18.0f, .color = {0.96f, 0.97f, 1.0f}, .bold = true, .smallest = 12.0f});
    text.SetOutline(0.55f, UiPalette::P07);  // some tags are nearly as bright as the text
}

void AddProgress(Image& row, const VocabMeta& book, BookState state) {
    const VocabMastery mastery = VocabMastery::Of(book.VocabId);
    const int percent = mastery.Percent();
    Image& track = Ui::Panel("ProgressTrack", row, {0.03f, 0.12f, 0.52f, 0.42f},
                             UiPalette::SurfaceDeep.WithAlpha(0.98f), UiArt::Current().panelDarkFlat);
    track.SetHitTarget(false);
    // Small progress is widened so that the bar's two rounded ends fit: a share of 0.02 at 2% is
    // drawn 0.06 wide, while 0.4 stays 0.4. At 0 percent the share is left as it is, so the bar
    // isn't widened while the number beside it still says 0%.
    const float shownShare = percent > 0 ? std::max(mastery.Share(), LeastShareShown) : mastery.Share();
    Ui::Panel("Fill", track, Ui::Place(0.0f, 0.0f, shownShare, 1.0f).Inset(3.0f), Color::White,
              GameButtonSprite::CreateButton(state == BookState::Open ? UiPalette::Success : UiPalette::P11))
        .SetHitTarget(false);

    // An unwritten book shows a dash and an empty count in place of numbers.
    const bool isWritten = state != BookState::Unwritten;
    Ui::Label("Percent", row, {0.53f, 0.12f, 0.62f, 0.42f}, isWritten ? fmt::format("{}%", percent) : "—",
              {.size = 20.0f, .color = isWritten ? UiPalette::TextPrimary : UiPalette::TextDisabled, .bold = true});
    Ui::Label("Count", row, {0.63f, 0.12f, 0.71f, 0.42f},
              isWritten ? fmt::format("{}/{}", mastery.Mastered, mastery.Total) : "",
              {.size = UiFontSizes::SecondSmallestPx,
               .color = UiPalette::TextWeak,
               .alignment = Alignment::MiddleLeft,
               .wrap = false});
}

}  // namespace

// Does nothing if the book can't be chosen. The book must be stored before the overlay starts,
// which here runs as a coroutine of this menu.
void MainMenuController::OnVocabSelected(int vocabId) {
    if (TryChoose(vocabId)) Start(RunLoadoutOverlay::CoShow(BattleSceneName));
}

// Passes the same checks as a click on the book, but calls the overlay directly instead of
// starting a coroutine.
void MainMenuController::ReturnToLoadout(int vocabId) {
    if (TryChoose(vocabId)) RunLoadoutOverlay::Show(BattleSceneName);
}

// Rows are built anew on each call, so a book that was unlocked meanwhile shows its new state when
// the screen is opened again. The lesson gate comes last, when the buttons of the new rows exist.
void MainMenuController::ShowVocabSelection() {
    ClearContent();
    Image& panel = MetaUi::CreateFloatingMetaPanel("VocabPanel", *_contentRoot, "词库选择");
    UiRect& list = MetaUi::CreateMetaScroll(panel, MetaUi::BelowTitle);
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) CreateVocabSelectionRow(list.Node(), book);
    ApplyMenuTeachGate();
}

void MainMenuController::CreateVocabSelectionRow(SceneNode& listContent, const VocabMeta& book) {
    const BookState state = StateOf(book);
    Image& row = Ui::Panel(fmt::format("Row_{}", book.VocabId), listContent, {}, UiPalette::SurfaceMain,
                           UiArt::Current().panelDarkFlat);
    row.Rect().SetHeight(VocabRowHeight);
    Ui::Height(row, VocabRowHeight);
    Ui::Label("Name", row, {0.03f, 0.48f, 0.2f, 0.96f}, book.Name,
              {.size = 27.0f,
               .color = state == BookState::Open ? UiPalette::TextPrimary : UiPalette::TextDisabled,
               .alignment = Alignment::MiddleLeft,
               .bold = true,
               .smallest = 12.0f});
    AddDifficulty(row, book);
    AddProgress(row, book, state);

    // The click handlers run long after this method has returned, so they capture a copy of the id
    // and not the reference to the book.
    const int id = book.VocabId;
    // A lesson can hold back a book that is otherwise open or for sale. Its button then turns grey
    // and can't be pressed, but keeps the label and sound of its state.
    const bool waitsForLesson = TutorialConfig::IsVocabEnterLockedByTeach(id);
    Entrance entrance = EntranceOf(state, VocabEconomyProfile::GetUnlockDiamondCost(id));
    if (waitsForLesson) entrance.fill = UiPalette::P11;
    Button& enter =
        GameButton::Create(fmt::format("Tut_VocabEnter_{}", id), row, {0.72f, 0.38f, 0.96f, 0.92f}, entrance.label,
                           {.fill = entrance.fill,
                            .label = {.size = entrance.labelSize, .bold = true, .smallest = 12.0f},
                            .sound = entrance.sound});
    enter.SetTints(EnterTints);
    // A book for sale stays clickable even if the player has too few diamonds: the dialog behind
    // it tells the price and the balance.
    enter.SetInteractable(state != BookState::Unwritten && !waitsForLesson);
    // The state is fixed when the row is built, so a button gets one handler at most: enter the
    // book, or offer it for diamonds. An unwritten book gets none.
    if (state == BookState::Open) enter.Clicked().Add(this, [this, id] { OnVocabSelected(id); });
    if (state == BookState::ForSale) enter.Clicked().Add([id] { MetaDialogs::ShowVocabDiamondUnlock(id); });
}
