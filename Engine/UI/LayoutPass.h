// Arranges all groups and fitters below one rectangle. Private to Engine/UI.
//
// A changed element marks itself and its ancestors up to the canvas (UiRect::Touch), so a pass visits only changed
// parts. It first collects the groups with changed content, then arranges them from the outside to the inside. Groups
// directly below each other are arranged together: widths first, because the heights of texts depend on them.
#pragma once

#include <vector>

#include "Engine/UI/Layout.h"

class LayoutPass {
public:
    // False when nothing had changed.
    static bool Run(UiRect& top);

private:
    bool Survey(UiRect& rect);
    void Report(UiRect& rect);
    void TellWatchers();

    void Arrange(UiRect& rect);
    void Settle(UiRect& rect);
    static UiRect::Wish Measure(UiRect& rect, int axis);
    static UiRect::Wish MeasureGroup(UiRect& rect, const LayoutGroup& group, int axis);
    static UiRect::Wish MeasureChild(UiRect& child, const LayoutGroup& group, int axis);
    static void PlaceChildren(UiRect& rect, const LayoutGroup& group, int axis);
    static void Place(UiRect& child, int axis, float start, float size);

    std::vector<UiRect*> _stale;        // inner ones before outer ones
    std::vector<Ref<UiRect>> _resized;  // with components that override OnRectChanged
};
