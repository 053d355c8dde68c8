/*
 * Shows how a run ended and leads on from there: back to the menu, into a new run, or back to
 * exploring. MakeWindow builds the fixed parts and keeps references to them; ShowRun stores the
 * run, fills those parts and the list, and then starts ScrollThrough, which glides down the list
 * until ListTakeover notices the player's hand. Mastered words, fragments and callbacks come from
 * the stored run, but wrong words and diamonds are read from GameManager, so the list must be
 * filled before that state is reset. Both ways to the menu call onCommitLeave first, while going
 * on closes the window and calls onContinueExplore.
 */
#include "Battle/Hud/Windows/SettlementPanel.h"

#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Audio/GameMusic.h"
#include "Battle/Hud/Windows/FragmentText.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/WordEntry.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/Kit.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "UI/UiFontSizes.h"

namespace {

constexpr float TitleSize = 43.0f, ButtonSize = 30.0f;
constexpr float SectionSize = 50.0f, SmallestSectionSize = 28.0f, SectionHeight = 64.0f;
constexpr float WordSize = 32.0f, SmallestWordSize = 26.0f, SpeakSize = 36.0f;
constexpr float ListTop = 0.88f, LastWordBottom = 0.745f, SmallestLastWord = 20.0f;  // shares of the card; a font
constexpr float ParagraphScale = 1.75f;  // of the interface's usual sizes: this list is read at arm's length
constexpr Kit::Edge RowEdge{.chamfer = 2, .border = 1};

// Canvas units. On a phone, a thumb's breadth lies from one word's button to the next.
constexpr float WordHeight = 95.0f, SpeakHeight = 60.0f, ListSpacing = 6.0f;
// From a word row's left to its right edge.
constexpr float RowMargin = 10.0f, RowSpacing = 8.0f, RowInset = 6.0f;
constexpr float AccentWidth = 5.0f, BadgeWidth = 200.0f, SpeakWidth = 120.0f;

constexpr float RewardHeight = 72.0f;
constexpr float IconLeft = 0.02f, IconRight = 0.12f, IconBottom = 0.12f, IconTop = 0.88f;  // shares of a reward's row
constexpr float TextLeft = 0.14f, TextRight = 0.96f;
constexpr float FragmentSize = 28.0f, FragmentInset = 12.0f, FragmentPadding = 40.0f,
                SmallestFragmentHeight = 3.0f * RewardHeight;

// A list that is too long scrolls by itself, once its rows have their heights.
constexpr int RestingFrames = 4;
constexpr float ScrollSpeed = 52.0f, SmallestOverflow = 24.0f;

// The fill and the height are the caller's, the edge is common to all rows. FragmentRow later
// replaces the height of its own row.
Image& AddRow(const char* name, Ui::Parent list, Color fill, float height) {
    Image& row = Kit::OutlineBox(name, list, {}, fill, RowEdge);
    Ui::Height(row, height);
    return row;
}

void AddSection(Ui::Parent list, const char* title, Color band) {
    Ui::Height(Kit::Band("SecTitle", list, {}, band, title,
                         {.size = SectionSize, .color = UiPalette::TextPrimary, .smallest = SmallestSectionSize}),
               SectionHeight);
}

void AddParagraph(Ui::Parent list, const std::string& text, float usualSize = UiFontSizes::SecondSmallest) {
    const float size = usualSize * ParagraphScale;
    // Room for one line: the usual size 18 becomes 31.5, and the row 1.4 * 31.5 + 16 = 60.1 high.
    // Longer text ends in an ellipsis.
    Image& row = AddRow("P", list, UiPalette::SurfacePanel, 1.4f * size + 16.0f);
    row.SetColor(Color::White.WithAlpha(0.5f));
    HudText::Create("Text", row, {0.02f, 0.06f, 0.98f, 0.94f}, text,
                    {.size = size,
                     .color = UiPalette::TextSecondary,
                     .alignment = Alignment::MiddleLeft,
                     .overflow = Overflow::Ellipsis});
}

// --- Words ---

std::string Describe(const WordEntry& word) {
    // Each label is added together with its field, so an empty field leaves no brackets or caption
    // behind: "apple [n.]  苹果" for a word without an example.
    std::string text = RelicWordInfoLine::Headword(word.English);
    if (!word.PartOfSpeechRaw.empty()) text += " [" + Kit::Escape(word.PartOfSpeechRaw) + "]";
    if (!word.Definition.empty()) text += "  " + Kit::Escape(word.Definition);
    if (!word.PhraseExample.empty()) text += "  例句: " + Kit::Escape(word.PhraseExample);
    return text;
}

void AddWord(Ui::Parent list, const WordEntry& word, int vocabId, bool isWrong) {
    Image& row = AddRow("WordRow", list, isWrong ? UiPalette::SurfacePanel : UiPalette::SurfaceCard, WordHeight);
    // textLeft counts from the row's left edge: 10 + 5 + 8 = 23. The others count from its right
    // edge: the speak button ends at 130, the badge lies between 138 and 338.
    const float textLeft = RowMargin + AccentWidth + RowSpacing, speakLeft = RowMargin + SpeakWidth;
    const float badgeRight = speakLeft + RowSpacing, badgeLeft = badgeRight + BadgeWidth;
    // Both anchors lie on the left edge, so the negative right inset makes the width: the strip
    // runs from 10 to 15.
    Ui::Panel("Accent", row,
              Ui::Place(0.0f, 0.0f, 0.0f, 1.0f).Inset(RowMargin, RowInset, -RowMargin - AccentWidth, RowInset),
              isWrong ? UiPalette::Danger : UiPalette::Relic)
        .SetHitTarget(false);
    // Only a wrong word has a badge, so the text of a mastered one may run on to 138 from the
    // right edge instead of 338.
    HudText::Create("TextCell", row, Ui::Place().Inset(textLeft, RowInset, isWrong ? badgeLeft : badgeRight, RowInset),
                    Describe(word),
                    {.size = WordSize,
                     .color = UiPalette::TextSecondary,
                     .alignment = Alignment::MiddleLeft,
                     .smallest = SmallestWordSize,
                     .overflow = Overflow::Ellipsis});
    if (isWrong) {  // apart from the text, so that no example pushes it out
        HudText::Create("Badge", row,
                        Ui::Place(1.0f, 0.0f, 1.0f, 1.0f).Inset(-badgeLeft, RowInset, badgeRight, RowInset),
                        "已记入错词本", {.size = WordSize, .color = UiPalette::Danger, .wrap = false});
    }
    // Anchored to the middle of the right edge: the insets reach from 130 to 10 left of it, and 30
    // up and down. The action copies the word, so it doesn't rely on the dictionary's entry.
    GameButton::Create(
        "SpeakBtn", row,
        Ui::Place(1.0f, 0.5f, 1.0f, 0.5f).Inset(-speakLeft, -0.5f * SpeakHeight, RowMargin, -0.5f * SpeakHeight),
        "读音",
        {.fill = UiPalette::SurfaceHover, .label = {.size = SpeakSize, .color = UiPalette::TextPrimary}, .sound = {}},
        [vocabId, english = word.English] {
            if (GameAudio* audio = GameAudio::Instance()) audio->PlayWordPronunciation(vocabId, english);
        });
}

// --- Rewards ---

void AddReward(const char* name, Ui::Parent list, const SpritePtr& icon, const std::string& text) {
    Image& row = AddRow(name, list, UiPalette::SurfaceCard, RewardHeight);
    Ui::Picture("Icon", row, {IconLeft, IconBottom, IconRight, IconTop}, icon);
    HudText::Create("Text", row, {TextLeft, 0.08f, TextRight, 0.92f}, text,
                    {.size = WordSize, .color = UiPalette::TextPrimary, .alignment = Alignment::MiddleLeft});
}

// As high as its text needs. The text is broken anew for every width: "<apple碎片 x5>" stays in one piece.
class FragmentRow : public Component {
public:
    // Keeps the text as it was before any wrapping. Fit replaces what the label shows, and has to
    // start from the unbroken text at the next width.
    void Show(UiText& text) {
        _text = text;
        _fragments = text.Text();
        Fit();
    }
    void OnRectChanged() override { Fit(); }

private:
    void Fit() {
        // A change of the rect may arrive before Show has handed over the label.
        if (!_text) return;
        const float width = _text->Rect().Width();
        _text->SetText(FragmentText::Wrap(_fragments, FragmentSize, width));
        // If the new height changes the rect and so calls Fit again, the same width gives the same
        // lines and the same height, and it settles. A text 200 high makes a row of 240; anything
        // up to 176 gets 216.
        Ui::Height(*this, std::max(_text->PreferredSize().y + FragmentPadding, SmallestFragmentHeight));
    }

    Ref<UiText> _text;
    std::string _fragments;
};

}  // namespace

// Notices a drag or the mouse wheel: after that the list doesn't scroll by itself any more.
class ListTakeover : public Component, public IBeginDrag, public IWheel {
public:
    // Stays set until ScrollThrough clears it at its next start.
    bool IsTaken = false;
    void OnBeginDrag(PointerEvent&) override { IsTaken = true; }
    void OnWheel(PointerEvent&) override { IsTaken = true; }
};

// --- The window ---

Image& SettlementPanel::MakeWindow() {
    // No closing action is passed here, unlike for the relic card: the player leaves by one of the
    // two buttons.
    Image& window = Kit::Modal("SettlementPanel", *this, CanvasOrders::Settlement, UiPalette::P07.WithAlpha(0.88f));
    Image& card =
        Kit::Card("Card", window, {0.1f, 0.06f, 0.9f, 0.94f}, UiPalette::SurfaceMain, {.chamfer = 4, .border = 2});
    Image& bar = Kit::OutlineBox("TitleBar", card, {0.0f, 0.9f, 1.0f, 1.0f}, UiPalette::SurfaceDeep,
                                 {.chamfer = 3, .border = 0});
    _title = HudText::Create("Title", bar, {0.02f, 0.0f, 0.98f, 1.0f}, "本局结算", {.size = TitleSize, .bold = true});

    // Above the list, not in it: the list begins to scroll while the player still reads this.
    Image& word =
        Kit::OutlineBox("LastWord", card, {0.02f, LastWordBottom, 0.98f, ListTop}, UiPalette::SurfaceCard, RowEdge);
    // Empty for now. ShowRun fills it, or hides the whole box when there is no last word.
    _lastWord = HudText::Create("Text", word, {0.02f, 0.06f, 0.98f, 0.94f}, "",
                                {.size = WordSize, .color = UiPalette::Warning, .smallest = SmallestLastWord});

    Image& frame =
        Kit::OutlineBox("SettlementScroll", card, {0.02f, 0.12f, 0.98f, ListTop}, UiPalette::SurfaceDeep, RowEdge);
    // Kept because ShowRun moves the list's upper edge to make room for the last word.
    _frame = frame.Rect();
    frame.SetColor(Color::White.WithAlpha(0.6f));
    _list = Kit::List(frame, {.viewport = Ui::Place().Inset(4.0f),
                              .padding = {.left = 14.0f, .right = 14.0f, .top = 10.0f, .bottom = 10.0f},
                              .spacing = ListSpacing,
                              .barWidth = 0.0f});
    // Without inertia no leftover movement works against the positions that ScrollThrough sets.
    _list->SetInertia(false);
    _takeover = frame.Node().Add<ListTakeover>();

    const UiRect& buttons = Ui::Create("BtnBar", card, {0.04f, 0.02f, 0.96f, 0.1f});
    GameButton::Create("BackButton", buttons, {0.0f, 0.0f, 0.46f, 1.0f}, "返回主菜单",
                       {.fill = UiPalette::SurfaceCard,
                        .label = {.size = ButtonSize, .color = UiPalette::TextSecondary},
                        .sound = UiAudio::Kind::Cancel},
                       [this] { Leave(); });
    // The label stays empty until ShowRun knows whether the player can explore on or start again.
    _goOn = GameButton::Create("ContinueButton", buttons, {0.54f, 0.0f, 1.0f, 1.0f}, "",
                               {.fill = UiPalette::Cta,
                                .label = {.size = ButtonSize, .color = UiPalette::TextPrimary},
                                .sound = UiAudio::Kind::Confirm},
                               [this] { GoOn(); });
    return window;
}

void SettlementPanel::ShowRun(RunSettlement run) {
    _run = std::move(run);
    // Comes before the lines below, which use the parts that MakeWindow creates.
    Show();
    // The run may have ended behind a window that the player has just opened.
    Hud().CloseAllBut(PauseReason());
    if (GameMusic* music = GameMusic::Instance()) music->EnterNonCombat();

    _title->SetColor(_run.zeroSettlement ? UiPalette::TextSecondary : UiPalette::TextPrimary);
    // A victory that yields nothing can't be continued. A defeat that yields nothing can still be
    // restarted, unless going on is disabled altogether.
    const bool isDisabled = _run.disableContinueExplore || (_run.victory && _run.zeroSettlement);
    _goOn->SetInteractable(!isDisabled);
    // A disabled button says "继续探索" even after a defeat; "重新开始" appears only when pressing it
    // really restarts. GoOn itself looks at victory alone.
    _goOn->Node().GetInChildren<UiText>()->SetText(isDisabled || _run.victory ? "继续探索" : "重新开始");

    const bool hasEscaped = !_run.lastWord.empty();
    _lastWord->SetText(Kit::Escape(_run.lastWord));
    // The parent is the box around the text; hiding only the text would leave an empty frame.
    _lastWord->Node().Parent()->SetActive(hasEscaped);
    // The list's top is at 0.735, just below the last word, or at 0.88 when there is none.
    _frame->SetAnchors({0.02f, 0.12f}, {0.98f, hasEscaped ? LastWordBottom - 0.01f : ListTop});
    FillList();
    // An earlier routine must end first, or two of them would set the list's position by turns.
    _scrolling.Stop();
    _scrolling = Start(ScrollThrough());
}

// --- The list ---

void SettlementPanel::FillList() {
    UiRect& list = *_list->Content();
    // The rows of a run shown before must go, as everything below only appends.
    list.Node().DestroyChildren();
    // A run that yields nothing shows this one line, without sections or rewards.
    if (_run.zeroSettlement) return AddParagraph(list, "本局未能产生结算数据", 18.0f);

    AddSection(list, "本局新掌握法宝", UiPalette::RelicPressed.WithAlpha(0.45f));
    AddWords(_run.masteredWordIds, false, "本局未击杀任务 BOSS，无新掌握法宝。");
    AddSection(list, "本局错词", UiPalette::DangerPressed.WithAlpha(0.35f));
    AddWords(GameManager::Instance().RunWrongWordIds, true, "本局拼写挑战无答错记录，太棒了！");
    AddSection(list, "本局收益", UiPalette::CtaPressed.WithAlpha(0.35f));
    AddReward("DiamondReward", list, HudArt::GetDiamondIcon(36),
              fmt::format("钻石    +{}", GameManager::Instance().RunDiamonds));
    AddFragments();
    // Gives the rows their sizes at once; a change of width makes the fragment row wrap its text
    // again.
    Layout::RebuildNow(list);
}

void SettlementPanel::AddWords(const std::vector<int>& ids, bool isWrong, const char* whenNone) {
    const UiRect& list = *_list->Content();
    if (ids.empty()) return AddParagraph(list, whenNone);
    DictService* dict = DataServiceLocator::Dict();
    for (const int id : ids) {
        // Without a dictionary each id counts as not found and gets a line with its number, so no
        // word drops out of the list silently.
        const WordEntry* word = dict ? dict->GetWord(_run.vocabId, id) : nullptr;
        if (word) AddWord(list, *word, _run.vocabId, isWrong);
        else AddParagraph(list, fmt::format("word_id={}（词条缺失）", id), UiFontSizes::Smallest);
    }
}

void SettlementPanel::AddFragments() {
    const UiRect& list = *_list->Content();
    const std::string fragments = FragmentText::Format(_run.fragmentLines);
    if (fragments.empty()) return AddParagraph(list, "没有可折碎的法宝（未装备或未入包）。");

    // Starts at the least height, 216; the FragmentRow added at the end makes it higher if the
    // text needs it.
    Image& row = AddRow("FragmentReward", list, UiPalette::SurfaceCard, SmallestFragmentHeight);
    // The icon stands where other rewards have theirs, however high the row gets.
    Ui::Picture("Icon", row,
                Ui::Place(IconLeft, 1.0f, IconRight, 1.0f)
                    .Inset(0.0f, -IconTop * RewardHeight, 0.0f, IconBottom * RewardHeight),
                RelicWorldSpriteArt::GetDropSprite(4));
    // Tags are off because the "<…>" groups would be read as markup, and wrapping is off because
    // FragmentRow sets the line breaks itself, between groups.
    UiText& text = HudText::Create(
        "Text", row, Ui::Place(TextLeft, 0.0f, TextRight, 1.0f).Inset(0.0f, FragmentInset, 0.0f, FragmentInset),
        fragments,
        {.size = FragmentSize,
         .color = UiPalette::TextPrimary,
         .alignment = Alignment::TopLeft,
         .wrap = false,
         .tags = false});
    row.Node().Add<FragmentRow>().Show(text);
}

Routine SettlementPanel::ScrollThrough() {
    // Forgets a drag from the last showing, which would otherwise stop this scroll before it
    // begins.
    _takeover->IsTaken = false;
    const auto isCovered = [] { return BattleGameplayPause::HasReason(BattleGameplayPause::ReviewPrompt); };
    // Holds the list at its top for at least 4 frames, and for as long as the review prompt is
    // open. Frames under the prompt count too, so after a long one the scroll starts right away.
    for (int frame = 0; frame < RestingFrames || isCovered(); ++frame) {
        _list->StopMovement();
        _list->SetPosition(1.0f);
        co_await NextFrame();
    }
    // Measured only after the rest, when the rows have their heights; earlier values could be too
    // small.
    const float window = _list->Viewport()->Height(), content = _list->Content()->Height();
    if (content - window < SmallestOverflow) co_return;
    // 520 units of overflow take 10 seconds. The check above leaves at least 24, so the division
    // by duration below is never by zero.
    const float duration = (content - window) / ScrollSpeed;
    for (float elapsed = 0.0f; elapsed < duration && !_takeover->IsTaken;) {
        elapsed += Clock::RealDelta();
        // Goes from 1 at the top to 0 at the bottom. The clamp makes the last step land exactly on
        // 0, even if a long frame overshoots the duration.
        _list->SetPosition(1.0f - Math::Clamp01(elapsed / duration));
        co_await NextFrame();
    }
}

// --- Where to go ---

void SettlementPanel::GoOn() {
    if (_run.victory) ContinueExploring();
    else Restart();
}

void SettlementPanel::ContinueExploring() {
    // Stopped before Close, as the routine works on the window's list. The callback comes last,
    // when the window is closed and the combat music is on.
    _scrolling.Stop();
    Close();
    if (GameMusic* music = GameMusic::Instance()) music->EnterCombat();
    _run.onContinueExplore();
}

void SettlementPanel::Restart() {
    // The run is committed while GameManager still holds its state, which the next line resets.
    _run.onCommitLeave();
    GameManager::Instance().ResetRunState();
    // Set after the reset, so that the reset can't clear it.
    GameManager::Instance().PendingOpenRunLoadout = true;
    Hud().LeaveToMainMenu("settlement-restart→MainMenu");
}

// Unlike Restart, this neither resets the run's state here nor asks for the loadout to open.
void SettlementPanel::Leave() {
    _run.onCommitLeave();
    Hud().LeaveToMainMenu("settlement→MainMenu");
}
