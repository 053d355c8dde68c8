// Text in canvases and in the world. Tags: <b>, <i>, <color=#RRGGBB>, <size=26>, <size=90%>; anything else in angle
// brackets prints as it stands.
#pragma once

#include <string>
#include <vector>

#include "Engine/Graphics/WorldView.h"
#include "Engine/Text/TextLayout.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Layout.h"

class UiText : public Graphic {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);                    // an equal text changes nothing

    // Everything about its look but the colour: font, size, alignment, wrapping, outline … An equal one changes nothing.
    const TextStyle& Style() const { return _style; }
    void SetStyle(TextStyle style);
    void SetFont(const FontPtr& font);
    void SetSize(float size);                          // canvas units
    void SetBold(bool bold);
    void SetAlignment(Alignment alignment);
    void SetCharacterSpacing(float spacing);           // in 1/100 of the size
    void SetBestFit(float smallest, float largest);    // the largest size at which it fits its rectangle
    void SetOutline(float width, Color color);

    Vector2 PreferredSize() const override;
    float PreferredHeight(float width) const override;
    float Overhang() const override {
        return _style.overflow == Overflow::Overflow ? 1.2f * _style.size * static_cast<float>(_text.size()) : 0.0f;
    }
    Vector2 RenderedSize();                            // of what is shown
    int LineCount();
    float ShownSize();                                 // the size in use, best fit applied
    void RebuildNow();

    // Single characters, after a rebuild. Colours are one per corner: bottom left, bottom right, top right, top left.
    // They replace the element's and its tags' until text, style or rectangle change.
    int CharacterCount();
    bool IsCharacterVisible(int index);                // false for blanks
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
    void Change(T TextStyle::*part, const T& value);   // one value of the style
    void ContentChanged();
    void Arrange();                                    // brings the layout up to date
    const CharacterColors* ColorsOf(int character) const;

    std::string _text;
    TextStyle _style;
    TextLayout _layout;
    std::vector<CharacterColors> _characterColors;     // by character
    Vector2 _coloredSize;                              // the rectangle's when they were set
};

// A text in the world, always upright: 0.1 units per font point, × the scale of its node. It lies around the node's
// position as its alignment says (from the start: centred) and wraps only at its own line feeds.
class WorldText : public WorldView {
public:
    WorldText() { _style.alignment = Alignment::MiddleCenter, _style.wrap = false; }

    const std::string& Text() const { return _text; }
    void SetText(std::string text) { _text = std::move(text); }
    const TextStyle& Style() const { return _style; }
    void SetStyle(TextStyle style) { _style = std::move(style); }
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }

    Bounds WorldBounds() const override;
    Bounds DrawnBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    Bounds BoundsAt(Vector2 position) const;
    Vector2 Scale() const;
    Vector2 Corner() const;                            // the upper left one, from the node's position in font points

    std::string _text;
    TextStyle _style;
    mutable TextLayout _layout;
    Color _color;
};
