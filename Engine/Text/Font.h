// A font file with an ordered list of fallbacks. Letters are drawn when they are first needed, as distance fields on
// shared pages, so that one drawing serves every size.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "Engine/Base/Text.h"
#include "Engine/Graphics/Texture.h"

class Face;

struct FontOptions {
    int pageSize = 2048;  // pixels; fonts with equal options share their pages and are drawn in one go
    Texture::Filter filter = Texture::Filter::Smooth;  // Point: for letters made of pixels, which keep hard corners
    bool operator==(const FontOptions&) const = default;
};

class Font {
public:
    static FontPtr FromFile(const std::string& path, FontOptions options = {});  // none when it can't be read
    ~Font();

    // Used where a style names no font, and for characters that a font and all its fallbacks lack.
    static const FontPtr& Default();
    static void SetDefault(FontPtr font);

    const std::vector<FontPtr>& Fallbacks() const { return _fallbacks; }
    void SetFallbacks(std::vector<FontPtr> fallbacks);  // asked in this order, each without its own fallbacks
    bool Has(char32_t character) const;                 // itself, without fallbacks
    void Prewarm(std::string_view characters);          // draws them now, so that they cost nothing when shown

    // --- For the shaper ---
    // One letter as a font draws it; lengths are shares of the font size.
    struct Letter {
        Face* face = nullptr;  // none: nothing to draw
        uint16_t glyph = 0;
        uint8_t character = 0;  // which character of its word it stands for
        float advance = 0.0f;
        Vector2 offset{};
    };
    // A character by itself.
    const Letter& Find(char32_t character);
    // The letters of a word: kerned, with their accents in place, and all from one font if any has every one of them.
    const std::vector<Letter>& FindWord(std::u32string_view word);
    // How much bolder (share of the size, to each side) another face must be drawn to look as heavy as this font.
    float BoldnessFor(const Face& face) const;

    // Rises whenever fonts or fallbacks have changed, so that remembered texts are shaped anew.
    static uint32_t Generation();

private:
    explicit Font(std::shared_ptr<Face> face) : _face(std::move(face)) {}
    std::vector<Face*> Chain() const;
    Letter Look(char32_t character) const;
    std::vector<Letter> Shape(std::u32string_view word) const;
    void Forget();  // clears the letters found so far when Generation() has risen

    static constexpr size_t BlockSize = 256;
    struct Block {
        std::array<Letter, BlockSize> letters;
        std::array<bool, BlockSize> known{};
    };

    std::shared_ptr<Face> _face;
    std::vector<FontPtr> _fallbacks;
    std::unordered_map<uint32_t, std::unique_ptr<Block>> _blocks;
    std::unordered_map<std::u32string, std::vector<Letter>, Text::Hash, std::equal_to<>> _words;
    uint32_t _generation = 0;  // Generation() when _blocks and _words were begun
};
