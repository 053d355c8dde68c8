// What the battle's panels and the menu's screens are made of, on top of Engine/UI/Ui.h. Buttons are in GameButton.h,
// sorting orders in CanvasOrders.h.
//
//     Image& dim = Kit::Modal("ShopPanel", hudCanvas, CanvasOrders::Shop, Kit::Dim, [this] { HideShopPanel(); });
//     Image& card = Kit::Card("Card", dim, {0.12f, 0.08f, 0.88f, 0.92f}, UiPalette::SurfaceDeep);
//     Kit::Header(card, {0.0f, 0.88f, 1.0f, 1.0f}, "英语老师", {.size = 34.0f, .bold = true});
//     UiRect& rows = *Kit::List(Ui::Create("Goods", card, {0.02f, 0.02f, 0.98f, 0.86f})).Content();
#pragma once

#include <string>
#include <string_view>

#include "Engine/UI/Ui.h"
#include "UI/UiPalette.h"

namespace Kit {

// --- Boxes: they let pointers through ---

struct Edge {
    int chamfer = 2, border = 2;  // pixels of the painted picture
};
Image& LightBox(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill, Edge edge = {});
Image& OutlineBox(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill, Edge edge = {});  // black

// Boxes with a title at their left: over a card, and over a section of it.
Image& Header(Ui::Parent card, const Ui::Place& place, const std::string& title, Ui::LabelLook look);
Image& Band(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill, const std::string& title,
            Ui::LabelLook look);

// --- Dialogs ---

inline constexpr Color Dim = UiPalette::P07.WithAlpha(0.82f);

// A canvas of its own that covers the screen, dims what lies behind and catches every press beside the dialog's card.
// With an action such a press runs it, which usually closes the dialog.
Image& Modal(std::string name, Ui::Parent parent, int sortingOrder, Color dim = Dim,
             std::function<void()> onPressBeside = nullptr);
// Replaces an open one of the same name: two pointers can press the button that opens it in the same frame.
Image& Modal(std::string name, int sortingOrder, Color dim = Dim, std::function<void()> onPressBeside = nullptr);

// Whether one is open above this sorting order.
bool IsModalOpenOver(int sortingOrder);

// An outline box that presses don't go through.
Image& Card(std::string name, Ui::Parent modal, const Ui::Place& place, Color fill, Edge edge = {});

// Lets an element react to presses up to so many canvas units beside it. It looks the same.
void Reach(Ui::Parent pressed, float beside);

// --- Lists ---

struct ListLook {
    Ui::Place viewport = Ui::Place().Inset(4.0f, 4.0f, 24.0f, 4.0f);  // within the frame, beside the scroll bar
    Padding padding = Padding::All(4.0f);
    float spacing = 8.0f;
    float barWidth = 18.0f;  // 0 = no scroll bar
    float wheelStep = 28.0f;
};
// Makes an element a list that scrolls. Rows are children of its Content(): as wide as the list, and as high as they
// ask for (Ui::Height) or their texts need.
ScrollView& List(Ui::Parent frame, const ListLook& look = {});

// A text as a row of its own, as high as it needs.
UiText& Paragraph(std::string name, Ui::Parent list, std::string text, Ui::LabelLook look, float smallestHeight = 0.0f);

// --- Typing ---

// A line to type into, with a hint as long as it is empty. The limit counts UTF-16 units.
TextField& Input(std::string name, Ui::Parent parent, const Ui::Place& place, const std::string& hint, int limit);

// --- Texts ---

// For words, meanings and examples that become part of a text with tags: replaces "<" and ">" by wide look-alikes, so
// that they can't begin a tag. Call TmpTextHelper::NormalizeForLatinFont before this, not after: it turns "《" into "<".
std::string Escape(std::string_view text);

}  // namespace Kit
