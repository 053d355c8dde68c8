// Runs the engine without a window or sound and plays it by script: steps frames, presses keys, types, touches, and
// takes pictures of what a player would see.
//
//     GameDriver game({.width = 2400, .height = 1080, .onStart = BuildMyScreen});
//     game.Run(0.5);
//     game.Tap("开始");                       // the element with this name or text
//     game.Run(1.0);
//     game.Screenshot("/tmp/screen.png");
//
// One at a time; the scene starts empty and is gone afterwards. Log::Entries() tells what was logged since the start.
#pragma once

#include <functional>
#include <string>

#include "Engine/Graphics/Texture.h"
#include "Engine/Input/Input.h"
#include "Tests/Support/FramePace.h"

class SceneNode;

class GameDriver {
public:
    struct Options {
        int width = 1280, height = 720;  // pixels of the picture
        std::function<void()> onStart;   // as the application's: runs once, before the first scene
        bool hasConsented = true;        // false: the start asks for the user agreement, as it asks every new player
        bool isNewPlayer = false;        // true: the game begins with its story and its lessons
        FramePace pace{60.0};            // fewer frames a second make long plays quick
    };
    static constexpr double FrameTime = 1.0 / 60.0;

    GameDriver() : GameDriver(Options{}) {}
    explicit GameDriver(const Options& options);
    ~GameDriver();

    // --- Time ---
    void Step() { Step(_pace.NextFrame()); }  // one frame
    void Step(double seconds);
    void StepAndDraw();        // one whose pixels are filled though nobody looks: benchmarks
    void Run(double seconds);  // as many frames as fit
    double TakeWorstFrame();   // since it was last asked: milliseconds of work
    bool RunUntil(const std::function<bool()>& done, double longest = 10.0);  // false when it never was
    void Resize(int width, int height);

    // --- Keys ---
    void Press(Key key);  // down, one frame, up, one frame
    void Hold(Key key);
    void Release(Key key);
    void Type(const std::string& text);

    // --- Pointers: 0 = mouse, 1 and up = fingers; pixels from the bottom left ---
    void Touch(Vector2 pixels, int pointer = 0);
    void Move(Vector2 pixels, int pointer = 0);
    void Lift(int pointer = 0);
    void Tap(Vector2 pixels, int pointer = 0);
    void Drag(Vector2 from, Vector2 to, double seconds = 0.3, int pointer = 0);
    void Wheel(Vector2 pixels, float notches);
    // The middle of the topmost element with this name or, if there is none, this text. False when nothing has it.
    bool Tap(const std::string& nameOrText);
    static SceneNode* FindElement(const std::string& nameOrText);
    // What stands in the element, or in the one with this name below it; "none" when there is no such text.
    static std::string TextOf(const std::string& name, const std::string& below = "");
    // Whether this text is shown to its end: what has no room may be left out.
    static bool ShowsAllOf(const std::string& name, const std::string& below = "");

    // --- Looking ---
    bool CanDraw() const { return _canDraw; }  // false on machines without any OpenGL ES 3
    TexturePtr Picture() const;                // row 0 is the bottom one
    bool Screenshot(const std::string& path) const;

private:
    void SkipLessons();
    void Feed(Input::PointerChange::Kind kind, int pointer, Vector2 pixels, Vector2 wheel = {});

    Vector2 _last[11];  // where each pointer was
    FramePace _pace;
    double _worstFrame = 0.0;
    bool _canDraw = false;
    bool _skipsLessons = false;
};
