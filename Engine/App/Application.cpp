/*
 * Carries the program from start to exit code. Run calls Start, then loops: it reads window
 * events, measures the real time since the last frame and hands it to Step, until the quitting
 * flag is set and Stop follows. Step moves world, interface and sound on by one frame and draws
 * it. Tests call these three themselves; the headless flag in the shared state makes Stop leave
 * renderer and window open for them.
 */
#include "Engine/App/Application.h"

#include <SDL.h>

#include "Engine/App/Screen.h"
#include "Engine/App/Window.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Input/Input.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/World.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/DebugLabel.h"
#include "Engine/UI/Pointer.h"

namespace {

constexpr const char* EngineVersionText = "1.0";

struct State {
    std::string version = "0.0.0";
    bool headless = false, quitting = false;
};
State s_state;

void DrawInterface(Painter& painter) {
    Canvas::DrawAll(painter);
    World::RaiseDebugDraw();
    DebugLabel::DrawAll(painter);
}

}  // namespace

bool Application::Start(const Options& options) {
    s_state.headless = options.headless;
    // Clears what an earlier Quit left behind; otherwise a second Run would leave its loop before
    // the first frame.
    s_state.quitting = false;
    Screen::SetSize(options.width, options.height);
    // A renderer that a headless Stop left running is used again, and then no window is opened.
    const bool hasPicture =
        Renderer::IsRunning() || (Window::Open(options.title, options.headless) && Renderer::Start(options.headless));
    // Tests of rules and scenes need no picture; players do.
    if (!hasPicture && !options.headless) {
        Window::Close();  // the window may be open although the renderer failed: only the message is to be seen
        return false;
    }

    Renderer::SetInterface(DrawInterface);
    Scenes::Loaded().Add([](const std::string&) { Renderer::PrepareForScene(); });
    if (!options.headless) Audio::Start();
    Resources::Start(Folders::Resources());
    if (options.onStart) options.onStart();
    return true;
}

void Application::Step(double realDelta) {
    World::BeginFrame(realDelta);
    // Input and pointers go first, so that the world's steps below work with this frame's presses.
    Input::BeginFrame();
    Pointers::Process();
    World::RunFixedSteps();
    World::RunFrame();
    World::RunLate();
    ParticleSystem::AdvanceAll();
    Canvas::UpdateAll();
    Audio::Update();
    Renderer::DrawFrame();
    World::EndFrame();
}

void Application::Stop() {
    World::RaiseQuit();
    World::Reset();
    Resources::StopPreloading();
    // Headless runs keep their OpenGL context for the next test: opening one takes longer than most tests.
    if (s_state.headless) return;
    Audio::Stop();
    Renderer::Stop();
    Window::Close();
}

int Application::Run(const Options& options) {
    if (!Start(options)) {
        // A failed Start returns before its own Resources::Start, so the resources are started
        // here for onNoPicture.
        Resources::Start(Folders::Resources());
        if (options.onNoPicture) options.onNoPicture();
        return 1;
    }

    Stopwatch sinceLastFrame;
    while (!s_state.quitting) {
        Window::ReadEvents();
        if (Window::WantsToClose()) Quit();
        // A hidden window runs no frames and sleeps here. After a request to close it doesn't
        // wait: one last Step follows and the loop ends.
        if (Window::IsHidden() && !s_state.quitting) {
            Window::WaitForEvents();
            // Leaves the hidden time out of the next frame's delta.
            sinceLastFrame.Restart();
            continue;
        }
        const double realDelta = sinceLastFrame.Seconds();
        sinceLastFrame.Restart();
        Step(realDelta);
        Renderer::IsPictureNew() ? Window::Present() : Window::Rest();
    }
    Stop();
    return 0;
}

void Application::Quit() { s_state.quitting = true; }
bool Application::IsQuitting() { return s_state.quitting; }

bool Application::OpenAddress(const std::string& url) {
    // The system's opener would take anything that starts with a dash as an option.
    const size_t colon = url.find(':');
    const bool hasScheme = colon != std::string::npos && colon > 0 && Text::IsLetter(static_cast<char32_t>(url[0]));
    return hasScheme && !s_state.headless && SDL_OpenURL(url.c_str()) == 0;
}

const std::string& Application::Version() { return s_state.version; }
void Application::SetVersion(std::string version) { s_state.version = std::move(version); }
std::string Application::PlatformName() { return SDL_GetPlatform(); }
std::string Application::EngineVersion() { return EngineVersionText; }
