// Lets a row of the backpack's items be dragged onto a quick slot. A drag that begins on its icon always moves the
// item. Elsewhere only a sideways one does, and a vertical one scrolls the list. A double tap uses the item.
#pragma once

#include <optional>

#include "Battle/Player/PlayerInventory.h"
#include "Engine/UI/Pointer.h"

class BackpackSlotUI : public Component, public IBeginDrag, public IDrag, public IEndDrag, public IPointerClick {
public:
    void Bind(int slotIndex, PlayerInventory& inventory);

    std::optional<PlayerInventory::Stack> DraggedStack() const;  // none unless the row is being dragged

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnDisable() override;  // the backpack may be closed by a key meanwhile

private:
    std::optional<PlayerInventory::Stack> Stack() const;
    void EndDrag();

    int _slotIndex = 0;
    Ref<PlayerInventory> _inventory;
    Ref<SceneNode> _ghost;  // follows the pointer
};
