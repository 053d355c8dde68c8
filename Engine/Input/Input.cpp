/*
 * Collects key, text and pointer events in a feed and turns them into the state of one frame. The
 * Feed functions and ReleaseAll only append to the feed; BeginFrame takes it whole and applies it
 * in order, and the reading functions look at the result. What is fed during a frame therefore
 * shows from the next BeginFrame on. Text entry and clipboard go to SDL when its video part is
 * running, and otherwise stay within the state.
 */
#include "Engine/Input/Input.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <utility>

#include "Engine/App/Screen.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"

namespace {

constexpr size_t KeyCount = static_cast<size_t>(Key::Count);

struct KeyChange {
    Key key;
    bool down;
};

// What was fed since the last frame began.
struct Feed {
    std::vector<KeyChange> keys;
    std::vector<Input::PointerChange> pointers;
    std::string typed;
    std::string composition;
    // Tells an empty composition, which ends the unfinished word, from none fed at all, which
    // leaves it standing.
    bool hasComposition = false;
    bool isInterrupted = false;
};

struct State {
    Feed next;
    // pressed is cleared in each BeginFrame, held lasts until a release is fed.
    std::array<bool, KeyCount> pressed{}, held{};
    std::string typed, composition;
    std::vector<Input::PointerChange> changes;
    std::vector<Input::PointerState> pointers;  // the mouse, and fingers that are down
    Vector2 position;
    std::string clipboard;  // where there is no window
    SDL_Rect textPlace{};   // as the system knows it
    bool wantsText = false, isTextEntered = false, isInterrupted = false;
};
ProcessState<State> s_state;

bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

// Adds an unknown pointer as not held. The reference is good only until the next call, as a new
// entry can move the others.
Input::PointerState& PointerOf(int id) {
    auto& pointers = s_state->pointers;
    const auto found = std::ranges::find(pointers, id, &Input::PointerState::pointer);
    if (found != pointers.end()) return *found;
    pointers.push_back({id, {}, false});
    return pointers.back();
}

// The system counts from the top, in units that may be coarser than pixels.
SDL_Rect ToWindow(const Rect& pixels) {
    // Without a window the screen's own size serves, which makes both scales 1.
    int width = Screen::Width(), height = Screen::Height();
    if (SDL_Window* window = SDL_GL_GetCurrentWindow()) SDL_GetWindowSize(window, &width, &height);
    const float x = static_cast<float>(width) / Screen::Size().x, y = static_cast<float>(height) / Screen::Size().y;
    // The upper edge becomes y, since the system measures downwards. In a window 600 units high
    // for 1200 pixels, a field at y = 100 with height 40 ends at 140, which is 70 units: y = 600 -
    // 70 = 530, height 20.
    return {Math::ToInt(pixels.x * x), height - Math::ToInt(pixels.Max().y * y), Math::ToInt(pixels.width * x),
            Math::ToInt(pixels.height * y)};
}

// Relies on the order of Key: letters and digits come first, up to Digit4. A key inserted before
// that would be muted during text entry too, while Return, Escape and the arrows get through.
bool IsTyped(Key key) { return s_state->isTextEntered && key <= Key::Digit4; }

float Axis(Key low, Key lowLetter, Key high, Key highLetter) {
    const auto held = [](Key a, Key b) { return Input::IsHeld(a) || Input::IsHeld(b) ? 1.0f : 0.0f; };
    // Opposite directions held together cancel out: 1 - 1 = 0.
    return held(high, highLetter) - held(low, lowLetter);
}

}  // namespace

// --- Reading ---

bool Input::WasPressed(Key key) { return !IsTyped(key) && s_state->pressed[static_cast<size_t>(key)]; }
bool Input::IsHeld(Key key) { return !IsTyped(key) && s_state->held[static_cast<size_t>(key)]; }
bool Input::WasInterrupted() { return s_state->isInterrupted; }
float Input::Horizontal() { return Axis(Key::Left, Key::A, Key::Right, Key::D); }
float Input::Vertical() { return Axis(Key::Down, Key::S, Key::Up, Key::W); }
const std::string& Input::Typed() { return s_state->typed; }
const std::string& Input::Composition() { return s_state->composition; }
Vector2 Input::PointerPosition() { return s_state->position; }
const std::vector<Input::PointerChange>& Input::PointerChanges() { return s_state->changes; }

// --- Feeding ---

void Input::FeedKey(Key key, bool down) { s_state->next.keys.push_back({key, down}); }

void Input::FeedText(const std::string& text) {
    for (const char32_t character : Text::Characters(text)) {
        if (!Text::IsControl(character)) Text::Append(s_state->next.typed, character);
    }
}

void Input::FeedComposition(const std::string& text) {
    s_state->next.composition = text;
    s_state->next.hasComposition = true;
}

void Input::FeedPointer(PointerChange change) { s_state->next.pointers.push_back(change); }

void Input::ReleaseAll() {
    auto& next = s_state->next;
    // Keys and pointers pressed since the last frame are still in the feed: they are released as well.
    for (size_t key = 0; key < KeyCount; ++key) next.keys.push_back({static_cast<Key>(key), false});
    // A copy, because Cancels are appended to next.pointers below, which must not grow while it is
    // being walked. Any pointer with a change in the feed is taken as held, whatever the kind of
    // change.
    std::vector<PointerState> held = s_state->pointers;
    for (const PointerChange& change : next.pointers) held.push_back({change.pointer, change.position, true});
    for (const PointerState& pointer : held) {
        const auto isSame = [&](const PointerChange& change) {
            return change.kind == PointerChange::Kind::Cancel && change.pointer == pointer.pointer;
        };
        // One Cancel per pointer is enough: a held finger that also moved twice is in the list
        // three times, but from the second time on its Cancel is found.
        if (!pointer.held || std::ranges::any_of(next.pointers, isSame)) continue;
        next.pointers.push_back({PointerChange::Kind::Cancel, pointer.pointer, pointer.position, {}});
    }
    FeedComposition({});
    next.isInterrupted = true;
}

void Input::BeginFrame() {
    State& now = *s_state;
    // Leaves an empty feed behind, so no event is applied twice.
    const Feed feed = std::exchange(now.next, {});
    // Taken over once per frame: when a field closes in mid-frame, letters stay muted until the
    // next one, and the key that ended the entry can't act as a command as well.
    now.isTextEntered = now.wantsText;
    now.isInterrupted = feed.isInterrupted;
    now.pressed.fill(false);
    // Down and up within one frame leave pressed true and held false, so a quick tap isn't lost. A
    // repeated down without an up between them is no new press.
    for (const KeyChange& change : feed.keys) {
        const auto key = static_cast<size_t>(change.key);
        if (now.held[key] == change.down) continue;  // ReleaseAll releases every key, held or not
        now.held[key] = change.down;
        if (change.down) now.pressed[key] = true;
    }
    now.typed = feed.typed;
    if (feed.hasComposition) now.composition = feed.composition;

    now.changes = feed.pointers;
    for (const PointerChange& change : now.changes) {
        PointerState& pointer = PointerOf(change.pointer);
        // The common position follows whichever pointer changed last, mouse or finger.
        pointer.position = now.position = change.position;
        if (change.kind == PointerChange::Kind::Press) pointer.held = true;
        if (change.kind == PointerChange::Kind::Release || change.kind == PointerChange::Kind::Cancel) {
            pointer.held = false;
        }
    }
    // Lifted fingers go only after all changes are applied; their Release or Cancel can still be
    // read in changes. The mouse, pointer 0, stays and keeps its position.
    std::erase_if(now.pointers, [](const PointerState& pointer) { return pointer.pointer != 0 && !pointer.held; });
}

// --- The system's keyboard and clipboard ---

bool Input::IsTextEntered() { return s_state->isTextEntered; }

void Input::SetTextEntry(bool active) {
    s_state->wantsText = active;
    if (!active) {
        // No event tells that the input method has dropped an unfinished word.
        s_state->composition.clear();
        // Replaces a word fed since the last BeginFrame, which would otherwise reappear with the
        // next one.
        FeedComposition({});
    }
    if (!HasWindow()) return;
    active ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Input::PlaceTextEntry(const Rect& fieldPixels) {
    const SDL_Rect place = ToWindow(fieldPixels);
    // Callers may repeat this every frame: SDL hears of it only when the rectangle has changed.
    if (!HasWindow() || SDL_RectEquals(&place, &s_state->textPlace)) return;
    s_state->textPlace = place;
    SDL_SetTextInputRect(&place);
}

std::string Input::Clipboard() {
    if (!HasWindow()) return s_state->clipboard;
    char* text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    // SDL hands out a buffer that the caller must free, hence the copy first.
    SDL_free(text);
    return Text::Repair(copy);
}

void Input::SetClipboard(const std::string& text) {
    s_state->clipboard = text;
    if (HasWindow()) SDL_SetClipboardText(text.c_str());
}
