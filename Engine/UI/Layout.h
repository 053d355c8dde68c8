// Arranging children in rows and columns. Groups and fitters do their work in the layout step of a frame or when
// asked; inactive and destroyed children take no room.
#pragma once

#include "Engine/Text/TextLayout.h"  // Alignment
#include "Engine/UI/UiRect.h"

struct Padding {
    float left = 0.0f, right = 0.0f, top = 0.0f, bottom = 0.0f;
};

// A column or a row; new: no control, no stretching, top left.
class LayoutGroup : public Component {
public:
    void SetPadding(Padding padding);
    const Padding& GetPadding() const { return _padding; }
    void SetSpacing(float spacing);
    void SetAlignment(Alignment alignment);
    void SetControl(bool width, bool height);      // the group decides the children's size
    void SetStretch(bool width, bool height);      // and gives them what is left over

    bool IsColumn() const { return _column; }
    Vector2 MinimumSize() const;
    Vector2 PreferredSize() const;
    Vector2 FlexibleSize() const;

    void OnEnable() override;
    void OnDisable() override;

protected:
    explicit LayoutGroup(bool column) : _column(column) {}

private:
    friend class LayoutPass;
    Padding _padding;
    float _spacing = 0.0f;
    Alignment _alignment = Alignment::TopLeft;
    bool _controlWidth = false, _controlHeight = false;
    bool _stretchWidth = false, _stretchHeight = false;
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

// What an element asks of its group; values below 0 come from its content.
class LayoutElement : public Component {
public:
    void SetMinimum(float width, float height);
    void SetPreferred(float width, float height);
    void SetFlexible(float width, float height);
    void SetIgnored(bool ignored);                 // takes no part in its group's layout
    Vector2 Minimum() const { return _minimum; }
    Vector2 Preferred() const { return _preferred; }
    Vector2 Flexible() const { return _flexible; }
    bool IsIgnored() const { return _ignored; }

private:
    Vector2 _minimum{-1.0f, -1.0f}, _preferred{-1.0f, -1.0f}, _flexible{-1.0f, -1.0f};
    bool _ignored = false;
};

// Makes its own rectangle as large as its content prefers.
class SizeFitter : public Component {
public:
    void SetFit(bool width, bool height);
    bool FitsWidth() const { return _width; }
    bool FitsHeight() const { return _height; }

private:
    bool _width = false, _height = false;
};

namespace Layout {

void MarkChanged(SceneNode& node);   // its group and everything that depends on it are laid out anew
void RebuildNow(UiRect& rect);       // this rectangle and all below, synchronously
void Run();                          // whatever changed; the layout step of a frame

}  // namespace Layout
