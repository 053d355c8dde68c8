// Shows a sprite in the world, at its node's pose.
#pragma once

#include "Engine/Graphics/Sprite.h"
#include "Engine/Graphics/WorldView.h"

class SpriteView : public WorldView {
public:
    const SpritePtr& GetSprite() const { return _sprite; }
    void SetSprite(SpritePtr sprite) { _sprite = std::move(sprite); }
    Color GetColor() const { return _color; }  // float tint, may exceed 1
    void SetColor(Color color) { _color = color; }
    bool FlipX() const { return _flipX; }
    bool FlipY() const { return _flipY; }
    void SetFlip(bool x, bool y) { _flipX = x, _flipY = y; }

    Bounds WorldBounds() const override;  // axis-aligned, after rotation and scale
    Bounds DrawnBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    Bounds ShownBounds() const;  // around the node, flips applied

    SpritePtr _sprite;
    Color _color;
    bool _flipX = false, _flipY = false;
};
