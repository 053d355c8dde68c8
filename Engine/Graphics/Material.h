// How a view's pixels are laid over the picture, with a texture and colours of its own. Shared or one per view;
// freed with its last user.
#pragma once

#include "Engine/Graphics/Texture.h"

struct Material {
    enum class Blend : uint8_t {
        Alpha,     // texture × colour × vertex colour, alpha-blended
        Additive,  // 2 × tint × vertex colour × texture, weighted by its alpha and added
    };

    static MaterialPtr Alpha(TexturePtr texture = nullptr);
    static MaterialPtr Additive(TexturePtr texture = nullptr);

    Blend blend = Blend::Alpha;
    TexturePtr texture;                  // for views without a picture of their own; none = white
    Color color;                         // multiplied in; the alpha blend only
    Color tint{0.5f, 0.5f, 0.5f, 0.5f};  // additive only; this value is neutral
};
