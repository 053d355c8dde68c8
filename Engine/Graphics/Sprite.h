// A part of a texture with a pivot, a density and a nine-slice border. Never changes once made.
#pragma once

#include "Engine/Graphics/Texture.h"

struct Border {  // pixels that a nine-slice keeps unstretched
    float left = 0.0f, bottom = 0.0f, right = 0.0f, top = 0.0f;
};

class Sprite {
public:
    static SpritePtr Create(TexturePtr texture, float pixelsPerUnit, Vector2 pivot = {0.5f, 0.5f}, Border border = {});
    static SpritePtr Create(TexturePtr texture, Rect pixels, float pixelsPerUnit, Vector2 pivot = {0.5f, 0.5f},
                            Border border = {});

    const TexturePtr& GetTexture() const { return _texture; }
    Rect Pixels() const { return _pixels; }   // from the texture's bottom left
    Vector2 Pivot() const { return _pivot; }  // fractions of the picture
    float PixelsPerUnit() const { return _pixelsPerUnit; }
    const Border& GetBorder() const { return _border; }
    Vector2 Size() const { return _pixels.Size() / _pixelsPerUnit; }  // world units
    Bounds LocalBounds() const;                                       // around the pivot, world units
    Rect Uv() const;                                                  // fractions of the texture

private:
    Sprite() = default;
    TexturePtr _texture;
    Rect _pixels;
    Vector2 _pivot;
    Border _border;
    float _pixelsPerUnit = 32.0f;
};
