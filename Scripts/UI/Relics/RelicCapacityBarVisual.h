// The capacity bar: equipped relics as coloured segments, as wide as they have letters. The loadout, the backpack and
// the battle's relic lane draw theirs with it; RelicCapacityReorderHost makes the segments move.
#pragma once

#include <string>
#include <vector>

#include "Engine/UI/Ui.h"

namespace RelicCapacityBarVisual {

// --- Cells ---

inline constexpr int BaseRowCells = 26;  // however many of them are unlocked

int ExtraRowScaleUnits(int extraTotal);  // the second row is as wide as what was bought, one cell at least
float OccupancyFraction(int letterUnits, int rowUnits);

// How a relic's letters spread over both rows. What fits nowhere is left out.
struct Split {
    int toBase = 0, toExtra = 0;
};
Split AllocateAcrossRows(int cost, int baseRemaining, int extraRemaining);

// --- Segments ---

struct Relic {
    int equippedIndex = 0;
    std::string english;
    int qualityTier = 1;
};
// So many cells of a row, from the cell with this number on.
Ui::Place PlaceOf(int firstCell, int cells, int rowCells);
// With the word, its role and a warning if it does nothing. `markSize` is the warning's font size.
Image& AddSegment(std::string name, Ui::Parent row, const Ui::Place& place, const Relic& relic, int cells,
                  const std::vector<std::string>& allEquipped, float markSize = 20.0f);

float LabelFontMax(int letterUnits);
void ApplyLabelStyle(UiText& label, int letterUnits, bool wrap = false);  // as large as fits
void ClipSegment(Ui::Parent segment);
// "!" on red at the right end, once: this relic does nothing.
void AttachOrphanPartMark(Ui::Parent segment, bool warn, float fontSize);
float MarkWidth(float fontSize);

// --- What is left ---

// When so few cells are left, the figures and the bar's frame turn yellow.
inline constexpr int FewCells = 4;
std::string FormatUsed(int used, int limit);  // "7/11"
Color FrameFill(bool hasFewLeft);

}  // namespace RelicCapacityBarVisual
