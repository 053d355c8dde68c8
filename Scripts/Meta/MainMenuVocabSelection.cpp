// The vocabulary books, with the player's progress in each: the menu's way into a run.
#include <algorithm>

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
constexpr float LeastShareShown = 0.06f;  // the ends of the progress bar alone are as wide
constexpr const char* BattleSceneName = "Battle";
constexpr Button::Tints EnterTints{
    .highlighted = {1.25f, 1.25f, 1.25f}, .pressed = {0.72f, 0.72f, 0.72f}, .disabled = {0.55f, 0.55f, 0.55f, 0.85f}};

}  // namespace

void MainMenuController::OnVocabSelected(int vocabId) {
    if (!TutorialConfig::CanEnterVocabNow(vocabId) || !VocabRegistry::IsPlayable(vocabId)) return;
    GameManager& game = GameManager::Instance();
    game.CurrentVocabId = vocabId;
    game.CurrentVocabName = VocabRegistry::GetMeta(vocabId)->Name;
    RunLoadoutOverlay::Show(BattleSceneName);
}

void MainMenuController::ShowVocabSelection() {
    ClearContent();
    Image& panel = MetaUi::CreateFloatingMetaPanel("VocabPanel", *_contentRoot, "词库选择");
    UiRect& list = MetaUi::CreateMetaScroll(panel, MetaUi::BelowTitle);
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) CreateVocabSelectionRow(list.Node(), book);
    ApplyMenuTeachGate();
}

Color MainMenuController::DiffTagColor(int level) {
    using namespace UiPalette;
    constexpr Color ByLevel[] = {P10, P11, P27, P28, P25, P26, P19, P20, P17};
    return ByLevel[VocabEconomyProfile::ClampLevel(level) - VocabEconomyProfile::MinLevel];
}

void MainMenuController::CreateVocabSelectionRow(SceneNode& listContent, const VocabMeta& book) {
    const int id = book.VocabId;
    const bool unlocked = !book.ComingSoon && VocabUnlock::IsOpen(id);
    const bool lockedByTeach = TutorialConfig::IsVocabEnterLockedByTeach(id);
    const int cost = VocabEconomyProfile::GetUnlockDiamondCost(id);
    const VocabMastery mastery = VocabMastery::Of(id);
    const int percent = mastery.Percent();
    const SpritePtr& flat = UiArt::Current().panelDarkFlat;

    Image& row = Ui::Panel(fmt::format("Row_{}", id), listContent, {}, UiPalette::SurfaceMain, flat);
    row.Rect().SetHeight(VocabRowHeight);
    Ui::Height(row, VocabRowHeight);
    Ui::Label("Name", row, {0.03f, 0.48f, 0.2f, 0.96f}, book.Name,
              {.size = 27.0f,
               .color = unlocked ? UiPalette::TextPrimary : UiPalette::TextDisabled,
               .alignment = Alignment::MiddleLeft,
               .bold = true,
               .smallest = 12.0f});

    Image& tag = Ui::Panel("DiffTag", row, {0.205f, 0.55f, 0.475f, 0.9f}, Color::White,
                           GameButtonSprite::CreateBadge(DiffTagColor(book.Level)));
    tag.SetHitTarget(false);
    const std::string difficulty =
        book.DifficultyLabel.empty() ? VocabEconomyProfile::GetDifficultyLabel(book.Level) : book.DifficultyLabel;
    UiText& tagText = Ui::Label("T", tag, {}, "游戏难度：" + difficulty,
                                {.size = 18.0f, .color = {0.96f, 0.97f, 1.0f}, .bold = true, .smallest = 12.0f});
    Ui::Shadow(tagText, Color::Black.WithAlpha(0.6f), {1.5f, -1.5f});  // the hardest books' tags are bright

    // One of three: not written yet, open, or to be bought.
    const std::string label = book.ComingSoon ? "敬请期待" : unlocked ? "进入 ▶" : fmt::format("解锁 ◆{}", cost);
    const float labelSize = book.ComingSoon ? 22.0f : unlocked ? 25.0f : 18.0f;
    const Color fill = book.ComingSoon || lockedByTeach ? UiPalette::P11
                       : unlocked                       ? UiPalette::Cta
                                                        : UiPalette::Warning;
    Button& enter = GameButton::Create(fmt::format("Tut_VocabEnter_{}", id), row, {0.72f, 0.38f, 0.96f, 0.92f}, label,
                                       {.fill = fill,
                                        .label = {.size = labelSize, .bold = true, .smallest = 12.0f},
                                        .sound = unlocked ? UiAudio::Kind::Select : UiAudio::Kind::Confirm});
    enter.SetTints(EnterTints);
    enter.SetInteractable(!book.ComingSoon && !lockedByTeach);
    if (unlocked) {
        enter.Clicked().Add(this, [this, id] { OnVocabSelected(id); });
    } else if (!book.ComingSoon && cost > 0) {
        enter.Clicked().Add([id] { MetaDialogs::ShowVocabDiamondUnlock(id); });
    }

    Image& track =
        Ui::Panel("ProgressTrack", row, {0.03f, 0.12f, 0.52f, 0.42f}, UiPalette::SurfaceDeep.WithAlpha(0.98f), flat);
    track.SetHitTarget(false);
    const float shownShare = percent > 0 ? std::max(mastery.Share(), LeastShareShown) : mastery.Share();
    Ui::Panel("Fill", track, Ui::Place(0.0f, 0.0f, shownShare, 1.0f).Inset(3.0f), Color::White,
              GameButtonSprite::CreateButton(unlocked ? UiPalette::Success : UiPalette::P11))
        .SetHitTarget(false);
    Ui::Label(
        "Percent", row, {0.53f, 0.12f, 0.62f, 0.42f}, book.ComingSoon ? "—" : fmt::format("{}%", percent),
        {.size = 20.0f, .color = book.ComingSoon ? UiPalette::TextDisabled : UiPalette::TextPrimary, .bold = true});
    Ui::Label("Count", row, {0.63f, 0.12f, 0.71f, 0.42f},
              book.ComingSoon ? "" : fmt::format("{}/{}", mastery.Mastered, mastery.Total),
              {.size = UiFontSizes::SecondSmallestPx,
               .color = UiPalette::TextWeak,
               .alignment = Alignment::MiddleLeft,
               .wrap = false});
}
