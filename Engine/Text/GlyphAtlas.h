// The pages on which letters are drawn. A page holds four distance fields, one in each colour channel, so that a
// single one has room for several thousand ideographs and a screenful of text needs no change of texture.
//
// A screen that opens may need hundreds of new letters. Each gets its place at once, threads draw the letters while the
// rest of the text is laid out, and the end of the frame copies them to their pages.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Engine/Graphics/Texture.h"
#include "Engine/Text/GlyphField.h"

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

    // As GlyphField::Draw takes it. Opens a further page when the last one is full.
    Place Add(std::span<const GlyphField::Segment> outline, int width, int height, GlyphField::Corners corners,
              int reach);
    // Draws all added letters onto their pages. The renderer calls it in every frame; code that reads a page's pixels
    // calls it first.
    static void DrawNew();
    // The letters that wait for DrawNew: a loading screen can spread hundreds over several frames.
    static size_t CountNew();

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
    int _size = 0;  // of the last page
    const int _pageSize;
    const Texture::Filter _filter;
};
