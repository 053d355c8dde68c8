/*
 * Builds the frame that backpack pages share, an action bar filled by the subclass through MakeBar
 * and a list, and offers them a hint for an empty list and short notices at the player. Make has
 * to run before the page is shown or hidden.
 */
#include "Battle/Hud/Windows/BackpackPage.h"

#include "Battle/Feedback/FloatingLabel.h"
#include "UI/Kit.h"
#include "UI/UiFontSizes.h"

namespace {

const Ui::Place BarPlace{0.015f, 0.02f, 0.985f, 0.224f}, ListPlace{0.015f, 0.239f, 0.985f, 0.785f};

constexpr float HintHeight = 120.0f;

}  // namespace

void BackpackPage::Make(BattleHud& hud, Ui::Parent card) {
    _hud = &hud;
    _page = Ui::Create("Page", card, {}).Node();
    // The list is made only afterwards, so MakeBar can't use it yet.
    MakeBar(Kit::LightBox("Actions", *_page, BarPlace, UiPalette::P07));
    Image& frame = Kit::LightBox("ItemList", *_page, ListPlace, UiPalette::P07, {.chamfer = 2, .border = 1});
    _list = Kit::List(frame, {.viewport = Ui::Place().Inset(6.0f, 6.0f, 22.0f, 6.0f)});
}

void BackpackPage::SetShown(bool shown) {
    // A hidden page forgets its choice, so it opens again with nothing selected.
    if (!shown) Deselect();
    _page->SetActive(shown);
}

void BackpackPage::ShowHint(bool isEmpty, const char* hint) {
    // The old hint goes first, so that refreshing an empty list again does not pile up hints.
    if (_hint) _hint->Destroy();
    if (!isEmpty) return;
    _hint = Kit::Paragraph("EmptyHint", List(), hint, {.size = 24.0f, .color = UiPalette::TextSecondary}, HintHeight)
                .Node();
}

void BackpackPage::Tell(const std::string& text, float seconds) const {
    FloatingLabel::Create(Hud().Player(), text,
                          {.lifetimeSeconds = seconds, .fontSize = static_cast<float>(UiFontSizes::SecondSmallestPx)});
}
