#include "Battle/Flow/CheatLine.h"

#include "Battle/Flow/CheatCommands.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Engine/UI/DebugLabel.h"
#include "Engine/UI/Pointer.h"
#include "UI/UiPalette.h"

namespace {

constexpr size_t LongestLine = 96;  // UTF-16 units
constexpr float LeftMargin = 12.0f, FromBottom = 40.0f, TextSize = 18.0f;

}  // namespace

bool CheatLine::IsListening() const {
    return _run && _run->IsLive() && !SpellingChallengeOverlay::IsBlockingGameHotkeys() && !Pointers::Selected();
}

void CheatLine::OnFrame() {
    const bool isListening = IsListening();
    if (isListening && (Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter))) Enter();
    else if (isListening && _isOpen) ReadText();
    if (const bool wantsKeys = isListening && _isOpen; wantsKeys != _hasKeys) {
        _hasKeys = wantsKeys;
        Input::SetTextEntry(wantsKeys);
    }
}

void CheatLine::Enter() {
    const std::string line = Text::Trim(_buffer);
    _buffer.clear();
    _isOpen = !_isOpen;
    if (!line.empty()) CheatCommands::Apply(*_run, line);
}

void CheatLine::ReadText() {
    if (Input::WasPressed(Key::Escape)) {
        _isOpen = false;
        _buffer.clear();
        return;
    }
    if (Input::WasPressed(Key::Backspace)) _buffer = Text::WithoutLast(_buffer);
    _buffer = Text::Cut16(_buffer + Input::Typed(), LongestLine);
}

void CheatLine::OnDisable() {
    if (_hasKeys) Input::SetTextEntry(false);
    _hasKeys = false;
}

void CheatLine::OnDebugDraw() {
    if (!_isOpen || !_run->IsLive()) return;
    DebugLabel::Show("> " + _buffer, {LeftMargin, static_cast<float>(Screen::Height()) - FromBottom}, TextSize,
                     UiPalette::Warning);
}
