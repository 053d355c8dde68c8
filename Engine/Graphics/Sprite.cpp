/*
 * Cuts a rectangle out of a texture and gives its size in world units for geometry and in
 * fractions of the texture for sampling.
 */
#include "Engine/Graphics/Sprite.h"

SpritePtr Sprite::Create(TexturePtr texture, float pixelsPerUnit, Vector2 pivot, Border border) {
    if (!texture) return nullptr;
    const Rect whole{0.0f, 0.0f, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    return Create(std::move(texture), whole, pixelsPerUnit, pivot, border);
}

SpritePtr Sprite::Create(TexturePtr texture, Rect pixels, float pixelsPerUnit, Vector2 pivot, Border border) {
    if (!texture) return nullptr;
    const std::shared_ptr<Sprite> sprite(new Sprite());
    sprite->_texture = std::move(texture);
    sprite->_pixels = pixels;
    sprite->_pivot = pivot;
    sprite->_border = border;
    // Size divides by this, so a zero or negative density is raised to a tiny positive one.
    sprite->_pixelsPerUnit = std::max(pixelsPerUnit, 0.001f);
    return sprite;
}

Bounds Sprite::LocalBounds() const {
    const Vector2 size = Size();
    // 64 × 32 pixels at 32 per unit with pivot (0.5, 0) span (-1, 0) to (1, 1).
    const Vector2 min = -(size * _pivot);
    return {min, min + size};
}

Rect Sprite::Uv() const {
    const float width = static_cast<float>(_texture->Width()), height = static_cast<float>(_texture->Height());
    return {_pixels.x / width, _pixels.y / height, _pixels.width / width, _pixels.height / height};
}
