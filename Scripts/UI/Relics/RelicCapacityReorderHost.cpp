/*
 * Turns taps and drags on chips into two callbacks of the bar's host: one with the tapped index,
 * one with the dragged index and the place to insert it. Painting starts with BeginPaint, then
 * BindChip lists each chip and gives its node a drag component that points back to the host. That
 * component runs the drag and its ghost alone; at the drop the host finds the place among the
 * chips bound last. The order of the relics itself is left to OnChipMoved.
 */
#include "UI/Relics/RelicCapacityReorderHost.h"

#include <algorithm>

#include "Engine/UI/Ui.h"
#include "UI/UiAudio.h"
#include "Word/RelicCapacityReorder.h"

namespace {

constexpr float GhostAlpha = 0.72f;
constexpr float DraggedAlpha = 0.4f;

}  // namespace

// --- The bar ---

RelicCapacityReorderHost& RelicCapacityReorderHost::On(SceneNode& root) {
    return root.GetOrAdd<RelicCapacityReorderHost>();
}

void RelicCapacityReorderHost::BindChip(UiRect& chip, int equippedIndex) {
    if (equippedIndex < 0) return;
    _chips.emplace_back(chip, equippedIndex);
    // A node that is bound again keeps its one component and only gets the new index.
    chip.Node().GetOrAdd<RelicCapacityChipDrag>().Bind(*this, equippedIndex);
}

UiRect* RelicCapacityReorderHost::ChipAt(int equippedIndex) const {
    const auto found = std::ranges::find(_chips, equippedIndex, &std::pair<Ref<UiRect>, int>::second);
    return found != _chips.end() ? found->first.Get() : nullptr;
}

// The highest index plus 1, not the number of chips, as a relic may have one in each row: chips
// with 0, 1, 1, 2 give 3.
int RelicCapacityReorderHost::EquippedCountHint() const {
    int count = 0;
    for (const auto& [chip, index] : _chips) count = std::max(count, index + 1);
    return count;
}

// A handler may repaint the bar and so replace itself while it runs: a copy of it is called.
void RelicCapacityReorderHost::NotifyClicked(int equippedIndex) const {
    if (const auto clicked = OnChipClicked; clicked && AllowClick) clicked(equippedIndex);
}

void RelicCapacityReorderHost::NotifyDropped(int from, Vector2 pixels) const {
    if (!AllowReorder) return;
    const int insertAt = ResolveInsertAt(from, pixels);
    if (!RelicCapacityReorder::WouldMove(from, insertAt)) return;
    if (const auto moved = OnChipMoved) moved(from, insertAt);
}

int RelicCapacityReorderHost::ResolveInsertAt(int from, Vector2 pixels) const {
    const auto hovered = std::ranges::find_if(
        _chips, [pixels](const auto& chip) { return chip.first && chip.first->ContainsScreenPoint(pixels); });
    // Dropped beside all chips, the relic goes to the end: with indexes 0 to 4 that is 5.
    if (hovered == _chips.end()) return EquippedCountHint();
    const auto& [chip, index] = *hovered;
    // This holds for its chip in the other row too, whichever half of it is hit.
    if (index == from) return from;
    const bool isAfter = RelicCapacityReorder::IsInsertAfter(chip->ScreenToLocal(pixels), chip->LocalRect(),
                                                             Layout == ChipLayout::Vertical);
    return RelicCapacityReorder::ToInsertIndex(index, isAfter);
}

// --- One chip ---

void RelicCapacityChipDrag::Bind(RelicCapacityReorderHost& host, int equippedIndex) {
    _host = host;
    _index = equippedIndex;
}

void RelicCapacityChipDrag::OnBeginDrag(PointerEvent& event) {
    if (_dragging) return event.CancelDrag();                       // by another finger
    if (!_host || !_host->AllowReorder) return event.CancelDrag();  // letting go still counts as a tap
    // Set even if no ghost can be made: the drag then works without a picture and still ends in a
    // drop.
    _dragging = true;
    SpawnGhost();
}

void RelicCapacityChipDrag::SpawnGhost() {
    Image* image = Get<Image>();
    // On the canvas of the chip's own panel: the screen's canvas may lie behind that panel.
    const Canvas* panel = GetInParents<Canvas>();
    if (!image || !panel) return;
    const UiRect& chip = image->Rect();
    Image& ghost = Ui::Panel("CapacityDragGhost", *panel, Ui::Place::At({0.5f, 0.5f}, chip.Size()),
                             image->GetColor().WithAlpha(GhostAlpha), image->GetSprite());
    ghost.SetType(image->GetType());
    // The ghost lies under the pointer and would otherwise catch what is meant for the things
    // below it.
    ghost.SetHitTarget(false);
    _ghost = ghost.Node();
    // Kept before the chip turns pale, because EndDrag puts it back.
    _color = image->GetColor();
    image->SetColor(_color.WithAlpha(DraggedAlpha));

    UiText* label = Node().GetInChildren<UiText>(false);
    if (!label) return;
    UiText& copy = Ui::Label("GhostLabel", ghost, {}, label->Text());
    copy.Rect().SetAnchors(label->Rect().AnchorMin(), label->Rect().AnchorMax());
    copy.Rect().SetOffsets(label->Rect().OffsetMin(), label->Rect().OffsetMax());
    TextStyle style = label->Style();
    // Takes the size at which the chip's label is shown now instead of fitting the word anew, so
    // that both look the same.
    style.size = label->ShownSize();
    style.largestFit = 0.0f;
    style.wrap = false;
    style.overflow = Overflow::Overflow;
    copy.SetStyle(std::move(style));
    copy.SetColor(label->GetColor());
}

void RelicCapacityChipDrag::OnDrag(PointerEvent& event) {
    if (_dragging && _ghost) _ghost->SetPosition(event.position);
}

void RelicCapacityChipDrag::OnEndDrag(PointerEvent& event) {
    if (!_dragging) return;
    // Comes before the host is told: its handler may repaint the bar, and by then the ghost has to
    // be gone and the chip's colour restored.
    EndDrag();
    // A drag is cancelled when the bar is repainted meanwhile: the index may belong to another relic by then.
    if (_host && !event.isCancelled) _host->NotifyDropped(_index, event.position);
}

void RelicCapacityChipDrag::EndDrag() {
    // OnEndDrag and OnDisable both lead here, and the second call must do nothing.
    if (!_dragging) return;
    _dragging = false;
    // Without a ghost the chip never turned pale, so there is no colour to restore.
    if (!_ghost) return;
    _ghost->Destroy();
    if (Image* image = Get<Image>()) image->SetColor(_color);  // none when the bar was painted anew
}

void RelicCapacityChipDrag::OnPointerClick(PointerEvent& event) {
    if (_dragging || event.isDragging) return;
    UiAudio::Play(UiAudio::Kind::Select);
    if (_host) _host->NotifyClicked(_index);
}

// The ghost hangs on the canvas, not on the chip. Without this it would stay on the screen when
// the chip is switched off during a drag.
void RelicCapacityChipDrag::OnDisable() { EndDrag(); }
