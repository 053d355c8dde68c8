/*
 * Gathers the views that are switched on, visible and within the main camera's bounds, sorts them
 * back to front and has each emit itself through the painter. WorldView's constructor and
 * destructor keep the list behind it.
 */
#include "Engine/Graphics/WorldPass.h"

#include <algorithm>

#include "Engine/Graphics/Camera.h"

std::vector<WorldView*>& WorldPass::All() {
    static std::vector<WorldView*> s_views;
    return s_views;
}

WorldPass::Count WorldPass::Draw(Painter& painter) {
    struct Seen {
        int order;
        float z;
        uint32_t age;
        WorldView* view;
    };
    static std::vector<Seen> s_seen;
    s_seen.clear();

    Count count;
    const Camera* camera = Camera::Main();
    if (!camera) return count;
    const Bounds visible = camera->VisibleBounds();
    for (WorldView* view : All()) {
        if (!view->IsActive() || !view->_visible) continue;
        // Counted before culling, so total minus drawn is what lay outside the camera's bounds.
        ++count.total;
        if (!view->DrawnBounds().Overlaps(visible)) continue;
        s_seen.push_back({view->_sortingOrder, view->Node().WorldZ(), view->Id(), view});
    }

    std::ranges::sort(s_seen, [](const Seen& a, const Seen& b) {
        if (a.order != b.order) return a.order < b.order;
        if (a.z != b.z) return a.z > b.z;
        // The sort isn't stable and the list has no order: without this tie-break, equal views
        // could swap places between frames.
        return a.age < b.age;
    });
    const Affine toScreen = camera->ToScreen();
    for (const Seen& seen : s_seen) seen.view->Draw(painter, toScreen);
    count.drawn = static_cast<int>(s_seen.size());
    return count;
}
