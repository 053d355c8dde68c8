// A screen with one of everything, to be looked at and measured.
#pragma once

#include "Engine/UI/Ui.h"

namespace SampleScreen {

// The pixel tests search the picture for Deep, Card and Faint, so these have to stay further apart
// than the tests' tolerance of 2 in 255 per channel.
inline constexpr Color Deep{0.07f, 0.09f, 0.14f}, Surface{0.13f, 0.16f, 0.24f}, Card{0.2f, 0.25f, 0.36f};
inline constexpr Color Call{0.18f, 0.5f, 0.85f}, Warm{0.95f, 0.72f, 0.26f}, Faint{0.62f, 0.68f, 0.8f};

// A bevelled plate of 24 × 24 pixels whose border of 4 stays as it is.
inline SpritePtr Plate(Color fill) {
    // Point filtering doesn't blend neighbouring texels, so the rim of one pixel keeps its hard
    // edge.
    const TexturePtr texture = Texture::Create(24, 24, Texture::Filter::Point);
    for (int y = 0; y < 24; ++y) {
        for (int x = 0; x < 24; ++x) {
            // The distance to the nearest edge: 0 on the outermost pixels, 1 on the ring that
            // carries the bevel, 2 and more inside.
            const int rim = std::min(std::min(x, 23 - x), std::min(y, 23 - y));
            // Adds the distances to the nearest side edge and the nearest level edge, so three
            // pixels go at each corner: (0, 0), (1, 0) and (0, 1) at the first one.
            const bool corner = std::min(x, 23 - x) + std::min(y, 23 - y) < 2;
            const Color light = y > 12 ? Math::Lerp(fill, Color::White, 0.35f) : Math::Lerp(fill, Color::Black, 0.35f);
            // The corner has to be asked first, because its pixels have a rim of 0 too and would
            // turn black.
            texture->Set(x, y, corner ? Color::Clear : rim == 0 ? Color::Black : rim == 1 ? light : fill);
        }
    }
    // The border of 4 holds the rim and the bevel, both within 2 pixels of the edge, so what
    // stretches is the 16 × 16 middle of plain fill.
    return Sprite::Create(texture, 24.0f, {0.5f, 0.5f}, {4.0f, 4.0f, 4.0f, 4.0f});
}

// Two lines of text fill the upper and the lower half of a row and leave 80 units free at the
// right for the ring. Both are longer than simple labels on purpose of the layout: one is cut by
// Truncate, the other by Ellipsis, when the width runs out.
inline void BuildRow(UiRect& row, int number) {
    Ui::Label("Head", row, Ui::Place(0.0f, 0.5f, 1.0f, 1.0f).Inset(14.0f, 2.0f, 80.0f, 2.0f),
              "<color=#9FACD0>[5]</color> <color=#F5C842>apple " + std::to_string(number) +
                  "</color>  【苹果；苹果树】【n.】【ˈæpl】",
              {.size = 24, .alignment = Alignment::MiddleLeft, .overflow = Overflow::Truncate});
    Ui::Label("Stats", row, Ui::Place(0.0f, 0.0f, 1.0f, 0.5f).Inset(14.0f, 2.0f, 80.0f, 2.0f),
              "攻击 +3.5 · 射程 0.28 · 例句：an apple a day keeps the doctor away",
              {.size = 20, .color = Faint, .alignment = Alignment::MiddleLeft, .overflow = Overflow::Ellipsis});
    // Centred 40 from the right edge and 48 wide, the ring takes the units from 64 to 16 before
    // that edge, which leaves 16 between it and the text.
    auto& ring = Ui::Panel("Ring", row, Ui::Place::At({1.0f, 0.5f}, {48.0f, 48.0f}, {-40.0f, 0.0f}), Warm);
    ring.SetType(Image::Type::Radial);
    // Fills by tenths and starts again after ten rows: row 0 shows 0.1, row 9 shows 1.0, row 10
    // shows 0.1. No ring is empty.
    ring.SetFillAmount(static_cast<float>(number % 10 + 1) * 0.1f);
}

// Borrowed pointers into the scene that Build has filled. They are of use only as long as that
// scene's nodes live, and nobody may delete through them.
struct Parts {
    Canvas* canvas;
    ScrollView* list;
    Image* card;
    Button* start;
};

// Builds a card with a scrolling list on the left and a column of controls on the right, into the
// running scene. The backdrop comes first because later siblings are drawn over it. The node names
// matter: the tests find List, Field, Title and Story by them.
inline Parts Build() {
    Canvas& canvas = Canvas::Create("Sample", 0);
    Ui::Panel("Back", canvas, {}, Deep);
    // White as the tint leaves the plate's own colours unchanged; the fill is already painted into
    // its texture.
    Image& card = Ui::Panel("Card", canvas, {0.04f, 0.06f, 0.62f, 0.94f}, Color::White, Plate(Surface));
    Ui::Label("Title", card, {0.03f, 0.9f, 0.6f, 0.99f}, "出发准备",
              {.size = 43, .alignment = Alignment::MiddleLeft, .bold = true});
    UiText& hint = Ui::Label("Hint", card, {0.4f, 0.9f, 0.97f, 0.99f}, "已装备 3 / 12 · 再收集 4 件法宝后扩容",
                             {.size = 22, .color = Warm, .alignment = Alignment::MiddleRight});
    Ui::Shadow(hint, Color::Black, {2.0f, -2.0f});

    Image& frame = Ui::Panel("List", card, {0.02f, 0.03f, 0.98f, 0.89f}, Deep);
    Ui::Outline(frame, Call.WithAlpha(0.7f), {3.0f, -3.0f});
    // The 24 units kept free at the right hold the scroll bar of 18 and a gap of 6.
    ScrollView& list = Ui::Scroll(frame, Ui::Place().Inset(4.0f, 4.0f, 24.0f, 4.0f), Color::Black.WithAlpha(0.01f));
    Ui::AddScrollBar(list, 18.0f, Surface, Faint);
    Ui::Column(
        *list.Content(),
        {.padding = Padding::All(10), .spacing = 8, .controlWidth = true, .controlHeight = true, .stretchWidth = true});
    // The width stays that of the list and only the height follows the rows: 30 × 96, 29 gaps of 8
    // and 2 × 10 of padding make 3132 units, far more than the window shows, so there is something
    // to scroll.
    list.Content()->Node().Add<SizeFitter>().SetFit(false, true);
    // One sprite serves all rows. A plate made inside the loop would give each row a texture of
    // its own and work against the limit on batches in the test.
    const SpritePtr rowPlate = Plate(Card);
    for (int i = 0; i < 30; ++i) {
        Image& row = Ui::Panel("Row" + std::to_string(i), *list.Content(), {}, Color::White, rowPlate);
        Ui::Height(row, 96.0f);
        BuildRow(row.Rect(), i);
    }

    UiRect& side = Ui::Create("Side", canvas, {0.65f, 0.06f, 0.96f, 0.94f});
    // The column places its children in the order in which they are created below, so moving a
    // block moves it on the screen.
    Ui::Column(side, {.spacing = 16, .controlWidth = true, .controlHeight = true, .stretchWidth = true});
    UiText& story =
        Ui::Label("Story", side, {},
                  "很久以前，词语拥有力量。每一个 <b>word</b> 都是一件法宝：<color=#5AC8FA>ice</color> 会冻住"
                  "敌人，<color=#FF7A59>fire</color> 会点燃道路。拼写正确，宝箱便会打开。",
                  {.size = 28, .alignment = Alignment::TopLeft});
    story.Node().SetName("Story");
    Image& slider = Ui::Panel("Slider", side, {}, Surface);
    Ui::Height(slider, 30.0f);
    // The handle's centre runs along the track, so its inset of 12 keeps the handle, 9 to each
    // side, 3 units inside the slider at both ends.
    UiRect& track = Ui::Create("Track", slider, Ui::Place().Inset(12.0f, 8.0f, 12.0f, 8.0f));
    Image& fill = Ui::Panel("Fill", track, {}, Call);
    Image& handle = Ui::Panel("Handle", track, Ui::Place::At({0.0f, 0.5f}, {18.0f, 30.0f}), Color::White, Plate(Warm));
    auto& control = slider.Node().Add<Slider>();
    control.SetParts(&fill.Rect(), &handle.Rect());
    control.SetTarget(&handle);
    control.SetValue(0.4f);

    Image& box = Ui::Panel("Field", side, {}, Deep);
    Ui::Outline(box, Faint, {1.0f, -1.0f});
    Ui::Height(box, 56.0f);
    // Placeholder and typed text get the same place, size and alignment, so the line doesn't jump
    // when one replaces the other.
    UiText& placeholder = Ui::Label("Placeholder", box, Ui::Place().Inset(12.0f, 4.0f, 12.0f, 4.0f), "搜索法宝",
                                    {.size = 24, .color = Faint, .alignment = Alignment::MiddleLeft});
    UiText& typed = Ui::Label("Text", box, Ui::Place().Inset(12.0f, 4.0f, 12.0f, 4.0f), "",
                              {.size = 24, .alignment = Alignment::MiddleLeft});
    box.Node().Add<TextField>().SetParts(&typed, &placeholder);

    Image& start = Ui::Panel("Start", side, {}, Color::White, Plate(Call));
    Ui::Height(start, 90.0f);
    Ui::Label("T", start, {}, "准备完毕！", {.size = 36, .bold = true, .smallest = 20});
    Button& button = Ui::MakeButton(start, [] {});
    Image& off = Ui::Panel("Off", side, {}, Color::White, Plate(Call));
    Ui::Height(off, 90.0f);
    Ui::Label("T", off, {}, "返回", {.size = 36, .bold = true});
    // The plate and the height are those of the start button, so the two differ on screen through
    // the disabled state and their labels.
    Ui::MakeButton(off, [] {}).SetInteractable(false);

    UiRect& keys = Ui::Create("Keys", side);
    Ui::Row(keys,
            {.spacing = 5, .controlWidth = true, .controlHeight = true, .stretchWidth = true, .stretchHeight = true});
    Ui::Height(keys, 80.0f);
    const SpritePtr keyPlate = Plate(Card);
    for (const char* letter : {"Q", "W", "E", "R", "T", "Y"}) {
        // The panel is created first, as the argument, and becomes its label's parent. One panel
        // is called T like the labels, so a search for that name is ambiguous.
        Ui::Label("T", Ui::Panel(letter, keys, {}, Color::White, keyPlate), {}, letter, {.size = 30, .bold = true});
    }
    return {&canvas, &list, &card, &button};
}

}  // namespace SampleScreen
