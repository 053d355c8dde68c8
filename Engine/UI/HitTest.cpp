// Which elements lie under a point.
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiGroup.h"

namespace {

// Takes a point from the parent's space into the element's own by undoing its pose. With unit axes
// the pose is a mere shift: offset (10, 5) turns (12, 9) into (2, 4), without the cost of an
// inverse.
Vector2 FromParent(const UiRect& rect, Vector2 point) {
    // Nearly every element is neither turned nor scaled, and lists have thousands of them.
    const Affine pose = rect.LocalPose();
    if (pose.xAxis == Vector2{1.0f, 0.0f} && pose.yAxis == Vector2{0.0f, 1.0f}) return point - pose.offset;
    return pose.Inverse().Apply(point);
}

// The constructor does the whole search and leaves the result in `found`. It walks against the
// drawing order, later siblings first and children before their parent, so the first hit is the
// topmost and the search can end there.
class HitTest {
public:
    HitTest(Vector2 pixels, bool onlyTopmost) : _pixels(pixels), _onlyTopmost(onlyTopmost) {
        const std::vector<Canvas*> canvases = Canvas::InOrder();
        for (auto canvas = canvases.rbegin(); canvas != canvases.rend() && !IsDone(); ++canvas) {
            const SceneNode& node = (*canvas)->Node();
            if (!(*canvas)->TakesHits()) continue;
            if ((*canvas)->IsRoot()) {
                Visit(*node.Rect(), pixels);
            } else if (IsReachable(*node.Rect())) {
                // Visit expects the point in the space of the rectangle's parent; for a root
                // canvas that is the pixels themselves.
                Visit(*node.Rect(), node.Parent()->ToLocal(pixels));
            }
        }
    }

    std::vector<SceneNode*> found;  // topmost first

private:
    bool IsDone() const { return _onlyTopmost && !found.empty(); }

    // A nested canvas is subject to the groups and masks around it.
    bool IsReachable(const UiRect& rect) const {
        // Starts above the canvas, as Visit checks the canvas's own group and mask.
        for (const UiRect* above = rect.ParentRect(); above; above = above->ParentRect()) {
            const auto& parts = above->Parts();
            if (parts.group && parts.group->IsActive() && !parts.group->TakesHits()) return false;
            if (parts.mask && parts.mask->IsActive() && !above->ContainsScreenPoint(_pixels)) return false;
        }
        return true;
    }

    void Visit(UiRect& rect, Vector2 pointInParent) {
        const auto& parts = rect.Parts();
        if (parts.group && parts.group->IsActive() && !parts.group->TakesHits()) return;
        const Vector2 scale = rect.Node().LocalScale();
        // A pose with a scale of 0 has no inverse.
        if (scale.x == 0.0f || scale.y == 0.0f) return;
        const Vector2 point = FromParent(rect, pointInParent);
        const bool inside = rect.LocalRect().Contains(point);
        // Children may stick out of their parent, so a point outside still goes on to them while
        // it is within Reach. An active mask cuts them off at the rectangle.
        if (!inside && (!rect.Reach().Contains(point) || (parts.mask && parts.mask->IsActive()))) return;

        const auto children = rect.Node().Children();
        for (auto child = children.rbegin(); child != children.rend() && !IsDone(); ++child) {
            UiRect* below = (*child)->Rect();
            // Nested canvases have their own turn in the constructor's loop; going into them here
            // would report their elements twice.
            if (below && (*child)->IsActiveSelf() && !below->Parts().canvas) Visit(*below, point);
        }
        const Graphic* graphic = parts.graphic;
        if (IsDone() || !inside || !graphic || !graphic->IsActive()) return;
        if (graphic->IsVisible() && graphic->IsHitTarget()) found.push_back(&rect.Node());
    }

    const Vector2 _pixels;
    const bool _onlyTopmost;
};

}  // namespace

std::vector<SceneNode*> Pointers::ElementsAt(Vector2 pixels) { return HitTest(pixels, false).found; }

SceneNode* Pointers::ElementAt(Vector2 pixels) {
    const HitTest test(pixels, true);
    return test.found.empty() ? nullptr : test.found.front();
}
