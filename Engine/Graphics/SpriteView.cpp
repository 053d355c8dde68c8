/*
 * Places a sprite's rectangle at its node's pose, for bounds and for drawing alike; ShownBounds
 * and Draw need a sprite to be set.
 */
#include "Engine/Graphics/SpriteView.h"

#include "Engine/Scene/SceneNode.h"

Bounds SpriteView::WorldBounds() const {
    const Vector2 position = Node().Position();
    return _sprite ? Node().World().BoxAround(ShownBounds()) : Bounds{position, position};
}

Bounds SpriteView::DrawnBounds() const { return _sprite ? Node().DrawnWorld().BoxAround(ShownBounds()) : NothingDrawn; }

// A flipped picture is mirrored about its pivot.
Bounds SpriteView::ShownBounds() const {
    Bounds bounds = _sprite->LocalBounds();
    // Negating swaps the ends, so the old maximum gives the new minimum: -1 to 3 becomes -3 to 1.
    if (_flipX) bounds = {{-bounds.max.x, bounds.min.y}, {-bounds.min.x, bounds.max.y}};
    if (_flipY) bounds = {{bounds.min.x, -bounds.max.y}, {bounds.max.x, -bounds.min.y}};
    return bounds;
}

void SpriteView::Draw(Painter& painter, const Affine& toScreen) {
    const Look look = LookOf(_sprite->GetTexture().get(), _color);
    if (look.color.a <= 0.0f) return;

    Vector2 uvMin = _sprite->Uv().Min(), uvMax = _sprite->Uv().Max();
    // ShownBounds only moves the rectangle; swapping the texture's edges is what mirrors the
    // picture in it.
    if (_flipX) std::swap(uvMin.x, uvMax.x);
    if (_flipY) std::swap(uvMin.y, uvMax.y);
    DrawBox(painter, toScreen * Node().DrawnWorld(), ShownBounds(), uvMin, uvMax, look);
}
