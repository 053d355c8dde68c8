#include "Engine/Graphics/WorldView.h"

#include <algorithm>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/WorldPass.h"

std::vector<WorldView*>& WorldPass::All() {
    static std::vector<WorldView*>& s_views = *new std::vector<WorldView*>();  // outlives every view
    return s_views;
}

WorldView::WorldView() : _slot(static_cast<uint32_t>(WorldPass::All().size())) { WorldPass::All().push_back(this); }

WorldView::~WorldView() {
    auto& views = WorldPass::All();
    views[_slot] = views.back();
    views[_slot]->_slot = _slot;
    views.pop_back();
}

WorldView::Look WorldView::LookOf(const Texture* picture, Color tint) const {
    if (!_material) return {picture, tint, 0.0f};
    const Texture* texture = picture ? picture : _material->texture.get();
    if (_material->blend == Material::Blend::Alpha) return {texture, tint * _material->color, 0.0f};
    return {texture, tint * _material->tint * 2.0f, 1.0f};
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
        if (!view->IsActive() || !view->_visible || view->IsDestroyed()) continue;
        ++count.total;
        if (!view->DrawnBounds().Overlaps(visible)) continue;
        s_seen.push_back({view->_sortingOrder, view->Node().WorldZ(), view->Id(), view});
    }

    std::ranges::sort(s_seen, [](const Seen& a, const Seen& b) {
        if (a.order != b.order) return a.order < b.order;
        if (a.z != b.z) return a.z > b.z;
        return a.age < b.age;
    });
    const Affine toScreen = camera->ToScreen();
    for (const Seen& seen : s_seen) seen.view->Draw(painter, toScreen);
    count.drawn = static_cast<int>(s_seen.size());
    return count;
}
