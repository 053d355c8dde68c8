// Rows of one height within a scrolled column. Only rows near the visible part exist, so that a list of ten thousand
// rows opens, changes and closes as fast as one of ten.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "Engine/UI/UiRect.h"

class LongList : public Component {
public:
    struct Rows {
        int count = 0;
        float height = 0.0f;
        float spacing = 0.0f;
        std::function<std::string(int row)> name;             // after what the row shows, as in "Row_apple"
        std::function<void(UiRect& element, int row)> build;  // it has its place already
    };
    // Replaces all rows. The scroll position stays, and the visible rows are built anew.
    void Show(Rows rows);

    // The row's element, created if the row is far from the visible part: to scroll or point to it.
    UiRect& Row(int row);

    void OnCreate() override;

private:
    friend class ScrollView;
    // After a layout: creates the rows near the window and destroys those far from it. True when any was created.
    bool Follow(const UiRect& window);

    Rows _rows;
    std::map<int, Ref<UiRect>> _made;
};
