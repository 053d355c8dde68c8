#include "Battle/Flow/CheatLine.h"

#include "Battle/Flow/CheatCommands.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Units/BattleNotices.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Engine/UI/DebugLabel.h"
#include "Engine/UI/Pointer.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"

namespace {

constexpr size_t LongestLine = 96;         // UTF-16 units
constexpr double PatienceSeconds = 4.0;    // in which nothing is typed
constexpr double AfterwardsSeconds = 1.0;  // in which Enter is still meant for what was there before

constexpr float BandHeight = 0.09f, TextHeight = 0.033f;  // of the screen
constexpr float LeftMargin = 0.012f;

// No command begins with two of the keys that steer the hero.
bool IsWalking(std::string_view typed) { return typed.size() >= 2 && typed.find_first_not_of("wasd") == typed.npos; }

// Enter ends a word or a search, and who reads a lesson or a question wants to go on by it.
bool IsEnterMeantElsewhere() {
    return SpellingChallengeOverlay::IsBlockingGameHotkeys() || Pointers::Selected() || BattleNotices::IsGuideBusy() ||
           TutorialSkipChrome::IsAsking();
}

}  // namespace

void CheatLine::OnFrame() {
    const bool isElsewhere = IsEnterMeantElsewhere();
    if (isElsewhere) _elsewhereAt = Clock::RealNow();
    if (isElsewhere || !_run || !_run->IsLive()) return Close();
    if (Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter)) Enter();
    else if (_window) ReadText();
}

void CheatLine::Enter() {
    if (!_window) {
        if (Clock::RealNow() - _elsewhereAt >= AfterwardsSeconds) Open();
        return;
    }
    const std::string line = Text::Trim(_buffer);
    Close();
    if (!line.empty()) CheatCommands::Apply(*_run, line);
}

void CheatLine::Open() {
    Image& veil =
        Kit::Modal("CommandLine", CanvasOrders::CommandLine, UiPalette::P07.WithAlpha(0.4f), [this] { Close(); });
    const Image& band = Kit::Card("Band", veil, {0.0f, 0.0f, 1.0f, BandHeight}, UiPalette::SurfaceDeep);
    Ui::Label("Hint", band, {0.5f, 0.0f, 0.985f, 1.0f}, "命令行 · 回车执行 · 点别处关闭",
              {.size = 24.0f, .color = UiPalette::TextSecondary, .alignment = Alignment::MiddleRight, .wrap = false});
    _window = veil.Node();
    _buffer.clear();
    _typedAt = Clock::RealNow();
    Input::SetTextEntry(true);
}

void CheatLine::Close() {
    if (!_window) return;
    _window->Destroy();
    _window = nullptr;
    Input::SetTextEntry(false);
}

void CheatLine::ReadText() {
    const std::string before = _buffer;
    if (Input::WasPressed(Key::Backspace)) _buffer = Text::WithoutLast(_buffer);
    _buffer = Text::Cut16(_buffer + Input::Typed(), LongestLine);
    if (_buffer != before) _typedAt = Clock::RealNow();
    const bool isForgotten = Clock::RealNow() - _typedAt > PatienceSeconds;
    const bool isInTheWay = IsWalking(Text::Lower(_buffer + Input::Composition()));
    if (isForgotten || isInTheWay || Input::WasPressed(Key::Escape)) Close();
}

void CheatLine::OnDebugDraw() {
    if (!_window) return;
    const Vector2 screen = Screen::Size();
    const float size = TextHeight * screen.y;
    DebugLabel::Show("> " + _buffer, {LeftMargin * screen.x, screen.y * (1.0f - BandHeight / 2.0f) - size * 0.6f}, size,
                     UiPalette::Warning);
}
