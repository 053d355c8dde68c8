/*
 * Measures and draws a text around its node's position. Corner also brings the layout up to date,
 * so BoundsAt calls it before reading the layout's size.
 */
#include "Engine/UI/WorldText.h"

#include "Engine/Scene/SceneNode.h"
#include "Engine/Text/TextDrawing.h"

namespace {

constexpr float UnitsPerPoint = 0.1f;

}  // namespace

// World units per font point. A mirrored parent node doesn't mirror its text.
Vector2 WorldText::Scale() const {
    const Vector2 scale = Node().WorldScale();
    return Vector2{std::fabs(scale.x), std::fabs(scale.y)} * UnitsPerPoint;
}

Vector2 WorldText::Corner() const {
    _layout.Set(_text, _style, {});
    // The share of the text that lies before the position goes left and up. With one half on both
    // axes, a text of 40 × 10 points has its corner at (-20, 5).
    return _layout.Size() * ShareBefore(_style.alignment) * Vector2{-1.0f, 1.0f};
}

Bounds WorldText::BoundsAt(Vector2 position) const {
    const Vector2 scale = Scale();
    const Vector2 corner = Corner();
    // Marks, outlines and slanted letters reach a little beyond their lines.
    const float margin = _layout.FontSize() * 0.25f;
    return {position + Vector2{corner.x - margin, corner.y - _layout.Size().y - margin} * scale,
            position + Vector2{corner.x + _layout.Size().x + margin, corner.y + margin} * scale};
}

Bounds WorldText::WorldBounds() const { return BoundsAt(Node().Position()); }

Bounds WorldText::DrawnBounds() const { return BoundsAt(Node().DrawnWorld().offset); }

void WorldText::Draw(Painter& painter, const Affine& toScreen) {
    const Vector2 scale = Scale();
    // The angle of zero keeps the text upright however its node is turned.
    const Affine toPixels = toScreen * Affine::Pose(Node().DrawnWorld().offset, 0.0f, scale);
    DrawLayout(painter, _layout, Corner(), toPixels, _color, _style.outlineColor);
}
