/*
 * Keeps a white additive copy of a sprite as its child node. EnsureOverlay finds or makes it, and
 * Apply takes over the source's current picture and sets the strength as alpha.
 */
#include "Engine/Graphics/AdditiveSpriteFlash.h"

#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float FaintestAlpha = 0.001f;

void Copy(const SpriteView& source, SpriteView& overlay) {
    overlay.SetSprite(source.GetSprite());
    overlay.SetFlip(source.FlipX(), source.FlipY());
    overlay.SetSortingOrder(source.SortingOrder() + 1);
}

}  // namespace

SpriteView* AdditiveSpriteFlash::EnsureOverlay(SpriteView* source) {
    // Made on the first call and never deleted, so no destructor runs at exit.
    static const MaterialPtr& s_material = *new MaterialPtr(Material::Additive());
    if (!source) return nullptr;
    if (const SceneNode* child = source->Node().FindChild(OverlayName)) return child->Get<SpriteView>();

    SpriteView& overlay = SceneNode::Create(OverlayName, &source->Node()).Add<SpriteView>();
    Copy(*source, overlay);
    overlay.SetMaterial(s_material);
    overlay.SetColor(Color::White.WithAlpha(0.0f));
    overlay.SetVisible(false);
    return &overlay;
}

void AdditiveSpriteFlash::Apply(SpriteView* overlay, const SpriteView* source, float alpha,
                                std::optional<int> sortingOrder) {
    if (!overlay) return;
    // Written as a negation so that NaN hides the overlay too.
    if (!(alpha > FaintestAlpha)) return overlay->SetVisible(false);

    if (source) Copy(*source, *overlay);
    // Has to follow Copy, which sets the order to the source's plus one.
    if (sortingOrder) overlay->SetSortingOrder(*sortingOrder);
    overlay->SetVisible(true);
    overlay->SetColor(Color::White.WithAlpha(std::min(alpha, 1.0f)));
}
