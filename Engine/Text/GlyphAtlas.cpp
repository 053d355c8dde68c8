#include "Engine/Text/GlyphAtlas.h"

#include <iterator>
#include <memory>

namespace {

constexpr uint8_t Pixel::*Channels[] = {&Pixel::r, &Pixel::g, &Pixel::b, &Pixel::a};
constexpr int ShelfSteps = 8;  // shelf heights are multiples of this, so that letters of any height find one

// Pages live as long as the process: letters stay where they are once drawn.
std::vector<TexturePtr>& Pages() {
    static auto& s_pages = *new std::vector<TexturePtr>;
    return s_pages;
}

}  // namespace

GlyphAtlas& GlyphAtlas::For(int pageSize, Texture::Filter filter) {
    static auto& s_atlases = *new std::vector<std::unique_ptr<GlyphAtlas>>;
    for (const auto& atlas : s_atlases) {
        if (atlas->_pageSize == pageSize && atlas->_filter == filter) return *atlas;
    }
    s_atlases.push_back(std::unique_ptr<GlyphAtlas>(new GlyphAtlas(pageSize, filter)));
    return *s_atlases.back();
}

const TexturePtr& GlyphAtlas::Page(int index) { return Pages()[static_cast<size_t>(index)]; }

const std::vector<TexturePtr>& GlyphAtlas::AllPages() { return Pages(); }

GlyphAtlas::Place GlyphAtlas::Add(int width, int height, std::span<const uint8_t> pixels) {
    Shelf& shelf = ShelfFor(width, height);
    const int x = shelf.used, y = shelf.bottom;
    shelf.used += width;

    // The other channels of these pixels belong to other letters.
    Texture& page = *Page(_page);
    std::vector<Pixel> block(pixels.size());
    for (int row = 0; row < height; ++row) {
        const auto start = static_cast<size_t>(row * width);
        const auto there = page.Pixels().subspan(static_cast<size_t>((y + row) * _pageSize + x));
        for (size_t column = 0; column < static_cast<size_t>(width); ++column) {
            block[start + column] = there[column];
            block[start + column].*Channels[shelf.channel] = pixels[start + column];
        }
    }
    page.Paste(x, y, width, height, block);

    const float scale = 1.0f / static_cast<float>(_pageSize);
    return {_page,
            shelf.channel,
            {static_cast<float>(x) * scale, static_cast<float>(y) * scale, static_cast<float>(width) * scale,
             static_cast<float>(height) * scale}};
}

GlyphAtlas::Shelf& GlyphAtlas::ShelfFor(int width, int height) {
    const int wanted = (height + ShelfSteps - 1) / ShelfSteps * ShelfSteps;
    for (Shelf& shelf : _shelves) {
        if (shelf.height == wanted && shelf.used + width <= _pageSize) return shelf;
    }

    const auto openShelf = [&]() -> Shelf* {
        for (int channel = 0; _page >= 0 && channel < static_cast<int>(std::size(Channels)); ++channel) {
            if (_top[channel] + wanted > _pageSize) continue;
            _shelves.push_back({channel, _top[channel], wanted, 0});
            _top[channel] += wanted;
            return &_shelves.back();
        }
        return nullptr;
    };
    if (Shelf* shelf = openShelf()) return *shelf;
    OpenPage();
    return *openShelf();
}

void GlyphAtlas::OpenPage() {
    Pages().push_back(Texture::Create(_pageSize, _pageSize, _filter));
    _page = static_cast<int>(Pages().size()) - 1;
    _shelves.clear();
    std::fill(std::begin(_top), std::end(_top), 0);
}
