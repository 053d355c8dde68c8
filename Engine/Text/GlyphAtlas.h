// The pages on which letters are drawn. A page holds four distance fields, one in each colour channel, so that a
// single one has room for several thousand ideographs and a screenful of text needs no change of texture.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Engine/Graphics/Texture.h"

class GlyphAtlas {
public:
    struct Place {
        int page = 0;     // for Page()
        int channel = 0;  // 0 red … 3 alpha
        Rect uv;
    };

    // Fonts whose pages are alike share them.
    static GlyphAtlas& For(int pageSize, Texture::Filter filter);
    static const TexturePtr& Page(int index);
    static const std::vector<TexturePtr>& AllPages();

    // Opens a further page when the last one is full. Pixels come bottom row first.
    Place Add(int width, int height, std::span<const uint8_t> pixels);

private:
    // A row of letters of about the same height.
    struct Shelf {
        int channel, bottom, height, used;
    };
    GlyphAtlas(int pageSize, Texture::Filter filter) : _pageSize(pageSize), _filter(filter) {}
    Shelf& ShelfFor(int width, int height);
    void OpenPage();

    std::vector<Shelf> _shelves;  // of the last page
    int _top[4] = {};             // where the next shelf of each channel begins
    int _page = -1;
    const int _pageSize;
    const Texture::Filter _filter;
};
