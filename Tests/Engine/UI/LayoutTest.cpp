// Rows, columns and fitters against rectangles worked out by hand.
#include "Tests/Engine/UI/UiTestSupport.h"

namespace {

// Stands for a text of ten letters of 20 × 30 units: prefers one line, and needs more lines when it is narrower.
class Letters : public Graphic {
public:
    Vector2 PreferredSize() const override { return {200.0f, 30.0f}; }
    // 150 wide gives two lines of up to seven letters, 60 high. Below 100 it stays at three lines.
    float PreferredHeight(float width) const override {
        return width >= 200.0f ? 30.0f : width >= 100.0f ? 60.0f : 90.0f;
    }
    int builds = 0;

protected:
    void Build(UiMesh&) override { ++builds; }
};

// Grows its own row once it knows how wide it is.
class Growing : public Component {
public:
    void OnRectChanged() override {
        ++calls;
        // -1 leaves the width unstated. The height depends on the width alone, so the layout that
        // follows this change finds the same value again and settles. Needs a LayoutElement on the
        // same node.
        Get<LayoutElement>()->SetPreferred(-1.0f, Node().Rect()->Width() * 0.1f);
    }
    int calls = 0;
};

// Puts boxes at known places so that expected rectangles can be written in screen coordinates. A
// test either calls Layout::RebuildNow for one box or lets Frame do the layout.
class LayoutTest : public UiTest {
protected:
    // 1000 × 600 with its lower left corner at (100, 100).
    UiRect& Box(const char* name = "Box") {
        // The pivot is the lower left corner, so SetWidth and SetHeight leave it at (100, 100) and
        // move the right and upper edges.
        return Ui::Create(name, Canvas::Create("Canvas", 0),
                          Ui::Place::At({0.0f, 0.0f}, {1000.0f, 600.0f}, {100.0f, 100.0f}, {0.0f, 0.0f}));
    }
    static UiRect& Add(UiRect& parent, Vector2 size = {100.0f, 100.0f}) {
        return Ui::Create("Child", parent, Ui::Place::At({0.5f, 0.5f}, size));
    }
};

}  // namespace

TEST_F(LayoutTest, KeysShareTheWidthOfTheirRow) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    // On 1920 × 1080 this is 1728 × 399.6, with its left edge at 96.
    UiRect& keyboard = Ui::Create("Keyboard", canvas, {0.05f, 0.015f, 0.95f, 0.385f});
    Ui::Column(keyboard, {.padding = {10, 10, 8, 8},
                          .spacing = 6,
                          .alignment = Alignment::MiddleCenter,
                          .controlWidth = true,
                          .controlHeight = true,
                          .stretchWidth = true,
                          .stretchHeight = true});
    std::vector<std::vector<UiRect*>> keys;
    for (const int count : {10, 9, 8}) {
        UiRect& row = Ui::Create("Row", keyboard);
        const bool last = count == 8;
        // Padding reads left, right, top, bottom. The last row is indented by 28 on the left.
        Ui::Row(row, {.padding = {last ? 28.0f : 4.0f, last ? 8.0f : 4.0f, 0, 0},
                      .spacing = 5,
                      .alignment = Alignment::MiddleCenter,
                      .controlWidth = true,
                      .controlHeight = true,
                      .stretchWidth = true,
                      .stretchHeight = true});
        // One share of the height for each row; the width is left unstated.
        row.Node().Add<LayoutElement>().SetFlexible(-1.0f, 1.0f);
        keys.emplace_back();
        for (int i = 0; i < count; ++i) {
            Image& key = Ui::Panel("Key", row, {}, Color::White);
            auto& element = key.Node().Add<LayoutElement>();
            element.SetMinimum(36.0f, -1.0f);
            // Shares divide what remains after the minimum widths. The last key of the last row
            // gets 1.35 of them, which makes 8.35 in that row.
            element.SetFlexible(last && i == 7 ? 1.35f : 1.0f, -1.0f);
            Ui::Label("T", key, {}, "Q", {.size = 26});
            keys.back().push_back(&key.Rect());
        }
    }
    Layout::RebuildNow(keyboard);
    // (399.6 - 16 - 12) / 3 = 123.87 for each row. In the first row 1708 - 8 - 45 leaves 1655 for
    // ten equal keys.
    EXPECT_NEAR(keys[0][0]->Height(), 123.9f, 0.05f);
    EXPECT_NEAR(keys[0][9]->Width(), 165.5f, 0.05f);
    // 1672 wide inside, 7 gaps, 8 × 36 as a base and 8.35 shares of the rest.
    EXPECT_NEAR(keys[2][0]->Width(), 36.0f + (1672.0f - 35.0f - 288.0f) / 8.35f, 0.05f);
    EXPECT_NEAR(keys[2][7]->ScreenRect().Max().x, 96.0f + 10.0f + 1708.0f - 8.0f, 0.05f);
}

TEST_F(LayoutTest, ColumnSharesSurplusAndShortage) {
    UiRect& box = Box();
    Ui::Column(box, {.padding = {10, 20, 30, 40},
                     .spacing = 5,
                     .alignment = Alignment::MiddleRight,
                     .controlWidth = true,
                     .controlHeight = true});
    UiRect& text = Add(box);
    text.Node().Add<Letters>();
    UiRect& bar = Add(box);
    auto& element = bar.Node().Add<LayoutElement>();
    element.SetMinimum(50.0f, 20.0f);
    element.SetPreferred(300.0f, 100.0f);
    Layout::RebuildNow(box);
    // Nothing grows: 135 of 530 are used, the rest lies half above and half below.
    ExpectRect(text.ScreenRect(), {1080.0f - 200.0f, 700.0f - 30.0f - 197.5f - 30.0f, 200.0f, 30.0f});
    // Without stretching, both children keep their preferred width and end at the right padding,
    // 1100 - 20 = 1080.
    ExpectRect(bar.ScreenRect(), {1080.0f - 300.0f, 700.0f - 30.0f - 197.5f - 135.0f, 300.0f, 100.0f});

    // Only the bar has shares, so it takes everything the text leaves: 530 - 30 - 5 = 495 in
    // height and the full 970 in width.
    element.SetFlexible(1.0f, 2.0f);
    Layout::RebuildNow(box);
    ExpectRect(bar.ScreenRect(), {110.0f, 140.0f, 970.0f, 495.0f});

    // 60 high inside, 5 between: 55 for a preferred height of 130 and a minimum of 20.
    box.SetHeight(130.0f);
    Layout::RebuildNow(box);
    // Each child gives up the same part of the distance between its preferred and minimum height.
    // Here that is 75 / 110 = 0.68: the text, which has no minimum, gets 9.5 and the bar 45.5,
    // together 55.
    const float share = (130.0f - 55.0f) / (130.0f - 20.0f);
    EXPECT_NEAR(text.Height(), 30.0f * (1.0f - share), 0.05f);
    EXPECT_NEAR(bar.Height(), 100.0f - 80.0f * share, 0.05f);
}

TEST_F(LayoutTest, UncontrolledChildrenKeepTheirSizeUnlessTheyStateOne) {
    UiRect& box = Box();
    Ui::Row(box, {.spacing = 10, .alignment = Alignment::MiddleLeft});
    UiRect& own = Add(box, {70.0f, 40.0f});
    UiRect& stated = Add(box, {70.0f, 40.0f});
    // A stated width counts even though the row doesn't control widths. The height is unstated and
    // stays 40.
    stated.Node().Add<LayoutElement>().SetPreferred(200.0f, -1.0f);
    UiRect& hidden = Add(box);
    UiRect& last = Add(box);
    hidden.Node().SetActive(false);
    Layout::RebuildNow(box);
    ExpectRect(own.ScreenRect(), {100.0f, 380.0f, 70.0f, 40.0f});
    ExpectRect(stated.ScreenRect(), {180.0f, 380.0f, 200.0f, 40.0f});
    // The hidden child takes neither room nor a gap: 180 + 200 + 10 = 390. Children are centred
    // one by one, so a height of 40 starts at 380 and one of 100 at 350.
    ExpectRect(last.ScreenRect(), {390.0f, 350.0f, 100.0f, 100.0f});

    // The next layout notices children that were shown, destroyed or reordered.
    hidden.Node().SetActive(true);
    own.Node().Destroy();
    last.Node().MoveToFirst();
    Layout::RebuildNow(box);
    EXPECT_NEAR(last.ScreenRect().x, 100.0f, 0.05f);
    // The order is now last, stated, hidden: 100 + 100 + 10 + 200 + 10 = 420.
    EXPECT_NEAR(hidden.ScreenRect().x, 420.0f, 0.05f);
}

TEST_F(LayoutTest, FittedListGrowsWithNestedContent) {
    UiRect& box = Box();
    ScrollView& view = Ui::Scroll(box, Ui::Place().Inset(4.0f), Color::Black);
    UiRect& content = *view.Content();
    Ui::Column(content, {.padding = Padding::All(10),
                         .spacing = 6,
                         .alignment = Alignment::TopCenter,
                         .controlWidth = true,
                         .controlHeight = true,
                         .stretchWidth = true});
    // Fits the height alone. The width stays that of the view, 1000 - 2 × 4 = 992.
    content.Node().Add<SizeFitter>().SetFit(false, true);
    std::vector<UiRect*> rows;
    for (int i = 0; i < 3; ++i) {
        UiRect& row = Ui::Create("Row", content);
        Ui::Row(row, {.padding = {0, 0, 5, 5}, .controlWidth = true, .controlHeight = true, .stretchHeight = true});
        Add(row).Node().Add<Letters>();
        rows.push_back(&row);
    }
    Frame();
    // 3 × (30 + 10) + 2 × 6 + 20
    EXPECT_NEAR(content.Height(), 152.0f, 0.05f);
    // The view ends at 700 - 4 = 696, and the rows are 992 - 20 = 972 wide.
    ExpectRect(rows[1]->ScreenRect(), {114.0f, 696.0f - 10.0f - 40.0f - 6.0f - 40.0f, 972.0f, 40.0f});

    // Too narrow for one line: heights follow the width that the text really gets.
    box.SetWidth(178.0f);
    Frame();
    // The text gets 178 - 8 - 20 = 150, so it takes two lines: 60 + 10 = 70 for a row and 3 × 70 +
    // 12 + 20 = 242 for the list. Widths must be settled before heights are asked for.
    EXPECT_NEAR(rows[0]->Height(), 70.0f, 0.05f);
    EXPECT_NEAR(content.Height(), 242.0f, 0.05f);
}

TEST_F(LayoutTest, SizeCallbackIsLaidOutInTheSameStep) {
    UiRect& box = Box();
    Ui::Column(box, {.controlWidth = true, .controlHeight = true, .stretchWidth = true});
    UiRect& first = Add(box);
    first.Node().Add<LayoutElement>();
    auto& growing = first.Node().Add<Growing>();
    UiRect& second = Add(box);
    Ui::Height(second, 50.0f);
    Frame();
    // A width of 1000 makes a height of 100, known only once the callback has run. The second
    // child must stand below it, at 700 - 100, by the end of the same frame.
    EXPECT_NEAR(first.Height(), 100.0f, 0.05f);
    EXPECT_NEAR(second.ScreenRect().Max().y, 600.0f, 0.05f);
    const int calls = growing.calls;
    Frame();
    // A layout that has settled must not call back again, or every frame would lay out anew.
    EXPECT_EQ(growing.calls, calls);
}

TEST_F(LayoutTest, LongListsHaveOnlyTheRowsThatAreNear) {
    ScrollView& view = Ui::Scroll(Box(), {}, Color::Black);
    Ui::Column(*view.Content(), {.controlWidth = true, .controlHeight = true, .stretchWidth = true});
    view.Content()->Node().Add<SizeFitter>().SetFit(false, true);
    Ui::Height(Ui::Create("Above", *view.Content()), 50.0f);
    LongList::Rows rows{.count = 100,
                        .height = 90.0f,
                        .spacing = 10.0f,
                        .name = [](int row) { return "Row" + std::to_string(row); },
                        .build = [](UiRect& row, int) { Ui::Panel("Fill", row, {}, Color::White); }};
    LongList& list = Ui::Rows("Rows", *view.Content(), rows);
    // A row exists exactly when the list has a child with its name.
    const auto find = [&](const char* name) { return list.Node().FindChild(name); };
    Frame();
    // Rows are 100 apart and begin below the 50 of Above. Row5 covers 550 to 640 and is cut by the
    // view's edge at 600; Row10 begins only at 1050.
    EXPECT_TRUE(find("Row0") && find("Row5"));
    EXPECT_FALSE(find("Row10"));
    // All 100 rows and their 99 gaps count, whether they exist or not, so the scroll range is
    // right from the start.
    EXPECT_EQ(view.Content()->Height(), 50.0f + 100 * 100.0f - 10.0f);

    view.Reveal(list.Row(60), 0.0f);  // Row creates it
    Frame();
    const SceneNode* shown = find("Row60");
    ASSERT_TRUE(shown);
    // The row's content must be built and laid out as well, not just its node.
    EXPECT_EQ(shown->FindChild("Fill")->Rect()->Size(), Vector2(1000.0f, 90.0f));
    EXPECT_TRUE(find("Row62"));
    // Row60 begins at 6050 and Row30 at 3050, so the jump passes Row30 without creating it and
    // drops Row0.
    EXPECT_FALSE(find("Row0") || find("Row30") || find("Row99"));

    rows.count = 3;
    list.Show(rows);
    Frame();
    // 50 + 3 × 100 - 10 = 340 fits into a view of 600, so nothing is left to scroll, and Row60
    // must be gone.
    EXPECT_EQ(view.Position(), 1.0f);
    EXPECT_EQ(list.Node().ChildCount(), 3);
}
