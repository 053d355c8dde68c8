/*
 * Puts a child node with an additively blended soft dot under a host; sprite and material both
 * draw on the same dot picture.
 */
#include "Battle/Features/FeatureLight.h"

#include "Engine/Graphics/Pictures.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr int DotPixels = 64;

}  // namespace

MaterialPtr FeatureLight::MaterialOf(Color tint) {
    MaterialPtr light = Material::Additive(Pictures::SoftDot(DotPixels)->GetTexture());
    light->tint = tint;
    return light;
}

SpriteView& FeatureLight::Add(SceneNode& host, const char* name, const Look& look) {
    SceneNode& node = SceneNode::Create(name, &host);
    node.SetLocalPosition(look.place);
    auto& view = node.Add<SpriteView>();
    view.SetSprite(Pictures::SoftDot(DotPixels));
    // The tint goes into the material and not into the view's colour, so each light asks for its
    // own.
    view.SetMaterial(MaterialOf(look.tint));
    view.SetSortingOrder(look.sortingOrder);
    Pictures::FitWorldWidth(view, look.diameter);
    return view;
}
