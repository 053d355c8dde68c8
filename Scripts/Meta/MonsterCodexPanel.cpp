// Every form of every letter monster. Beaten ones are lit, tell their story and pay diamonds once.
#include <fmt/format.h>

#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/LetterMonsterProfile.h"
#include "Data/Codex/MonsterCodexId.h"
#include "Data/Codex/MonsterCodexLore.h"
#include "Data/Codex/MonsterCodexProgress.h"
#include "Data/DataServiceLocator.h"
#include "Data/IDataService.h"
#include "Meta/MainMenuController.h"
#include "Meta/MetaUi.h"
#include "Platform/PlatformStatusToast.h"
#include "Tutorial/TutorialGuideOverlay.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"

using namespace UiPalette;

namespace {

constexpr float RowHeight = 91.0f, SummaryHeight = 96.0f;
// Shares of a row. On a phone, cells and rows are a thumb's breadth apart.
constexpr float CellsLeft = 0.195f, CellWidth = 0.087f, CellStep = 0.0985f, RangedOffset = 0.41f;
// The first fills the cells of unbeaten forms and darkens their portrait on the card; the second,
// a little lighter, tints their picture in the list.
constexpr Color UnlitFill{0.22f, 0.22f, 0.24f}, UnlitPicture{0.35f, 0.35f, 0.38f};

// Fills the panel with a row for each letter and opens a card for a form that is clicked. What is
// lit or unclaimed is read from the data service while building, and no copy is kept, so a change
// only shows after Refresh. At most one card or notice is open at a time, and _detail refers to
// it.
class Codex : public Component {
public:
    void Open() {
        _list = MetaUi::CreateMetaScroll(*this, MetaUi::BelowTitle);
        Refresh();
    }

private:
    using Form = MonsterCodexId::Form;
    // Without a data service nothing counts as lit.
    static bool IsLit(int id) {
        return DataServiceLocator::Data() && DataServiceLocator::Data()->IsMonsterCodexLit(id);
    }

    // Runs on opening and again after a claim, so the dots are read anew.
    void Refresh() {
        _list->Node().DestroyChildren();
        // The amounts in this text are written out, while the card and the claim message ask
        // MonsterCodexId for theirs. Whoever changes the rewards there has to change this sentence
        // as well.
        Kit::Paragraph(
            "Summary", *_list,
            fmt::format("已点亮 {} / {}（a–t）。击败后点亮；点进详情可看故事并按品阶领钻（灰15 / 绿30 / 蓝50 / "
                        "金100，仅一次）。u–z 敬请期待。",
                        MonsterCodexProgress::CountLitRevealable(DataServiceLocator::Data()),
                        MonsterCodexId::RevealableCount),
            {.size = 22.0f, .color = TextSecondary, .alignment = Alignment::MiddleLeft}, SummaryHeight);
        // Row 0 is 'a' and row 25 is 'z', which makes the 26 rows below.
        const auto letterOf = [](int row) { return static_cast<char>('a' + row); };
        // The callbacks copy letterOf, a local, so they stay valid even when they run after
        // Refresh has returned.
        Ui::Rows("Letters", *_list,
                 {.count = 'z' - 'a' + 1,
                  .height = RowHeight,
                  .spacing = MetaUi::ListSpacing,
                  .name = [letterOf](int row) { return fmt::format("Row_{}", letterOf(row)); },
                  .build = [this, letterOf](UiRect& element, int row) { FillRow(element, letterOf(row)); }});
    }

    // Letters that can be revealed get a melee and a ranged cell for each tier; the others get one
    // wide button in the same space.
    void FillRow(UiRect& row, char letter) {
        Ui::Panel("Box", row, {}, SurfaceMain.WithAlpha(0.92f)).SetHitTarget(false);
        // Compares the letter's index from 0 with the count: if 20 letters can be revealed, 't'
        // with index 19 is the last.
        const bool isRevealable = letter - 'a' < MonsterCodexId::RevealableLetterCount;
        const char capital = MonsterCodexId::DisplayLetter(letter, false);
        Ui::Label(
            "Label", row, {0.01f, 0.08f, 0.19f, 0.92f},
            fmt::format("{} {}", capital, isRevealable ? LetterMonsterProfile::Get(letter).MemoryTag : "敬请期待"),
            {.size = 22.0f, .color = TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true, .smallest = 14.0f});
        if (!isRevealable) {
            GameButton::Create("ComingSoon", row, {CellsLeft, 0.14f, 0.98f, 0.86f}, "敬请期待",
                               {.fill = P03, .label = {.size = 24.0f, .color = TextSecondary}},
                               [this] { ShowComingSoon(); });
            // Leaving here also keeps these letters away from AddCell, which counts on TryPack to
            // give an id.
            return;
        }
        for (int tier = 0; tier < MonsterCodexId::QualityCount; ++tier) {
            // Tier 1 puts its melee cell at 0.195 + 0.0985 = 0.2935 and its ranged cell 0.41
            // further, at 0.7035. There is room for four tiers: a fifth melee cell would span
            // 0.589 to 0.676 and cover the first ranged one at 0.605.
            const float left = CellsLeft + CellStep * static_cast<float>(tier);
            AddCell(row, {letter, tier, false}, left);
            AddCell(row, {letter, tier, true}, left + RangedOffset);
        }
    }

    // Needs a form that TryPack can turn into an id, since the result is used without a check.
    // FillRow sees to that by passing only revealable letters and tiers below QualityCount.
    void AddCell(UiRect& row, const Form& form, float left) {
        const int id = *MonsterCodexId::TryPack(form.Letter, form.QualityTier, form.IsRanged);
        const bool isLit = IsLit(id);
        const Color tint = LetterMonsterArt::GetQualityTint(form.QualityTier, form.IsRanged);
        // The panel stays white because the colour is already in the sprite: for a lit form its
        // quality tint, blended 55% towards P02, so that the portrait in the pure tint stands out.
        Image& cell =
            Ui::Panel(fmt::format("{}{}", MonsterCodexId::DisplayLetter(form.Letter, form.IsRanged), form.QualityTier),
                      row, {left, 0.12f, left + CellWidth, 0.88f}, Color::White,
                      GameButtonSprite::CreateButton(isLit ? Math::Lerp(tint, P02, 0.55f) : UnlitFill));
        // Copies the form, because the reference points to a temporary of FillRow that is gone by
        // the time of a click.
        UiAudio::Bind(Ui::MakeButton(cell, [this, form] { ShowDetail(form); }));
        // The flag is the reverse of the one that DisplayLetter takes: here true stands for melee.
        Ui::Picture("Portrait", cell, {0.08f, 0.08f, 0.92f, 0.92f},
                    LetterMonsterArt::LoadLetterSprite(form.Letter, !form.IsRanged), isLit ? tint : UnlitPicture);
        if (MonsterCodexProgress::IsUnclaimed(DataServiceLocator::Data(), id)) {
            Ui::Picture("UnclaimedDot", cell, {0.62f, 0.62f, 0.98f, 0.98f}, HudArt::GetAlertDot(16));
        }
    }

    // --- One form ---

    // Replaces the open card.
    Image& OpenCard(const std::string& title) {
        if (_detail) _detail->Destroy();
        // The modal's callback and the close button both destroy whatever _detail holds at that
        // moment, so it has to be set to this window before either can run.
        Image& dim = Kit::Modal("MonsterCodexDetail", CanvasOrders::MetaDialog, Color{0.04f, 0.05f, 0.08f, 0.82f},
                                [this] { _detail->Destroy(); });
        _detail = dim.Node();
        Image& card = Kit::Card("Card", dim, {0.2f, 0.1f, 0.8f, 0.9f}, SurfaceMain);
        Kit::Header(card, {0.0f, 0.88f, 1.0f, 1.0f}, title, {.size = 30.0f, .color = TextPrimary, .bold = true});
        GameButton::Create(
            "Btn_关闭", card, {0.8f, 0.89f, 0.98f, 0.99f}, "关闭",
            {.fill = P10, .label = {.size = 22.0f}, .sound = UiAudio::Kind::PanelClose, .isClosing = true},
            [this] { _detail->Destroy(); });
        return card;
    }

    // The story gets a list of its own, so a long one scrolls inside the box. The text is copied,
    // so the view only has to last for the call.
    static void AddStory(Image& card, const Ui::Place& place, std::string_view story) {
        Image& box = Kit::OutlineBox("Story", card, place, SurfacePanel);
        const Kit::ListLook inside{.viewport = Ui::Place().Inset(10.0f, 10.0f, 28.0f, 10.0f),  // clear of the edge
                                   .padding = Padding::All(10.0f)};
        Kit::Paragraph("Body", *Kit::List(box, inside).Content(), std::string(story),
                       {.size = 22.0f, .color = TextSecondary, .alignment = Alignment::TopLeft, .lineSpacing = 1.15f});
    }

    // The menu stays usable around this card, so screens that are opened there have to lie over it.
    void ShowComingSoon() {
        // Shares _detail with the cards, so the notice replaces an open card and the other way
        // round.
        if (_detail) _detail->Destroy();
        _detail = TutorialGuideOverlay::Show({.title = "敬请期待",
                                              .body = std::string(MonsterCodexLore::ComingSoonBody),
                                              .isBlocking = false,
                                              .sortingOrder = CanvasOrders::MetaDialog});
    }

    // Builds the card from the form's present state; the card doesn't update itself afterwards,
    // which is why Claim closes it.
    void ShowDetail(const Form& form) {
        const int id = *MonsterCodexId::TryPack(form.Letter, form.QualityTier, form.IsRanged);
        const bool isLit = IsLit(id), canClaim = MonsterCodexProgress::IsUnclaimed(DataServiceLocator::Data(), id);
        Image& card = OpenCard(fmt::format("{}  ·  {}", MonsterCodexId::DisplayLetter(form.Letter, form.IsRanged),
                                           form.IsRanged ? "远程" : "近战"));
        Image& portrait =
            Ui::Panel("Portrait", card, {0.04f, 0.4f, 0.36f, 0.85f}, Color::White, GameButtonSprite::CreateButton(P04));
        portrait.SetHitTarget(false);
        Ui::Picture("Sprite", portrait, {0.08f, 0.08f, 0.92f, 0.92f},
                    LetterMonsterArt::LoadLetterSprite(form.Letter, !form.IsRanged),
                    isLit ? LetterMonsterArt::GetQualityTint(form.QualityTier, form.IsRanged) : UnlitFill);
        AddStory(card, {0.39f, 0.2f, 0.96f, 0.85f},
                 isLit ? MonsterCodexLore::BuildStory(form.Letter, form.QualityTier, form.IsRanged)
                       : MonsterCodexLore::UnseenBody);
        // Three states, tested in this order: unclaimed offers the diamonds, lit but no longer
        // unclaimed reads as already claimed, and the rest must be beaten first.
        const std::string label = canClaim ? MonsterCodexId::DiamondClaimLabel(form.QualityTier)
                                  : isLit  ? "已领取"
                                           : "击败后可领取";
        Button& claim =
            GameButton::Create("ClaimBtn", card, {0.39f, 0.04f, 0.96f, 0.17f}, label,
                               {.fill = canClaim ? Cta : P10, .sound = UiAudio::Kind::Confirm},
                               [this, id, form] { Claim(id, MonsterCodexId::DiamondForQuality(form.QualityTier)); });
        // The button is there in all three states, since its label tells the state, but it only
        // reacts while there is something to claim.
        claim.SetInteractable(canClaim);
        Ui::Picture("Dia", claim, {0.04f, 0.2f, 0.16f, 0.8f}, HudArt::GetDiamondIcon(32));
    }

    // TryClaim gets only the id, so the diamonds passed here serve the message and don't decide
    // what is paid. On failure the card stays open and can be used to try again.
    void Claim(int id, int diamonds) {
        if (!MonsterCodexProgress::TryClaim(id)) return PlatformStatusToast::Show("领取失败", 1.6f, Warning);
        PlatformStatusToast::Show(fmt::format("已领取 {} 钻石", diamonds), 1.8f, Success);
        // This removes the button whose click is still running. What follows uses only the codex,
        // which sits on the panel and not on the card.
        _detail->Destroy();
        Refresh();
    }

    // The card is a modal of its own and not a child of the panel, so it would stay on the screen
    // after the panel is gone.
    void OnDestroy() override {
        if (_detail) _detail->Destroy();
    }

    Ref<UiRect> _list;
    // Isn't reset when a card closes, so the checks above rely on the Ref testing false once its
    // node is destroyed.
    Ref<SceneNode> _detail;
};

}  // namespace

// The codex is a component of the panel's own node, so it lives as long as the panel, and its list
// is placed relative to the panel.
void MainMenuController::ShowMonsterCodex() {
    ClearContent();
    MetaUi::CreateFloatingMetaPanel("MonsterCodexPanel", *_contentRoot, "怪物图鉴").Node().Add<Codex>().Open();
}
