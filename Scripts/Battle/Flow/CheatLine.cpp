/*
 * Collects typed characters in a buffer frame by frame and passes the trimmed line to
 * CheatCommands when Return or keypad Enter is pressed. An open line keeps its text through frames
 * in which input is held back.
 */
#include "Battle/Flow/CheatLine.h"

#include <utility>

#include "Battle/Flow/CheatCommands.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Engine/UI/DebugLabel.h"
#include "Engine/UI/Pointer.h"
#include "UI/UiPalette.h"

namespace {

constexpr size_t LongestLine = 96;                                    // UTF-16 units
constexpr float Left = 12.0f, AboveBottom = 40.0f, TextSize = 18.0f;  // device pixels

}  // namespace

void CheatLine::OnFrame() {
    // The Return that ends a spelled word may have closed its challenge in this very frame.
    const bool isSpelling = SpellingChallengeOverlay::IsBlockingGameHotkeys();
    // The exchange stands first, so the flag is stored whichever later test returns. It also skips
    // the one frame after a challenge has closed.
    if (std::exchange(_wasSpelling, isSpelling) || isSpelling || Pointers::Selected() || !_run->IsLive()) return;

    if (Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter)) {
        _isOpen = !_isOpen;
        // Return empties the buffer when opening too, so each line starts blank.
        const std::string line = Text::Trim(std::exchange(_buffer, {}));
        if (!line.empty()) CheatCommands::Apply(*_run, line);
    } else if (_isOpen) {
        ReadText();
    }
}

void CheatLine::ReadText() {
    if (Input::WasPressed(Key::Escape)) {
        _isOpen = false;
        _buffer.clear();
        return;
    }
    if (Input::WasPressed(Key::Backspace)) _buffer = Text::WithoutLast(_buffer);
    // Cut after appending, since one frame can bring several characters.
    _buffer = Text::Cut16(_buffer + Input::Typed(), LongestLine);
}

void CheatLine::OnDebugDraw() {
    if (!_isOpen || !_run->IsLive()) return;
    DebugLabel::Show("> " + _buffer, {Left, Screen::Size().y - AboveBottom}, TextSize, UiPalette::Warning);
}
