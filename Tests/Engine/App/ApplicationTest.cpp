/*
 * Drives a whole game through single steps and checks what comes out: the order of component
 * callbacks, the input state, the window's reactions and the drawn pixels. Events are pushed into
 * SDL's own queue and taken in by Window::ReadEvents, and mostly a game step follows before the
 * Input state is checked. Small components write their callbacks into one shared string, which has
 * to be empty when a test starts. The window's placement and the message window are tested without
 * a running game.
 */
#include "Engine/App/Application.h"

#include <SDL.h>

#include "Engine/App/MessageWindow.h"
#include "Engine/App/Screen.h"
#include "Engine/App/Window.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/World.h"
#include "Engine/Text/Font.h"
#include "Engine/UI/DebugLabel.h"
#include "Engine/UI/Ui.h"
#include "Tests/Engine/Graphics/PictureTest.h"
#include "Tests/Support/TestFonts.h"

namespace {

// The log of callbacks, one word for each, in the order they came. It outlives a test, so
// ApplicationTest clears it in SetUp, and tests without that fixture must do so themselves.
std::string s_told;
SDL_Rect s_textPlace;  // where an input method was told that a text is typed

// Logs its callbacks. The fixed step asks whether D is held and the frame whether it was pressed,
// so the log also shows which of them saw the input.
class Teller : public Component {
public:
    void OnFixedStep() override { s_told += Input::IsHeld(Key::D) ? "step+key " : "step "; }
    void OnFrame() override { s_told += Input::WasPressed(Key::D) ? "frame+key " : "frame "; }
    void OnLateFrame() override { s_told += "late "; }
    void OnApplicationQuit() override { s_told += "quit "; }
    void OnDestroy() override { s_told += "destroy "; }
};

class Talker : public Component {
public:
    // Pure green, since the test of the labels counts pixels by their green part.
    void OnDebugDraw() override { DebugLabel::Show("HHHHHHHH", {0, 0}, 30.0f, {0, 1, 0}); }
};

}  // namespace

// The program's own functions go before those of libraries.
extern "C" void SDL_SetTextInputRect(const SDL_Rect* place) { s_textPlace = *place; }

// A game that can be drawn and looked at, with an empty log. Clearing comes after the base's
// SetUp, so nothing told during that is left in it.
class ApplicationTest : public PictureTest {
protected:
    void SetUp() override {
        PictureTest::SetUp();
        s_told.clear();
    }
};

TEST_F(ApplicationTest, FrameRunsInOrderWithItsInput) {
    SceneNode::Create("Teller").Add<Teller>();
    Input::FeedKey(Key::D, true);
    // A fixed step lasts 0.02 s, so 0.045 s hold two of them, and 0.005 s are left over. The key
    // was fed before, and both steps and the frame must see it.
    _game.Step(0.045);
    EXPECT_EQ(s_told, "step+key step+key frame+key late ");
}

TEST(ApplicationStartTest, StartHookRunsBeforeTheFirstSceneAndQuitRunsItsCallbacks) {
    // This test has no fixture to clear the log.
    s_told.clear();
    {
        // The block's end destroys the game, so the checks after it see what is left once the game
        // is gone.
        GameDriver game({.onStart = [] {
            EXPECT_EQ(Scenes::ActiveName(), "");
            Scenes::Define("First", [] { SceneNode::Create("Teller").Add<Teller>(); });
            Scenes::Load("First");
        }});
        // Load only asks for the scene; the next step opens it.
        EXPECT_EQ(Scenes::ActiveName(), "");
        game.Step();
        EXPECT_EQ(Scenes::ActiveName(), "First");
        Application::Quit();
        EXPECT_TRUE(Application::IsQuitting());
    }
    // No "step" or "frame" stands before these: the scene came too late in its only step for such
    // callbacks. Quitting is told before the node is destroyed.
    EXPECT_EQ(s_told, "quit destroy ");
    EXPECT_FALSE(Scene::FindNode("Teller"));
}

TEST(ApplicationStartTest, AnExportedDriverCountsOnlyWhereThereIsAWindow) {
    Renderer::Stop();  // the next game opens its window anew
    // SDL reads this variable as its hint for the video driver, which is why SDL_GetHint returns
    // it below. It has to be set before the game is made.
    setenv("SDL_VIDEODRIVER", "no such driver", 1);
    {
        const GameDriver game;
        EXPECT_TRUE(game.CanDraw());
        EXPECT_STREQ(SDL_GetHint(SDL_HINT_VIDEODRIVER), "no such driver") << "players' windows go by it";
    }
    // The environment belongs to the whole process, so later tests would inherit the variable.
    unsetenv("SDL_VIDEODRIVER");
}

TEST_F(ApplicationTest, LosingTheFocusAndHidingReachComponentsAndReleaseKeys) {
    class Sleeper : public Component {
    public:
        void OnApplicationFocus(bool focused) override { s_told += focused ? "focus " : "no focus "; }
        void OnApplicationPause(bool paused) override { s_told += paused ? "pause " : "resume "; }
    };
    // Read before any Sleeper exists, or the focus events of the opening could end up in the log.
    Window::ReadEvents();  // those of its opening
    SceneNode::Create("Sleeper").Add<Sleeper>();
    // A disabled component is told nothing: each word stands in the expected log once, not twice.
    SceneNode::Create("Off").Add<Sleeper>().SetEnabled(false);
    // No release of D is ever fed, so only the loss of the focus can let go of it.
    Input::FeedKey(Key::D, true);
    _game.Step();
    // Reads each event at once, so that every change is handled by itself and not together with
    // the next.
    const auto report = [](SDL_WindowEventID what) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(what)}};
        SDL_PushEvent(&event);
        Window::ReadEvents();
    };
    report(SDL_WINDOWEVENT_FOCUS_LOST);
    report(SDL_WINDOWEVENT_MINIMIZED);
    report(SDL_WINDOWEVENT_HIDDEN);
    EXPECT_TRUE(Window::IsHidden());
    report(SDL_WINDOWEVENT_RESTORED);
    report(SDL_WINDOWEVENT_FOCUS_GAINED);
    // Minimizing and hiding both arrive, but they make one pause.
    EXPECT_EQ(s_told, "no focus pause resume focus ");
    EXPECT_FALSE(Window::IsHidden());
    _game.Step();
    EXPECT_FALSE(Input::IsHeld(Key::D));
}

TEST_F(ApplicationTest, TheClickOrTouchThatBringsTheWindowToTheFrontPressesNothing) {
    // Press shares the field with the window events' numbers. It may be 0 because that is SDL's
    // "no event", which none of the cases needs.
    constexpr Uint32 Lost = SDL_WINDOWEVENT_FOCUS_LOST, Gained = SDL_WINDOWEVENT_FOCUS_GAINED, Press = 0;
    struct Report {
        Uint32 time, what;
    };
    // Times are in milliseconds. A press 50 ms after the focus came is swallowed, and so is a
    // single one 200 ms before it. Of two presses before it, one must count. A press a whole
    // second after it counts as well, since the click can't have brought the window back.
    const struct {
        std::vector<Report> reports;
        bool presses;
    } cases[] = {{{{0, Lost}, {1000, Gained}, {1050, Press}}, false},
                 {{{0, Lost}, {1000, Press}, {1200, Gained}}, false},
                 {{{0, Lost}, {1000, Press}, {1100, Press}, {1200, Gained}}, true},
                 {{{0, Lost}, {1000, Gained}, {2000, Press}}, true}};  // it came back by a key
    const SDL_Event click{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}};
    const SDL_Event touch{.tfinger = {.type = SDL_FINGERDOWN}};
    for (const SDL_Event& press : {click, touch}) {
        for (const auto& [reports, presses] : cases) {
            for (const auto& [time, what] : reports) {
                SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(what)}};
                // The press replaces the window event built above, whose event number would mean
                // nothing here.
                if (what == Press) event = press;
                // The timestamp lies at the same place in every kind of SDL event, so this works
                // for clicks, touches and window events alike.
                event.common.timestamp = time;
                SDL_PeepEvents(&event, 1, SDL_ADDEVENT, 0, 0);  // SDL_PushEvent would set the present time
            }
            // Reads the whole case in one go, so a press can be judged by a focus event that is
            // queued behind it.
            Window::ReadEvents();
            _game.Step();
            const bool hasPressed = std::ranges::any_of(
                Input::PointerChanges(),
                [](const Input::PointerChange& change) { return change.kind == Input::PointerChange::Kind::Press; });
            // The two times tell which case failed; every case has three reports or more, so these
            // indices exist.
            EXPECT_EQ(hasPressed, presses) << press.type << " " << reports[1].time << " " << reports[2].time;
        }
    }
}

TEST_F(ApplicationTest, KeyboardStaysOpenForTheNextField) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    auto& first = Ui::Panel("First", canvas, {}, Color::White).Node().Add<TextField>();
    auto& second = Ui::Panel("Second", canvas, {}, Color::White).Node().Add<TextField>();
    first.Activate();
    // Only one field is active at a time. The first one ends here, but its end mustn't close the
    // text input that the second needs.
    second.Activate();
    _game.Step();
    EXPECT_FALSE(first.IsActivated());
    EXPECT_TRUE(SDL_IsTextInputActive());

    // The same with a field that is destroyed while active: its end mustn't take the text input
    // from the field activated right after it.
    second.Node().Destroy();
    first.Activate();
    _game.Step();
    EXPECT_TRUE(SDL_IsTextInputActive());
    // With no other field waiting, the text input closes at once, without a step.
    first.Deactivate();
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(ApplicationTest, InputMethodsKnowWhereTheFieldIsWhenTheWindowChanges) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    // The anchors count from the bottom, so the field's top edge at 0.75 lies a quarter of the
    // height below the window's top.
    Ui::Panel("Field", canvas, {0.25f, 0.5f, 0.75f, 0.75f}, Color::White).Node().Add<TextField>().Activate();
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    // In the last case the picture has 800 x 400 pixels in a window of 400 x 200. The place is
    // told in window units, so x stays 100 and y stays 50, as in the second case.
    const struct { int width, height, pixelsPerUnit; } cases[] = {{200, 100, 1}, {400, 200, 1}, {400, 200, 2}};
    for (const auto& [width, height, pixelsPerUnit] : cases) {
        SDL_SetWindowSize(window, width, height);
        _game.Resize(width * pixelsPerUnit, height * pixelsPerUnit);
        _game.Step();
        EXPECT_NEAR(s_textPlace.x, width / 4, 1);
        EXPECT_NEAR(s_textPlace.y, height / 4, 1) << "from the top";
        EXPECT_NEAR(s_textPlace.w, width / 2, 1);
        EXPECT_NEAR(s_textPlace.h, height / 4, 1);
    }
}

// Ctrl+V is a key of its own, Paste, and the release of V may come with or without Ctrl. Either
// way it must end Paste, or the next press would not be a new one.
TEST_F(ApplicationTest, PasteWorksAgainWhicheverKeyIsReleasedFirst) {
    const auto report = [&](SDL_EventType type, Uint16 modifiers) {
        SDL_Event event{.key = {.type = static_cast<Uint32>(type), .keysym = {.sym = SDLK_v, .mod = modifiers}}};
        SDL_PushEvent(&event);
        Window::ReadEvents();
        _game.Step();
    };
    // The modifiers at the moment V is released: none if Ctrl went first. The third round shows
    // that Paste also works after the round in which V went first.
    for (const Uint16 whenLetGo : {KMOD_NONE, KMOD_LCTRL, KMOD_NONE}) {
        report(SDL_KEYDOWN, KMOD_LCTRL);
        EXPECT_TRUE(Input::WasPressed(Key::Paste));
        // While Ctrl is down the press counts as Paste only, so no V is held beside it.
        EXPECT_FALSE(Input::IsHeld(Key::V));
        report(SDL_KEYUP, whenLetGo);
        EXPECT_FALSE(Input::IsHeld(Key::Paste));
    }
}

// A symbol that is one of the known letters decides by itself; otherwise the place on the keyboard
// does. So SDLK_a at the place of Q is A, while an ampersand at the place of 1 is Digit1.
TEST_F(ApplicationTest, KeysWithForeignSymbolsCountByTheirPlace) {
    const struct {
        SDL_Keycode symbol;
        SDL_Scancode place;
        Key key;
    } cases[] = {{0x444, SDL_SCANCODE_A, Key::A},      // Russian ф
                 {0x43c, SDL_SCANCODE_V, Key::V},      // Russian м
                 {'&', SDL_SCANCODE_1, Key::Digit1},   // French
                 {'\'', SDL_SCANCODE_4, Key::Digit4},  // French
                 {SDLK_a, SDL_SCANCODE_Q, Key::A},     // French: its own letters count by their symbols
                 {SDLK_z, SDL_SCANCODE_W, Key::Z}};
    for (const auto& [symbol, place, key] : cases) {
        SDL_Event event{.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = place, .sym = symbol}}};
        for (const bool isDown : {true, false}) {
            event.type = isDown ? SDL_KEYDOWN : SDL_KEYUP;
            SDL_PushEvent(&event);
            Window::ReadEvents();
            _game.Step();
            // Goes through the keys from A up to Count, so a press that also holds a second key
            // fails, and so does a key that stays held after its release. The enum's values must
            // be consecutive for this.
            for (auto other = Key::A; other < Key::Count; other = static_cast<Key>(static_cast<int>(other) + 1)) {
                EXPECT_EQ(Input::IsHeld(other), isDown && other == key) << symbol;
            }
        }
    }
}

// Only key events are sent and no SDL text events, so the characters must come from the key and
// its modifiers.
TEST_F(ApplicationTest, KeysTypePlainCharactersOutsideOfTextFields) {
    const auto typed = [&](SDL_Keycode key, Uint16 modifiers) {
        SDL_Event event{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = key, .mod = modifiers}}};
        SDL_PushEvent(&event);
        Window::ReadEvents();
        _game.Step();
        // Holds what the latest step typed: the second call expects "A" and not "aA".
        return Input::Typed();
    };
    EXPECT_EQ(typed(SDLK_a, KMOD_NONE), "a");
    EXPECT_EQ(typed(SDLK_a, KMOD_LSHIFT), "A");
    EXPECT_EQ(typed(SDLK_EQUALS, KMOD_LSHIFT), "+");
    EXPECT_EQ(typed(SDLK_KP_PLUS, KMOD_NONE), "+");
    // With Ctrl a letter is a shortcut and types nothing.
    EXPECT_EQ(typed(SDLK_a, KMOD_LCTRL), "");
    EXPECT_EQ(typed(SDLK_LEFT, KMOD_NONE), "");
}

// The body has already arrived in the simulation while its picture is still on the way, and
// children must follow the picture. Otherwise motion would jerk whenever frames and steps don't
// fall together.
TEST_F(ApplicationTest, BodiesAndTheirChildrenAreDrawnBetweenTwoSteps) {
    SpriteView& view = Put(Square(), {-2, 0, 0});
    SpriteView& child = SceneNode::Create("Child", &view.Node()).Add<SpriteView>();
    child.SetSprite(Square());
    child.Node().SetLocalPosition(Vector2{0, 2});
    PhysicsBody& body = view.Node().Add<PhysicsBody>();
    body.MoveTo({2, 0});
    // After one step of 0.02 s the node stands at x = 2. The remaining 0.01 s is half a step, so
    // the body is drawn halfway between -2 and 2, at 0, and the child 2 above it.
    Draw(0.03);  // one step, and half of the next
    EXPECT_EQ(view.Node().Position().x, 2.0f);
    ExpectPixel(At({0, 0}), 255, 255, 255);
    ExpectPixel(At({0, 2}), 255, 255, 255);
    ExpectPixel(At({2, 0}), 0, 0, 0);

    // A teleport isn't smoothed. The 0.001 s complete no further step, yet the body must be drawn
    // at its goal and not on the way there.
    body.Teleport({-3, -3});
    Draw(0.001);
    ExpectPixel(At({-3, -3}), 255, 255, 255);
}

TEST_F(ApplicationTest, SpareTexturePagesAreOpenedAtASceneStartAndInPauses) {
    Scenes::Define("Fight", [] { SceneNode::Create("Camera").Add<Camera>(); });
    Scenes::Load("Fight");
    // Runs several frames, because the pages come one at a time.
    _game.Run(0.1);  // one page in each frame
    EXPECT_GE(Renderer::LastFrame().sparePages, 2);

    // Pages that a fight uses up are replaced in a longer pause, and not before.
    const int before = Renderer::LastFrame().sparePages;
    int left = before;
    // Adds pictures until one no longer fits into the open pages and takes a spare one. The limit
    // of 100 ends the loop if that never happens, and the check below then fails.
    for (int picture = 0; picture < 100 && left == before; ++picture) {  // pages in use may have room
        const TexturePtr texture = Texture::Create(500, 500);
        texture->Fill(Color::White);
        Put(Sprite::Create(texture, PixelsPerUnit));
        _game.Step();
        left = Renderer::LastFrame().sparePages;
    }
    EXPECT_LT(left, before);
    // Stops the game's time while frames go on. At the first check the pause has lasted 0.3 s and
    // nothing may be opened; at the second it has lasted 0.8 s, and the stock must be filled up
    // again.
    Clock::SetScale(0.0f);
    _game.Run(0.3);
    EXPECT_EQ(Renderer::LastFrame().sparePages, left) << "the short freeze of a hit";
    _game.Run(0.5);
    EXPECT_GE(Renderer::LastFrame().sparePages, 3);
}

TEST_F(ApplicationTest, PictureFollowsTheWindow) {
    _game.Resize(100, 50);
    const TexturePtr picture = _game.Picture();
    EXPECT_EQ(picture->Width(), 100);
    EXPECT_EQ(picture->Height(), 50);
    // 100 / 50 = 2: the camera takes its aspect from the new size.
    EXPECT_FLOAT_EQ(Camera::Main()->Aspect(), 2.0f);
}

TEST(WindowTest, OpensWhereItSuitsTheDisplay) {
    using Window::Place;
    const struct {
        // The expected places leave 10 for the borders and 40 for the title bar. In 1920 x 1080
        // that gives x = (1920 - 1290) / 2 = 315 and y = (1080 - 760) / 2 = 160. In 1366 x 728 the
        // height shrinks to 728 - 40 = 688, and the window is maximized. The upright display
        // narrows it to 1070 without maximizing it.
        Place usable, place;
        std::optional<Place> display = {};  // where not all of it is usable
    } cases[] = {
        {{0, 0, 1920, 1080}, {315, 160, 1280, 720}},
        {{1920, 30, 1920, 1050}, {1920 + 315, 30 + 145, 1280, 720}},  // a second display with a panel at the top
        {{0, 0, 2560, 1440}, {635, 340, 1280, 720}},                  // twice as large would fill it
        {{0, 0, 3840, 2160}, {635, 340, 2560, 1440}},
        {{0, 0, 1366, 768}, {38, 4, 1280, 720}},
        {{0, 0, 1366, 728}, {38, 0, 1280, 688, true}},
        {{0, 0, 1024, 768}, {0, 4, 1014, 720, true}},
        {{0, 0, 1080, 1920}, {0, 580, 1070, 720}},
        {{0, 40, 1920, 1040}, {315, 180, 1280, 720}, Place{0, 0, 1920, 1080}},
        // Areas named for several displays, which leave out this one or all but a strip of it.
        {{0, 0, 0, 0}, {315, 1240, 1280, 720}, Place{0, 1080, 1920, 1080}},
        {{1900, 0, 20, 1080}, {315, 160, 1280, 720}, Place{0, 0, 1920, 1080}},
        {{0, 1000, 1920, 80}, {315, 160, 1280, 720}, Place{0, 0, 1920, 1080}},
    };
    for (const auto& [usable, expected, display] : cases) {
        // Where a case names no display, all of it is usable. If the usable area is empty or a
        // mere strip, the expected place is centred on the display instead.
        const Place place = Window::PlaceIn(display.value_or(usable), usable, 1280, 720);
        SCOPED_TRACE(testing::Message() << usable.width << " x " << usable.height);
        EXPECT_EQ(place.x, expected.x);
        EXPECT_EQ(place.y, expected.y);
        EXPECT_EQ(place.width, expected.width);
        EXPECT_EQ(place.height, expected.height);
        EXPECT_EQ(place.isMaximized, expected.isMaximized);
    }
}

// The character is a single horizontal stroke, so the bounds of its bright pixels tell whether it
// was drawn, how large, and where.
TEST(MessageWindow, DrawsItsTextWithoutAGraphicsCard) {
    const TexturePtr picture = MessageWindow::Draw("一", TestFonts::Install());
    // The bounds start inside out. If no pixel is bright, right - left stays negative and the
    // check of the width fails.
    int left = picture->Width(), right = 0, bottom = picture->Height(), top = 0;
    for (int y = 0; y < picture->Height(); ++y) {
        for (int x = 0; x < picture->Width(); ++x) {
            if (picture->Get(x, y).g < 128) continue;
            left = std::min(left, x), right = std::max(right, x);
            // Rows count from the bottom up, so the smallest y is the bottom.
            bottom = std::min(bottom, y), top = std::max(top, y);
        }
    }
    // One stroke across most of a letter, in the middle.
    EXPECT_NEAR(right - left, 23, 3);
    EXPECT_LE(top - bottom, 3);
    EXPECT_NEAR((left + right) / 2, picture->Width() / 2, 2);
    EXPECT_NEAR((top + bottom) / 2, picture->Height() / 2, 6);
}

TEST_F(ApplicationTest, DebugLabelsStartAtTheTopLeft) {
    // The default font is shared by the whole program, so it is taken back at the end of the test.
    Font::SetDefault(Resources::LoadFont("Fonts/DejaVuSans"));
    SceneNode::Create("Talker").Add<Talker>();
    Draw();
    int above = 0, below = 0;
    for (int y = 0; y < Side; ++y) {
        // Rows from the middle on are the upper half. Each pixel adds 1 to its half if its green
        // is above 128.
        for (int x = 0; x < Side; ++x) (y >= Side / 2 ? above : below) += _picture->Get(x, y).g > 128;
    }
    EXPECT_GT(above, 200);
    EXPECT_EQ(below, 0);
    Font::SetDefault(nullptr);
}
