// Buttons, sliders, text fields and lists, operated by pointer and keys.
#include "Engine/Base/Text.h"
#include "Tests/Engine/UI/UiTestSupport.h"

using ControlsTest = UiTest;

TEST_F(ControlsTest, ButtonShowsItsStateAndBlocksWhenDisabled) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    int behind = 0, clicks = 0;
    Ui::MakeButton(Ui::Panel("Behind", canvas, {}, Color::White), [&] { ++behind; });
    Image& image = Ui::Panel("Button", canvas, {0.0f, 0.0f, 0.5f, 0.5f}, Color::White);
    Button& button = Ui::MakeButton(image, [&] { ++clicks; });

    Press({50.0f, 50.0f});
    Frame(0.05);
    EXPECT_GT(image.StateTint().r, 0.83f);  // still fading
    Frame(0.1);
    EXPECT_FLOAT_EQ(image.StateTint().r, 0.82f);
    Release({50.0f, 50.0f});
    EXPECT_EQ(clicks, 1);

    auto& group = canvas.Node().Add<UiGroup>();
    group.SetInteractable(false);
    Frame(0.2);
    EXPECT_FLOAT_EQ(image.StateTint().a, 0.85f);
    Tap({50.0f, 50.0f});
    button.Click();
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(behind, 0);

    // Enter presses a selected button, letters don't; a press elsewhere takes the selection away.
    group.SetInteractable(true);
    Pointers::Select(&button.Node());
    Input::FeedKey(Key::A, true);
    Frame();
    Input::FeedKey(Key::Return, true);
    Frame();
    EXPECT_EQ(clicks, 2);
    Press({1500.0f, 900.0f});
    EXPECT_EQ(Pointers::Selected(), nullptr);
}

TEST_F(ControlsTest, SliderFollowsThePointerAndRaisesChangedForThePlayerOnly) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    Image& track =
        Ui::Panel("Slider", canvas, Ui::Place::At({0.0f, 0.0f}, {200.0f, 40.0f}, {}, {0.0f, 0.0f}), Color::White);
    Image& fill = Ui::Panel("Fill", track, {}, Color::White);
    Image& handle = Ui::Panel("Handle", track, Ui::Place::At({0.0f, 0.5f}, {18.0f, 30.0f}), Color::White);
    auto& slider = track.Node().Add<Slider>();
    slider.SetParts(&fill.Rect(), &handle.Rect());
    slider.SetRange(10.0f, 50.0f, true);
    std::vector<float> told;
    slider.Changed().Add([&](float value) { told.push_back(value); });
    slider.SetValue(30.0f);
    EXPECT_EQ(fill.Rect().Width(), 100.0f);
    EXPECT_EQ(handle.Rect().Size(), Vector2(18.0f, 30.0f));

    Press({104.0f, 20.0f});  // on the handle beside its middle: the handle stays
    Move({154.0f, 20.0f});
    Release({154.0f, 20.0f});
    Press({20.0f, 20.0f});  // on the track it jumps
    Move({-500.0f, 20.0f});
    Release({-500.0f, 20.0f});
    EXPECT_EQ(told, (std::vector<float>{40.0f, 14.0f, 10.0f}));
}

TEST_F(ControlsTest, ASliderInAListLeavesScrollingToTheList) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    UiRect& frame = Ui::Create("List", canvas, Ui::Place::At({0.0f, 0.0f}, {300.0f, 200.0f}, {}, {0.0f, 0.0f}));
    ScrollView& list = Ui::Scroll(frame, {}, Color::White);
    list.SetInertia(false);
    list.Content()->SetHeight(600.0f);
    Image& track = Ui::Panel("Slider", *list.Content(),
                             Ui::Place::At({0.0f, 1.0f}, {200.0f, 40.0f}, {0.0f, -100.0f}, {0.0f, 0.5f}), Color::White);
    Image& handle = Ui::Panel("Handle", track, Ui::Place::At({0.0f, 0.5f}, {18.0f, 30.0f}), Color::White);
    auto& slider = track.Node().Add<Slider>();
    slider.SetParts(nullptr, &handle.Rect());
    Frame();

    Press({150.0f, 100.0f});
    Move({152.0f, 120.0f});
    Move({155.0f, 170.0f});
    Release({155.0f, 170.0f});
    EXPECT_EQ(slider.Value(), 0.0f);
    EXPECT_NEAR(track.Rect().ScreenRect().Center().y, 150.0f, 1.0f);

    Press({50.0f, 150.0f});
    Move({100.0f, 155.0f});
    EXPECT_FLOAT_EQ(slider.Value(), 0.5f);
    Release({100.0f, 155.0f});
    Tap({150.0f, 150.0f});
    EXPECT_FLOAT_EQ(slider.Value(), 0.75f);
}

TEST_F(ControlsTest, TextFieldTakesChinesePasteAndLimits) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    Image& box =
        Ui::Panel("Field", canvas, Ui::Place::At({0.0f, 0.0f}, {400.0f, 60.0f}, {}, {0.0f, 0.0f}), Color::White);
    UiText& hint = Ui::Label("Placeholder", box, {}, "请输入", {});
    UiText& text = Ui::Label("Text", box, {}, "", {.alignment = Alignment::MiddleLeft});
    auto& field = box.Node().Add<TextField>();
    field.SetParts(&text, &hint);
    field.SetLimit(6);
    int changes = 0;
    std::string submitted;
    field.Changed().Add([&](const std::string&) { ++changes; });
    field.Submitted().Add([&](const std::string& line) { submitted = line; });

    Tap({50.0f, 30.0f});
    EXPECT_EQ(Pointers::Selected(), &box.Node());
    Input::FeedComposition("wo");
    Frame();
    EXPECT_FALSE(hint.IsVisible());
    EXPECT_EQ(text.Text(), "wo");
    EXPECT_EQ(field.Text(), "");
    Input::FeedComposition("");
    Input::FeedText("我确认");
    Frame();
    EXPECT_EQ(field.Text(), "我确认");
    EXPECT_EQ(changes, 1);

    // Units of UTF-16 count: two are left after one more character, enough for one outside of the basic plane.
    Input::SetClipboard("a\n😀b");
    Input::FeedKey(Key::Paste, true);
    Frame();
    EXPECT_EQ(field.Text(), "我确认a😀");
    Input::FeedKey(Key::Backspace, true);
    Frame();
    Input::FeedKey(Key::Backspace, false);
    Input::FeedKey(Key::Home, true);
    Frame();
    Input::FeedKey(Key::Delete, true);
    Frame();
    EXPECT_EQ(field.Text(), "确认a");

    field.SetFilter([](const std::string&, int index, char32_t typed) { return index == 0 ? Text::Upper(typed) : 0; });
    Input::FeedText("xy");
    Frame();
    EXPECT_EQ(field.Text(), "X确认a");
    Input::FeedKey(Key::Return, true);
    Frame();
    EXPECT_EQ(submitted, "X确认a");
    EXPECT_FALSE(field.IsActivated());
    EXPECT_EQ(Pointers::Selected(), nullptr);
}

// An input method reports nothing more once text entry has ended, so the field has to clear them itself.
TEST_F(ControlsTest, UnconfirmedLettersGoWhenTheFieldIsDeactivated) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    Image& box =
        Ui::Panel("Field", canvas, Ui::Place::At({0.0f, 0.0f}, {400.0f, 60.0f}, {}, {0.0f, 0.0f}), Color::White);
    UiText& text = Ui::Label("Text", box, {}, "", {.alignment = Alignment::MiddleLeft});
    auto& field = box.Node().Add<TextField>();
    field.SetParts(&text, nullptr);
    for (const bool isSeen : {true, false}) {
        SCOPED_TRACE(isSeen);
        field.SetText("ab");
        Tap({50.0f, 30.0f});
        Input::FeedComposition("wo");
        if (isSeen) {
            Frame();
            ASSERT_EQ(text.Text(), "abwo");
            Tap({800.0f, 500.0f});
        } else {
            field.Deactivate();
        }
        Frame();
        Tap({50.0f, 30.0f});
        EXPECT_EQ(text.Text(), "ab");
        Input::FeedKey(Key::Backspace, true);
        Frame();
        Input::FeedKey(Key::Backspace, false);
        EXPECT_EQ(field.Text(), "a");
        field.Deactivate();
    }
}

namespace {

// A list 400 high with a bar, and content of a given height.
ScrollView& MakeList(float contentHeight) {
    Image& frame = Ui::Panel("List", Canvas::Create("Canvas", 0),
                             Ui::Place::At({0.0f, 0.0f}, {300.0f, 400.0f}, {}, {0.0f, 0.0f}), Color::White);
    ScrollView& view = Ui::Scroll(frame, Ui::Place().Inset(0.0f, 0.0f, 18.0f, 0.0f), Color::Black);
    Ui::AddScrollBar(view, 18.0f, Color::Black, Color::White);
    view.Content()->SetHeight(contentHeight);
    return view;
}

}  // namespace

TEST_F(ControlsTest, ListScrollsWithinItsContent) {
    ScrollView& view = MakeList(1000.0f);
    Frame();
    EXPECT_EQ(view.Position(), 1.0f);
    Point(Input::PointerChange::Kind::Wheel, {50.0f, 50.0f}, 0, {0.0f, -3.0f});
    EXPECT_NEAR(view.Position(), 1.0f - 84.0f / 600.0f, 1e-4f);
    view.SetPosition(0.5f);
    EXPECT_NEAR(view.Content()->AnchoredPosition().y, 300.0f, 0.01f);
    const UiRect& handle = *view.Node().FindDescendant("Handle")->Rect();
    Frame();
    EXPECT_NEAR(handle.Height(), 384.0f * 0.4f, 0.1f);

    // Dragging the handle by a tenth of the bar scrolls by a sixth of the way.
    Press({290.0f, 200.0f});
    Move({290.0f, 238.4f});
    EXPECT_NEAR(view.Position(), 0.5f + 0.1f / 0.6f, 1e-3f);
    Release({290.0f, 238.4f});

    // Shorter content stays visible, and content that fits can't be scrolled.
    view.SetPosition(0.0f);
    view.Content()->SetHeight(500.0f);
    Frame();
    EXPECT_NEAR(view.Content()->AnchoredPosition().y, 100.0f, 0.01f);
    view.Content()->SetHeight(300.0f);
    view.SetPosition(0.0f);
    Frame();
    EXPECT_EQ(view.Position(), 1.0f);
    EXPECT_NEAR(view.Content()->AnchoredPosition().y, 0.0f, 0.01f);
}

TEST_F(ControlsTest, ListRunsOnAfterADrag) {
    ScrollView& view = MakeList(4000.0f);
    Frame();
    const auto offset = [&] { return view.Content()->AnchoredPosition().y; };
    Press({50.0f, 50.0f});
    for (int i = 1; i <= 10; ++i) Move({50.0f, 50.0f + 20.0f * static_cast<float>(i)});
    EXPECT_NEAR(offset(), 180.0f, 0.1f);  // from where the drag began
    Release({50.0f, 250.0f});
    const float released = offset();
    // 1000 units a second, halved every 0.3 s: 433 in all, half of that in the first 0.3 s.
    for (int i = 0; i < 15; ++i) Frame(0.02);
    EXPECT_NEAR(offset() - released, 216.0f, 35.0f);
    for (int i = 0; i < 200; ++i) Frame(0.02);
    EXPECT_NEAR(offset() - released, 433.0f, 60.0f);
    const float rest = offset();
    Frame();
    EXPECT_EQ(offset(), rest);
}

namespace {

// A row that is dragged sideways by itself and hands upright drags on to its list.
class Row : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    void OnBeginDrag(PointerEvent& event) override {
        _scrolls = std::fabs(event.delta.y) > std::fabs(event.delta.x) * 1.2f;
        if (_scrolls) GetInParents<ScrollView>()->OnBeginDrag(event);
    }
    void OnDrag(PointerEvent& event) override {
        if (_scrolls) GetInParents<ScrollView>()->OnDrag(event);
    }
    void OnEndDrag(PointerEvent& event) override {
        if (_scrolls) GetInParents<ScrollView>()->OnEndDrag(event);
    }

private:
    bool _scrolls = false;
};

}  // namespace

TEST_F(ControlsTest, ListFollowsTheLastFingerAndStopsWhenTapped) {
    ScrollView& view = MakeList(4000.0f);
    Image& row = Ui::Panel("Row", *view.Content(), {}, Color::White);
    row.Node().Add<Row>();
    int clicks = 0;
    Ui::MakeButton(row, [&] { ++clicks; });
    Frame();
    const auto offset = [&] { return view.Content()->AnchoredPosition().y; };

    // A flick of three frames keeps its speed: 1500 units a second run on for 650.
    Press({50.0f, 50.0f});
    for (const float y : {80.0f, 110.0f, 140.0f}) Move({50.0f, y});
    Release({50.0f, 140.0f});
    for (int i = 0; i < 10; ++i) Frame(0.02);
    EXPECT_GT(offset(), 60.0f + 200.0f);

    // The tap that stops the list doesn't click the row; the next one does.
    Press({50.0f, 50.0f});
    const float stopped = offset();
    Frame();
    Release({50.0f, 50.0f});
    Frame();
    EXPECT_EQ(offset(), stopped);
    EXPECT_EQ(clicks, 0);
    Tap({50.0f, 50.0f});
    EXPECT_EQ(clicks, 1);

    // The second finger takes over: moving or lifting the first one changes nothing.
    Press({50.0f, 100.0f}, 1);
    Move({50.0f, 120.0f}, 1);
    Press({90.0f, 100.0f}, 2);
    Move({90.0f, 120.0f}, 2);
    Move({50.0f, 300.0f}, 1);
    Release({50.0f, 300.0f}, 1);
    EXPECT_EQ(offset(), stopped);
    Move({90.0f, 150.0f}, 2);
    EXPECT_NEAR(offset(), stopped + 30.0f, 0.1f);

    // A finger that rests before it is lifted leaves the list at rest.
    for (int i = 0; i < 4; ++i) Frame();
    Release({90.0f, 150.0f}, 2);
    Frame();
    EXPECT_NEAR(offset(), stopped + 30.0f, 0.1f);

    // SetPosition ends the movement of a flick.
    Press({50.0f, 50.0f});
    for (const float y : {80.0f, 110.0f, 140.0f}) Move({50.0f, y});
    Release({50.0f, 140.0f});
    view.SetPosition(1.0f);
    for (int i = 0; i < 10; ++i) Frame(0.02);
    EXPECT_EQ(offset(), 0.0f);
}
