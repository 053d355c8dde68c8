/*
 * Turns a drag on a backpack row into either a scroll of the list or a picture of the item that
 * follows the pointer. The ghost doubles as the state: while it exists the row is faded and
 * DraggedStack reports the item. Ending the drag or disabling the row removes it and restores the
 * row.
 */
#include "Battle/Hud/Windows/BackpackSlotUI.h"

#include "Engine/UI/Ui.h"
#include "UI/ItemUiIcon.h"

namespace {

constexpr float ScrollGestureBias = 1.2f;  // a drag scrolls when its vertical part is so many times the horizontal one
constexpr float GhostSize = 55.0f;
constexpr float DraggedAlpha = 0.4f;

}  // namespace

void BackpackSlotUI::Bind(int slotIndex, PlayerInventory& inventory) {
    _slotIndex = slotIndex;
    _inventory = inventory;
}

std::optional<PlayerInventory::Stack> BackpackSlotUI::Stack() const {
    // Read from the slot each time, so a stack that is used up during a drag is no longer
    // reported.
    return _inventory ? _inventory->GetBackpackSlot(_slotIndex) : std::nullopt;
}

std::optional<PlayerInventory::Stack> BackpackSlotUI::DraggedStack() const { return _ghost ? Stack() : std::nullopt; }

void BackpackSlotUI::OnBeginDrag(PointerEvent& event) {
    ScrollView* list = GetInParents<ScrollView>();
    const SceneNode* icon = Node().FindChild("Icon");
    const bool isHeldByIcon = icon && icon->Rect()->ContainsScreenPoint(event.pressPosition);
    // With a movement of 10 sideways, 13 upwards scrolls (13 > 12) and 11 drags the item.
    if (list && !isHeldByIcon && std::abs(event.delta.y) > std::abs(event.delta.x) * ScrollGestureBias) {
        // The list becomes the target of the drag. It is also told of the beginning here, as this
        // event came to the row.
        event.dragged = list->Node();
        return list->OnBeginDrag(event);
    }
    const std::optional<PlayerInventory::Stack> stack = Stack();
    if (!stack || _ghost) return event.CancelDrag();  // another finger may drag it already

    auto& group = Node().GetOrAdd<UiGroup>();
    group.SetAlpha(DraggedAlpha);
    group.SetTakesHits(false);
    // On the backpack's own canvas: the HUD lies behind it.
    Image& ghost =
        Ui::Picture("DragGhost", *GetInParents<Canvas>(), Ui::Place::At({0.5f, 0.5f}, {GhostSize, GhostSize}), nullptr);
    ItemUiIcon::Apply(&ghost, stack->type);
    _ghost = ghost.Node();
    _ghost->SetPosition(event.position);
}

void BackpackSlotUI::OnDrag(PointerEvent& event) {
    if (_ghost) _ghost->SetPosition(event.position);
}

void BackpackSlotUI::OnEndDrag(PointerEvent&) { EndDrag(); }

void BackpackSlotUI::OnDisable() { EndDrag(); }

void BackpackSlotUI::EndDrag() {
    // Also reached when the row is disabled without a drag; there is nothing to restore then. An
    // existing ghost means that OnBeginDrag has added the UiGroup used below.
    if (!_ghost) return;
    _ghost->Destroy();
    Get<UiGroup>()->SetAlpha(1.0f);
    Get<UiGroup>()->SetTakesHits(true);
}

void BackpackSlotUI::OnPointerClick(PointerEvent& event) {
    if (event.clickCount < 2 || event.isDragging) return;
    // A stack is only returned when the inventory is bound, so the pointer needs no check of its
    // own.
    if (const std::optional<PlayerInventory::Stack> stack = Stack()) _inventory->Use(stack->type);
}
