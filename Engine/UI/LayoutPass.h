// Works out what groups and fitters decide below one rectangle. Private to Engine/UI.
//
// Elements that changed are marked up to their canvas (UiRect::Touch), so a pass only walks to those. It first finds
// the groups that have work to do; then it arranges them from the outside to the inside. Groups directly below each
// other are arranged together: widths first, because the heights of texts depend on them.
#pragma once

#include <vector>

#include "Engine/UI/Layout.h"

class LayoutPass {
public:
    // True when anything was looked at.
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
    std::vector<Ref<UiRect>> _resized;  // somebody wants to hear of it
};
