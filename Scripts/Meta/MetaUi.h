// What the menu's screens are made of: panels with a title, lists that scroll, dialogs.
#pragma once

#include <string>

#include "Engine/UI/Ui.h"

namespace MetaUi {

Image& CreateFloatingMetaPanel(std::string name, Ui::Parent contentRoot, const std::string& title);
inline const Ui::Place BelowTitle{0.02f, 0.06f, 0.98f, 0.82f};  // the panel's room for a list

// Gives the list's content: a column whose children are as wide as the list and keep their own height.
UiRect& CreateMetaScroll(Ui::Parent parent, const Ui::Place& place);

// A canvas of its own above the menu. Its background catches every press beside the dialog that it carries.
Image& CreateDialogCanvas(std::string name, int sortingOrder, Color background, SpritePtr sprite = nullptr);

}  // namespace MetaUi
