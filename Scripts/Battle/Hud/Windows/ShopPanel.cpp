/*
 * Shows one shop's goods as a scrolling list and hands purchases back to that shop. Both ways in,
 * the notice and the rehearsal, store the shop, show the window and then let Refresh build a row
 * for each of its goods. Rows follow the order of the goods, so one index serves the row, its
 * click handlers and the purchase. Selecting only restyles rows, while a successful purchase
 * rebuilds them all. Refresh uses the shop and the widgets made in MakeWindow, so both must exist
 * before it runs.
 */
#include "Battle/Hud/Windows/ShopPanel.h"

#include <utility>

#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/Windows/GoodsRow.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/EnumNames.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/ItemUiIcon.h"
#include "UI/Kit.h"
#include "UI/RelicTierColors.h"
#include "UI/Relics/RelicListRowLayout.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "Word/RelicCapacityRules.h"
#include "Word/RelicWordLookup.h"

namespace {

const RelicListRowLayout& WordLayout = RelicListRowLayout::Shop;
constexpr float ConsumableHeight = 110.0f, ConsumableIcon = 64.0f, ConsumableTextLeft = 96.0f, WordIcon = 84.0f;
constexpr float TitleFont = 34.0f, CloseFont = 29.0f, GoldFont = 24.0f, NoteFont = 20.0f;
constexpr float GoldIsShortSeconds = 1.5f;
constexpr float NameFont = 26.0f, DescriptionFont = 20.0f, PriceFont = 24.0f;
constexpr GoodsRow::Edge WordEdge{.color = UiPalette::Cta.WithAlpha(0.75f)};

// What the dictionary says, or the offer's own texts for a word that isn't in it.
std::string DescribeWord(const ShopGoodsEntry& goods, const WordEntry* word) {
    using namespace RelicWordInfoLine;
    if (word) return Compose(word);
    return Bracket(goods.Definition) + Bracket(goods.PosLabel) + "【-】\n" + ComposeExample(nullptr);
}

}  // namespace

void ShopPanel::Build() {
    BattleNotices::ShopOpened.Add(this, &ShopPanel::ShowShelfOf);
    BattleNotices::ShopLeft.Add(this, &ShopPanel::Close);
}

// No notice has brought a shop here, so the panel finds one in the scene and fills its shelf
// itself. Without a shop it returns false before anything is filled or shown.
bool ShopPanel::Rehearse() {
    _shop = Scene::Find<NpcShopBehaviour>();
    if (!_shop) return false;
    _shop->FillShelf();
    Show();
    Refresh();
    return true;
}

// Undoes Rehearse and relies on its success, as _shop is dereferenced without a test. The exchange
// empties the member, so no later Buy reaches the cleared shelf.
void ShopPanel::EndRehearsal() {
    Hide();
    std::exchange(_shop, Ref<NpcShopBehaviour>())->ClearShelf();
}

void ShopPanel::ShowShelfOf(NpcShopBehaviour& shop) {
    _shop = shop;
    Show();
    Hud().Close(BattleGameplayPause::CharacterPanel);
    Refresh();
    // Set only on opening. Refresh doesn't set the position itself, as it also runs after a
    // purchase, while the player is still browsing.
    _list->SetPosition(1.0f);
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayNpcShopOpen();
}

void ShopPanel::Close() {
    // A second call does nothing: no sound and no second notice to the shop.
    if (!IsOpen()) return;
    UiAudio::Play(UiAudio::Kind::PanelClose);
    Hide();
    // The member is emptied before the shop is told, so a Buy that comes during or after the
    // notice finds no shop and fails.
    const Ref<NpcShopBehaviour> shop = std::exchange(_shop, Ref<NpcShopBehaviour>());
    if (shop) shop->NotifyClosedByHud();
}

Image& ShopPanel::MakeWindow() {
    Image& window = Kit::Modal("ShopPanel", *this, CanvasOrders::Shop);
    Image& card = Kit::Card("Card", window, {0.12f, 0.08f, 0.88f, 0.92f}, UiPalette::SurfaceDeep.WithAlpha(0.95f));
    Image& header = Kit::Header(card, {0.0f, 0.88f, 1.0f, 1.0f}, "英语老师的商店",
                                {.size = TitleFont, .color = UiPalette::Warning, .bold = true});
    AddCloseButton("CloseBtn", header, {0.82f, 0.08f, 0.98f, 0.92f}, CloseFont);

    Image& gold = Ui::Panel("GoldBar", card, {0.03f, 0.81f, 0.97f, 0.88f}, UiPalette::WarningPressed.WithAlpha(0.25f));
    gold.SetHitTarget(false);
    _gold = HudText::Create("Gold", gold, {0.02f, 0.0f, 0.98f, 1.0f}, "",
                            {.size = GoldFont, .color = UiPalette::Warning, .alignment = Alignment::MiddleLeft});
    // Shares the rectangle of the gold text, one aligned left and the other right. It isn't hidden
    // here but by Refresh.
    _goldIsShort = HudText::Create(
        "GoldIsShort", gold, {0.02f, 0.0f, 0.98f, 1.0f}, "金币不足",
        {.size = GoldFont, .color = UiPalette::Danger, .alignment = Alignment::MiddleRight, .bold = true});
    HudText::Create("Note", card, {0.03f, 0.76f, 0.97f, 0.81f},
                    "消耗品可重复购买；单词法宝购入后进入当局背包（不自动装备）",
                    {.size = NoteFont, .color = UiPalette::TextDisabled, .alignment = Alignment::MiddleLeft});
    _list = Kit::List(Kit::LightBox("ShopScroll", card, {0.03f, 0.03f, 0.97f, 0.76f}, UiPalette::P07.WithAlpha(0.45f)),
                      {.padding = Padding::All(6.0f), .spacing = 6.0f, .wheelStep = 30.0f});
    return window;
}

// --- The shelf ---

void ShopPanel::Refresh() {
    // A stopped routine never reaches its last line, so the message has to be hidden by hand here.
    _telling.Stop();
    _goldIsShort->Node().SetActive(false);
    _gold->SetText(fmt::format("持有金币: {}", GameManager::Instance().RunGold));
    _list->Content()->Node().DestroyChildren();
    _rows.clear();
    // No entry is skipped, because Select compares a row's place in _rows with the index of the
    // goods.
    for (int i = 0; i < static_cast<int>(_shop->Goods().size()); ++i) {
        if (_shop->Goods()[static_cast<size_t>(i)].Kind == ShopGoodsKind::WordRelic) AddWord(i);
        else AddConsumable(i);
    }
    // No row has the index -1, so this gives every row its unselected look, the edge of the words
    // included.
    Select(-1);
}

void ShopPanel::AddConsumable(int index) {
    const ItemType type = _shop->Goods()[static_cast<size_t>(index)].ItemType;
    Image& row = GoodsRow::Create("ShopRow_" + EnumNames::Of(type), *_list->Content(), ConsumableHeight,
                                  [this, index] { Select(index); });
    ItemUiIcon::Apply(&GoodsRow::AddIcon(row, ConsumableIcon), type);
    UiText& name =
        HudText::Create("Name", row, Ui::Place(0.0f, 0.5f, 0.62f, 0.9f).Inset(ConsumableTextLeft, 0.0f, 12.0f, 0.0f),
                        ItemMeta::GetName(type), {.size = NameFont, .alignment = Alignment::MiddleLeft, .wrap = false});
    HudText::Create("Description", row, Ui::Place(0.0f, 0.05f, 0.62f, 0.5f).Inset(ConsumableTextLeft, 0.0f, 4.0f, 0.0f),
                    Kit::Escape(ItemMeta::GetDesc(type)),
                    {.size = DescriptionFont,
                     .color = UiPalette::P23.WithAlpha(0.9f),
                     .alignment = Alignment::TopLeft,
                     .overflow = Overflow::Truncate});
    AddPrice(row, {0.62f, 0.12f, 0.82f, 0.88f}, {0.82f, 0.12f, 0.98f, 0.88f}, index);
    _rows.push_back({row, name});
}

void ShopPanel::AddWord(int index) {
    // Used only while the row is built; the click handlers keep the index instead of this
    // reference.
    const ShopGoodsEntry& goods = _shop->Goods()[static_cast<size_t>(index)];
    const WordEntry* word =
        RelicWordLookup::Resolve(goods.WordId, goods.VocabId, goods.English, GameManager::Instance().CurrentVocabId);
    Image& row = GoodsRow::Create("ShopRow_" + goods.English, *_list->Content(), WordLayout.height,
                                  [this, index] { Select(index); });
    GoodsRow::ShowRelic(GoodsRow::AddIcon(row, WordIcon), goods.QualityTier);
    HudText::Create("Info", row, WordLayout.info, "",
                    RelicListRowLayout::TextLook(WordLayout.infoFont, UiPalette::P23.WithAlpha(0.98f)))
        .SetText(fmt::format("<color=#9FACD0>[{}]</color> {}  {}", RelicCapacityRules::LetterCost(goods.English),
                             RelicWordInfoLine::Headword(RelicWordInfoLine::Bracket(goods.English)),
                             RelicWordInfoLine::Unbroken(DescribeWord(goods, word))));
    UiText& stats = HudText::Create("Stats", row, WordLayout.stats, "",
                                    RelicListRowLayout::TextLook(WordLayout.statFont, UiPalette::Hex(0xB5C2D6)));
    GoodsRow::ShowRelicStats(stats, word, goods.English, goods.QualityTier,
                             fmt::format("<color={}>{}</color>  ", RelicTierColors::ToRichTextHex(goods.QualityTier),
                                         RelicTierColors::GetTierName(goods.QualityTier)));
    AddPrice(row, {0.8f, 0.72f, 0.98f, 0.94f}, WordLayout.buttons, index);
    // The missing name marks the row as a word: Select then leaves its text colours alone and
    // gives it the word edge.
    _rows.push_back({.box = row});
}

void ShopPanel::AddPrice(Image& row, const Ui::Place& place, const Ui::Place& buttonPlace, int index) {
    const int price = NpcShopBehaviour::PriceOf(_shop->Goods()[static_cast<size_t>(index)]);
    HudText::Create("Price", row, place, fmt::format("{} 金币", price),
                    {.size = PriceFont, .color = UiPalette::WarningPressed, .wrap = false});
    // The button gets no sound of its own, because Buy plays one that depends on the outcome.
    GameButton::Create(
        "BuyBtn", row, buttonPlace, "购买",
        {.fill = UiPalette::SuccessPressed, .label = {.size = PriceFont}, .sound = {}, .isLightBox = true},
        [this, index] { Buy(index); });
}

void ShopPanel::Select(int index) {
    for (int i = 0; i < static_cast<int>(_rows.size()); ++i) {
        const auto& [box, name] = _rows[static_cast<size_t>(i)];
        GoodsRow::ShowSelected(*box, i == index, name ? GoodsRow::Edge{} : WordEdge);
        if (name) name->SetColor(i == index ? UiPalette::Warning : UiPalette::TextPrimary);
    }
}

void ShopPanel::Buy(int index) {
    // The test covers a click after the shop has been released, which counts as a refusal.
    const bool isBought = _shop && _shop->TryBuy(index);
    UiAudio::Play(isBought ? UiAudio::Kind::Purchase : UiAudio::Kind::Error);
    // Gold and goods may have changed, so all is read again. This destroys the clicked row too, so
    // nothing after it may use that row.
    if (isBought) return Refresh();
    // Each refusal starts the full time anew. With refusals at 0 s and 1 s, the first routine
    // would otherwise hide the message at 1.5 s instead of 2.5 s.
    _telling.Stop();
    _telling = Start(CoTellGoldIsShort());
}

Routine ShopPanel::CoTellGoldIsShort() {
    _goldIsShort->Node().SetActive(true);
    // Real time, so that the message also goes away while the open panel pauses the game.
    co_await RealSeconds(GoldIsShortSeconds);
    _goldIsShort->Node().SetActive(false);
}
