/*
 * Makes shared materials; Additive takes what Alpha builds and changes the blend, so the remaining
 * defaults are the same.
 */
#include "Engine/Graphics/Material.h"

MaterialPtr Material::Alpha(TexturePtr texture) {
    const MaterialPtr material = std::make_shared<Material>();
    material->texture = std::move(texture);
    return material;
}

MaterialPtr Material::Additive(TexturePtr texture) {
    const MaterialPtr material = Alpha(std::move(texture));
    material->blend = Blend::Additive;
    return material;
}
