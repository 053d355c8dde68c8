#include "Engine/Text/GlyphAtlas.h"

#include <algorithm>
#include <atomic>
#include <iterator>
#include <memory>

#include "Engine/Base/Workers.h"

namespace {

constexpr uint8_t Pixel::*Channels[] = {&Pixel::r, &Pixel::g, &Pixel::b, &Pixel::a};
constexpr int ShelfSteps = 8;  // shelf heights are multiples of this, so that letters of any height find one

constexpr int FurtherPage = 1024;    // pixels: when all that players see often has its place, few letters still come
constexpr int Helpers = 3;           // phones have few fast cores
constexpr size_t WorthHelpers = 16;  // letters: fewer are drawn before a thread has started
constexpr size_t MostWaiting = 250;  // where nobody draws frames

// Pages live as long as the process: letters stay where they are once drawn.
std::vector<TexturePtr>& Pages() {
    static auto& s_pages = *new std::vector<TexturePtr>;
    return s_pages;
}

struct NewLetter {
    Texture* page;
    int x, y, width, height;
    uint8_t Pixel::*channel;
    GlyphField::Corners corners;
    int reach;
    size_t firstSegment, segments;  // among all outlines
    Pixel* corner = nullptr;        // on the page
};
struct Waiting {
    std::vector<NewLetter> letters;
    std::vector<GlyphField::Segment> outlines;
};
Waiting& New() {
    static auto& s_new = *new Waiting;
    return s_new;
}

// For any thread: the other channels of these pixels belong to other letters, which may be drawn at the same time.
void DrawLetter(const NewLetter& letter) {
    thread_local std::vector<uint8_t> t_field;
    GlyphField::Draw(std::span(New().outlines).subspan(letter.firstSegment, letter.segments), letter.width,
                     letter.height, letter.corners, t_field, letter.reach);
    const uint8_t* from = t_field.data();
    for (int row = 0; row < letter.height; ++row) {
        Pixel* pixel = letter.corner + static_cast<std::ptrdiff_t>(row) * letter.page->Width();
        for (const uint8_t* end = from + letter.width; from != end; ++from, ++pixel) pixel->*letter.channel = *from;
    }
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

GlyphAtlas::Place GlyphAtlas::Add(std::span<const GlyphField::Segment> outline, int width, int height,
                                  GlyphField::Corners corners, int reach) {
    if (New().letters.size() == MostWaiting) DrawNew();
    Shelf& shelf = ShelfFor(width, height);
    const int x = shelf.used, y = shelf.bottom;
    shelf.used += width;

    auto& [letters, outlines] = New();
    letters.push_back({.page = Page(_page).get(),
                       .x = x,
                       .y = y,
                       .width = width,
                       .height = height,
                       .channel = Channels[shelf.channel],
                       .corners = corners,
                       .reach = reach,
                       .firstSegment = outlines.size(),
                       .segments = outline.size()});
    outlines.insert(outlines.end(), outline.begin(), outline.end());

    const float scale = 1.0f / static_cast<float>(_size);
    return {_page,
            shelf.channel,
            {static_cast<float>(x) * scale, static_cast<float>(y) * scale, static_cast<float>(width) * scale,
             static_cast<float>(height) * scale}};
}

void GlyphAtlas::DrawNew() {
    auto& [letters, outlines] = New();
    if (letters.empty()) return;
    for (NewLetter& letter : letters) {
        const std::span<Pixel> page = letter.page->Write(letter.x, letter.y, letter.width, letter.height);
        letter.corner = &page[static_cast<size_t>(letter.y * letter.page->Width() + letter.x)];
    }

    std::atomic<size_t> next = 0;
    const auto draw = [&letters = letters, &next] {
        for (size_t i = next++; i < letters.size(); i = next++) DrawLetter(letters[i]);
    };
    static Workers s_helpers(Helpers);
    std::vector<Workers::JobPtr> jobs;
    for (int i = 0; i < Helpers && letters.size() >= WorthHelpers; ++i) jobs.push_back(s_helpers.Add(draw));
    draw();
    for (const Workers::JobPtr& job : jobs) job->Finish();
    letters.clear();
    outlines.clear();
}

size_t GlyphAtlas::CountNew() { return New().letters.size(); }

GlyphAtlas::Shelf& GlyphAtlas::ShelfFor(int width, int height) {
    const int wanted = (height + ShelfSteps - 1) / ShelfSteps * ShelfSteps;
    for (Shelf& shelf : _shelves) {
        if (shelf.height == wanted && shelf.used + width <= _size) return shelf;
    }

    const auto openShelf = [&]() -> Shelf* {
        for (int channel = 0; _page >= 0 && channel < static_cast<int>(std::size(Channels)); ++channel) {
            if (_top[channel] + wanted > _size) continue;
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
    _size = _page < 0 ? _pageSize : std::min(_pageSize, FurtherPage);
    Pages().push_back(Texture::Create(_size, _size, _filter));
    _page = static_cast<int>(Pages().size()) - 1;
    _shelves.clear();
    std::fill(std::begin(_top), std::end(_top), 0);
}
