#include "Engine/Graphics/SpriteView.h"

#include "Engine/Graphics/Painter.h"
#include "Engine/Scene/SceneNode.h"

namespace {

// The upright box around a box that was moved, turned and scaled.
Bounds Around(const Bounds& local, const Affine& pose) {
    const Vector2 half = local.Size() * 0.5f, center = pose.Apply(local.Center());
    const Vector2 reach{std::fabs(pose.xAxis.x) * half.x + std::fabs(pose.yAxis.x) * half.y,
                        std::fabs(pose.xAxis.y) * half.x + std::fabs(pose.yAxis.y) * half.y};
    return {center - reach, center + reach};
}

}  // namespace

Bounds SpriteView::WorldBounds() const {
    const Vector2 position = Node().Position();
    return _sprite ? Around(ShownBounds(), Node().World()) : Bounds{position, position};
}

Bounds SpriteView::DrawnBounds() const { return _sprite ? Around(ShownBounds(), Node().DrawnWorld()) : NothingDrawn; }

// A flipped picture is mirrored about its pivot.
Bounds SpriteView::ShownBounds() const {
    Bounds bounds = _sprite->LocalBounds();
    if (_flipX) bounds = {{-bounds.max.x, bounds.min.y}, {-bounds.min.x, bounds.max.y}};
    if (_flipY) bounds = {{bounds.min.x, -bounds.max.y}, {bounds.max.x, -bounds.min.y}};
    return bounds;
}

void SpriteView::Draw(Painter& painter, const Affine& toScreen) {
    const Look look = LookOf(_sprite->GetTexture().get(), _color);
    if (look.color.a <= 0.0f) return;

    const Affine pose = toScreen * Node().DrawnWorld();
    const Bounds box = ShownBounds();
    Vector2 uvMin = _sprite->Uv().Min(), uvMax = _sprite->Uv().Max();
    if (_flipX) std::swap(uvMin.x, uvMax.x);
    if (_flipY) std::swap(uvMin.y, uvMax.y);

    const auto corner = [&](Vector2 position, Vector2 uv) {
        return Vertex{.position = pose.Apply(position), .uv = uv, .color = look.color, .additive = look.additive};
    };
    painter.Quad({corner(box.min, uvMin), corner({box.max.x, box.min.y}, {uvMax.x, uvMin.y}), corner(box.max, uvMax),
                  corner({box.min.x, box.max.y}, {uvMin.x, uvMax.y})},
                 look.texture);
}
