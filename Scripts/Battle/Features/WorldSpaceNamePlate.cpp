/*
 * Hangs a text over a host as its child node and keeps the letters from getting too small to read.
 */
#include "Battle/Features/WorldSpaceNamePlate.h"

#include <algorithm>

#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/WorldText.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/UiPalette.h"

namespace {

constexpr float SmallestLetters = 5.5f;  // font points in the world; smaller ones can't be read on a phone
constexpr float OutlineWidth = 0.25f;    // names lie over pictures

}  // namespace

WorldText* WorldSpaceNamePlate::Create(SceneNode* host, const std::string& text, float localOffsetY, float fontSize,
                                       int sortingOrder) {
    if (!host) return nullptr;
    SceneNode& node = SceneNode::Create("WorldNamePlate", host);
    node.SetLocalPosition(Vector2{0.0f, localOffsetY});
    auto& plate = node.Add<WorldText>();
    // Works on a copy of the plate's own style, so whatever isn't set here keeps its value.
    TextStyle style = plate.Style();
    style.font = BattleHudFontProvider::Get();
    // Divided by the scale because the host may be shrunk: at a scale of 0.5 the least size is 11,
    // which appears as 5.5.
    style.size = std::max(fontSize, SmallestLetters / node.WorldScale().y);
    style.outlineWidth = OutlineWidth;
    style.outlineColor = UiPalette::P07;
    plate.SetStyle(std::move(style));
    plate.SetText(text);
    plate.SetSortingOrder(sortingOrder);
    return &plate;
}
