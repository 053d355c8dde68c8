// A font file with an ordered list of fallbacks. Glyphs are drawn when they are first needed, as distance fields on
// atlas pages, so that one drawing serves every size.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Graphics/Texture.h"

class Font;
using FontPtr = std::shared_ptr<Font>;

struct FontOptions {
    int pageSize = 1024;                       // pixels; large for Chinese
    Texture::Filter filter = Texture::Filter::Smooth;   // Point: hard pixels instead of a distance field
};

class Font {
public:
    static FontPtr FromFile(const std::string& path, FontOptions options = {});    // none when it can't be read
    ~Font();

    // Used for what the style names no font.
    static const FontPtr& Default();
    static void SetDefault(FontPtr font);

    const std::vector<FontPtr>& Fallbacks() const { return _fallbacks; }
    void SetFallbacks(std::vector<FontPtr> fallbacks);
    bool Has(char32_t character) const;        // itself, without fallbacks
    void Prewarm(std::string_view characters);

private:
    friend class Shaper;
    struct Face;
    Font();

    std::unique_ptr<Face> _face;
    std::vector<FontPtr> _fallbacks;
};
