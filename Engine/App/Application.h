// The running program: the window, the frame loop, and quitting. The same loop runs without a window for tests, one
// call per frame.
#pragma once

#include <functional>
#include <string>

namespace Application {

struct Options {
    std::string title;
    int width = 1280, height = 720;
    bool headless = false;              // no window and no sound; an offscreen picture when the machine can draw one
    std::function<void()> onStart;      // runs once, before the first scene
    std::function<void()> onNoPicture;  // instead of onStart when there is no display or no OpenGL ES 3: tells players
};

int Run(const Options& options);  // the whole life of the program; returns its exit code

// For tests: Start, then Step as often as wanted, then Stop.
bool Start(const Options& options);
void Step(double realDelta);  // one frame, drawing included when there is a picture
void Stop();

void Quit();  // ends the loop after this frame; the quit callbacks run then
bool IsQuitting();

bool OpenAddress(const std::string& url);  // in the browser; false when it can't be opened
const std::string& Version();
void SetVersion(std::string version);
std::string PlatformName();
std::string EngineVersion();

}  // namespace Application
