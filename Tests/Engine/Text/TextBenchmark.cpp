/*
 * Times the layout of text on its own, then together with vertices and whole frames. MakeRows
 * builds strings with tags and LayOut turns them into glyphs; the list benchmarks share both and
 * differ in whether the rows change between iterations. The benchmarks with numbers use one
 * outlined style, first down to the vertices and then as interface elements that are drawn. The
 * last one takes one new ideograph after another from a font. What stands before a timed loop,
 * such as loading fonts, is left out of the result.
 */
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "Engine/Text/Face.h"
#include "Engine/Text/GlyphAtlas.h"
#include "Engine/Text/GlyphQuad.h"
#include "Engine/UI/Ui.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestFonts.h"

namespace {

constexpr int Rows = 3000;

// The texts of a row in the relic list: title and statistics, each two lines at most.
struct Row {
    std::string head, stats;
};

// A row keeps its word; change moves only the numbers. They span 0 to 310 before it is added, so
// lists made with steps of 1,000 share no number.
std::vector<Row> MakeRows(int change) {
    std::vector<Row> rows;
    for (int i = 0; i < Rows; ++i) {
        std::string word;
        // Writes a number in base 21, lowest digit first, with the letters a to u. Row 0 has 17,
        // which gives r; row 1 has 7936 with the digits 19, 20 and 17, which gives tur. Different
        // rows thus get different words.
        for (int rest = i * 7919 + 17; rest > 0; rest /= 21) word += static_cast<char>('a' + rest % 21);
        const std::string number = std::to_string(i * 7 % 311 + change);
        rows.push_back(
            {"<color=#FFBB33><b>" + word + "</b></color>  【/ˈ" + word + "/】【单词的释义；第二个释义】【n.】",
             "攻击 <color=#18B56F>+" + number + "%</color>  暴击 +" + number +
                 "  射程 <size=90%>12.5</size>  例句: The " + word + " opens the old door."});
    }
    return rows;
}

TextStyle RowStyle() {
    TextStyle style;
    style.font = TestFonts::Install();
    style.size = 20.0f;
    style.smallestFit = 15.0f;
    style.largestFit = 20.0f;
    style.overflow = Overflow::Ellipsis;
    style.lineSpacing = 1.05f;
    return style;
}

void LayOut(const std::vector<Row>& rows, const TextStyle& style) {
    TextLayout layout;
    for (const Row& row : rows) {
        // Two lines at size 20 need 24 + 1.05 * 24 = 49.2, more than the height of 46, so a text
        // that wraps has to shrink to below 19. This makes the search for a fitting size part of
        // the time.
        layout.Set(row.head, style, {420.0f, 46.0f});
        benchmark::DoNotOptimize(layout.Glyphs().data());
        layout.Set(row.stats, style, {420.0f, 46.0f});
        benchmark::DoNotOptimize(layout.Glyphs().data());
    }
}

// A list of 3,000 rows is opened for the first time: every text is new.
void ListOpened(benchmark::State& state) {
    const TextStyle style = RowStyle();
    LayOut(MakeRows(-1), style);  // so that all letters are drawn already
    int change = 0;
    for (auto _ : state) {
        // Building 3,000 pairs of strings would otherwise count as layout.
        state.PauseTiming();
        const std::vector<Row> rows = MakeRows(++change * 1000);
        state.ResumeTiming();
        LayOut(rows, style);
    }
}
BENCHMARK(ListOpened)->Unit(benchmark::kMillisecond);

// A tap rebuilds the list: the same texts in new elements.
void ListRebuilt(benchmark::State& state) {
    const TextStyle style = RowStyle();
    const std::vector<Row> rows = MakeRows(0);
    for (auto _ : state) LayOut(rows, style);
}
BENCHMARK(ListRebuilt)->Unit(benchmark::kMillisecond);

void RowsMeasured(benchmark::State& state) {
    const TextStyle style = RowStyle();
    const std::vector<Row> rows = MakeRows(0);
    for (auto _ : state) {
        int lines = 0;
        for (const Row& row : rows) lines += TextLayout::CountLines(row.stats, style, 420.0f);
        benchmark::DoNotOptimize(lines);
    }
}
BENCHMARK(RowsMeasured)->Unit(benchmark::kMillisecond);

// 300 outlined damage numbers with animated letter spacing: layout and vertices.
void OutlinedNumbers(benchmark::State& state) {
    TextStyle style;
    style.font = TestFonts::Load("vellumkeep-damage.ttf", {1024, Texture::Filter::Point});
    style.size = 48.6f;
    style.outlineWidth = 0.26f;
    style.alignment = Alignment::MiddleCenter;
    std::vector<TextLayout> layouts(300);
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    float spacing = 0.0f;
    for (auto _ : state) {
        // Set does nothing for equal arguments. The spacing differs from that of the round before,
        // so all 300 layouts are made again.
        style.characterSpacing = spacing = spacing < 18.0f ? spacing + 0.1f : 0.0f;
        vertices.clear();
        indices.clear();
        for (size_t i = 0; i < layouts.size(); ++i) {
            layouts[i].Set(std::to_string(i * 37), style, {360.0f, 96.0f});
            // The outlines of a whole number come before its letters, otherwise the outline of one
            // digit could cover its neighbour. The 1,197 digits, drawn twice, need 9,576 vertices,
            // well within 16-bit indices.
            for (const auto part : {GlyphQuad::Part::Outline, GlyphQuad::Part::Letter}) {
                for (const PlacedGlyph& glyph : layouts[i].Glyphs()) {
                    AppendQuad(GlyphQuad(glyph, part, {}, Color::White).corners, vertices, indices);
                }
            }
        }
        benchmark::DoNotOptimize(vertices.data());
    }
}
BENCHMARK(OutlinedNumbers)->Unit(benchmark::kMillisecond);

// 300 such numbers on the screen that move, scale and fade: whole frames with drawing.
void NumbersOnScreen(benchmark::State& state) {
    GameDriver game({.width = 1920, .height = 1080});
    Canvas& canvas = Canvas::Create("Labels", 40);
    std::vector<UiText*> numbers;
    TextStyle style;
    style.font = TestFonts::Load("vellumkeep-damage.ttf", {1024, Texture::Filter::Point});
    style.size = 48.6f;
    style.outlineWidth = 0.26f;
    style.alignment = Alignment::MiddleCenter;
    for (int i = 0; i < 300; ++i) {
        UiRect& rect = Ui::Create("Number", canvas, Ui::Place::At({0.5f, 0.5f}, {360.0f, 96.0f}));
        numbers.push_back(&rect.Node().Add<UiText>());
        numbers.back()->SetText(std::to_string(i * 37));
        numbers.back()->SetStyle(style);
    }
    float time = 0.0f;
    for (auto _ : state) {
        time += 0.016f;
        for (size_t i = 0; i < numbers.size(); ++i) {
            // Runs from 0 to 1 and starts over, each number 0.01 ahead of the one before. Halfway,
            // a number is 30 higher, at scale 1 and three quarters opaque.
            const float phase = Math::Repeat(time + static_cast<float>(i) * 0.01f, 1.0f);
            const Vector2 place{static_cast<float>(i % 20) * 90.0f - 855.0f,
                                static_cast<float>(i / 20) * 66.0f - 460.0f};
            numbers[i]->Rect().SetAnchoredPosition(place + Vector2{0.0f, phase * 60.0f});
            numbers[i]->Node().SetLocalScale(0.8f + phase * 0.4f);
            numbers[i]->SetColor(Color::White.WithAlpha(1.0f - phase * 0.5f));
        }
        game.StepAndDraw();
    }
}
BENCHMARK(NumbersOnScreen)->Unit(benchmark::kMillisecond);

// Drawing a letter for the first time: for any size (0), or hinted for one size in pixels.
void IdeographsDrawn(benchmark::State& state) {
    const FontPtr font = TestFonts::Load("NotoSansSC-Regular.otf", {.pageSize = 1024});
    const auto devicePixels = static_cast<float>(state.range(0));
    // The first of the CJK unified ideographs. The search moves on behind each letter found, as a
    // second request for the same one would no longer be a first drawing.
    char32_t next = 0x4E00;
    for (auto _ : state) {
        while (!font->Has(next)) ++next;
        const Font::Letter& letter = font->Find(next++);
        letter.face->Draw(letter.glyph, devicePixels);
        GlyphAtlas::DrawNew();
    }
}
// The fixed count makes all three sizes draw the same 3,000 letters.
BENCHMARK(IdeographsDrawn)->Arg(0)->Arg(13)->Arg(24)->Unit(benchmark::kMicrosecond)->Iterations(3000);

}  // namespace
