// The rows in which the backpack and the shop list what can be used, worn or bought: picture, texts, and an edge that
// tells which one is selected.
#pragma once

#include <string>
#include <string_view>

#include "Battle/Hud/HudPanel.h"
#include "UI/UiPalette.h"

struct WordEntry;

namespace GoodsRow {

inline constexpr float IconGap = 16.0f;  // canvas units, from the row's left end

struct Edge {
    Color color = UiPalette::P12.WithAlpha(0.45f), selected = UiPalette::Warning;
};
Image& Create(std::string name, Ui::Parent list, float height, std::function<void()> onTap);
void ShowSelected(Image& row, bool isSelected, const Edge& edge = {});

Image& AddIcon(Image& row, float size);  // the picture in its frame
void ShowRelic(Image& icon, int tier);

// What a relic's word gives, with its weapon type beside it.
void ShowRelicStats(UiText& stats, const WordEntry* word, std::string_view english, int tier,
                    std::string_view before = "");

}  // namespace GoodsRow
