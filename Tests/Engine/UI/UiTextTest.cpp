/*
 * Checks how text looks and how its mesh behaves. The drawing tests put a label at a known pixel,
 * let the game step and read the picture back, on black ground, so colours can be worked out
 * exactly. The others need no picture: they read the label's mesh or the bounds of a text in the
 * world. Fonts are installed before the first label is made, and a label made in a loop is
 * destroyed before the next takes its place.
 */
#include "Engine/UI/UiText.h"
#include "Engine/UI/WorldText.h"

#include <map>

#include "Engine/Scene/World.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Ui.h"
#include "Tests/Engine/Graphics/PictureTest.h"
#include "Tests/Support/TestFonts.h"

namespace {

// Here a canvas unit is a device pixel.
class UiTextTest : public testing::Test {
protected:
    // With a match of 1 the height alone sets the scale, and 1080 / 1080 is 1.
    void SetUp() override {
        TestFonts::Install();
        _canvas = &Canvas::Create("Canvas", 0, 1.0f);
    }

    // Anchored at the screen's lower left with its pivot at the upper left, so the position is the
    // text box's top left corner in pixels. At {20, 500} the default bounds cover x from 20 to 420
    // and y from 500 down to 400.
    UiText& Put(std::string text, float size, Vector2 position, Vector2 bounds = {400.0f, 100.0f}) {
        auto& label = Ui::Create("Text", *_canvas, Ui::Place::At({0.0f, 0.0f}, bounds, position, {0.0f, 1.0f}))
                          .Node()
                          .Add<UiText>();
        label.SetText(std::move(text));
        label.SetSize(size);
        return label;
    }

    // The brightest green of each row of pixels in a box, from the top.
    std::vector<int> Rows(int left, int right, int top, int bottom) {
        // The label was only just made or changed, so a step has to draw it before the picture is
        // taken.
        _game.Step();
        const TexturePtr picture = _game.Picture();
        std::vector<int> rows;
        for (int y = top; y > bottom; --y) {
            int brightest = 0;
            for (int x = left; x < right; ++x) brightest = std::max<int>(brightest, picture->Get(x, y).g);
            rows.push_back(brightest);
        }
        return rows;
    }

    GameDriver _game{{.width = 1920, .height = 1080}};
    Canvas* _canvas = nullptr;
};

// A level stroke is one sharp row at every small size, wherever its element lies.
TEST_F(UiTextTest, SmallStrokesAreSharp) {
    ASSERT_TRUE(_game.CanDraw());
    for (const float size : {10.0f, 11.0f, 12.3f, 14.7f}) {
        // The factor puts the box at uneven heights, such as 486.3 for size 10 and 484.93 for 11,
        // where an unaligned stroke would spread over two rows.
        const UiText& label = Put("一", size, {20.0f, 500.0f - size * 1.37f});
        const std::vector<int> rows = Rows(22, 26, 520, 440);
        EXPECT_EQ(std::ranges::count_if(rows, [](int row) { return row > 200; }), 1) << size;
        // Together with the line above this means one bright row and no half-lit row beside it.
        EXPECT_EQ(std::ranges::count_if(rows, [](int row) { return row > 60; }), 1) << size;
        label.Node().Destroy();
    }
}

// A fading letter never shows the outline behind it.
TEST_F(UiTextTest, OutlinesStayBehindWhileFading) {
    ASSERT_TRUE(_game.CanDraw());
    UiText& label = Put("I", 200.0f, {100.0f, 500.0f}, {200.0f, 260.0f});
    label.SetOutline(0.3f, Color(0.0f, 0.0f, 1.0f));
    label.SetColor(Color(0.0f, 1.0f, 0.0f, 0.5f));
    _game.Step();
    const TexturePtr picture = _game.Picture();
    // A point in the middle of the letter's stem: 100 + 29.4 and 500 - 122, so pixel 129, 378.
    const Vector2 middle{100.0f + 0.147f * 200.0f, 500.0f - 0.61f * 200.0f};
    const Pixel inside = picture->Get(static_cast<int>(middle.x), static_cast<int>(middle.y));
    // Half of full green over black is 128. Any blue here would be the outline showing through the
    // faded letter.
    EXPECT_NEAR(inside.g, 128, 3);
    EXPECT_NEAR(inside.b, 0, 3);
    // The stroke is 18 wide, the outline about 9 more on each side.
    const Pixel outline = picture->Get(static_cast<int>(middle.x) - 14, static_cast<int>(middle.y));
    // 14 pixels from the middle lies halfway through the outline, which reaches from 9 to about
    // 18. Its own colour is opaque, so the 128 comes from the text's alpha.
    EXPECT_NEAR(outline.g, 0, 3);
    EXPECT_NEAR(outline.b, 128, 3);
}

// An outline nearly as wide as the letter's distance field can show still leaves the middle of the letter clear.
TEST_F(UiTextTest, WideOutlinesDoNotFillSmallLetters) {
    ASSERT_TRUE(_game.CanDraw());
    for (const float size : {16.0f, 20.0f, 28.0f}) {
        UiText& label = Put("口", size, {20.0f, 500.0f});
        label.SetOutline(0.6f, Color(0.0f, 1.0f, 0.0f));
        label.SetBold(true);
        const int middle = 20 + static_cast<int>(size * 0.5f);
        // A single column through the middle crosses the character's upper and lower stroke and
        // the empty space between them.
        const std::vector<int> rows = Rows(middle, middle + 1, 500, 440);
        const auto isBright = [](int row) { return row > 100; };
        const auto first = std::find_if(rows.begin(), rows.end(), isBright);
        // The base of a reverse iterator points one past the element found, so the range from
        // first includes the last bright row.
        const auto behind = std::find_if(rows.rbegin(), rows.rend(), isBright).base();
        // Without a bright row first would be the end and behind the beginning; stopping here
        // keeps min_element from an invalid range.
        ASSERT_LT(first, behind) << size;
        EXPECT_EQ(*std::min_element(first, behind), 0) << size;
        label.Node().Destroy();
    }
}

TEST_F(UiTextTest, SingleCharactersTakeColorsUntilTheTextChanges) {
    UiText& label = Put("好 ok", 40.0f, {20.0f, 500.0f});
    // Finds the colour of a drawn letter counted from the left. Each letter has four vertices, and
    // the map sorts them by the first one's x, whatever piece they are in. A space has no
    // vertices, so in this text 1 is the o, whose character index is 2.
    const auto colorOf = [&](int letter) {
        std::map<float, Color> fromTheLeft;
        for (const auto& piece : label.Mesh().pieces) {
            for (size_t i = 0; i < piece.vertices.size(); i += 4) {
                fromTheLeft[piece.vertices[i].position.x] = piece.vertices[i].color;
            }
        }
        return std::next(fromTheLeft.begin(), letter)->second;
    };
    // Characters are counted, not bytes: the first one alone takes three in UTF-8. The space
    // counts but isn't visible.
    EXPECT_EQ(label.CharacterCount(), 4);
    EXPECT_TRUE(label.IsCharacterVisible(0));
    EXPECT_FALSE(label.IsCharacterVisible(1));

    const Color gold(1.0f, 0.8f, 0.3f);
    label.SetCharacterColors(2, {gold, gold, gold, gold});
    EXPECT_EQ(colorOf(1), gold);
    EXPECT_EQ(colorOf(2), Color::White);
    // The new text has the same length and layout, so only the change of text can have dropped the
    // gold.
    label.SetText("好 OK");
    EXPECT_EQ(colorOf(1), Color::White);
}

TEST_F(UiTextTest, WorldTextsLieAroundTheirNodeAndStandUpright) {
    SceneNode& node = SceneNode::Create("Plate");
    node.SetPosition(Vector3{3.0f, 2.0f, 0.0f});
    // A text that turned with its node would be about 1.2 wide and 4 high, outside both tolerances
    // below.
    node.SetRotation(90.0f);
    WorldText& plate = node.Add<WorldText>();
    plate.SetText("英语老师");
    TextStyle style = plate.Style();
    style.size = 10.0f;
    plate.SetStyle(style);
    const Bounds bounds = plate.WorldBounds();
    EXPECT_NEAR(bounds.Center().x, 3.0f, 0.01f);
    EXPECT_NEAR(bounds.Center().y, 2.0f, 0.01f);
    EXPECT_NEAR(bounds.Size().x, 4.0f, 0.6f);  // one world unit a letter, and a margin
    EXPECT_NEAR(bounds.Size().y, 1.2f, 0.6f);
}

}  // namespace
