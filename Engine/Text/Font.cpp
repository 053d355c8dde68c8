/*
 * Finds which face draws a character or a word, and remembers the answer. Find and FindWord first
 * call Forget, which drops everything remembered if the shared generation counter has moved, then
 * consult their tables and turn to Look or Shape for what is new. Those two try the faces in the
 * order that Chain lists them. A changed default font, changed fallbacks or a destroyed font
 * raises the counter, so every font starts over at its next lookup.
 */
#include "Engine/Text/Font.h"

#include <algorithm>

#include "Engine/Base/Text.h"
#include "Engine/Text/Face.h"

namespace {

// One counter for all fonts, because a change to one can alter the chain of another.
uint32_t s_generation = 1;

FontPtr& DefaultFont() {
    static auto& s_font = *new FontPtr;
    return s_font;
}

}  // namespace

FontPtr Font::FromFile(const std::string& path, FontOptions options) {
    auto face = Face::Load(path, options);
    return face ? FontPtr(new Font(std::move(face))) : nullptr;
}

// Remembered texts point to this font's Face, which may be deleted with it.
Font::~Font() { ++s_generation; }

const FontPtr& Font::Default() { return DefaultFont(); }

void Font::SetDefault(FontPtr font) {
    if (font == DefaultFont()) return;
    DefaultFont() = std::move(font);
    ++s_generation;
}

uint32_t Font::Generation() { return s_generation; }

void Font::SetFallbacks(std::vector<FontPtr> fallbacks) {
    if (fallbacks == _fallbacks) return;
    _fallbacks = std::move(fallbacks);
    ++s_generation;
}

bool Font::Has(char32_t character) const { return _face->GlyphOf(character) != 0; }

void Font::Prewarm(std::string_view characters) {
    for (const char32_t character : Text::Characters(characters)) {
        if (const Letter& letter = Find(character); letter.face) letter.face->Draw(letter.glyph);
    }
}

std::vector<Face*> Font::Chain() const {
    std::vector<Face*> chain;
    const auto add = [&chain](const Font& font) {
        // A face is listed once, at its earliest place, even if several fonts lead to it.
        if (std::ranges::find(chain, font._face.get()) == chain.end()) chain.push_back(font._face.get());
    };
    add(*this);
    for (const FontPtr& fallback : _fallbacks) {
        if (fallback) add(*fallback);
    }
    if (const FontPtr& last = Default()) {
        add(*last);
        for (const FontPtr& fallback : last->_fallbacks) {
            if (fallback) add(*fallback);
        }
    }
    return chain;
}

void Font::Forget() {
    if (_generation == s_generation) return;
    _generation = s_generation;
    _blocks.clear();
    _words.clear();
}

const Font::Letter& Font::Find(char32_t character) {
    Forget();
    // U+4E2D goes to block 0x4E, index 0x2D. Blocks are held by pointer, so a returned letter
    // stays in place until Forget clears them.
    auto& block = _blocks[static_cast<uint32_t>(character / BlockSize)];
    if (!block) block = std::make_unique<Block>();
    const size_t index = character % BlockSize;
    // A letter without a face is a valid answer, for control characters, so `known` is kept apart
    // from it.
    if (!block->known[index]) {
        block->letters[index] = Look(character);
        block->known[index] = true;
    }
    return block->letters[index];
}

Font::Letter Font::Look(char32_t character) const {
    for (Face* face : Chain()) {
        const uint16_t glyph = face->GlyphOf(character);
        if (glyph != 0) return {.face = face, .glyph = glyph, .advance = face->Advance(glyph)};
    }
    // Glyph 0 is the box that a font shows in place of a character that it lacks.
    if (Text::IsControl(character)) return {};
    return {.face = _face.get(), .glyph = 0, .advance = _face->Advance(0)};
}

const std::vector<Font::Letter>& Font::FindWord(std::u32string_view word) {
    Forget();
    const auto known = _words.find(word);
    if (known != _words.end()) return known->second;
    return _words.emplace(word, Shape(word)).first->second;
}

std::vector<Font::Letter> Font::Shape(std::u32string_view word) const {
    std::vector<Letter> letters;
    const std::vector<Face*> chain = Chain();
    // The chain starts with this font's own face, so that one wins if it has the whole word.
    for (Face* face : chain) {
        if (std::ranges::all_of(word, [face](char32_t c) { return face->GlyphOf(c) != 0; })) {
            face->Shape(word, letters);
            return letters;
        }
    }

    // No font has all characters: the word is split into the longest pieces that one font can draw.
    for (size_t start = 0; start < word.size();) {
        const auto knows = [&](Face* face) { return face->GlyphOf(word[start]) != 0; };
        const auto found = std::ranges::find_if(chain, knows);
        Face* face = found == chain.end() ? _face.get() : *found;
        // The first character is taken untested: a piece is never empty, and the loop moves on
        // even where no font has it.
        size_t end = start + 1;
        while (end < word.size() && face->GlyphOf(word[end]) != 0) ++end;
        const size_t first = letters.size();
        face->Shape(word.substr(start, end - start), letters);
        for (size_t i = first; i < letters.size(); ++i) {
            // Shape counts characters from the start of the piece. In a piece that starts at 3,
            // character 1 becomes 4 of the word.
            letters[i].character = static_cast<uint8_t>(letters[i].character + start);
        }
        start = end;
    }
    return letters;
}

float Font::BoldnessFor(const Face& face) const {
    if (&face == _face.get() || face.StemWidth() <= 0.0f || _face->StemWidth() <= 0.0f) return 0.0f;
    // Half the difference goes to each side: stems of 0.10 here and 0.06 there give 0.02. The
    // result is negative for a heavier face.
    return (_face->StemWidth() - face.StemWidth()) * 0.5f;
}
