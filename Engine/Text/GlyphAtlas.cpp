#include "Engine/Text/GlyphAtlas.h"

#include <algorithm>
#include <iterator>
#include <memory>

#include "Engine/Base/Workers.h"

namespace {

constexpr uint8_t Pixel::*Channels[] = {&Pixel::r, &Pixel::g, &Pixel::b, &Pixel::a};
constexpr int ShelfSteps = 8;  // shelf heights are multiples of this, so that letters of any height find one

constexpr int FurtherPage = 1024;     // pixels; smaller than the first page, which holds nearly all letters of the game
constexpr int Helpers = 3;            // phones have few fast cores
constexpr size_t PerBatch = 16;       // letters; fewer are drawn faster than a thread starts
constexpr size_t MostWaiting = 1000;  // letters; reached only where no frames are drawn, as in tests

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
    size_t firstSegment, segments;  // among its batch's outlines
    std::vector<uint8_t> field{};

    void PutOnPage() const {
        const std::span<Pixel> pixels = page->Write(x, y, width, height);
        const uint8_t* from = field.data();
        for (int row = 0; row < height; ++row) {
            Pixel* pixel = &pixels[static_cast<size_t>((y + row) * page->Width() + x)];
            for (const uint8_t* end = from + width; from != end; ++from, ++pixel) pixel->*channel = *from;
        }
    }
};

// Letters that one thread draws. They must not be touched before its job is done.
struct Batch {
    std::vector<NewLetter> letters;
    std::vector<GlyphField::Segment> outlines;
    Workers::JobPtr job;  // none until it is full

    void Draw() {
        for (NewLetter& letter : letters) {
            GlyphField::Draw(std::span(outlines).subspan(letter.firstSegment, letter.segments), letter.width,
                             letter.height, letter.corners, letter.field, letter.reach);
        }
    }
};
struct Waiting {
    std::vector<std::unique_ptr<Batch>> batches;  // new letters are added to the last one
    size_t letters = 0;
};
Waiting& New() {
    static auto& s_new = *new Waiting;
    return s_new;
}

Batch& OpenBatch() {
    auto& batches = New().batches;
    if (batches.empty() || batches.back()->job) batches.push_back(std::make_unique<Batch>());
    return *batches.back();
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
    if (CountNew() == MostWaiting) DrawNew();
    Shelf& shelf = ShelfFor(width, height);
    const int x = shelf.used, y = shelf.bottom;
    shelf.used += width;

    Batch& batch = OpenBatch();
    auto& [letters, outlines, job] = batch;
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
    ++New().letters;
    static Workers s_helpers(Helpers);
    if (letters.size() == PerBatch) job = s_helpers.Add([&batch] { batch.Draw(); });

    const float scale = 1.0f / static_cast<float>(_size);
    return {_page,
            shelf.channel,
            {static_cast<float>(x) * scale, static_cast<float>(y) * scale, static_cast<float>(width) * scale,
             static_cast<float>(height) * scale}};
}

void GlyphAtlas::DrawNew() {
    auto& [batches, letters] = New();
    // The threads began with the first batch, so this one helps from the last.
    for (size_t i = batches.size(); i-- > 0;) {
        if (batches[i]->job) batches[i]->job->Finish();
        else batches[i]->Draw();
    }
    for (const auto& batch : batches) {
        for (const NewLetter& letter : batch->letters) letter.PutOnPage();
    }
    batches.clear();
    letters = 0;
}

size_t GlyphAtlas::CountNew() { return New().letters; }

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
