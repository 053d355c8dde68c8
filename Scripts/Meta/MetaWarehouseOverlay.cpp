/*
 * Opens a modal window that lists the stocked items and puts them, one at a time, into a single
 * quick slot of a loadout draft. A click on a row only selects it and rebuilds the list, and the
 * rebuilt row then carries the add button. That button changes the caller's draft through
 * TryAssignToSlot; a problem appears in the hint line, while a success redraws the rows and calls
 * onChanged.
 */
#include "Meta/MetaWarehouseOverlay.h"

#include <optional>

#include <fmt/format.h>

#include "Core/ItemMeta.h"
#include "Data/DataServiceLocator.h"
#include "Meta/MetaLoadoutDraft.h"
#include "Meta/MetaUi.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

using namespace UiPalette;

namespace {

// Also the height of the hint that stands in for an empty list.
constexpr float RowHeight = 108.0f;

class Picker : public Component {
public:
    // Has to run before anything else here: Tell needs _slot and _hint, ShowRows needs _draft and
    // _list, so both come last.
    void Open(MetaLoadoutDraft& draft, int slot, std::function<void()> onChanged) {
        _draft = &draft;
        _slot = slot;
        _onChanged = std::move(onChanged);
        Image& panel = Kit::Card("WarehousePanel", *this, {0.12f, 0.08f, 0.88f, 0.92f}, SurfaceMain, {3, 2});
        Kit::Header(panel, {0.0f, 0.88f, 1.0f, 1.0f}, "玩家仓库", {.size = 36.0f, .color = TextPrimary, .bold = true});
        _hint = Ui::Label("Hint", panel, {0.04f, 0.815f, 0.96f, 0.875f}, "",
                          {.size = 22.0f, .color = TextSecondary, .alignment = Alignment::MiddleLeft});
        _list = Kit::List(Ui::Create("Tut_WarehouseList", panel, {0.04f, 0.13f, 0.96f, 0.81f}));
        GameButton::Create("Tut_WarehouseClose", panel, {0.72f, 0.02f, 0.96f, 0.11f}, "关闭",
                           {.fill = P10, .sound = UiAudio::Kind::PanelClose, .isClosing = true},
                           [this] { Node().Destroy(); });
        Tell({});
        ShowRows();
    }

private:
    // An empty problem means success and brings back the normal prompt. Slots count from 0 but are
    // shown from 1, so slot 0 reads as 1.
    void Tell(const std::string& problem) {
        _hint->SetText(problem.empty() ? fmt::format("装入快捷栏第 {} 格", _slot + 1) : problem);
        _hint->SetColor(problem.empty() ? TextSecondary : Danger);
    }

    // Rebuilds the whole list instead of updating rows, so figures, highlight and button come
    // fresh from the draft and _selected.
    void ShowRows() {
        _list->Content()->Node().DestroyChildren();
        for (const ItemType type : ItemMeta::AllButGold()) {
            // Goes by the stock in the data service, not by what the draft leaves available: a
            // type with nothing available can still be listed, just without a button.
            if (Data().GetMetaInventoryCount(ItemMeta::GetInventoryId(type)) > 0) AddRow(type);
        }
        // Counts after the old rows were destroyed, so it relies on them leaving the node at once;
        // if they lingered, the hint would not appear.
        if (_list->Content()->Node().ChildCount() > 0) return;
        Kit::Paragraph("EmptyHint", *_list->Content(), "仓库暂无物品。\n请前往钻石商城购买消耗品，购入后将显示在此处。",
                       {.size = 22.0f, .color = TextWeak}, RowHeight);
    }

    void AddRow(ItemType type) {
        const int available = _draft->GetAvailableCount(type, Data()), packed = _draft->GetAllocatedCount(type);
        // An empty optional equals no type, so no row is selected when the window opens.
        const bool isSelected = _selected == type;
        Image& row = Kit::LightBox("Tut_WarehouseRow_" + ItemMeta::GetInventoryId(type), *_list->Content(), {},
                                   isSelected ? SurfaceSelected : SurfacePanel);
        row.SetHitTarget(true);
        Ui::Height(row, RowHeight);
        // The click destroys the row it came from, because ShowRows rebuilds the list. The handler
        // therefore holds the type by value and touches nothing after that call.
        UiAudio::Bind(Ui::MakeButton(row,
                                     [this, type] {
                                         _selected = type;
                                         ShowRows();
                                     }),
                      UiAudio::Kind::Select);
        MetaUi::ShowItem(row, type, 0.56f);
        const bool canAdd = isSelected && available > 0;  // the button stands beside the figures
        // With the button, which begins at 0.82, the figures end at 0.8 and use shorter wording;
        // without it they run to 0.97.
        const float right = canAdd ? 0.8f : 0.97f;
        Ui::Label("Available", row, {0.56f, 0.5f, right, 0.88f},
                  canAdd ? fmt::format("可用 ×{}", available) : fmt::format("仓库可用  ×{}", available),
                  {.size = 20.0f,
                   .color = available > 0 ? TextPrimary : TextWeak,
                   .alignment = Alignment::MiddleRight,
                   .bold = true});
        if (packed > 0) {
            Ui::Label("Packed", row, {0.56f, 0.14f, right, 0.46f},
                      canAdd ? fmt::format("已装 ×{}", packed) : fmt::format("已装入  ×{}", packed),
                      {.size = 18.0f, .color = ElementIce, .alignment = Alignment::MiddleRight});
        }
        if (!canAdd) return;
        // The button shows how many of this type the slot already holds, whereas the packed figure
        // comes from the draft's count for the type.
        const int here = CountHere(type);
        GameButton::Create("AddBtn", row, {0.82f, 0.14f, 0.98f, 0.86f},
                           here > 0 ? fmt::format("加入物品栏\nx {}", here) : "加入\n物品栏",
                           {.fill = Cta, .label = {.size = 19.0f, .bold = true}, .sound = UiAudio::Kind::Equip},
                           [this, type] { AddOne(type); });
    }

    // A slot holds one type. If it holds another one, this gives 0, so the next add asks for a
    // single piece of the new type.
    int CountHere(ItemType type) const {
        const auto& slot = _draft->GetSlot(_slot);
        return slot.ItemType == type ? slot.Count : 0;
    }

    // Asks for the new total, not for an increment: with 2 in the slot it requests 3. After a
    // problem the rows stay as they are and onChanged isn't called.
    void AddOne(ItemType type) {
        const std::string problem = _draft->TryAssignToSlot(_slot, type, CountHere(type) + 1, Data());
        Tell(problem);
        if (!problem.empty()) return;
        ShowRows();
        _onChanged();
    }

    static IDataService& Data() { return *DataServiceLocator::Data(); }

    MetaLoadoutDraft* _draft = nullptr;  // of the loadout's screen, which can't close before this window
    int _slot = 0;
    std::function<void()> _onChanged;
    // Outlives the rebuilds, so after an add the same row keeps its button while more are
    // available.
    std::optional<ItemType> _selected;
    Ref<UiText> _hint;
    Ref<ScrollView> _list;
};

}  // namespace

// Each call makes a new window with its own picker, so a selection isn't carried over from the
// last visit.
void MetaWarehouseOverlay::Show(MetaLoadoutDraft& draft, int quickSlot, std::function<void()> onChanged) {
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    Kit::Modal("MetaWarehouseOverlay", CanvasOrders::WarehousePicker, P01.WithAlpha(0.92f))
        .Node()
        .Add<Picker>()
        .Open(draft, quickSlot, std::move(onChanged));
}
