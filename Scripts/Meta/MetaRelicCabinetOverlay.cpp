/*
 * Shows the cabinet above the menu, with one tab for the relics of mastered words and one for the
 * consumables in the warehouse. Show creates a Cabinet and calls Open, which builds the fixed
 * frame and picks a tab; ShowTab swaps what depends on the tab, and Refresh rebuilds the balance
 * and the list from the data service. Raising a relic redraws its row at once and sends a
 * GoldSweep across it, whose end brings a full Refresh. The rows' buttons point into _relics, so
 * that list and the rows must be replaced together.
 */
#include "Meta/MetaRelicCabinetOverlay.h"

#include <fmt/format.h>

#include "Core/ItemMeta.h"
#include "Core/RelicUpgradeEconomy.h"
#include "Data/DataServiceLocator.h"
#include "Data/RelicCabinetUpgrade.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Graphics/Pictures.h"
#include "Meta/DiamondShopOverlay.h"
#include "Meta/MetaUi.h"
#include "Meta/RelicCabinetCatalog.h"
#include "Platform/PlatformStatusToast.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/RelicTierColors.h"
#include "UI/Relics/RelicListRowLayout.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "UI/Relics/RelicWeaponTypeChip.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "Word/RelicCapacityRules.h"
#include "Word/RelicWordLookup.h"

using namespace UiPalette;

namespace {

constexpr float ItemHeight = 108.0f, RowSpacing = 8.0f;

// A bar of golden light that crosses the row of a relic whose tier was just raised.
class GoldSweep : public Component {
public:
    // The mask cuts the light off at the row's edges, since it is taller than the row and travels
    // beyond both sides. On a row 1000 wide and 100 high it is 420 by 135 and moves from -550 to
    // 550 around the middle; on a narrow row it keeps a width of 80.
    static GoldSweep& Play(UiRect& row, std::function<void()> onComplete) {
        row.Node().GetOrAdd<RectMask>();
        const Vector2 size = row.Size();
        Image& light = Ui::Picture("TierUpSweep", row,
                                   Ui::Place::At({0.5f, 0.5f}, {std::max(0.42f * size.x, 80.0f), 1.35f * size.y}),
                                   Pictures::SoftBar(), Color::Clear);
        light.SetKeepAspect(false);
        auto& sweep = light.Node().Add<GoldSweep>();
        sweep._halfTravel = 0.55f * size.x;
        sweep._onComplete = std::move(onComplete);
        return sweep;
    }
    // The light starts fast and slows down: its place runs from -1 through 0.75 at half time to 1,
    // in units of _halfTravel. The sine makes it invisible at both ends and brightest halfway.
    // Real time keeps it moving while the game is paused.
    void OnFrame() override {
        _elapsed += Clock::RealDelta();
        const float t = Math::Clamp01(_elapsed / Seconds), rest = 1.0f - t;
        Node().Rect()->SetAnchoredPosition({(1.0f - 2.0f * rest * rest * rest) * _halfTravel, 0.0f});
        Get<Image>()->SetColor({1.0f, 0.94f, 0.72f, 0.92f * std::sin(t * Math::Pi)});
        if (t < 1.0f) return;
        Node().Destroy();
        _onComplete();
    }

private:
    static constexpr float Seconds = 1.6f;
    float _elapsed = 0.0f, _halfTravel = 0.0f;
    std::function<void()> _onComplete;
};

class Cabinet : public Component {
public:
    // Call it once, right after the component was added: the other methods use the elements that
    // are made here. onClosed is called by the close button.
    void Open(std::function<void()> onClosed) {
        Image& panel = Kit::Card("CabinetPanel", *this, {0.08f, 0.06f, 0.92f, 0.94f}, SurfaceMain, {3, 2});
        Image& header = Kit::Header(panel, {0.0f, 0.88f, 1.0f, 1.0f}, "局外背包",
                                    {.size = 36.0f, .color = TextPrimary, .bold = true});
        _balance = Ui::Label("Balance", header, {0.52f, 0.0f, 0.96f, 1.0f}, "",
                             {.size = 26.0f, .color = ElementIce, .alignment = Alignment::MiddleRight, .bold = true});
        _hint =
            Ui::Label("Hint", panel, {0.04f, 0.735f, 0.96f, 0.79f}, "",
                      {.size = 20.0f, .color = TextSecondary, .alignment = Alignment::MiddleLeft, .smallest = 14.0f});
        _list = Kit::List(Ui::Create("Relics", panel, {0.04f, 0.13f, 0.96f, 0.73f}));
        _tabs = Ui::Create("Tabs", panel, {0.04f, 0.795f, 0.96f, 0.875f});
        _shop = GameButton::Create("ShopBtn", panel, {0.04f, 0.02f, 0.48f, 0.11f}, "钻石商城",
                                   {.fill = SkillPlateMobility, .sound = UiAudio::Kind::ClickSecondary}, [this] {
                                       // The cabinet may be gone by the time the shop calls back,
                                       // hence the checked Ref. The refresh brings in the new
                                       // balance and the items bought.
                                       DiamondShopOverlay::Show([self = Ref(this)] {
                                           if (self) self->Refresh();
                                       });
                                   });
        GameButton::Create("Close", panel, {0.52f, 0.02f, 0.96f, 0.11f}, "关闭",
                           {.fill = P10, .sound = UiAudio::Kind::PanelClose, .isClosing = true},
                           [this, onClosed = std::move(onClosed)] {
                               Node().Destroy();
                               onClosed();
                           });
        ShowTab(true);
    }

private:
    // Dereferences without a check; Show creates no cabinet unless there is a data service.
    static IDataService& Data() { return *DataServiceLocator::Data(); }

    // The tab buttons are made anew on each switch, because their fill tells which one is chosen.
    void ShowTab(bool relics) {
        _showsRelics = relics;
        _tabs->Node().DestroyChildren();
        const auto addTab = [&](const char* label, float left, bool isRelics, Color fill) {
            GameButton::Create(isRelics ? "RelicsTab" : "ItemsTab", *_tabs, {left, 0.0f, left + 0.49f, 1.0f}, label,
                               {.fill = relics == isRelics ? fill : P10, .sound = UiAudio::Kind::TabSwitch},
                               [this, isRelics] { ShowTab(isRelics); });
        };
        addTab("物品", 0.0f, false, Cta);
        addTab("法宝", 0.51f, true, RelicPressed);
        _hint->SetText(relics ? "升阶只消耗该词碎片。准备页不能升；满 8 阶仍可在离局后继续折碎。"
                              : "消耗品存在局外仓库，出发准备时装进快捷栏。此处只查看数量。");
        _shop->Node().SetActive(!relics);
        Refresh();
        // Only a switch of tabs sets the scroll position. Refresh leaves it alone, so that buying
        // or raising something doesn't make the player lose the place in the list.
        _list->SetPosition(1.0f);
    }

    // The old rows go first, because their buttons hold references to entries of _relics, which
    // ShowRelics replaces.
    void Refresh() {
        _balance->SetText(fmt::format("我的钻石  ◆ {}", Data().GetOrCreatePlayerData().Diamond));
        _list->Content()->Node().DestroyChildren();
        if (_showsRelics) ShowRelics();
        else
            for (const ItemType type : ItemMeta::AllButGold()) AddItem(type);
        // Both tabs add nothing when they have nothing to show, so an empty list is the sign to
        // put up the hint.
        if (_list->Content()->Node().ChildCount() > 0) return;
        Kit::Paragraph("EmptyHint", *_list->Content(),
                       _showsRelics ? "还没有已掌握的单词法宝。"
                                    : "仓库暂无消耗品。\n可点左下「钻石商城」购买，购入后会出现在这里。",
                       {.size = 22.0f, .color = TextWeak}, ItemHeight);
    }

    // Items that the player doesn't own get no row.
    void AddItem(ItemType type) {
        const int count = Data().GetMetaInventoryCount(ItemMeta::GetInventoryId(type));
        if (count <= 0) return;
        Image& row = Kit::LightBox("Item_" + ItemMeta::GetInventoryId(type), *_list->Content(), {}, SurfacePanel);
        Ui::Height(row, ItemHeight);
        MetaUi::ShowItem(row, type, 0.7f);
        Ui::Label("Count", row, {0.7f, 0.2f, 0.98f, 0.8f}, fmt::format("仓库已有  ×{}", count),
                  {.size = 22.0f, .color = ElementIce, .bold = true});
    }

    void ShowRelics() {
        // From here until the next Refresh the list must not grow or be reordered: the rows keep
        // references to its entries.
        _relics = RelicCabinetCatalog::CollectMastered(Data(), DataServiceLocator::Dict());
        if (_relics.empty()) return;
        // Both callbacks below get a copy of this small lookup. It finds the entry by its row
        // number at the time of the call, so it must not outlive the cabinet.
        const auto relic = [this](int row) -> RelicCabinetEntry& { return _relics[static_cast<size_t>(row)]; };
        Ui::Rows("Rows", *_list->Content(),
                 {.count = static_cast<int>(_relics.size()),
                  .height = RelicListRowLayout::Cabinet.height,
                  .spacing = RowSpacing,
                  .name = [relic](int row) { return "Relic_" + relic(row).RelicKey; },
                  .build = [this, relic](UiRect& element, int row) { FillRelic(element, relic(row)); }});
    }

    // Fills an empty row, both when the list builds it and when Upgrade has cleared it after a
    // success. Whatever a row shows therefore has to be made here.
    void FillRelic(UiRect& row, RelicCabinetEntry& entry) {
        Kit::LightBox("Box", row, {}, SurfacePanel);
        const RelicListRowLayout& layout = RelicListRowLayout::Cabinet;
        // A cost of zero or less means that there is no next tier. The progress then reads "12
        // 已满阶" instead of "12/20", and a label takes the button's place.
        const int cost = RelicUpgradeEconomy::FragmentCostToNext(entry.Tier);
        const std::string progress =
            cost > 0 ? fmt::format("{}/{}", entry.Fragments, cost) : fmt::format("{}  已满阶", entry.Fragments);
        Ui::Label("RelicHead", row, layout.info,
                  fmt::format("<color=#9FACD0>[{}]</color> {}  {}", RelicCapacityRules::LetterCost(entry.English),
                              RelicWordInfoLine::Headword(entry.English, entry.Tier),
                              RelicWordInfoLine::Unbroken(RelicWordInfoLine::Compose(entry.Word), entry.Tier)),
                  RelicListRowLayout::TextLook(layout.infoFont, TextPrimary));
        // The stats are worked out for the tier that the entry holds now, so the entry has to be
        // up to date before this is called.
        const RelicStats given =
            WordRelicCalculator::Calculate(entry.English, RelicWordLookup::PosOf(entry.Word), entry.Tier);
        const UiText& stats = Ui::Label(
            "RelicStats", row, layout.stats,
            fmt::format("<color=#9FACD0>品阶 {}/8 {}  碎片 {}</color>\n{}", entry.Tier,
                        RelicTierColors::GetTierName(entry.Tier), progress, RelicStatFormatter::BuildUnbroken(given)),
            RelicListRowLayout::TextLook(layout.statFont, Hex(0xB5C2D6)));
        RelicWeaponTypeChip::BindBeside(&stats.Rect(), entry.English);
        if (cost <= 0) {
            Ui::Label("MaxTierLabel", row, layout.buttons, "已满阶", {.size = 24.0f, .color = Relic, .bold = true});
            return;
        }
        // The button can be pressed even when the relic can't be raised; it only looks and sounds
        // weaker. Upgrade then shows the reason in a toast.
        const bool canUpgrade = entry.CanUpgrade();
        GameButton::Create("UpgradeBtn", row, layout.buttons,
                           RelicUpgradeEconomy::CabinetUpgradeButtonLabel(entry.Tier, entry.Fragments),
                           {.fill = canUpgrade ? Cta : P10,
                            .label = {.size = layout.buttonFont, .bold = true, .smallest = 14.0f},
                            .sound = canUpgrade ? UiAudio::Kind::Confirm : UiAudio::Kind::ClickSecondary},
                           [this, &entry, &row] { Upgrade(row, entry); });
    }

    void Upgrade(UiRect& row, RelicCabinetEntry& entry) {
        // A click during the sweep is dropped, because the end of the sweep rebuilds all rows. The
        // Ref is empty again once the light is destroyed, which makes the next upgrade possible.
        if (_sweep) return;
        const auto outcome = RelicCabinetUpgrade::TryUpgrade(&Data(), entry.RelicKey, DataServiceLocator::Dict());
        // A refusal leaves the row as it is and starts no sweep.
        if (outcome.Result != RelicCabinetUpgrade::Result::Success) {
            return PlatformStatusToast::Show(outcome.Error, 2.2f, Warning);
        }
        PlatformStatusToast::Show(
            fmt::format("{} 升至 {} 阶（{}）", entry.English, outcome.Tier, RelicTierColors::GetTierName(outcome.Tier)),
            2.2f, Success);
        // The entry is a copy of the saved state, so it is read again before the row is redrawn;
        // otherwise the row would show the old tier and fragments.
        entry.Refresh(Data());
        row.Node().DestroyChildren();
        FillRelic(row, entry);
        // The new button stays off until the sweep's final Refresh replaces it. A relic that has
        // just reached the top tier has no button, hence the check.
        if (SceneNode* button = row.Node().FindChild("UpgradeBtn")) button->Get<Button>()->SetInteractable(false);
        // The sweep can outlast the cabinet's use of it, so its callback checks the Ref before it
        // refreshes the list.
        _sweep = GoldSweep::Play(row, [self = Ref(this)] {
            if (self) self->Refresh();
        });
    }

    bool _showsRelics = true;
    std::vector<RelicCabinetEntry> _relics;
    Ref<GoldSweep> _sweep;  // while it plays, no other relic can be raised
    Ref<UiText> _balance, _hint;
    Ref<ScrollView> _list;
    Ref<UiRect> _tabs;
    Ref<Button> _shop;
};

}  // namespace

// Without a data service nothing opens, no sound is played and onClosed isn't called, so a caller
// must not wait for it in that case.
void MetaRelicCabinetOverlay::Show(std::function<void()> onClosed) {
    if (!DataServiceLocator::Data()) return;
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    Kit::Modal("MetaRelicCabinetOverlay", CanvasOrders::MetaDialog, P01.WithAlpha(0.92f))
        .Node()
        .Add<Cabinet>()
        .Open(std::move(onClosed));
}
