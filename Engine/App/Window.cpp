#include "Engine/App/Window.h"

#include <SDL.h>

#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "Engine/App/Screen.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Input/Input.h"
#include "Engine/Scene/World.h"

namespace {

constexpr Uint32 LongestWait = 200;        // ms
constexpr Uint32 FrameWithoutVsync = 16;   // ms
constexpr Uint32 ShortestFrame = 4;        // ms; some drivers report vsync but don't wait for it
constexpr Uint32 LatestReturnPress = 200;  // ms after the focus that it brings

// The frame that a desktop draws around the window can't be measured before it is open: this is a wide one.
constexpr int SideBorders = 10, TitleBar = 40;
constexpr float RoomToSpare = 1.1f;  // around a window of twice the size

struct State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::vector<SDL_FingerID> fingers;  // [n] is SDL's id + 1 of the finger that is pointer n + 1; 0 = free
    Uint32 lastFrameEnd = 0;
    bool ownsVideo = false, headless = false, vsync = false, hidden = false, wantsToClose = false;
    bool hasLeft = false;              // the player went to another window and hasn't pressed anything here since
    std::optional<Uint32> returnedAt;  // ms; none while another window has the focus
};
State s_state;

std::optional<Key> KeyOfSymbol(SDL_Keycode code) {
    if (code >= SDLK_a && code <= SDLK_z) return static_cast<Key>(static_cast<int>(Key::A) + (code - SDLK_a));
    if (code >= SDLK_1 && code <= SDLK_4) return static_cast<Key>(static_cast<int>(Key::Digit1) + (code - SDLK_1));
    switch (code) {
        case SDLK_RETURN: return Key::Return;
        case SDLK_KP_ENTER: return Key::KeypadEnter;
        case SDLK_ESCAPE: return Key::Escape;
        case SDLK_AC_BACK: return Key::Escape;  // the back button of phones
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_UP: return Key::Up;
        case SDLK_DOWN: return Key::Down;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        default: return std::nullopt;
    }
}

// Russian keyboards have no Latin letters, and French ones may have no plain digits: there the place counts.
std::optional<Key> KeyOf(const SDL_Keysym& key) {
    if (const auto known = KeyOfSymbol(key.sym)) return known;
    const auto after = [&](SDL_Scancode first, Key named) {
        return static_cast<Key>(static_cast<int>(named) + (key.scancode - first));
    };
    if (key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z) return after(SDL_SCANCODE_A, Key::A);
    if (key.scancode >= SDL_SCANCODE_1 && key.scancode <= SDL_SCANCODE_4) return after(SDL_SCANCODE_1, Key::Digit1);
    return std::nullopt;
}

// Window coordinates run down from the top left, and may be coarser than pixels.
Vector2 ToPixels(int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(s_state.window, &width, &height);
    const Vector2 fraction{(static_cast<float>(x) + 0.5f) / static_cast<float>(width),
                           1.0f - (static_cast<float>(y) + 0.5f) / static_cast<float>(height)};
    return fraction * Screen::Size();
}

int PointerOf(SDL_FingerID finger, bool isDown) {
    for (size_t i = 0; i < s_state.fingers.size(); ++i) {
        if (s_state.fingers[i] == finger + 1) return static_cast<int>(i) + 1;
    }
    if (!isDown) return 0;
    for (size_t i = 0; i < s_state.fingers.size(); ++i) {
        if (s_state.fingers[i] != 0) continue;
        s_state.fingers[i] = finger + 1;
        return static_cast<int>(i) + 1;
    }
    s_state.fingers.push_back(finger + 1);
    return static_cast<int>(s_state.fingers.size());
}

// The click or touch that brings the window back does nothing else: what lies under it may end a run. Some systems
// report it before the focus, others behind it.
bool BringsBack(Uint32 pressedAt) {
    if (!std::exchange(s_state.hasLeft, false)) return false;
    return !s_state.returnedAt || pressedAt - *s_state.returnedAt < LatestReturnPress;
}

void ReadFinger(const SDL_TouchFingerEvent& event) {
    using Kind = Input::PointerChange::Kind;
    if (event.type == SDL_FINGERDOWN && BringsBack(event.timestamp)) return;
    const Vector2 position = Vector2{event.x, 1.0f - event.y} * Screen::Size();
    const int pointer = PointerOf(event.fingerId, event.type == SDL_FINGERDOWN);
    if (pointer == 0) return;
    const Kind kind = event.type == SDL_FINGERDOWN ? Kind::Press
                      : event.type == SDL_FINGERUP ? Kind::Release
                                                   : Kind::Move;
    Input::FeedPointer({kind, pointer, position, {}});
    if (kind == Kind::Release) s_state.fingers[static_cast<size_t>(pointer) - 1] = 0;
}

void ReadMouse(const SDL_Event& event) {
    using Kind = Input::PointerChange::Kind;
    switch (event.type) {
        case SDL_MOUSEMOTION: Input::FeedPointer({Kind::Move, 0, ToPixels(event.motion.x, event.motion.y), {}}); break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) return;
            if (event.type == SDL_MOUSEBUTTONDOWN && BringsBack(event.button.timestamp)) return;
            Input::FeedPointer({event.type == SDL_MOUSEBUTTONDOWN ? Kind::Press : Kind::Release,
                                0,
                                ToPixels(event.button.x, event.button.y),
                                {}});
            break;
        default:
            Input::FeedPointer({Kind::Wheel,
                                0,
                                ToPixels(event.wheel.mouseX, event.wheel.mouseY),
                                {event.wheel.preciseX, event.wheel.preciseY}});
    }
}

// Outside of text fields the system's text entry is off, because an input method would swallow the keys that move the
// hero. Plain characters still count as typed.
void ReadPlainCharacter(const SDL_Keysym& key) {
    if (SDL_IsTextInputActive() || (key.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI))) return;
    const bool shifted = key.mod & KMOD_SHIFT;
    SDL_Keycode character = key.sym;
    if (shifted && character >= 'a' && character <= 'z') character += 'A' - 'a';
    if (character == SDLK_KP_PLUS || (shifted && character == '=')) character = '+';  // amounts are typed with it
    if (character >= ' ' && character <= '~') Input::FeedText(std::string(1, static_cast<char>(character)));
}

void ReadKey(const SDL_KeyboardEvent& event) {
    if (event.repeat) return;
    const bool isDown = event.type == SDL_KEYDOWN;
    if (isDown) ReadPlainCharacter(event.keysym);
    const auto key = KeyOf(event.keysym);
    if (!key) return;
    if (*key == Key::V) {
        // Control may be released before V, so V coming up always ends a paste.
        const bool pastes = isDown && (event.keysym.mod & (KMOD_CTRL | KMOD_GUI));
        Input::FeedKey(Key::Paste, pastes);
        if (pastes) return;
    }
    Input::FeedKey(*key, isDown);
}

void SetHidden(bool hidden) {
    if (hidden == s_state.hidden) return;
    s_state.hidden = hidden;
    if (hidden) Input::ReleaseAll();
    Audio::SetSuspended(hidden);
    World::RaisePause(hidden);
}

void ReadSize() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(s_state.window, &width, &height);
    if (width > 0 && height > 0) Screen::SetSize(width, height);
}

void ReadWindow(const SDL_WindowEvent& event) {
    // After being uncovered, resized or moved to another screen, many windows have lost their picture: it is drawn
    // again.
    Renderer::ForgetPicture();
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: ReadSize(); break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN: SetHidden(true); break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SHOWN: SetHidden(false); break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            s_state.returnedAt = event.timestamp;
            World::RaiseFocus(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            s_state.hasLeft = true;
            s_state.returnedAt.reset();
            Input::ReleaseAll();
            World::RaiseFocus(false);
            break;
        default: break;
    }
}

void Read(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: s_state.wantsToClose = true; break;
        case SDL_WINDOWEVENT: ReadWindow(event.window); break;
        case SDL_APP_DIDENTERBACKGROUND: SetHidden(true); break;
        case SDL_APP_DIDENTERFOREGROUND: SetHidden(false); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: ReadKey(event.key); break;
        case SDL_TEXTINPUT: Input::FeedText(event.text.text); break;
        case SDL_TEXTEDITING: Input::FeedComposition(event.edit.text); break;
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEWHEEL: ReadMouse(event); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: ReadFinger(event.tfinger); break;
        default: break;
    }
}

void EndFrameAfter(Uint32 shortest) {
    const Uint32 passed = SDL_GetTicks() - s_state.lastFrameEnd;
    if (passed < shortest) SDL_Delay(shortest - passed);
    s_state.lastFrameEnd = SDL_GetTicks();
}

bool Fail(const char* what) {
    Log::Warning("[Window] {}: {}", what, SDL_GetError());
    Window::Close();
    return false;
}

SDL_Window* CreateWindow(const std::string& title) {
    Window::Place place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Screen::Width(), Screen::Height()};
    SDL_Rect display, usable;
    if (!s_state.headless && SDL_GetDisplayBounds(0, &display) == 0 && SDL_GetDisplayUsableBounds(0, &usable) == 0) {
        place = Window::PlaceIn({display.x, display.y, display.w, display.h}, {usable.x, usable.y, usable.w, usable.h},
                                place.width, place.height);
    }
    SDL_Window* window = SDL_CreateWindow(title.c_str(), place.x, place.y, place.width, place.height,
                                          SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    // Not by a flag above: on Wayland the first picture would have the wrong size, for which the system ends the program.
    if (window && place.isMaximized) SDL_MaximizeWindow(window);
    return window;
}

}  // namespace

bool Window::OpenDisplay() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // Without a display SDL falls back to drivers that show nothing.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    const bool isAskedFor = SDL_GetHint(SDL_HINT_VIDEODRIVER) != nullptr;
    if (isAskedFor || (driver != "offscreen" && driver != "dummy" && driver != "evdev")) return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    SDL_SetError("the system offers none");
    return false;
}

Window::Place Window::PlaceIn(const Place& display, const Place& usable, int width, int height) {
    // Some desktops name one area for all of their displays, which may leave out this one. Panels never take a quarter.
    const bool isForThisOne = usable.width >= display.width * 3 / 4 && usable.height >= display.height * 3 / 4;
    const Place& room = isForThisOne ? usable : display;
    const int roomWidth = room.width - SideBorders, roomHeight = room.height - TitleBar;
    const float fillingScale = std::min(static_cast<float>(roomWidth) / static_cast<float>(width),
                                        static_cast<float>(roomHeight) / static_cast<float>(height));
    if (fillingScale >= 2.0f * RoomToSpare) width *= 2, height *= 2;
    // A maximized window has a smaller size, too, to which the player can bring it back.
    width = std::min(width, roomWidth);
    height = std::min(height, roomHeight);
    // On an upright display the whole room would be far too high for what is laid out across.
    const bool isMaximized = fillingScale < 1.0f && room.width > room.height;
    return {room.x + (roomWidth - width) / 2, room.y + (roomHeight - height) / 2, width, height, isMaximized};
}

bool Window::Open(const std::string& title, bool headless) {
    Close();
    s_state.headless = headless;

    // Players may choose another driver by SDL_VIDEODRIVER. Without a window that mustn't count.
    if (headless) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    // Keeps SDL from reporting touches as mouse events, too, and the other way round: Input wants each only once.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, headless ? "1" : "0");
    s_state.ownsVideo = OpenDisplay();
    if (headless) SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (!s_state.ownsVideo) return Fail("there is no display");

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    s_state.window = CreateWindow(title);
    if (!s_state.window) return Fail("the window can't be opened");
    Input::SetTextEntry(false);
    s_state.context = SDL_GL_CreateContext(s_state.window);
    if (!s_state.context) return Fail("there is no OpenGL ES 3");

    s_state.vsync = SDL_GL_SetSwapInterval(1) == 0;
    if (!headless) ReadSize();
    return true;
}

void Window::Close() {
    if (s_state.context) SDL_GL_DeleteContext(s_state.context);
    if (s_state.window) SDL_DestroyWindow(s_state.window);
    if (s_state.ownsVideo) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    s_state = {};
}

void Window::ReadEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) Read(event);
}

void Window::WaitForEvents() { SDL_WaitEventTimeout(nullptr, static_cast<int>(LongestWait)); }

void Window::Present() {
    if (s_state.headless || !s_state.window) return;
    SDL_GL_SwapWindow(s_state.window);

    // More frames than the display can show would only drain the battery.
    EndFrameAfter(s_state.vsync ? ShortestFrame : FrameWithoutVsync);
}

void Window::Rest() {
    if (!s_state.headless) EndFrameAfter(FrameWithoutVsync);
}

bool Window::IsHidden() { return s_state.hidden; }
bool Window::WantsToClose() { return s_state.wantsToClose; }
