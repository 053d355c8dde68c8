/*
 * Draws the trail of a loot icon that flies across the HUD. Attach puts the trail and a ribbon on
 * the icon's node, and from then on the trail leaves a copy of the icon at a fixed interval. Each
 * copy carries its own fade component, which shrinks it and destroys it, so the trail keeps no
 * list of them.
 */
#include "Battle/Loot/LootFlyUiTrail.h"

#include "Engine/UI/Image.h"
#include "Engine/UI/UiRect.h"
#include "Engine/UI/UiRibbon.h"

namespace {

// With a lifetime of 0.22 s, about eight ghosts of one icon exist at once at most.
constexpr float EmitInterval = 0.028f;
constexpr float GhostLifetime = 0.22f;
constexpr float GhostScale = 0.92f, GhostAlpha = 0.42f;
constexpr float SmallestGhost = 0.55f;  // of its first size
constexpr float RibbonAlpha = 0.55f;

class LootFlyGhostFade : public Component {
public:
    void OnCreate() override { _scale = Node().LocalScale().x; }
    void OnFrame() override {
        _life -= Clock::Delta();
        if (_life <= 0.0f) return Node().Destroy();
        // Halfway, with 0.11 s left, this is 0.5: the alpha is 0.21 and the scale 0.775 of the
        // first one.
        const float left = _life / GhostLifetime;
        auto* image = Get<Image>();
        image->SetColor(image->GetColor().WithAlpha(GhostAlpha * left));
        Node().SetLocalScale(_scale * Math::Lerp(SmallestGhost, 1.0f, left));
    }

private:
    float _life = GhostLifetime, _scale = 1.0f;
};

}  // namespace

void LootFlyUiTrail::Attach(Image& icon) {
    if (icon.Get<LootFlyUiTrail>()) return;
    icon.Node().Add<LootFlyUiTrail>();
    const Color color = icon.GetColor();
    icon.Node().Add<UiRibbon>().SetColors({color.WithAlpha(RibbonAlpha), color.WithAlpha(0.0f)});
}

void LootFlyUiTrail::OnLateFrame() {
    _sinceGhost += Clock::Delta();
    if (_sinceGhost < EmitInterval) return;
    // Starts again from zero instead of carrying the rest over, so a long frame leaves one ghost
    // and no backlog.
    _sinceGhost = 0.0f;
    LeaveGhost();
}

void LootFlyUiTrail::LeaveGhost() const {
    const UiRect& place = *Node().Rect();
    const auto& icon = *Get<Image>();
    UiRect& ghost = Ui::Create("LootFlyGhost", *Node().Parent());
    ghost.Node().SetSiblingIndex(Node().SiblingIndex());  // right behind the icon
    ghost.SetPivot(place.Pivot());
    ghost.SetAnchors(place.AnchorMin(), place.AnchorMax());
    ghost.SetOffsets(place.OffsetMin(), place.OffsetMax());
    ghost.Node().SetLocalRotation(Node().LocalRotation());
    ghost.Node().SetLocalScale(Node().LocalScale() * GhostScale);

    auto& image = ghost.Node().Add<Image>();
    image.SetSprite(icon.GetSprite());
    image.SetType(icon.GetType());
    image.SetKeepAspect(icon.KeepsAspect());
    image.SetColor(icon.GetColor().WithAlpha(GhostAlpha));
    image.SetHitTarget(false);
    // Added after the scale is set, because the fade takes its starting scale from the node.
    ghost.Node().Add<LootFlyGhostFade>();
}
