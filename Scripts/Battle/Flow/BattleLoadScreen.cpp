/*
 * Builds the screen that covers the battle while it loads, and turns presses on it into requests.
 * Create comes first, because Build fills the refs that the setters go through. Progress travels
 * in two steps: SetProgress stores a target, and OnLateFrame draws it once the bar has a width.
 * Departing just sets a flag for the owner to poll, while a swap goes to the handler with the
 * row's index. _modalOpen ties these together: while it is set, neither a departure nor a swap
 * gets through.
 */
#include "Battle/Flow/BattleLoadScreen.h"

#include <algorithm>

#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Engine/UI/Ui.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/Relics/RelicListRowLayout.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "UI/Relics/RelicWeaponTypeChip.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "Word/RelicWordLookup.h"

namespace {

constexpr int MostRows = 5;
// A share of the list's height, taken from both the top and the bottom of a row, so that
// neighbours lie 0.012 apart.
constexpr float RowGap = 0.006f;
constexpr float RowBevel = 6.0f;       // keeps the first line off the row's edge
constexpr float SmallestInfo = 16.0f;  // of long words, and in rows of five
constexpr float BarInset = 4.0f;
constexpr Color StatColor{0.71f, 0.76f, 0.84f};
constexpr Button::Tints DepartTints{
    .highlighted = {1.15f, 1.15f, 1.15f}, .pressed = {0.75f, 0.75f, 0.75f}, .disabled = {0.6f, 0.6f, 0.6f, 0.7f}};

// What the word would give as a relic of the lowest tier.
std::string StatLine(const WordEntry& word) {
    if (word.English.empty()) return "（暂无法宝属性）";
    const std::string stats = RelicStatFormatter::BuildUnbroken(
        WordRelicCalculator::Calculate(word.English, RelicWordLookup::PosOf(&word), 1));
    return stats.empty() ? "（暂无属性）" : stats;
}

// Lifts a pause of the audio before playing and leaves it lifted afterwards. Without a GameAudio
// the press just leaves a warning in the log.
void Pronounce(int vocabId, const std::string& english) {
    Audio::SetPaused(false);
    if (GameAudio* audio = GameAudio::Instance()) return audio->PlayWordPronunciation(vocabId, english);
    Log::Warning("[BattleLoad] GameAudio.Instance 为空，无法播放读音: {}", english);
}

}  // namespace

BattleLoadScreen& BattleLoadScreen::Create(SpritePtr backgroundSprite) {
    auto& screen = Canvas::Create("BattleLoadScreen", CanvasOrders::LoadScreen).Node().Add<BattleLoadScreen>();
    screen.Build(backgroundSprite);
    screen.SetProgress(0.0f);
    return screen;
}

void BattleLoadScreen::Build(const SpritePtr& background) {
    // Catches every press: the battle's own buttons lie behind it.
    Image& back = Ui::Panel("Background", *this, {}, background ? Color::White : UiPalette::SurfaceDeep, background);
    back.SetType(Image::Type::Simple);
    Ui::Panel("BannerReserve", *this, {0.0f, 0.78f, 1.0f, 1.0f}, UiPalette::SurfaceDeep.WithAlpha(0.35f));

    Image& panel =
        Kit::OutlineBox("PreviewPanel", *this, {0.04f, 0.132f, 0.96f, 0.768f}, UiPalette::SurfacePanel, {3, 2});
    panel.SetColor(Color::White.WithAlpha(0.94f));
    Ui::Label("Title", panel, Ui::Place(0.04f, 0.9f, 0.96f, 0.992f).Inset(0.0f, -10.0f, 0.0f, 10.0f), "本局单词预习",
              {.size = 36.0f, .color = UiPalette::TextPrimary, .bold = true, .wrap = false});
    _hintText =
        Ui::Label("Hint", panel, {0.08f, 0.868f, 0.92f, 0.9f}, "", {.size = 20.0f, .color = UiPalette::TextSecondary});
    _wordListRoot = Ui::Create("WordList", panel, {0.02f, 0.016f, 0.98f, 0.868f});

    Image& bar =
        Ui::Panel("ProgressBar", *this, {0.18f, 0.045f, 0.82f, 0.125f}, UiPalette::SurfacePanel.WithAlpha(0.92f));
    _progressBar = bar.Rect();
    // Both x anchors are 0, so the fill has no width until OnLateFrame sets its offsets from the
    // bar's left edge.
    Image& fill = Ui::Panel("Fill", bar, {0.0f, 0.0f, 0.0f, 1.0f}, UiPalette::Cta);
    fill.Rect().SetPivot({0.0f, 0.5f});
    _fill = fill.Rect();
    _statusText =
        Ui::Label("Status", bar, {}, "正在生成地图…", {.size = 22.0f, .color = UiPalette::White, .bold = true});

    // Lies over the progress bar's place and so stays hidden until ShowDepartButton. A press under
    // an open modal is not remembered, but once a press has counted, later ones can't take it
    // back.
    Button& depart = GameButton::Create(
        "DepartBtn", *this, {0.28f, 0.03f, 0.72f, 0.13f}, "出发冒险！",
        {.fill = UiPalette::Success, .label = {.size = 36.0f, .bold = true}, .sound = UiAudio::Kind::Confirm},
        [this] { _departRequested = _departRequested || !_modalOpen; });
    depart.SetTints(DepartTints);
    depart.Node().SetActive(false);
    _departButton = depart;
}

void BattleLoadScreen::OnFrame() {
    // Works through the button marked isClosing, which in the swap question is the one that
    // cancels.
    if (Input::WasPressed(Key::Escape)) GameButton::PressClosing();
}

// --- Progress ---

void BattleLoadScreen::SetProgress(float t) {
    // Keeps the highest value so far: after 0.6, a call with 0.4 leaves the target at 0.6. Values
    // outside 0 to 1 are clamped first.
    _targetProgress = std::max(_targetProgress, Math::Clamp01(t));
    if (t >= 0.99f) _statusText->SetText("地图就绪");
}

// Draws the stored target. With a bar 408 wide, the inset leaves 400, so a target of 0.5 puts the
// fill's right edge at 4 + 200 = 204.
void BattleLoadScreen::OnLateFrame() {
    if (!_progressBar->Node().IsActive()) return;
    const float width = std::max(0.0f, _progressBar->Width() - 2.0f * BarInset);
    // Without a width the target waits for a later frame. _appliedProgress starts at -1, so that
    // the first drawing happens even for a target of 0; after that, changes below 0.0005 are
    // skipped.
    if (width <= 0.0f || std::fabs(_targetProgress - _appliedProgress) < 0.0005f) return;
    _fill->SetOffsets({BarInset, BarInset}, {BarInset + width * _targetProgress, -BarInset});
    _appliedProgress = _targetProgress;
}

void BattleLoadScreen::ShowDepartButton() {
    // Hiding the bar also ends the work in OnLateFrame, which returns early for an inactive bar.
    _progressBar->Node().SetActive(false);
    _departButton->Node().SetActive(true);
    _departButton->Node().MoveToLast();
}

// --- Words ---

void BattleLoadScreen::SetHint(const std::string& text) { _hintText->SetText(text); }

void BattleLoadScreen::BindTaskWords(int vocabId, const std::vector<const WordEntry*>& words,
                                     const SwapHandler& onSwapClicked) {
    // Must be set before the rows are made, because each pronunciation button copies it.
    _vocabId = vocabId;
    _swapButtons.clear();
    if (words.empty()) return;
    _wordListRoot->Node().DestroyChildren();
    // Words after the fifth get no row. The count also sets the height of the rows, so that fewer
    // words fill the same list.
    const int count = std::min(static_cast<int>(words.size()), MostRows);
    // The pointers are dereferenced unchecked, so none of the words shown may be null.
    for (int i = 0; i < count; ++i) AddRow(i, count, *words[static_cast<size_t>(i)], onSwapClicked);
}

void BattleLoadScreen::AddRow(int index, int count, const WordEntry& word, const SwapHandler& onSwapClicked) {
    // Rows split the list evenly from the top down. For index 1 of 4, share is 0.25 and top is
    // 0.75, so the row spans 0.506 to 0.744 after the gaps.
    const float share = 1.0f / static_cast<float>(count);
    const float top = 1.0f - static_cast<float>(index) * share;
    Image& row = Kit::OutlineBox(fmt::format("Word_{}", index + 1), *_wordListRoot,
                                 {0.0f, top - share + RowGap, 1.0f, top - RowGap}, UiPalette::SurfaceMain, {2, 1});
    row.SetColor(Color::White.WithAlpha(0.92f));
    const std::string english = word.English.empty() ? "?" : word.English;

    // Gives the word and its stats the same font, alignment and handling of long text; just place,
    // size and colour differ.
    const auto addText = [&row](const char* name, const Ui::Place& place, const std::string& text, float size,
                                Color color) -> UiText& {
        UiText& label = Ui::Label(name, row, place, text,
                                  {.size = size,
                                   .color = color,
                                   .alignment = Alignment::TopLeft,
                                   .smallest = SmallestInfo,
                                   .overflow = Overflow::Ellipsis,
                                   .font = BattleHudFontProvider::Get()});
        BattleHudFontProvider::ApplyTextStyle(&label);
        return label;
    };
    const RelicListRowLayout& look = RelicListRowLayout::Preview;
    addText("Word", look.info.Inset(0.0f, 0.0f, 0.0f, RowBevel), RelicWordInfoLine::ComposePreviewWord(&word),
            look.infoFont, UiPalette::TextPrimary);
    UiText& stats = addText("Stats", look.stats, StatLine(word), look.statFont, StatColor);
    RelicWeaponTypeChip::BindBeside(&stats.Rect(), english);

    const bool canSwap = onSwapClicked != nullptr;
    const Ui::LabelLook buttonLabel{.size = look.buttonFont, .bold = true};
    // Both buttons start from the same area. With a handler it is split at 0.83 and 0.85, which
    // leaves a gap of 0.02; without one, the pronunciation button takes the full width.
    Ui::Place speakPlace = look.buttons, swapPlace = look.buttons;
    swapPlace.anchorMin.x = 0.85f;
    if (canSwap) speakPlace.anchorMax.x = 0.83f;
    // Captures copies of the book's id and the text, so that a later press doesn't depend on the
    // word entry still being there.
    GameButton::Create("读音Btn", row, speakPlace, "读音", {.fill = UiPalette::Cta, .label = buttonLabel, .sound = {}},
                       [vocabId = _vocabId, english] { Pronounce(vocabId, english); });
    if (!canSwap) return;
    // The index is the word's position in the bound list. The handler is copied into the button,
    // and the modal flag is tested again at the press, besides the button being disabled.
    Button& swap = GameButton::Create("换词Btn", row, swapPlace, "换词",
                                      {.fill = UiPalette::Success, .label = buttonLabel}, [this, index, onSwapClicked] {
                                          if (!_modalOpen) onSwapClicked(index);
                                      });
    _swapButtons.emplace_back(swap);
}

// --- Swapping ---

void BattleLoadScreen::SetModalOpen(bool open) {
    _modalOpen = open;
    // Undoes the hiding done when the player goes on to the spelling check. Opening a modal leaves
    // the list as it is.
    if (!open) _wordListRoot->Node().SetActive(true);
    for (const Ref<Button>& button : _swapButtons) {
        if (button) button->SetInteractable(!open);
    }
}

void BattleLoadScreen::ShowSwapConfirm(const std::string& english, std::function<void()> onYes,
                                       std::function<void()> onNo) {
    // One question at a time: a second call changes nothing and drops its callbacks.
    if (Node().FindChild("SwapConfirm")) return;
    SetModalOpen(true);
    Image& dim = Kit::Modal("SwapConfirm", *this, CanvasOrders::SwapConfirm, Color::Black.WithAlpha(0.55f));
    Image& card = Kit::Card("Card", dim, {0.18f, 0.28f, 0.82f, 0.72f}, UiPalette::SurfacePanel, {3, 2});
    Ui::Label("Title", card, {0.06f, 0.72f, 0.94f, 0.94f}, "换词并标记已掌握？",
              {.size = 30.0f, .color = UiPalette::TextPrimary, .bold = true});
    Ui::Label("Body", card, {0.07f, 0.28f, 0.93f, 0.7f},
              "接下来将拼写验证「" + english + "」。3 次以内正确则视为已掌握（下次开局可选为法宝），本局换成新词。",
              {.size = 22.0f, .color = UiPalette::TextSecondary, .alignment = Alignment::TopCenter});

    // The two answers are 0.4 wide and start at 0.08 and 0.52, so 0.04 stays free between them.
    // Each handler holds its own dialog ref and action, because it runs long after this function
    // has returned.
    const auto addAnswer = [&](const char* label, float left, Color fill, UiAudio::Kind sound, auto action) {
        const auto answer = [dialog = Ref<SceneNode>(dim.Node()), action] {
            dialog->Destroy();
            action();
        };
        GameButton::Create(label, card, {left, 0.08f, left + 0.4f, 0.24f}, label,
                           {.fill = fill, .sound = sound, .isClosing = sound == UiAudio::Kind::Cancel}, answer);
    };
    addAnswer("取消", 0.08f, UiPalette::SurfaceCard, UiAudio::Kind::Cancel, [this, onNo] {
        // Ends the modal state before the callback, so that onNo already finds swapping and
        // departing allowed.
        SetModalOpen(false);
        if (onNo) onNo();
    });
    // Stays modal until the spelling check is over. The list is hidden meanwhile, because it shows the answer.
    addAnswer("去验证", 0.52f, UiPalette::Cta, UiAudio::Kind::Confirm, [this, onYes] {
        // Whoever supplied onYes has to call SetModalOpen(false) when the check ends; that brings
        // the list back and lets the player depart.
        _wordListRoot->Node().SetActive(false);
        if (onYes) onYes();
    });
}
