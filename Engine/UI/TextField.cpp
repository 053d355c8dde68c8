/*
 * Edits one line of text with the keyboard, the clipboard and an input method, and draws the part
 * around the caret that fits. Activate selects the field and turns text entry on; OnFrame then
 * reads the keys until Deactivate. The text is kept as a std::string while _caret and _firstShown
 * count characters, so edits convert to UTF-32 and back. Edits change _text and _caret first, and
 * Show redraws from both. OnFrame compares the text before and after the keys, so a paste raises
 * Changed once and not for every character.
 */
#include "Engine/UI/TextField.h"

#include <algorithm>

#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/UiText.h"

namespace {

constexpr double RepeatAfter = 0.4, RepeatEvery = 0.04, BlinkSeconds = 0.5;
constexpr float CaretWidth = 2.0f, UnderlineHeight = 2.0f;
constexpr size_t MostPasted = 256;  // UTF-16 units: a clipboard may hold a whole book

// The id of the field that opened the on-screen keyboard last. When another field is activated, the one before is
// deactivated a frame later and must not close the keyboard.
uint32_t s_keyboardOwner = 0;

float WidthOf(std::u32string_view characters, const TextStyle& style) {
    return characters.empty() ? 0.0f : TextLayout::Advance(Text::FromCharacters(characters), style);
}

}  // namespace

void TextField::SetText(std::string text) {
    // An equal text returns before the event, so a handler of Changed that sets the same text
    // again doesn't loop.
    if (text == _text) return;
    _text = std::move(text);
    _caret = Text::ToCharacters(_text).size();
    Show();
    _changed(_text);
}

void TextField::SetParts(UiText* text, Graphic* placeholder) {
    _shownText = text;
    _placeholder = placeholder;
    if (text) {
        TextStyle style = text->Style();
        // The caret is placed by measuring one line with this same style, so wrapping is turned
        // off. Without tags, typed markup stays visible as typed.
        style.wrap = false;
        style.tags = false;
        text->SetStyle(style);
    }
    Show();
}

void TextField::Activate() {
    if (!IsActive() || !IsInteractable()) return;
    Pointers::Select(&Node());
    // A field that is already active keeps its caret; OnPointerDown moves it afterwards.
    if (!std::exchange(_activated, true)) _caret = Text::ToCharacters(_text).size();
    _blinkStart = Clock::RealNow();
    s_keyboardOwner = Id();
    Input::PlaceTextEntry(Node().Rect()->ScreenRect());
    Input::SetTextEntry(true);
    Show();
}

void TextField::Deactivate() {
    // The flag is cleared before anything else, so a call that comes back here while the selection
    // changes returns at once. Show at the end sees it cleared and hides the caret.
    if (!std::exchange(_activated, false)) return;
    _composition.clear();
    _firstShown = 0;
    if (s_keyboardOwner == Id()) Input::SetTextEntry(false);
    if (Pointers::Selected() == &Node()) Pointers::Select(nullptr);
    Show();
}

void TextField::OnDisable() {
    Control::OnDisable();
    Deactivate();
}

void TextField::OnPointerDown(PointerEvent& event) {
    Control::OnPointerDown(event);
    Activate();
    // Activate does nothing on a field that is inactive or not interactable, and then the caret
    // stays too.
    if (!_activated) return;
    _caret = CaretAt(event.position);
    Show();
}

void TextField::OnFrame() {
    if (!_activated) return;
    if (Pointers::Selected() != &Node() || !IsInteractable()) return Deactivate();
    Input::PlaceTextEntry(Node().Rect()->ScreenRect());  // the window may have been resized, or a list scrolled
    const std::string before = _text;
    ReadKeys();
    if (_composition != Input::Composition()) {
        _composition = Input::Composition();
        Show();
    }
    if (_caretImage) {
        // A full blink takes one second and starts visible. 1.3 seconds after the last edit the
        // phase is 0.3 and the caret shows; at 1.7 it is 0.7 and hidden.
        const double phase = std::fmod(Clock::RealNow() - _blinkStart, 2.0 * BlinkSeconds);
        _caretImage->SetVisible(_activated && phase < BlinkSeconds);
    }
    if (_text != before) _changed(_text);
    // A handler of Changed may have deactivated the field, so the flag is read again.
    if (!_activated || !_composition.empty()) return;
    const bool enter = Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter);
    // The field closes before Submitted is raised, so a handler that activates it again for the
    // next line isn't undone.
    if (enter || Input::WasPressed(Key::Escape)) Deactivate();
    if (enter) _submitted(_text);
}

// Acts at the press, again after 0.4 seconds, then at most every 0.04. It gives one action a call,
// so a slow frame doesn't catch up on missed repeats.
bool TextField::Repeats(Key key) {
    if (Input::WasPressed(key)) {
        _repeatAt = Clock::RealNow() + RepeatAfter;
        return true;
    }
    if (!Input::IsHeld(key) || Clock::RealNow() < _repeatAt) return false;
    _repeatAt = Clock::RealNow() + RepeatEvery;
    return true;
}

void TextField::ReadKeys() {
    const size_t caretBefore = _caret;
    const std::string textBefore = _text;
    for (const char32_t character : Text::Characters(Input::Typed())) Type(character);
    // While an input method composes, these keys belong to it.
    if (_composition.empty() && Input::Composition().empty()) {
        // Counted after the typed characters went in, because the keys below move within the new
        // text.
        const size_t length = Text::ToCharacters(_text).size();
        if (Input::WasPressed(Key::Paste)) {
            // Type converts and copies the whole text for every character, so the paste is cut
            // before the loop.
            const std::string pasted = Text::Cut16(Input::Clipboard(), MostPasted);
            for (const char32_t character : Text::Characters(pasted)) Type(character);
        } else if (Repeats(Key::Backspace)) {
            if (_caret > 0) Erase(_caret - 1, _caret);
        } else if (Repeats(Key::Delete)) {
            // At the end of the text both numbers are equal, and Erase returns without a change.
            Erase(_caret, std::min(_caret + 1, length));
        } else if (Repeats(Key::Left)) {
            _caret -= _caret > 0 ? 1 : 0;
        } else if (Repeats(Key::Right)) {
            _caret = std::min(_caret + 1, length);
        } else if (Input::WasPressed(Key::Home)) {
            _caret = 0;
        } else if (Input::WasPressed(Key::End)) {
            _caret = length;
        }
    }
    if (_caret == caretBefore && _text == textBefore) return;
    // Restarting the blink keeps the caret visible while the player types or moves it.
    _blinkStart = Clock::RealNow();
    Show();
}

void TextField::Type(char32_t character) {
    if (Text::IsControl(character)) return;  // line breaks of a pasted text among them
    std::u32string characters = Text::ToCharacters(_text);
    _caret = std::min(_caret, characters.size());
    if (_filter) {
        // _caret counts characters but the filter expects UTF-16 units: behind one emoji the caret
        // is 1 and the index 2.
        const std::string before = Text::FromCharacters(std::u32string_view(characters).substr(0, _caret));
        character = _filter(_text, static_cast<int>(Text::Length16(before)), character);
    }
    if (character == 0) return;
    characters.insert(_caret, 1, character);
    std::string text = Text::FromCharacters(characters);
    // The limit is checked on the finished text. With a limit of 5 and 4 units used, an emoji of 2
    // units is refused whole.
    if (_limit > 0 && Text::Length16(text) > static_cast<size_t>(_limit)) return;
    _text = std::move(text);
    ++_caret;
}

void TextField::Erase(size_t from, size_t to) {
    std::u32string characters = Text::ToCharacters(_text);
    if (from >= to || to > characters.size()) return;
    characters.erase(from, to - from);
    _text = Text::FromCharacters(characters);
    _caret = from;
}

// --- Display: the part of the text around the caret that fits ---

void TextField::Show() {
    if (_placeholder) _placeholder->SetVisible(_text.empty() && _composition.empty());
    if (!_shownText) return;
    std::u32string characters = Text::ToCharacters(_text);
    _caret = std::min(_caret, characters.size());
    const std::u32string composed = Text::ToCharacters(_composition);
    // Unconfirmed letters go into this copy and not into _text, and the caret is drawn behind
    // them.
    characters.insert(_caret, composed);
    const size_t caret = _caret + composed.size();

    const TextStyle& style = _shownText->Style();
    const float room = _shownText->Rect().Width() - CaretWidth;
    const std::u32string_view all = characters;
    // The start moves back when the caret is left of it, then forward until the text before the
    // caret fits; otherwise it stays, so the text doesn't jump. With 20 characters 10 wide, room
    // for 100 and the caret at 15, the start goes from 0 to 5, and the count below shrinks from 15
    // to 10.
    _firstShown = std::min(_firstShown, caret);
    while (_firstShown < caret && WidthOf(all.substr(_firstShown, caret - _firstShown), style) > room) ++_firstShown;
    size_t count = all.size() - _firstShown;
    while (count > 0 && WidthOf(all.substr(_firstShown, count), style) > room) --count;
    const std::u32string_view shown = all.substr(_firstShown, count);
    _shownText->SetText(Text::FromCharacters(shown));

    const auto hide = [](const Ref<Image>& image) {
        if (image) image->SetVisible(false);
    };
    hide(_caretImage);
    hide(_composedLine);
    if (!_activated) return;
    const float free = _shownText->Rect().Width() - WidthOf(shown, style);
    const float start = free * ShareBefore(style.alignment).x;
    const auto xOf = [&](size_t character) {
        // A character left of the visible part is taken as the first shown one, which also keeps
        // the subtraction of unsigned numbers from wrapping around.
        return start + WidthOf(shown.substr(0, std::max(character, _firstShown) - _firstShown), style);
    };
    ShowBar(_caretImage, xOf(caret), 0.0f, CaretWidth, style.size * TextLayout::LineHeight);
    // Letters of an input method that aren't confirmed yet are underlined.
    if (composed.empty()) return;
    ShowBar(_composedLine, xOf(_caret), -0.5f * style.size * TextLayout::LineHeight, xOf(caret) - xOf(_caret),
            UnderlineHeight);
}

void TextField::ShowBar(Ref<Image>& image, float x, float y, float width, float height) {
    // Bars are made on first use as children of the text, so they move with it. They let pointers
    // through, or they would catch presses meant for the field.
    if (!image) {
        image = SceneNode::Create("Caret", &_shownText->Node()).Add<Image>();
        image->SetHitTarget(false);
    }
    image->SetColor(_shownText->GetColor());
    image->SetVisible(true);
    image->Rect().Place({0.0f, 0.5f}, {0.0f, 0.5f}, {x, y}, {width, height});
}

size_t TextField::CaretAt(Vector2 pixels) const {
    const std::u32string characters = Text::ToCharacters(_text);
    if (!_shownText) return characters.size();
    const UiRect& rect = _shownText->Rect();
    const TextStyle& style = _shownText->Style();
    const std::u32string_view shown = std::u32string_view(characters).substr(std::min(_firstShown, characters.size()));
    // This part runs to the end of the text and can be wider than the field, so the free room is
    // kept from going below zero.
    const float free = std::max(rect.Width() - WidthOf(shown, style), 0.0f);
    const float start = free * ShareBefore(style.alignment).x;
    const float x = rect.ScreenToLocal(pixels).x - rect.LocalRect().x - start;
    // With characters 10 wide, the middles lie at 5, 15 and 25: x = 14 gives 1, and x = 16 gives
    // 2.
    size_t count = 0;
    // Past the middle of a character the caret goes behind it.
    while (count < shown.size() &&
           0.5f * (WidthOf(shown.substr(0, count), style) + WidthOf(shown.substr(0, count + 1), style)) < x) {
        ++count;
    }
    return std::min(_firstShown, characters.size()) + count;
}
