// Arranges children in rows and columns, in the layout step of each frame or at once by Layout::RebuildNow. Inactive
// and destroyed children take no room. Arranged children are anchored to their parent's top left corner.
//
// Along the group, a controlled child gets its preferred size and, by its flexible size, a share of the room that is
// left; a stretched one has a flexible size of at least 1. When room is short, all children shrink by the same share of
// the difference between their preferred and minimum size. Across the group, a child fills the group when it is
// stretched or flexible, and else has its preferred size. A child that isn't controlled keeps its own size, unless a
// LayoutElement states a preferred one.
#pragma once

#include "Engine/Text/Alignment.h"
#include "Engine/UI/UiRect.h"

struct Padding {
    float left = 0.0f, right = 0.0f, top = 0.0f, bottom = 0.0f;

    static Padding All(float margin) { return {margin, margin, margin, margin}; }
    bool operator==(const Padding&) const = default;
};

// A column or a row. At first it controls and stretches nothing and aligns to the top left.
class LayoutGroup : public Component {
public:
    void SetPadding(Padding padding);
    void SetSpacing(float spacing);
    float Spacing() const { return _spacing; }
    void SetAlignment(Alignment alignment);
    void SetControl(bool width, bool height);  // the group decides the children's size
    void SetStretch(bool width, bool height);  // and gives them the room that is left

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    explicit LayoutGroup(bool column) : _column(column) {}

private:
    friend class LayoutPass;
    void Changed();

    Padding _padding;
    float _spacing = 0.0f;
    Alignment _alignment = Alignment::TopLeft;
    bool _control[2] = {false, false};  // width, height
    bool _stretch[2] = {false, false};
    const bool _column;
};

class ColumnLayout : public LayoutGroup {
public:
    ColumnLayout() : LayoutGroup(true) {}
};
class RowLayout : public LayoutGroup {
public:
    RowLayout() : LayoutGroup(false) {}
};

// The sizes that an element asks of its group. For values below 0 its content decides: a text's preferred size, the sum
// of a nested group, 0 for an image.
class LayoutElement : public Component {
public:
    void SetMinimum(float width, float height);
    void SetPreferred(float width, float height);
    void SetFlexible(float width, float height);
    Vector2 Minimum() const { return _minimum; }
    Vector2 Preferred() const { return _preferred; }
    Vector2 Flexible() const { return _flexible; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Set(Vector2& value, Vector2 to);

    Vector2 _minimum{-1.0f, -1.0f}, _preferred{-1.0f, -1.0f}, _flexible{-1.0f, -1.0f};
};

// Makes its own rectangle as large as its content prefers.
class SizeFitter : public Component {
public:
    void SetFit(bool width, bool height);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class LayoutPass;
    bool _fit[2] = {false, false};
};

namespace Layout {

void RebuildNow(UiRect& rect);  // this rectangle and all that belongs to it, synchronously

}  // namespace Layout
