/*
 * Works out and applies the sizes and places of rectangles in groups and fitters after something
 * was touched. Each round of Run surveys the tree along the touched marks, arranges the stale
 * groups from the outside in and then tells the watchers, whose reactions may call for another
 * round. For each axis, measuring stores the members' wishes in `_wish` and placing reads them
 * there, so measuring has to come first. Width is finished before height, because the height of a
 * text depends on its width.
 */
#include "Engine/UI/LayoutPass.h"

#include <algorithm>

#include "Engine/Scene/World.h"
#include "Engine/UI/Graphic.h"

namespace {

// OnRectChanged may change sizes again; after so many rounds the rest waits for the next frame.
constexpr int MostRounds = 8;

// Makes a missing component and an inactive one the same case for the callers: null.
template <class T>
T* Active(T* part) {
    return part && part->IsActive() ? part : nullptr;
}

float Along(Vector2 v, int axis) { return axis == 0 ? v.x : v.y; }

// All active children.
template <class F>
void ForMembers(const UiRect& rect, F call) {
    for (const SceneNode* child : rect.Node().Children()) {
        UiRect* member = child->Rect();
        if (member && child->IsActiveSelf()) call(*member);
    }
}

}  // namespace

bool LayoutPass::Run(UiRect& top) {
    bool worked = false;
    for (int round = 0; round < MostRounds && (top._touched || top._touchedBelow); ++round) {
        worked = true;
        // A new pass for each round, so that its lists of stale and resized rectangles start
        // empty.
        LayoutPass pass;
        pass.Survey(top);
        // Survey lists inner groups before outer ones, so going backwards takes the outer first:
        // they decide how much room the inner ones get. Arranging a group also settles the groups
        // directly nested in it, which are then no longer stale and are skipped.
        for (auto rect = pass._stale.rbegin(); rect != pass._stale.rend(); ++rect) {
            if ((*rect)->_stale) pass.Arrange(**rect);
        }
        // Only after all groups are arranged, so that handlers see the finished sizes of this
        // round.
        pass.TellWatchers();
    }
    return worked;
}

// Marks the groups and fitters whose content has changed; true when the element's own preferred size may have changed.
bool LayoutPass::Survey(UiRect& rect) {
    bool contentChanged = false;
    if (std::exchange(rect._touchedBelow, false)) {
        for (const SceneNode* child : rect.Node().Children()) {
            UiRect* below = child->Rect();
            if (below && child->IsActiveSelf() && (below->_touched || below->_touchedBelow)) {
                // Not `||`, which would leave out the remaining children after the first one that
                // returns true.
                contentChanged |= Survey(*below);
            }
        }
    }
    const bool touched = std::exchange(rect._touched, false);
    if (touched) Report(rect);
    const auto& parts = rect.Parts();
    const bool arranges = Active(parts.layout) || Active(parts.fitter);
    // An element that arranges nothing doesn't pass on changes from below, as its own preferred
    // size doesn't come from its children. A group does, so a changed text in nested groups makes
    // the whole chain stale.
    if (!arranges || (!touched && !contentChanged)) return touched;
    rect._stale = true;
    _stale.push_back(&rect);
    return true;
}

void LayoutPass::Report(UiRect& rect) {
    // Compares with the size last reported, not with the last change: a size that went from 100 to
    // 120 and back in between is not news.
    if (rect._size == rect._reportedSize) return;
    rect._reportedSize = rect._size;
    if (rect.Parts().watchesSize) _resized.emplace_back(rect);
}

void LayoutPass::TellWatchers() {
    for (const Ref<UiRect>& rect : _resized) {
        // An earlier handler may have destroyed this element.
        if (!rect) continue;
        for (Component* component : rect->Node().GetAll<Component>()) {
            if (!component->IsActive()) continue;
            World::Guard(*component, "OnRectChanged", [component] { component->OnRectChanged(); });
        }
    }
}

// --- One group with the groups directly below it ---

void LayoutPass::Arrange(UiRect& rect) {
    const auto& parts = rect.Parts();
    const LayoutGroup* group = Active(parts.layout);
    const SizeFitter* fitter = Active(parts.fitter);
    // Width first, down through the nested groups, because Measure asks for heights at the width
    // that was just placed.
    for (const int axis : {0, 1}) {
        const UiRect::Wish wish = Measure(rect, axis);
        // Before the children are placed, since they share out the size set here.
        if (fitter && fitter->_fit[axis]) axis == 0 ? rect.SetWidth(wish.preferred) : rect.SetHeight(wish.preferred);
        if (group) PlaceChildren(rect, *group, axis);
    }
    Settle(rect);
}

// Unmarks the group and the groups in it, which have just been arranged with it.
void LayoutPass::Settle(UiRect& rect) {
    rect._touched = false;
    rect._stale = false;
    Report(rect);
    // Follows the same path as PlaceChildren, through groups directly inside groups. Groups
    // further down, below a plain element, keep their mark and get their own turn in Run.
    if (Active(rect.Parts().layout)) ForMembers(rect, [this](UiRect& member) { Settle(member); });
}

// What an element wishes along one axis. The content speaks first, a nested group or a graphic;
// then the values stated by a LayoutElement replace it, where they aren't negative.
UiRect::Wish LayoutPass::Measure(UiRect& rect, int axis) {
    const auto& parts = rect.Parts();
    UiRect::Wish wish;
    if (const LayoutGroup* group = Active(parts.layout)) wish = MeasureGroup(rect, *group, axis);

    const LayoutElement* element = Active(parts.element);
    const float preferred = element ? Along(element->Preferred(), axis) : -1.0f;
    // A stated size spares the graphic the question, which for texts means measuring.
    if (Graphic* graphic = Active(parts.graphic); graphic && preferred < 0.0f) {
        wish.preferred = std::max(wish.preferred, graphic->Preferred(axis, rect._size.x));
    }
    if (element) {
        if (const float minimum = Along(element->Minimum(), axis); minimum >= 0.0f) wish.minimum = minimum;
        if (preferred >= 0.0f) wish.preferred = preferred;
        if (const float flexible = Along(element->Flexible(), axis); flexible >= 0.0f) wish.flexible = flexible;
    }
    // Keeps preferred from falling below minimum, on which the shrinking in PlaceChildren relies:
    // minimum 50 with preferred 30 gives 50.
    wish.preferred = std::max(wish.preferred, wish.minimum);
    return wish;
}

// Adds up the wishes along the group and takes the largest across it. In a column with heights 20
// and 30, a spacing of 5 and 10 of padding above and below, the preferred height is 20 + 30 + 5 +
// 20 = 75. Flexible sizes get no padding, as they are shares and not lengths.
UiRect::Wish LayoutPass::MeasureGroup(UiRect& rect, const LayoutGroup& group, int axis) {
    const bool along = group._column == (axis == 1);
    UiRect::Wish total;
    int count = 0;
    ForMembers(rect, [&](UiRect& member) {
        const UiRect::Wish wish = member._wish[axis] = MeasureChild(member, group, axis);
        ++count;
        if (along) {
            total.minimum += wish.minimum;
            total.preferred += wish.preferred;
            total.flexible += wish.flexible;
        } else {
            total.minimum = std::max(total.minimum, wish.minimum);
            total.preferred = std::max(total.preferred, wish.preferred);
            total.flexible = std::max(total.flexible, wish.flexible);
        }
    });
    const Padding& padding = group._padding;
    const float besides = (axis == 0 ? padding.left + padding.right : padding.top + padding.bottom) +
                          (along && count > 1 ? group._spacing * static_cast<float>(count - 1) : 0.0f);
    total.minimum += besides;
    total.preferred += besides;
    return total;
}

UiRect::Wish LayoutPass::MeasureChild(UiRect& child, const LayoutGroup& group, int axis) {
    const auto& parts = child.Parts();
    const SizeFitter* fitter = Active(parts.fitter);
    const bool fits = fitter && fitter->_fit[axis];
    UiRect::Wish wish;
    // A nested group is measured even if its own wish is replaced below: this also fills the
    // `_wish` of its children, which PlaceChildren needs.
    if (group._control[axis] || fits || Active(parts.layout)) wish = Measure(child, axis);
    if (!group._control[axis]) {
        const LayoutElement* element = Active(parts.element);
        const float stated = element ? Along(element->Preferred(), axis) : -1.0f;
        // Without control the size is the stated one, else what the child's fitter wants, else the
        // one it has now. An unset minimum is −1 and has no effect here.
        const float own = stated >= 0.0f ? std::max(stated, Along(element->Minimum(), axis))
                          : fits         ? wish.preferred
                                         : Along(child._size, axis);
        // Minimum equals preferred, so the child doesn't shrink when room is short.
        wish = {own, own, 0.0f};
    }
    // Holds for children that aren't controlled too: their slot grows, and they are aligned within
    // it at their own size.
    if (group._stretch[axis]) wish.flexible = std::max(wish.flexible, 1.0f);
    return wish;
}

void LayoutPass::PlaceChildren(UiRect& rect, const LayoutGroup& group, int axis) {
    const Padding& padding = group._padding;
    const bool along = group._column == (axis == 1);
    const bool control = group._control[axis];
    const float align = Along(ShareBefore(group._alignment), axis);
    const float start = axis == 0 ? padding.left : padding.top;
    const float inner = Along(rect._size, axis) - start - (axis == 0 ? padding.right : padding.bottom);

    if (along) {
        UiRect::Wish total;
        int count = 0;
        ForMembers(rect, [&](const UiRect& member) {
            total.minimum += member._wish[axis].minimum;
            total.preferred += member._wish[axis].preferred;
            total.flexible += member._wish[axis].flexible;
            ++count;
        });
        const float room = inner - group._spacing * static_cast<float>(std::max(count - 1, 0));
        const float surplus = std::max(room - total.preferred, 0.0f);
        const float give = total.preferred - total.minimum;
        // How far to go from preferred to minimum. With preferred sizes 60 and 60, minimums 20 and
        // 40 and room for 90, it is (120 − 90) / 60 = 0.5, and the slots become 40 and 50. Beyond
        // 1 the children stay at their minimum and stick out.
        const float shortage = give > 0.0f ? Math::Clamp01((total.preferred - room) / give) : 0.0f;
        // Flexible children use up the surplus, so there is something to align only without them.
        float place = start + (total.flexible > 0.0f ? 0.0f : surplus * align);
        ForMembers(rect, [&](UiRect& member) {
            const UiRect::Wish& wish = member._wish[axis];
            float slot = wish.preferred - (wish.preferred - wish.minimum) * shortage;
            // A surplus of 30 with flexible sizes 1 and 2 is split into 10 and 20.
            if (total.flexible > 0.0f) slot += surplus * wish.flexible / total.flexible;
            const float size = control ? slot : wish.preferred;
            // A child smaller than its slot is aligned in it: a slot of 80, a size of 50 and a
            // share of 0.5 move it by 15. The next place follows from the slot, not from the
            // child.
            Place(member, axis, place + (slot - size) * align, size);
            place += slot + group._spacing;
        });
    } else {
        ForMembers(rect, [&](UiRect& member) {
            const UiRect::Wish& wish = member._wish[axis];
            float size = wish.preferred;
            // The minimum wins over the room: with 100 inside, preferred 150 and minimum 120, the
            // child gets 120 and sticks out.
            if (control) size = std::max(wish.flexible > 0.0f ? inner : std::min(wish.preferred, inner), wish.minimum);
            Place(member, axis, start + (inner - size) * align, size);
        });
    }

    // Last, because nested groups share out the sizes their rectangles have just received.
    ForMembers(rect, [&](UiRect& member) {
        if (const LayoutGroup* innerGroup = Active(member.Parts().layout)) PlaceChildren(member, *innerGroup, axis);
    });
}

// `start` counts from the parent's left or top edge. As y points up, it is negated for the height:
// start 10 and size 30 give offsets from −40 to −10 below the top. The other axis keeps its
// values.
void LayoutPass::Place(UiRect& child, int axis, float start, float size) {
    Vector2 anchor = child._anchorMin, min = child._offsetMin, max = child._offsetMax, anchorMax = child._anchorMax;
    if (axis == 0) {
        anchor.x = anchorMax.x = 0.0f;
        min.x = start;
        max.x = start + size;
    } else {
        anchor.y = anchorMax.y = 1.0f;
        max.y = -start;
        min.y = -start - size;
    }
    // A child that stays as it was needs no Update.
    if (anchor == child._anchorMin && anchorMax == child._anchorMax && min == child._offsetMin &&
        max == child._offsetMax) {
        return;
    }
    child._anchorMin = anchor;
    child._anchorMax = anchorMax;
    child._offsetMin = min;
    child._offsetMax = max;
    child.Update();
}
