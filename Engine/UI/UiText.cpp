/*
 * Lays out a string in its style and turns the placed glyphs into a mesh. A new text or style goes
 * through ContentChanged, which drops the colours of single characters, marks the graphic as
 * changed and has the next layout step look at the rectangle. The layout itself waits until
 * Arrange is called, by a question about the shown text, by SetCharacterColors or by Build.
 * Colours of single characters are kept sorted by character for binary search.
 */
#include "Engine/UI/UiText.h"

#include <algorithm>
#include <utility>

#include "Engine/Text/GlyphAtlas.h"
#include "Engine/Text/GlyphQuad.h"

void UiText::SetText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    ContentChanged();
}

void UiText::SetStyle(TextStyle style) {
    if (style == _style) return;
    _style = std::move(style);
    ContentChanged();
}

template <class T>
void UiText::Change(T TextStyle::*part, const T& value) {
    // An equal value returns before ContentChanged, so colours of single characters survive it.
    if (_style.*part == value) return;
    _style.*part = value;
    ContentChanged();
}

void UiText::SetFont(const FontPtr& font) { Change(&TextStyle::font, font); }
void UiText::SetSize(float size) { Change(&TextStyle::size, size); }
void UiText::SetBold(bool bold) { Change(&TextStyle::bold, bold); }
void UiText::SetAlignment(Alignment alignment) { Change(&TextStyle::alignment, alignment); }
void UiText::SetCharacterSpacing(float spacing) { Change(&TextStyle::characterSpacing, spacing); }

void UiText::SetOutline(float width, Color color) {
    Change(&TextStyle::outlineWidth, width);
    Change(&TextStyle::outlineColor, color);
}

void UiText::ContentChanged() {
    // The colours belong to character indices of the old content and could land on other letters
    // in the new one.
    _characterColors.clear();
    MarkChanged();
    Rect().Touch();
}

Vector2 UiText::PreferredSize() const { return TextLayout::Measure(_text, _style); }

float UiText::PreferredHeight(float width) const { return TextLayout::Measure(_text, _style, width).y; }

Vector2 UiText::RenderedSize() {
    Arrange();
    return _layout.Size();
}

int UiText::LineCount() {
    Arrange();
    return _layout.LineCount();
}

float UiText::ShownSize() {
    Arrange();
    return _layout.FontSize();
}

int UiText::CharacterCount() {
    Arrange();
    return _layout.CharacterCount();
}

bool UiText::IsCharacterVisible(int index) {
    Arrange();
    return std::ranges::any_of(_layout.Glyphs(),
                               [index](const PlacedGlyph& glyph) { return glyph.character == index; });
}

void UiText::SetCharacterColors(int index, const Color (&corners)[4]) {
    // Comes first because it drops all colours after a change of size. Otherwise the next Build
    // would drop the new ones too.
    Arrange();
    // The first entry not below the index is either its own or the place to insert it: with 2 and
    // 5 stored, 4 goes before 5.
    auto at = std::ranges::lower_bound(_characterColors, index, {}, &CharacterColors::character);
    if (at == _characterColors.end() || at->character != index) {
        at = _characterColors.insert(at, {.character = index, .corners = {}});
    }
    std::ranges::copy(corners, at->corners);
    MarkChanged();
}

void UiText::Arrange() {
    const Vector2 size = Rect().Size();
    if (size != _coloredSize) _characterColors.clear();
    _coloredSize = size;
    _layout.Set(_text, _style, size, PixelsPerUnit());
}

// The pointer leads into the vector, so it holds only until colours are added or cleared.
const UiText::CharacterColors* UiText::ColorsOf(int character) const {
    const auto at = std::ranges::lower_bound(_characterColors, character, {}, &CharacterColors::character);
    return at != _characterColors.end() && at->character == character ? &*at : nullptr;
}

void UiText::Build(UiMesh& mesh) {
    Arrange();
    const ::Rect rect = Rect().LocalRect();
    // The upper left corner, as y counts upward: a rectangle of 100 × 40 around a central pivot
    // gives (-50, 20).
    const Vector2 origin{rect.x, rect.y + rect.height};
    if (PixelsPerUnit() > 0.0f) mesh.evenHeight = origin.y;

    const auto add = [&](const PlacedGlyph& glyph, const GlyphQuad& quad, bool ownColors) {
        UiMesh::Piece& piece = mesh.For(GlyphAtlas::Page(glyph.page), ownColors);
        AppendQuad(quad.corners, piece.vertices, piece.indices);
    };
    // All outlines first, so that none covers the letter beside it.
    for (const PlacedGlyph& glyph : _layout.Glyphs()) {
        if (glyph.outlineEdge <= 0.0f) continue;
        add(glyph, GlyphQuad(glyph, GlyphQuad::Part::Outline, origin, _style.outlineColor), true);
    }
    for (const PlacedGlyph& glyph : _layout.Glyphs()) {
        GlyphQuad quad(glyph, GlyphQuad::Part::Letter, origin, glyph.isColored ? glyph.color : Color::White);
        const CharacterColors* colors = ColorsOf(glyph.character);
        // Without colours of its own for this character, the loop doesn't run and the quad keeps
        // the tag's colour or white.
        for (size_t corner = 0; colors && corner < 4; ++corner) quad.corners[corner].color = colors->corners[corner];
        add(glyph, quad, glyph.isColored || colors);
    }
}
