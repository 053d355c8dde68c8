// Makes the segments of a capacity bar, or the chips of a relic list, answer to taps and be dragged to another place in
// the order. Sits on the bar's root and stays there while the bar is painted anew.
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiRect.h"

class RelicCapacityReorderHost : public Component {
public:
    enum class ChipLayout { Horizontal = 0, Vertical = 1 };

    bool AllowClick = true;
    bool AllowReorder = true;
    ChipLayout Layout = ChipLayout::Horizontal;
    std::function<void(int equippedIndex)> OnChipClicked;
    std::function<void(int from, int insertAt)> OnChipMoved;  // see RelicCapacityReorder::TryMove

    // --- Painting the bar ---
    static RelicCapacityReorderHost& On(SceneNode& root);  // gets or adds it
    void BeginPaint() { _chips.clear(); }
    void BindChip(UiRect& chip, int equippedIndex);  // with an index below 0 it reacts to nothing

    UiRect* ChipAt(int equippedIndex) const;  // the first one, if the relic has a chip in both rows
    int EquippedCountHint() const;

    // --- For the chips ---
    void NotifyClicked(int equippedIndex) const;
    void NotifyDropped(int from, Vector2 pixels) const;

private:
    int ResolveInsertAt(int from, Vector2 pixels) const;

    std::vector<std::pair<Ref<UiRect>, int>> _chips;
};

// One chip. While it is dragged, a pale copy follows the pointer.
class RelicCapacityChipDrag : public Component, public IBeginDrag, public IDrag, public IEndDrag, public IPointerClick {
public:
    void Bind(RelicCapacityReorderHost& host, int equippedIndex);

    void OnBeginDrag(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;
    void OnEndDrag(PointerEvent&) override;
    void OnPointerClick(PointerEvent&) override;
    void OnDisable() override;

private:
    void SpawnGhost();
    void EndDrag();

    Ref<RelicCapacityReorderHost> _host;
    Ref<SceneNode> _ghost;
    Color _color;  // the chip's own, which it gets back after the drag
    int _index = -1;
    bool _dragging = false;
};
