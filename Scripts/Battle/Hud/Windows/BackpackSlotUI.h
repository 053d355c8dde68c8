// Makes a row of the backpack's items draggable onto a quick slot: by its icon anywhere, elsewhere sideways out of the
// list, which scrolls up and down.
// A double tap uses the item.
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
