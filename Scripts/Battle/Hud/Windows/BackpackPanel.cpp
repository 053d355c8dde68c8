/*
 * Shows the backpack as a window with two tabs, the page of the chosen tab, and gold and diamonds
 * in the header. Changes to the inventory, the worn relics, the bag and the run's resources only
 * raise a flag, which OnLateFrame turns into a single Refresh while the window is open. Opening,
 * tab taps and a relic picked up go through ShowPage, which draws at once. Refresh fills the shown
 * page alone, so the other one catches up when it is switched to.
 */
#include "Battle/Hud/Windows/BackpackPanel.h"

#include <fmt/format.h>

#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"

namespace {

constexpr Key OpeningKeys[] = {Key::I};
constexpr Color Dim = UiPalette::P07.WithAlpha(0.78f);
constexpr float TitleFont = 34.0f, MoneyFont = 24.0f, CloseFont = 29.0f, TabFont = 28.0f;
constexpr float TabWidth = 0.2f;

}  // namespace

std::span<const Key> BackpackPanel::Keys() const { return OpeningKeys; }

void BackpackPanel::BindPlayer(SceneNode& player) {
    // Each component is optional: a player without one simply never marks the window stale for it.
    if (auto* inventory = player.Get<PlayerInventory>()) {
        inventory->OnInventoryChanged.Add(this, &BackpackPanel::MarkStale);
    }
    if (auto* worn = player.Get<RelicEquipment>()) worn->OnEquipmentChanged.Add(this, &BackpackPanel::MarkStale);
    if (auto* bag = player.Get<RelicBag>()) {
        bag->OnChanged.Add(this, &BackpackPanel::MarkStale);
        // Unlike the other events, this one may change the page, but only in an open window. In a
        // closed one the remembered page stays as it was.
        bag->OnRelicPickedUp.Add(this, [this](const RunRelicItem&) {
            if (IsOpen()) ShowPage(Page::Relics);
        });
    }
    GameEvents::OnRunResourcesChanged.Add(this, &BackpackPanel::MarkStale);
}

// --- Opening and closing ---

void BackpackPanel::Open() {
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    // Has to come before ShowPage, which merely stores the page while the window is closed.
    Show();
    Hud().Close(BattleGameplayPause::Shop);
    Hud().Close(BattleGameplayPause::CharacterPanel);
    ShowPage(_page);
}

void BackpackPanel::Close() {
    UiAudio::Play(UiAudio::Kind::PanelClose);
    // Clears the selection of both pages and closes a dialog that the relic page may have open.
    // _page is kept for the next opening.
    _items.SetShown(false);
    _relics.SetShown(false);
    Hide();
}

void BackpackPanel::ShowPage(Page page) {
    _page = page;
    if (!IsOpen()) return;
    const bool isItems = page == Page::Items;
    _items.SetShown(isItems);
    _relics.SetShown(!isItems);
    ShowTab(_itemsTab, isItems);
    ShowTab(_relicsTab, !isItems);
    Refresh();
    // Only ShowPage scrolls. A refresh from OnLateFrame leaves the list where the player has
    // scrolled it.
    if (isItems) _items.ScrollToTop();
    else _relics.ScrollToTop();
}

void BackpackPanel::OnLateFrame() {
    // While the window is closed the flag just stays up. Opening refreshes anyway and lowers it.
    if (_isStale && IsOpen()) Refresh();
}

void BackpackPanel::Refresh() {
    // Lowered first, so that a change raised during the refresh itself still brings another one on
    // a later frame.
    _isStale = false;
    _gold->SetText(fmt::format("金币 {}", GameManager::Instance().RunGold));
    IDataService* data = DataServiceLocator::Data();
    _diamonds->SetText(fmt::format("钻石 {}", data ? data->GetOrCreatePlayerData().Diamond : 0));
    if (_page == Page::Items) _items.Refresh();
    else _relics.Refresh();
}

// --- The window ---

Image& BackpackPanel::MakeWindow() {
    Image& window = Kit::Modal("BackpackPanel", *this, CanvasOrders::Backpack, Dim, [this] { Close(); });
    Image& card = Kit::Card("Card", window, {0.1f, 0.07f, 0.9f, 0.93f}, UiPalette::SurfaceDeep.WithAlpha(0.95f));

    Image& header = Kit::Header(card, {0.0f, 0.9f, 1.0f, 1.0f}, "背包",
                                {.size = TitleFont, .color = UiPalette::Warning, .bold = true});
    Image& money = Kit::LightBox("CurrencyBar", header, {0.32f, 0.2f, 0.82f, 0.8f}, UiPalette::SurfaceDeep);
    _gold = HudText::Create("Gold", money, {0.04f, 0.0f, 0.48f, 1.0f}, "",
                            {.size = MoneyFont, .color = UiPalette::Warning, .alignment = Alignment::MiddleLeft});
    _diamonds =
        HudText::Create("Diamonds", money, {0.52f, 0.0f, 0.96f, 1.0f}, "",
                        {.size = MoneyFont, .color = UiPalette::ElementIce, .alignment = Alignment::MiddleRight});
    AddCloseButton("BackpackCloseBtn", header, {0.84f, 0.12f, 0.985f, 0.88f}, CloseFont);

    const UiRect& tabs = Ui::Create("ListTabs", card, {0.02f, 0.79f, 0.98f, 0.87f});
    _itemsTab = AddTab(tabs, "物品", 0.0f, Page::Items);
    _relicsTab = AddTab(tabs, "法宝", 0.22f, Page::Relics);
    _items.Make(Hud(), card);
    _relics.Make(Hud(), card);
    return window;
}

BackpackPanel::Tab BackpackPanel::AddTab(Ui::Parent tabs, const char* label, float left, Page page) {
    const Button& button = GameButton::Create(
        std::string("Tab_") + label, tabs, {left, 0.08f, left + TabWidth, 0.92f}, label,
        {.fill = UiPalette::SurfaceMain, .label = {.size = TabFont, .bold = true}, .sound = UiAudio::Kind::TabSwitch},
        [this, page] {
            // A tap on the tab already shown does nothing, so it doesn't throw the list back to
            // its top.
            if (page != _page) ShowPage(page);
        });
    return {button.Node().Get<Image>(), button.Node().GetInChildren<UiText>()};
}

void BackpackPanel::ShowTab(const Tab& tab, bool isShown) {
    tab.box->SetSprite(GameButtonSprite::CreateButton(isShown ? UiPalette::CtaPressed : UiPalette::SurfaceMain));
    tab.label->SetColor(isShown ? UiPalette::Warning : UiPalette::TextPrimary);
}
