// What the menu's screens are made of: panels with a title, lists that scroll, dialogs' buttons.
#pragma once

#include <string>

#include "Engine/UI/Ui.h"
#include "UI/UiAudio.h"

namespace MetaUi {

struct FloatingPanel {
    Image& panel;
    UiRect& listHost;      // the room below the title
};
FloatingPanel CreateFloatingMetaPanel(std::string name, Ui::Parent contentRoot, const std::string& title);

// Gives the list's content: a column whose children are as wide as the list and keep their own height.
UiRect& CreateMetaScroll(Ui::Parent parent, const Ui::Place& place);

// A button in the game's look, of a colour.
Button& MakeSpriteButton(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill,
                         std::function<void()> action, UiAudio::Kind sound);

Color ContrastingLabelOn(Color fill);

}  // namespace MetaUi
