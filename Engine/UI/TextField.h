// One line of typed text: input methods and paste included. Enter and Escape end the typing; the text stays.
#pragma once

#include <functional>
#include <string>

#include "Engine/Base/Event.h"
#include "Engine/UI/Control.h"

class Image;
class UiText;
enum class Key : uint8_t;

class TextField : public Control, public IPointerClick {
public:
    // Returns the character to take instead, or 0 for none. The index counts UTF-16 units.
    using Filter = std::function<char32_t(const std::string& text, int index, char32_t typed)>;

    const std::string& Text() const { return _text; }
    void SetText(std::string text);                         // raises Changed when it differs
    void SetParts(UiText* text, Graphic* placeholder);      // the placeholder shows while the text is empty
    void SetLimit(int utf16Units) { _limit = utf16Units; }  // 0 = none
    void SetFilter(Filter filter) { _filter = std::move(filter); }
    Event<const std::string&>& Changed() { return _changed; }
    Event<const std::string&>& Submitted() { return _submitted; }  // Enter

    void Activate();  // selects it and opens the keyboard
    void Deactivate();
    bool IsActivated() const { return _activated; }

    void OnDisable() override;
    void OnFrame() override;
    void OnPointerDown(PointerEvent&) override;
    void OnPointerClick(PointerEvent&) override {}  // takes the tap, so that its ancestors don't get it

private:
    void ReadKeys();
    bool Repeats(Key key);  // pressed, or held long enough to act again
    void Type(char32_t character);
    void Erase(size_t from, size_t to);  // characters
    void Show();
    void ShowBar(Ref<Image>& image, float x, float y, float width, float height);  // from the text's left middle
    size_t CaretAt(Vector2 pixels) const;

    Ref<UiText> _shownText;
    Ref<Graphic> _placeholder;
    Ref<Image> _caretImage, _composedLine;
    std::string _text;
    std::string _composition;  // letters of an input method that aren't confirmed yet
    Filter _filter;
    Event<const std::string&> _changed, _submitted;
    int _limit = 0;
    size_t _caret = 0;       // characters before it
    size_t _firstShown = 0;  // a long text is scrolled to the caret
    double _blinkStart = 0.0, _repeatAt = 0.0;
    bool _activated = false;
};
