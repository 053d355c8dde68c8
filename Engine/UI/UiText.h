// Text in canvases. Tags: <b>, <i>, <color=#RRGGBB>, <size=26>, <size=90%>; anything else in angle
// brackets prints as it stands.
#pragma once

#include <string>
#include <vector>

#include "Engine/Text/TextLayout.h"
#include "Engine/UI/Graphic.h"

class UiText : public Graphic {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);  // an equal text changes nothing

    // Everything about its look but the colour: font, size, alignment, wrapping, outline … An equal one changes nothing.
    const TextStyle& Style() const { return _style; }
    void SetStyle(TextStyle style);
    void SetFont(const FontPtr& font);
    void SetSize(float size);  // canvas units
    void SetBold(bool bold);
    void SetAlignment(Alignment alignment);
    void SetCharacterSpacing(float spacing);  // in 1/100 of the size
    void SetOutline(float width, Color color);

    Vector2 PreferredSize() const override;
    float PreferredHeight(float width) const override;
    float Overhang() const override {
        return _style.overflow == Overflow::Overflow
                   ? TextLayout::LineHeight * _style.size * static_cast<float>(_text.size())
                   : 0.0f;
    }
    Vector2 RenderedSize();  // of what is shown
    int LineCount();
    float ShownSize();  // the size in use, best fit applied

    // Single characters. Colours are one per corner: bottom left, bottom right, top right, top left.
    // They replace the element's and its tags' until text, style or rectangle change.
    int CharacterCount();
    bool IsCharacterVisible(int index);  // false for blanks
    void SetCharacterColors(int index, const Color (&corners)[4]);

protected:
    void Build(UiMesh& mesh) override;
    bool DependsOnPixels() const override { return true; }

private:
    struct CharacterColors {
        int character;
        Color corners[4];
    };
    template <class T>
    void Change(T TextStyle::*part, const T& value);  // one value of the style
    void ContentChanged();
    void Arrange();  // brings the layout up to date
    const CharacterColors* ColorsOf(int character) const;

    std::string _text;
    TextStyle _style;
    TextLayout _layout;
    std::vector<CharacterColors> _characterColors;  // by character
    Vector2 _coloredSize;                           // the rectangle's size when the colours were set
};
