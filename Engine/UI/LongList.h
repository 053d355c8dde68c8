// Rows of one height within a scrolled column. Only those near to what is seen exist, so that a list of ten thousand
// opens, changes and goes as fast as one of ten.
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
        std::function<std::string(int row)> name;             // by what it shows
        std::function<void(UiRect& element, int row)> build;  // it has its place already
    };
    // In place of what was there. The list stays where it is scrolled to, and whatever is seen is built anew.
    void Show(Rows rows);

    // Makes a row that isn't near, for whoever wants to point at it or scroll to it.
    UiRect& Row(int row);

    void OnCreate() override;

private:
    friend class ScrollView;
    // After a layout: makes what came near and drops what went far. True when anything was made.
    bool Follow(const UiRect& window);

    Rows _rows;
    std::map<int, Ref<UiRect>> _made;
};
