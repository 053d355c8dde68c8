// Which element a pointer hits, and which components get its events.
#include "Engine/Graphics/Camera.h"
#include "Engine/Physics/Collider.h"
#include "Tests/Engine/UI/UiTestSupport.h"

namespace {

// Feeds presses, moves, releases and keys to the interface and checks which components hear of
// them, and in which order. The small components below append a word for each event to this one
// string, and a test compares the whole string with the expected sequence. Taking the text through
// Heard empties it, so each expectation covers just the events since the last call. Tests about
// timing pass frames with chosen lengths between the taps.
std::string s_heard;

// Returns the text and leaves an empty one. Called for its effect alone, it discards events that a
// test doesn't care about.
std::string Heard() { return std::exchange(s_heard, {}); }

// Writes its node's name with each event, so the text shows which element handled it. Two on one
// node write twice.
class Listener : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
public:
    void OnPointerDown(PointerEvent&) override { s_heard += Node().Name() + ".down "; }
    void OnPointerUp(PointerEvent&) override { s_heard += Node().Name() + ".up "; }
    void OnPointerClick(PointerEvent& event) override {
        s_heard += Node().Name() + ".click" + std::to_string(event.clickCount) + " ";
    }
};

class Draggable : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    void OnBeginDrag(PointerEvent& event) override {
        // delta is the whole way since the press when a drag begins: pressed at 50 and moved to 54
        // and 57, it is 7, not 3.
        s_heard += Node().Name() + ".begin " + std::to_string(Math::ToInt(event.delta.x)) + " ";
        // After this the press counts as a plain one again: neither OnDrag nor OnEndDrag follows,
        // and the click stays possible.
        if (refuses) event.CancelDrag();
    }
    void OnDrag(PointerEvent&) override { s_heard += Node().Name() + ".drag "; }
    void OnEndDrag(PointerEvent&) override { s_heard += Node().Name() + ".end "; }
    bool refuses = false;
};

// Drags from the first pixel, without the distance that Draggable has to wait for.
class Stick : public Component, public IDrag {
public:
    void OnDrag(PointerEvent&) override { s_heard += "stick "; }
    bool DragsAtOnce() const override { return true; }
};

class Target : public Component, public IDrop {
public:
    // The dragged node must still exist here, which is why the drop has to come before the end of
    // the drag.
    void OnDrop(PointerEvent& event) override { s_heard += Node().Name() + ".drop " + event.dragged->Name() + " "; }
};

// Sits on the parent of the node with the collider, so a tap has to find its handler by going up
// from the body.
class Monster : public Component, public IWorldTap {
public:
    void OnWorldTap(PointerEvent&) override { s_heard += Node().Name() + ".tapped "; }
};

// Builds its content in its first frame.
class Chest : public Component, public IPointerClick {
public:
    void OnFirstFrame() override { s_heard += "built "; }
    void OnPointerClick(PointerEvent&) override { s_heard += "opened "; }
};

class PointerTest : public UiTest {
protected:
    void SetUp() override {
        UiTest::SetUp();
        // The text is global, so what an earlier test left unread has to go.
        Heard();
    }
    // Names of the elements at a point, topmost first.
    static std::string At(Vector2 pixels) {
        std::string names;
        for (const SceneNode* node : Pointers::ElementsAt(pixels)) names += node->Name() + " ";
        return names;
    }
    // Takes the lower left corner and the size in units of the parent, which makes overlaps easy
    // to read from the numbers.
    static Image& Add(const char* name, Ui::Parent parent, Rect rect) {
        return Ui::Panel(name, parent, Ui::Place::At({0.0f, 0.0f}, rect.Size(), rect.Min(), {0.0f, 0.0f}),
                         Color::White);
    }
    // 0.4 seconds, longer than a double click and long enough for a new element to accept taps.
    // Short frames matter: one long frame doesn't count as time in which the player could see it.
    static void Rest() {
        for (int i = 0; i < 8; ++i) Frame(0.05);
    }
    static constexpr Vector2 Middle{50.0f, 50.0f};
};

}  // namespace

TEST_F(PointerTest, HitsGoThroughOrdersMasksAndGroups) {
    Canvas& low = Canvas::Create("Low", 100);
    Canvas& high = Canvas::Create("High", 200);
    Image& floor = Add("floor", low, {0, 0, 200, 200});
    Image& a = Add("a", high, {0, 0, 100, 100});
    Image& b = Add("b", high, {0, 0, 100, 100});
    Add("child", a, {0, 0, 100, 100});
    // The higher canvas comes first. Within a canvas later siblings lie above earlier ones, and a
    // child lies above its parent.
    EXPECT_EQ(At(Middle), "b child a floor ");

    // A canvas of its own lifts an element above everything with a lower order, and needs hit testing of its own.
    auto& lifted = floor.Node().Add<Canvas>();
    lifted.SetSortingOrder(300);
    // The floor now belongs to its own canvas, which takes no hits yet, so it drops out
    // altogether.
    EXPECT_EQ(At(Middle), "b child a ");
    lifted.SetTakesHits(true);
    EXPECT_EQ(At(Middle), "floor b child a ");
    EXPECT_EQ(Pointers::ElementAt(Middle), &floor.Node());
    low.SetVisible(false);
    // The floor's canvas lies within the low one and is hidden with it, in spite of its order of
    // 300.
    EXPECT_EQ(At(Middle), "b child a ");

    auto& group = a.Node().Add<UiGroup>();
    group.SetTakesHits(false);
    // The group takes the child out as well, not just its own element.
    EXPECT_EQ(At({90.0f, 50.0f}), "b ");
    group.SetEnabled(false);
    b.SetVisible(false);

    // A mask cuts what lies below it, and a mask below another one is cut by both.
    Image& window = Add("window", high, {300, 0, 100, 100});
    window.Node().Add<RectMask>();
    Image& inner = Add("inner", window, {50, 0, 100, 100});
    inner.Node().Add<RectMask>();
    Add("wide", inner, {-100, 0, 400, 400});
    // The window covers 300 to 400, inner 350 to 450 and wide 250 to 650. At 340 wide is cut by
    // inner's mask; at 420 the window's mask cuts both.
    EXPECT_EQ(At({340.0f, 50.0f}), "window ");
    EXPECT_EQ(At({360.0f, 50.0f}), "wide inner window ");
    EXPECT_EQ(At({420.0f, 50.0f}), "");
}

TEST_F(PointerTest, EventsGoToTheNearestHandlerAndClicksNeedTheSameOne) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    Image& row = Add("row", canvas, {0, 0, 200, 100});
    row.Node().Add<Listener>();
    row.Node().Add<Listener>();
    Image& icon = Add("icon", row, {0, 0, 100, 100});
    Tap(Middle);
    // The icon has no handler, so the events go up to the row, and both listeners there get each
    // of them.
    EXPECT_EQ(Heard(), "row.down row.down row.up row.up row.click1 row.click1 ");
    Frame(0.35);

    auto& own = icon.Node().Add<Listener>();
    Press(Middle);
    Release({150.0f, 50.0f});
    // The release still goes to the element that was pressed. At 150 the nearest handler is the
    // row's, not the icon's, so there is no click.
    EXPECT_EQ(Heard(), "icon.down icon.up ");
    // A disabled listener is passed over, and the press goes up to the row.
    own.SetEnabled(false);
    Press(Middle);
    // Hidden while pressed, the row still hears the release but isn't clicked.
    row.Node().SetActive(false);
    Release(Middle);
    EXPECT_EQ(Heard(), "row.down row.down row.up row.up ");
}

TEST_F(PointerTest, TapsComeAfterTheFirstFrame) {
    Add("chest", Canvas::Create("Canvas", 0), {0, 0, 100, 100}).Node().Add<Chest>();
    // Fed directly, with no call to Frame before the release: the chest must build its content
    // before the click reaches it.
    Input::FeedPointer({Input::PointerChange::Kind::Press, 1, Middle, {}});
    Release(Middle);
    EXPECT_EQ(Heard(), "built opened ");
}

TEST_F(PointerTest, TwoClicksWithinThreeTenthsOfASecondAreADoubleClick) {
    Add("a", Canvas::Create("Canvas", 0), {0, 0, 100, 100}).Node().Add<Listener>();
    Tap(Middle);
    Tap(Middle);
    Frame(0.2);
    // 0.2 + 0.15 = 0.35 seconds is too long for a double click, so the third tap counts from 1
    // again.
    Frame(0.15);
    Tap(Middle);
    EXPECT_EQ(Heard(), "a.down a.up a.click1 a.down a.up a.click2 a.down a.up a.click1 ");
}

TEST_F(PointerTest, DragStartsLateCancelsTheClickAndDropsBeforeItEnds) {
    Screen::SetSize(960, 540);  // 10 canvas units are 5 pixels
    Canvas& canvas = Canvas::Create("Canvas", 0);
    Image& row = Add("row", canvas, {0, 0, 200, 200});
    row.Node().Add<Listener>();
    auto& draggable = row.Node().Add<Draggable>();
    // On this screen the slot covers the pixels 200 to 300, so the release at 250 falls into it.
    Image& slot = Add("slot", canvas, {400, 0, 200, 200});
    slot.Node().Add<Target>();
    Add("cover", canvas, {400, 0, 200, 200});  // not a target itself: the drop falls through
    Press(Middle);
    // 4 pixels are less than the 5 that a drag needs, so nothing happens yet.
    Move({54.0f, 50.0f});
    EXPECT_EQ(Heard(), "row.down ");
    Move({57.0f, 50.0f});
    Move({250.0f, 50.0f});
    // The move that starts the drag also brings the first OnDrag.
    EXPECT_EQ(Heard(), "row.begin 7 row.drag row.drag ");
    Release({250.0f, 50.0f});
    // The order is release, drop, end, and no click follows a drag.
    EXPECT_EQ(Heard(), "row.up slot.drop row row.end ");

    // A refused drag leaves the click alone.
    draggable.refuses = true;
    Press(Middle);
    Move({60.0f, 50.0f});
    Move({70.0f, 50.0f});
    Release({70.0f, 50.0f});
    EXPECT_EQ(Heard(), "row.down row.begin 10 row.up row.click1 ");

    // Losing the window's focus ends everything without click or drop; so does hiding the dragged row.
    draggable.refuses = false;
    Press(Middle);
    Move({250.0f, 50.0f});
    Heard();
    Input::ReleaseAll();
    // ReleaseAll needs a frame before the components hear of it.
    Frame();
    EXPECT_EQ(Heard(), "row.up row.end ");
    Press(Middle);
    Move({80.0f, 50.0f});
    row.Node().SetActive(false);
    Heard();
    Release({80.0f, 50.0f});
    EXPECT_EQ(Heard(), "row.up row.end ");

    // A destroyed row gets OnEndDrag as well, and only once.
    row.Node().SetActive(true);
    Press(Middle);
    Move({80.0f, 50.0f});
    Heard();
    row.Node().Destroy();
    Frame();
    Release({80.0f, 50.0f});
    // The listener has gone with the row, so there is no release event, and the finger's later
    // release adds nothing.
    EXPECT_EQ(Heard(), "row.end ");
}

TEST_F(PointerTest, EachFingerHasItsOwnPressAndDrag) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    Add("pad", canvas, {0, 0, 100, 100}).Node().Add<Stick>();
    Add("skill", canvas, {200, 0, 100, 100}).Node().Add<Listener>();
    Press(Middle, 1);
    // A single pixel is enough for the stick.
    Move({51.0f, 50.0f}, 1);
    Press({250.0f, 50.0f}, 2);
    Move({70.0f, 50.0f}, 1);
    Release({250.0f, 50.0f}, 2);
    Move({90.0f, 50.0f}, 1);
    // The second finger's press, release and click come between the drags of the first without
    // ending them.
    EXPECT_EQ(Heard(), "stick skill.down stick skill.up skill.click1 stick ");
}

TEST_F(PointerTest, HandlersMayDestroyWhatIsPressed) {
    Image& image = Add("a", Canvas::Create("Canvas", 0), {0, 0, 100, 100});
    image.Node().Add<Listener>();
    Ui::MakeButton(image, [&] {
        s_heard += "gone ";
        // The handler destroys the node on which it is running. The second tap finds nothing
        // there, so the text holds just one series.
        image.Node().Destroy();
    });
    Tap(Middle);
    Tap(Middle);
    EXPECT_EQ(Heard(), "a.down a.up a.click1 gone ");
}

TEST_F(PointerTest, AButtonRebuiltUnderTheFingerInheritsThePress) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    // Replaces all rows by new ones with the same names at the same places, as a shop does when
    // its goods change.
    const auto buildRows = [&](const char* version) {
        canvas.Node().DestroyChildren();
        for (const float x : {0.0f, 100.0f}) {
            Image& row = Add("row", canvas, {x, 0, 100, 100});
            // Copies version and x, because the handler runs long after the loop has ended.
            Ui::MakeButton(Add("Buy", row, {0, 0, 100, 100}), [=] { s_heard += version + std::to_string(int(x)); });
        }
    };
    buildRows("old");
    Press({150.0f, 50.0f});
    buildRows("new");
    Frame();
    // Rebuilt a second time, now with no frame before the release: the press has to pass from old
    // to new to newest.
    buildRows("newest");
    Release({150.0f, 50.0f});
    EXPECT_EQ(Heard(), "newest100");
    Press({150.0f, 50.0f});
    buildRows("other");
    // Both buttons are called Buy and both rows row, so names alone can't tell which one inherits
    // the press.
    Release(Middle);  // over the neighbouring button: no click
    EXPECT_EQ(Heard(), "");
}

TEST_F(PointerTest, PressesBesideTheInterfaceReachTheWorld) {
    SceneNode::Create("Camera").Add<Camera>();  // 28 units high: 38.57 pixels each, the middle at (960, 540)
    const auto add = [](const char* name, float x, bool trigger) {
        SceneNode& node = SceneNode::Create(name);
        node.SetPosition(Vector2{x, 0.0f});
        node.Add<Monster>();
        auto& collider = SceneNode::Create("Body", &node).Add<CircleCollider>();
        collider.SetRadius(2.0f);
        collider.SetTrigger(trigger);
    };
    add("near", 1.0f, false);
    add("far", -1.5f, false);
    add("ring", 0.0f, true);
    Tap({960.0f, 540.0f});
    // The tap is at the origin. Both solid circles have a radius of 2 and cover it; near wins with
    // its centre 1 away against 1.5. The ring is centred right there but is a trigger and doesn't
    // count.
    EXPECT_EQ(Heard(), "near.tapped ");
    // 340 pixels are 8.8 units, beyond all circles.
    Tap({1300.0f, 540.0f});
    EXPECT_EQ(Heard(), "");
    // Even a fully transparent panel is part of the interface and keeps taps from the world.
    Ui::Panel("Pane", Canvas::Create("Canvas", 0), {}, Color::Clear);
    Tap({960.0f, 540.0f});
    EXPECT_EQ(Heard(), "");
}

TEST_F(PointerTest, ASecondTapDoesNothingOnAnElementThatHasJustMovedThere) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    std::vector<std::string> goods = {"cat", "dog", "potion"};
    // A std::function, because the buttons it creates call it again.
    const std::function<void()> buildShop = [&] {
        canvas.Node().DestroyChildren();
        for (size_t i = 0; i < goods.size(); ++i) {
            Image& row = Add(goods[i].c_str(), canvas, {static_cast<float>(i) * 100.0f, 0, 100, 100});
            Ui::MakeButton(Add("Buy", row, {0, 0, 100, 100}), [&, name = goods[i]] {
                s_heard += name + " ";
                if (name != "potion") std::erase(goods, name);
                // Comes last, since it destroys the button whose handler is running.
                buildShop();
            });
        }
    };
    buildShop();
    for (int i = 0; i < 3; ++i) Tap(Middle);
    // The first tap buys the cat. The dog moves into its place at once, and the other two taps are
    // ignored.
    EXPECT_EQ(Heard(), "cat ") << "the dog has moved there meanwhile";
    for (int i = 0; i < 12; ++i) Tap(Middle);
    // The dog is bought once during the twelve taps. Then the potion moves there, and the taps
    // that remain don't reach it.
    EXPECT_EQ(Heard(), "dog ") << "who keeps tapping wants the next one, too";
    Rest();
    for (int i = 0; i < 3; ++i) Tap(Middle);
    // Each tap rebuilds the shop, but a button with the same name at the same place counts as the
    // same one.
    EXPECT_EQ(Heard(), "potion potion potion ") << "the same button can be tapped at any speed";

    // Keys that lie side by side and stay where they are.
    Add("A", canvas, {500, 0, 40, 100}).Node().Add<Listener>();
    Add("B", canvas, {540, 0, 40, 100}).Node().Add<Listener>();
    for (const float x : {520.0f, 560.0f, 520.0f}) Tap({x, 50.0f});
    // Each click has a count of 1, because a tap on another key in between starts the count anew.
    EXPECT_EQ(Heard(), "A.down A.up A.click1 B.down B.up B.click1 A.down A.up A.click1 ");
}

TEST_F(PointerTest, AnElementThatHasJustAppearedCanBeHeldAndDraggedButNotTapped) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    Image& pad = Add("pad", canvas, {0, 0, 200, 200});
    pad.Node().Add<Listener>();
    pad.Node().Add<Stick>();
    // Uncovers the pad by a tap on a window above it. The rest comes first so that the window
    // itself accepts the tap.
    const auto closeWindow = [&] {
        Image& window = Add("window", canvas, {0, 0, 200, 200});
        Ui::MakeButton(window, [&] { window.Node().Destroy(); });
        Rest();
        Tap(Middle);
    };
    closeWindow();
    Frame(0.5);  // a long frame: the player hasn't seen the pad yet
    Press(Middle);
    Move({70.0f, 50.0f});
    Release({70.0f, 50.0f});
    // Press, drag and release arrive at once; only the click is held back.
    EXPECT_EQ(Heard(), "pad.down stick pad.up ");

    closeWindow();
    Press(Middle);
    // Holding on doesn't help: what counts is how long the pad had been visible when the press
    // began.
    Rest();
    Release(Middle);
    EXPECT_EQ(Heard(), "pad.down pad.up ");

    Rest();
    Tap(Middle);
    EXPECT_EQ(Heard(), "pad.down pad.up pad.click1 ");

    // A window that opened while the finger was down for long can be tapped as soon as it is lifted.
    Press(Middle);
    Move({70.0f, 50.0f});
    Add("question", canvas, {0, 0, 200, 200}).Node().Add<Listener>();
    // The time for the question runs while the finger is still down on the pad.
    Rest();
    Release({70.0f, 50.0f});
    Heard();
    Tap(Middle);
    EXPECT_EQ(Heard(), "question.down question.up question.click1 ");
}

TEST_F(PointerTest, EnterDoesNotPressAButtonThatHasJustAppeared) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    const auto ask = [&](const char* name, auto&& next) {
        Image& question = Add(name, canvas, {0, 0, 100, 100});
        // Copies next, since the lambda passed to ask is gone by the time the button is pressed.
        Ui::MakeButton(question, [name, next] {
            s_heard += std::string(name) + " ";
            next();
        });
        // Enter presses the selected element, so each new question has to be selected.
        Pointers::Select(&question.Node());
    };
    const auto enter = [] {
        // Down and up each get a frame, as with a real key.
        for (const bool down : {true, false}) {
            Input::FeedKey(Key::Return, down);
            Frame();
        }
    };
    ask("first", [&] { ask("second", [] {}); });
    enter();
    enter();
    // The second Enter meets a question that has just appeared and is dropped. After the rest
    // below both count, since the question stays open.
    EXPECT_EQ(Heard(), "first ");
    Rest();
    enter();
    enter();
    EXPECT_EQ(Heard(), "second second ");
}
