// Short forms for building screens in code. Each makes one element and returns it; any element or node is a parent.
//
//     Image& card = Ui::Panel("Card", overlay, {0.28f, 0.34f, 0.72f, 0.66f}, Palette::SurfaceDeep);
//     Ui::Label("Title", card, {0.06f, 0.62f, 0.94f, 0.92f}, "退出游戏", {.size = 34, .bold = true});
//     Image& quit = Ui::Panel("Quit", card, {0.52f, 0.08f, 0.94f, 0.28f}, Color::White, redButton);
//     Ui::MakeButton(quit, [] { Application::Quit(); });
//     Ui::Label("T", quit, {}, "退出", {.size = 26, .bold = true});
#pragma once

#include <functional>
#include <string>

#include "Engine/UI/Button.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Layout.h"
#include "Engine/UI/LongList.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Slider.h"
#include "Engine/UI/TextField.h"
#include "Engine/UI/UiGroup.h"
#include "Engine/UI/UiText.h"

namespace Ui {

struct Parent {
    SceneNode& node;
    Parent(SceneNode& parent) : node(parent) {}
    Parent(const Component& parent) : node(parent.Node()) {}
};

// Where an element lies in its parent: a box given by fractions of the parent (the whole of it unless stated), or a
// fixed size at a point.
struct Place {
    Vector2 anchorMin{0.0f, 0.0f}, anchorMax{1.0f, 1.0f}, pivot{0.5f, 0.5f};
    Vector2 offsetMin, offsetMax;

    Place() = default;
    Place(float left, float bottom, float right, float top) : anchorMin(left, bottom), anchorMax(right, top) {}
    // The pivot lies at a position counted from a point of the parent.
    static Place At(Vector2 anchor, Vector2 size, Vector2 position = {}, Vector2 pivot = {0.5f, 0.5f});

    Place Inset(float left, float bottom, float right, float top) const;  // smaller by these canvas units
    Place Inset(float all) const { return Inset(all, all, all, all); }
};

UiRect& Create(std::string name, Parent parent, const Place& place);

// A plain rectangle, or a sprite with its border kept. Catches pointers.
Image& Panel(std::string name, Parent parent, const Place& place, Color color, SpritePtr sprite = nullptr);
// A sprite as large as fits. Lets pointers through.
Image& Picture(std::string name, Parent parent, const Place& place, SpritePtr sprite, Color color = Color::White);

struct LabelLook {
    float size = 24.0f;
    Color color = Color::White;
    Alignment alignment = Alignment::MiddleCenter;
    bool bold = false;
    float smallest = 0.0f;  // best fit between this and the size; 0 = always the size
    bool wrap = true;
    Overflow overflow = Overflow::Overflow;
    FontPtr font = nullptr;         // none = the default font
    float lineSpacing = 1.0f;       // × the line height
    float extraLineSpacing = 0.0f;  // added, in 1/100 of the size
    bool tags = true;
};
// Lets pointers through.
UiText& Label(std::string name, Parent parent, const Place& place, std::string text, const LabelLook& look = {});

Button& MakeButton(Graphic& background, std::function<void()> action);

void Outline(Graphic& graphic, Color color, Vector2 offset);
void Shadow(Graphic& graphic, Color color, Vector2 offset);

struct Arrangement {
    Padding padding;
    float spacing = 0.0f;
    Alignment alignment = Alignment::TopLeft;
    bool controlWidth = false, controlHeight = false;
    bool stretchWidth = false, stretchHeight = false;
};
LayoutGroup& Column(UiRect& rect, const Arrangement& arrangement);
LayoutGroup& Row(UiRect& rect, const Arrangement& arrangement);
LayoutElement& Height(Parent element, float height);  // what the element gets in a column

// Makes an element scroll: its child "Viewport" clips and takes drags, and "Content" in it is what moves.
ScrollView& Scroll(Parent frame, const Place& viewport, Color viewportColor, float wheelStep = 28.0f);
// Part of a scroll view's column: many rows of one height.
LongList& Rows(std::string name, Parent column, LongList::Rows rows);
// Along the right edge of the scroll view. The handle slides within a part of the track.
ScrollBar& AddScrollBar(ScrollView& view, float width, Color track, Color handle,
                        const Place& sliding = {0.14f, 0.02f, 0.86f, 0.98f});

}  // namespace Ui
