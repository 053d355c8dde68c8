/*
 * Finds what is drawn of a unit by walking its nodes from the moving part down, or from the unit
 * itself if it has none, and leaving out all that hangs below an overlay mark. The lists of views
 * and the bounds share this walk. Floater position, centre and width are worked out from the
 * bounds, each with a fallback for a unit of which nothing is drawn.
 */
#include "Battle/Units/UnitBody.h"

#include <algorithm>

#include "Battle/Units/NonBodyOverlay.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float FloaterHeightWithoutBody = 0.55f;
constexpr float NarrowestBody = 0.4f;

bool IsDrawn(const SpriteView& view) { return view.IsEnabled() && view.IsVisible() && view.GetSprite(); }
bool IsDrawn(const MeshView& view) { return view.IsEnabled() && view.IsVisible(); }

template <class View, class Visit>
void VisitBelow(const SceneNode& part, const Visit& visit) {
    // Returns before the children are visited, so one mark hides the whole branch.
    if (part.Get<NonBodyOverlay>()) return;
    View* view = part.Get<View>();
    if (view && IsDrawn(*view)) visit(*view);
    for (const SceneNode* child : part.Children()) VisitBelow<View>(*child, visit);
}

// Runs for dozens of units in every frame, so it allocates no memory.
template <class View, class Visit>
void VisitBody(const SceneNode& unit, const Visit& visit) {
    // Starting at the moving part also leaves out unmarked nodes that hang beside it on the unit.
    const SceneNode* moving = UnitBody::MovingPart(&unit);
    VisitBelow<View>(moving ? *moving : unit, visit);
}

template <class View>
std::vector<View*> VisibleParts(const SceneNode& unit) {
    std::vector<View*> parts;
    VisitBody<View>(unit, [&](View& view) { parts.push_back(&view); });
    return parts;
}

template <class View>
std::optional<Bounds> VisibleBoundsOf(const SceneNode& unit) {
    // Stays empty until the first drawn view, so "nothing drawn" differs from a box of no size,
    // and no origin point stretches the result.
    std::optional<Bounds> all;
    VisitBody<View>(unit,
                    [&](const View& view) { all = all ? all->Including(view.WorldBounds()) : view.WorldBounds(); });
    return all;
}

}  // namespace

SceneNode* UnitBody::MovingPart(const SceneNode* unit) {
    if (!unit) return nullptr;
    SceneNode* body = unit->FindChild(GaitVisualName);
    return body ? body : unit->FindChild(BossVisualName);
}

SceneNode& UnitBody::CreateOverlay(std::string name, SceneNode& parent) {
    SceneNode& node = SceneNode::Create(std::move(name), &parent);
    node.Add<NonBodyOverlay>();
    return node;
}

bool UnitBody::IsNonBodyOverlay(const SceneNode& part, const SceneNode& unit) {
    // The mark is tested before the unit ends the walk, so a mark on the unit itself counts. For a
    // part that isn't below the unit, the walk goes on to the root.
    for (const SceneNode* node = &part; node; node = node->Parent()) {
        if (node->Get<NonBodyOverlay>()) return true;
        if (node == &unit) return false;
    }
    return false;
}

std::vector<SpriteView*> UnitBody::VisibleSprites(const SceneNode& unit) { return VisibleParts<SpriteView>(unit); }

std::vector<MeshView*> UnitBody::VisibleMeshes(const SceneNode& unit) { return VisibleParts<MeshView>(unit); }

std::optional<Bounds> UnitBody::VisibleBounds(const SceneNode* unit) {
    if (!unit) return {};
    const auto sprites = VisibleBoundsOf<SpriteView>(*unit);
    // Meshes are measured only when no sprite is drawn; the two are not merged.
    return sprites ? sprites : VisibleBoundsOf<MeshView>(*unit);
}

Vector3 UnitBody::FloaterPosition(const SceneNode* unit, float extraY) {
    if (!unit) return {};
    const Vector3 place = unit->Position();
    const auto bounds = VisibleBounds(unit);
    // An extra height of 0.2 gives 0.75 above the unit's place.
    if (!bounds) return place + Vector3{0.0f, FloaterHeightWithoutBody + extraY, 0.0f};
    return {bounds->Center().x, bounds->max.y + extraY, place.z};
}

Vector3 UnitBody::Center(const SceneNode* unit) {
    if (!unit) return {};
    const Vector3 place = unit->Position();
    const auto bounds = VisibleBounds(unit);
    // The middle of the bounds gives x and y, while the depth stays the unit's own.
    return bounds ? Vector3{bounds->Center(), place.z} : place;
}

float UnitBody::EstimateWidth(const SceneNode* unit) {
    const auto bounds = VisibleBounds(unit);
    // A body 0.1 wide counts as 0.4. With nothing drawn, or no unit, the width is 1.
    return bounds ? std::max(NarrowestBody, bounds->Size().x) : 1.0f;
}
