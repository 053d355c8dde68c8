/*
 * Registers each view with WorldPass for as long as it lives, and gives derived views two steps
 * for drawing: LookOf settles texture, colour and blending, DrawBox emits a quad with them.
 */
#include "Engine/Graphics/WorldView.h"

#include "Engine/Base/Affine.h"
#include "Engine/Graphics/Painter.h"
#include "Engine/Graphics/WorldPass.h"

WorldView::WorldView() : _slot(static_cast<uint32_t>(WorldPass::All().size())) { WorldPass::All().push_back(this); }

WorldView::~WorldView() {
    auto& views = WorldPass::All();
    // The last view fills the gap, so removal needs no search. Its slot must follow, or its own
    // destructor would later overwrite another view's place.
    views[_slot] = views.back();
    views[_slot]->_slot = _slot;
    views.pop_back();
}

WorldView::Look WorldView::LookOf(const Texture* picture, Color tint) const {
    if (!_material) return {picture, tint, 0.0f};
    const Texture* texture = picture ? picture : _material->texture.get();
    if (_material->blend == Material::Blend::Alpha) return {texture, tint * _material->color, 0.0f};
    // Additive: the material's tint counts double, so a channel of 0.5 there leaves the view's
    // tint unchanged (0.5 × 2 = 1).
    return {texture, tint * _material->tint * 2.0f, 1.0f};
}

void WorldView::DrawBox(Painter& painter, const Affine& pose, const Bounds& box, Vector2 uvMin, Vector2 uvMax,
                        const Look& look) {
    const auto corner = [&](float x, float y, float u, float v) {
        return Vertex{.position = pose.Apply({x, y}), .uv = {u, v}, .color = look.color, .additive = look.additive};
    };
    painter.Quad({corner(box.min.x, box.min.y, uvMin.x, uvMin.y), corner(box.max.x, box.min.y, uvMax.x, uvMin.y),
                  corner(box.max.x, box.max.y, uvMax.x, uvMax.y), corner(box.min.x, box.max.y, uvMin.x, uvMax.y)},
                 look.texture);
}
