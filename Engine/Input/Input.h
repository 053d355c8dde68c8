// Keys, typed characters and pointers of this frame. The window feeds it; tests script it.
#pragma once

#include <string>
#include <vector>

#include "Engine/Base/Math.h"

// clang-format off
enum class Key : uint8_t {
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1, Digit2, Digit3, Digit4,
    Return, KeypadEnter, Escape, Backspace, Delete,
    Left, Right, Up, Down, Home, End, Paste,
    Count,
};
// clang-format on

namespace Input {

// While a text is entered, letter and digit keys count as released: they belong to the text.
bool WasPressed(Key key);  // went down in this frame
bool IsHeld(Key key);
bool WasInterrupted();  // the window lost the focus, so everything counts as released though it may still be held

// −1, 0 or 1 from the arrow keys and A, D, S, W, without smoothing. Readable in fixed steps.
float Horizontal();
float Vertical();

const std::string& Typed();        // characters typed in this frame, without control characters
const std::string& Composition();  // what an input method is still working on
Vector2 PointerPosition();         // device pixels, origin at the bottom left

struct PointerState {
    int pointer = 0;  // 0 = mouse, 1 and up = fingers
    Vector2 position;
    bool held = false;
};
struct PointerChange {
    enum class Kind : uint8_t { Press, Move, Release, Wheel, Cancel };
    Kind kind;
    int pointer;
    Vector2 position;
    Vector2 wheel;
};
const std::vector<PointerChange>& PointerChanges();  // in order, of this frame

// --- Feeding it: the window's events, or a test's script. Effective from the next BeginFrame on. ---
void FeedKey(Key key, bool down);
void FeedText(const std::string& text);
void FeedComposition(const std::string& text);
void FeedPointer(PointerChange change);
void ReleaseAll();  // the window lost the focus
void BeginFrame();

// Opens the on-screen keyboard or input method for a text field, or closes it and drops its unfinished word.
void SetTextEntry(bool active);
void PlaceTextEntry(const Rect& fieldPixels);  // where the text is typed: an input method offers its words below
bool IsTextEntered();                          // since before this frame, and also when it ends in this one
std::string Clipboard();
void SetClipboard(const std::string& text);

}  // namespace Input
