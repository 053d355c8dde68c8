/*
 * Builds a modal window with one card for each item type except gold, and carries out the
 * purchases. Show creates the modal and puts a Shop on its node; Open lays out the fixed parts,
 * adds the cards and then calls Refresh, which fills in the texts that were left empty. Buy
 * changes the data service and calls Refresh again, so balance and owned counts are read anew
 * after a purchase instead of being tracked here. The close button destroys the node and then
 * tells the caller.
 */
#include "Meta/DiamondShopOverlay.h"

#include <fmt/format.h>

#include "Core/ItemMeta.h"
#include "Data/DataServiceLocator.h"
#include "Meta/MetaUi.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

using namespace UiPalette;

namespace {

constexpr float CardHeight = 118.0f;

class Shop : public Component {
public:
    void Open(std::function<void()> onClosed) {
        Image& panel = Kit::Card("ShopPanel", *this, {0.08f, 0.06f, 0.92f, 0.94f}, SurfaceMain, {3, 2});
        Image& header = Kit::Header(panel, {0.0f, 0.88f, 1.0f, 1.0f}, "钻石商城",
                                    {.size = 36.0f, .color = TextPrimary, .bold = true});
        _balance = Ui::Label("Balance", header, {0.52f, 0.0f, 0.96f, 1.0f}, "",
                             {.size = 26.0f, .color = ElementIce, .alignment = Alignment::MiddleRight, .bold = true});
        Ui::Label("Hint", panel, {0.04f, 0.815f, 0.96f, 0.875f},
                  "购买消耗品后写入局外仓库，可在「出发准备」页装入快捷物品栏带入本局。",
                  {.size = 20.0f, .color = TextSecondary, .alignment = Alignment::MiddleLeft});
        _list = Kit::List(Ui::Create("Products", panel, {0.04f, 0.13f, 0.96f, 0.81f}));
        GameButton::Create("AdsBtn", panel, {0.04f, 0.02f, 0.62f, 0.11f}, "看广告领钻石（渠道暂未开通）",
                           {.fill = P11, .label = {.size = 22.0f}, .sound = UiAudio::Kind::ClickSecondary},
                           [this] { ShowAdsDisabledDialog(); });
        GameButton::Create("Close", panel, {0.64f, 0.02f, 0.96f, 0.11f}, "关闭",
                           {.fill = P10, .sound = UiAudio::Kind::PanelClose, .isClosing = true},
                           [this, onClosed = std::move(onClosed)] {
                               Node().Destroy();
                               if (onClosed) onClosed();
                           });
        // The cards must exist before the first Refresh, which walks through _products to set
        // their counts, button texts and states.
        for (const ItemType type : ItemMeta::AllButGold()) AddProduct(type);
        Refresh();
    }

private:
    // The parts of a card that change after it is built. The price isn't among them: it is written
    // once, in AddProduct.
    struct Product {
        ItemType type;
        Ref<UiText> owned, label;
        Ref<Button> buy;
    };

    // Dereferences without a check, because Show opens no shop when there is no data service.
    static IDataService& Data() { return *DataServiceLocator::Data(); }

    void AddProduct(ItemType type) {
        Image& card = Kit::LightBox("Product_" + ItemMeta::GetInventoryId(type), *_list->Content(), {}, SurfacePanel);
        Ui::Height(card, CardHeight);
        MetaUi::ShowItem(card, type, 0.58f);
        Ui::Label("Price", card, {0.60f, 0.18f, 0.80f, 0.5f}, fmt::format("◆ {}", ItemMeta::Of(type).diamonds),
                  {.size = 24.0f, .color = ElementIce, .alignment = Alignment::MiddleRight, .bold = true});
        UiText& owned = Ui::Label("Owned", card, {0.60f, 0.54f, 0.80f, 0.88f}, "",
                                  {.size = 20.0f, .color = TextWeak, .alignment = Alignment::MiddleRight});
        // The button has no sound of its own: Buy plays either the purchase or the error sound,
        // depending on the outcome.
        Button& buy =
            GameButton::Create("Buy", card, {0.83f, 0.14f, 0.98f, 0.86f}, "",
                               {.fill = Cta, .label = {.size = 22.0f, .bold = true, .smallest = 14.0f}, .sound = {}},
                               [this, type] { Buy(type); });
        // The button's text is found by the name of its child, "T"; if that name changes, this
        // lookup has to change with it.
        _products.push_back(
            {.type = type, .owned = owned, .label = buy.Node().FindChild("T")->Get<UiText>(), .buy = buy});
    }

    // Goes through all cards, not just the one that was bought, since each purchase lowers the
    // balance that all of them depend on. With 50 diamonds and a price of 30 the button is active;
    // after the purchase 20 are left, so it is disabled and its text says that there are too few
    // diamonds.
    void Refresh() {
        const int diamonds = Data().GetOrCreatePlayerData().Diamond;
        _balance->SetText(fmt::format("我的钻石  ◆ {}", diamonds));
        for (const Product& product : _products) {
            const bool canPay = diamonds >= ItemMeta::Of(product.type).diamonds;
            const int owned = Data().GetMetaInventoryCount(ItemMeta::GetInventoryId(product.type));
            product.owned->SetText(fmt::format("仓库已有  ×{}", owned));
            product.label->SetText(canPay ? "购买 +1" : "钻石不足");
            product.buy->SetInteractable(canPay);
        }
    }

    // Saves the item and its price together.
    void Buy(ItemType type) {
        PlayerData& player = Data().GetOrCreatePlayerData();
        const int price = ItemMeta::Of(type).diamonds;
        // Checks the current balance again instead of relying on the button's state from the last
        // Refresh. A price equal to the balance passes: 30 of 30 leaves 0.
        if (player.Diamond < price) return UiAudio::Play(UiAudio::Kind::Error);
        Data().SaveTogether([&] {
            player.Diamond -= price;
            Data().AddMetaInventoryCount(ItemMeta::GetInventoryId(type), 1);
            Data().UpdatePlayerData(player);
        });
        UiAudio::Play(UiAudio::Kind::Purchase);
        Refresh();
    }

    void ShowAdsDisabledDialog() {
        // The dialog is a child of the shop, with a dimmed panel around its box. Its button lies
        // within that panel, so the reference that the button's handler keeps refers to a parent
        // of the button itself.
        Image& dim = Ui::Panel("AdsDisabledDialog", *this, {}, P01.WithAlpha(0.72f));
        Image& box = Kit::Card("Box", dim, {0.22f, 0.34f, 0.78f, 0.66f}, SurfacePanel, {3, 2});
        Ui::Label("Text", box, {0.08f, 0.32f, 0.92f, 0.88f}, "激励广告暂未开通，请稍后再试。",
                  {.size = 26.0f, .color = TextPrimary});
        GameButton::Create("Ok", box, {0.28f, 0.08f, 0.72f, 0.3f}, "知道了", {.fill = Cta, .isClosing = true},
                           [&dim] { dim.Node().Destroy(); });
        UiAudio::Play(UiAudio::Kind::PanelOpen);
    }

    Ref<UiText> _balance;
    Ref<ScrollView> _list;
    std::vector<Product> _products;
};

}  // namespace

void DiamondShopOverlay::Show(std::function<void()> onClosed) {
    // Without a data service nothing opens, and onClosed is not called either.
    if (!DataServiceLocator::Data()) return;
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    Kit::Modal("DiamondShopOverlay", CanvasOrders::DiamondShop, P01.WithAlpha(0.92f))
        .Node()
        .Add<Shop>()
        .Open(std::move(onClosed));
}
