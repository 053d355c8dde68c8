// Text in canvases and in the world. Tags: <b>, <i>, <color=#RRGGBB>, <size=26>, <size=90%>; anything else in angle
// brackets prints as it stands.
#pragma once

#include <string>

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
    void SetFont(FontPtr font);
    void SetSize(float size);                          // canvas units
    void SetBold(bool bold);
    void SetAlignment(Alignment alignment);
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
    int CharacterCount();
    bool IsCharacterVisible(int index);                // false for blanks
    void SetCharacterColors(int index, const Color (&corners)[4]);   // until the next rebuild

protected:
    void Build(UiMesh& mesh) override;

private:
    std::string _text;
    TextStyle _style;
    TextLayout _layout;
};

// One upright text in the world: 0.1 units per font point, no wrapping.
class WorldText : public WorldView {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    const TextStyle& Style() const { return _style; }
    void SetStyle(TextStyle style);
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }

    Bounds WorldBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    std::string _text;
    TextStyle _style;
    mutable TextLayout _layout;
    mutable bool _changed = true;
    Color _color;
};
