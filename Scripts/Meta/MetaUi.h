// What the screens within the menu have in common: a panel with a title, and a list in it. The rest is UI/Kit.h.
#pragma once

#include <string>

#include "Engine/UI/Ui.h"

enum class ItemType;

namespace MetaUi {

Image& CreateFloatingMetaPanel(std::string name, Ui::Parent contentRoot, const std::string& title);
inline const Ui::Place BelowTitle{0.02f, 0.06f, 0.98f, 0.82f};  // the panel's room for a list

inline constexpr float ListSpacing = 10.0f;
// Gives the list's content.
UiRect& CreateMetaScroll(Ui::Parent parent, const Ui::Place& place);

// An item in a list: a strip in its colour, its picture, its name and what it does. The texts end at a share of the row's
// width.
void ShowItem(Ui::Parent row, ItemType type, float textsEnd);

}  // namespace MetaUi
