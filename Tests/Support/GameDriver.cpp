/*
 * Runs the real application without a window, frame by frame, and plays its user. Input is fed
 * first and then a Step lets the game see it, so each key or pointer change takes at least one
 * frame. Waiting goes through Run and RunUntil, which draw frame lengths from the pace and call
 * Step for each. Elements are found by name or text and tapped at their place on the screen. The
 * constructor starts the application and the destructor stops it.
 */
#include "Tests/Support/GameDriver.h"

#include <chrono>
#include <thread>
#include <utility>

#include "Data/DataServiceLocator.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/DictService.h"
#include "Engine/App/Application.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/UiRect.h"
#include "Engine/UI/UiText.h"
#include "Platform/PrivacyConsentStore.h"
#include "Tests/Support/FrameTime.h"
#include "Tests/Support/LongFrames.h"

namespace {

UiText* FindText(const std::string& name, const std::string& below) {
    SceneNode* node = GameDriver::FindElement(name);
    if (node && !below.empty()) node = node->FindDescendant(below);
    return node ? node->Get<UiText>() : nullptr;
}

}  // namespace

GameDriver::GameDriver(const Options& options)
    : _pace(options.pace), _skipsLessons(options.onStart && !options.isNewPlayer) {
    Log::Clear();
    // Has to be stored before the start, so that the game finds the consent there already.
    if (options.onStart && options.hasConsented) PrivacyConsentStore::SetConsented("");
    Application::Start({.title = "Test",
                        .width = options.width,
                        .height = options.height,
                        .headless = true,
                        .onStart = options.onStart});
    _canDraw = Renderer::IsRunning();
}

GameDriver::~GameDriver() { Application::Stop(); }

// --- Time ---

void GameDriver::Step(double seconds) {
    LongFrames::Begin();
    const double milliseconds = MillisecondsOf([=] { Application::Step(seconds); });
    LongFrames::End(milliseconds);
    // Kept until TakeWorstFrame reads and clears it. The sleep further down comes after the
    // measuring and doesn't count.
    _worstFrame = std::max(_worstFrame, milliseconds);
    if (_skipsLessons) SkipLessons();
    // Threads read the books in their own time: without this, more or fewer frames would pass meanwhile on each machine.
    const DictService* dict = DataServiceLocator::Dict();
    while (dict && dict->IsReadingAhead()) std::this_thread::sleep_for(std::chrono::microseconds(200));
}

// As soon as it is known who plays, and before the menu can begin with a lesson.
void GameDriver::SkipLessons() {
    using enum TutorialConfig::PostLoginTeachStep;
    const auto step = TutorialConfig::GetPostLoginTeachStep(false);
    // Not decided yet, so the flag stays set and the next Step asks again. Any other answer ends
    // the asking for good.
    if (step == Wait) return;
    _skipsLessons = false;
    if (step != None || TutorialConfig::ShouldRunInBattleGuides()) TutorialConfig::ApplyOpeningSkipTutorial();
}

void GameDriver::StepAndDraw() {
    Step();
    Renderer::Finish();
}

void GameDriver::Run(double seconds) {
    // Goes on while at least half of the next frame fits, which rounds to whole frames: 0.05
    // seconds at 60 a second are three. Comparing with a full frame could lose the last one to
    // rounding errors.
    for (double frame = _pace.NextFrame(); seconds >= frame / 2.0; frame = _pace.NextFrame()) {
        Step(frame);
        seconds -= frame;
    }
}

double GameDriver::TakeWorstFrame() { return std::exchange(_worstFrame, 0.0); }

bool GameDriver::RunUntil(const std::function<bool()>& done, double longest) {
    // Frames run faster here than in real time, but other threads of the game don't. So they get more real time at the
    // end, in which sleeping frames leave them the processor.
    constexpr double Patience = 3.0;
    using Clock = std::chrono::steady_clock;
    const Clock::time_point end =
        Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(longest * Patience));
    // Ends without success only when both times are up: for a longest of 2, two seconds of game
    // time and six real ones. So more game time than that can pass. The condition is checked
    // before each frame, and if it holds at once, no frame runs.
    for (double passed = 0.0, frame; passed < longest || Clock::now() < end; passed += frame) {
        if (done()) return true;
        frame = _pace.NextFrame();
        Step(frame);
        if (passed >= longest) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    // The last frame may have brought it about, after the check in the loop.
    return done();
}

void GameDriver::Resize(int width, int height) {
    Screen::SetSize(width, height);
    Step();
}

// --- Keys ---

void GameDriver::Press(Key key) {
    // Two frames, so the game sees the key down in one and up in the next.
    Hold(key);
    Release(key);
}

void GameDriver::Hold(Key key) {
    Input::FeedKey(key, true);
    Step();
}

void GameDriver::Release(Key key) {
    Input::FeedKey(key, false);
    Step();
}

void GameDriver::Type(const std::string& text) {
    Input::FeedText(text);
    Step();
}

// --- Pointers ---

void GameDriver::Feed(Input::PointerChange::Kind kind, int pointer, Vector2 pixels, Vector2 wheel) {
    // Remembered for Lift, which has no place of its own and releases where the pointer was last.
    _last[pointer] = pixels;
    Input::FeedPointer({kind, pointer, pixels, wheel});
    Step();
}

void GameDriver::Touch(Vector2 pixels, int pointer) { Feed(Input::PointerChange::Kind::Press, pointer, pixels); }
void GameDriver::Move(Vector2 pixels, int pointer) { Feed(Input::PointerChange::Kind::Move, pointer, pixels); }
void GameDriver::Lift(int pointer) { Feed(Input::PointerChange::Kind::Release, pointer, _last[pointer]); }

void GameDriver::Tap(Vector2 pixels, int pointer) {
    Touch(pixels, pointer);
    Lift(pointer);
}

void GameDriver::Drag(Vector2 from, Vector2 to, double seconds, int pointer) {
    Touch(from, pointer);
    // At least one move, so even a drag of zero seconds gets to its end before the finger lifts.
    const int frames = std::max(Math::RoundToInt(static_cast<float>(seconds / FrameTime)), 1);
    for (int i = 1; i <= frames; ++i) {
        Move(Math::Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)), pointer);
    }
    Run(0.1);  // rests, so that a list stays where it was dragged
    Lift(pointer);
}

void GameDriver::Wheel(Vector2 pixels, float notches) {
    Feed(Input::PointerChange::Kind::Wheel, 0, pixels, {0.0f, notches});
}

// Names go before texts, and among several matches the last one wins. Both must match exactly;
// null when nothing does.
SceneNode* GameDriver::FindElement(const std::string& nameOrText) {
    SceneNode* found = nullptr;
    for (UiRect* rect : Scene::FindAll<UiRect>()) {
        if (rect->Node().Name() == nameOrText) found = &rect->Node();
    }
    if (found) return found;
    for (UiText* text : Scene::FindAll<UiText>()) {
        if (text->Text() == nameOrText) found = &text->Node();
    }
    return found;
}

std::string GameDriver::TextOf(const std::string& name, const std::string& below) {
    const UiText* text = FindText(name, below);
    return text ? text->Text() : "none";
}

bool GameDriver::ShowsAllOf(const std::string& name, const std::string& below) {
    UiText* text = FindText(name, below);
    return text && text->IsCharacterVisible(text->CharacterCount() - 1);
}

bool GameDriver::Tap(const std::string& nameOrText) {
    const SceneNode* element = FindElement(nameOrText);
    if (!element) return false;
    // Presses the screen at the element's center, as a finger would, so whatever covers it there
    // gets the tap. True means that the element was found, not that it reacted.
    Tap(element->Rect()->ScreenRect().Center());
    return true;
}

// --- Looking ---

TexturePtr GameDriver::Picture() const { return Renderer::Capture(); }

bool GameDriver::Screenshot(const std::string& path) const {
    const TexturePtr picture = Picture();
    // False both when there is no picture and when it can't be saved.
    return picture && picture->SavePng(path);
}
