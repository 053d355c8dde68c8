/*
 * Checks the way from a string with tags to lines, placed glyphs and the pixels of single letters.
 * LinesOf shapes a text, lets Lines break it through Wrap or Arrange, and turns the result back
 * into strings that a table of cases can hold. Other tests read Markup alone, or measure, fit, cut
 * and align through TextLayout. The rest look up, load and draw letters through Font, Face and
 * GlyphField. Most styles here name no font, so the tests call TestFonts::Install before they lay
 * anything out.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <set>

#include "Engine/Base/Files.h"
#include "Engine/Base/Text.h"
#include "Engine/Text/Face.h"
#include "Engine/Text/GlyphField.h"
#include "Engine/Text/Lines.h"
#include "Engine/Text/Markup.h"
#include "Engine/Text/TextLayout.h"
#include "Tests/Support/ProjectRoot.h"
#include "Tests/Support/TestFonts.h"

namespace {

using testing::ElementsAre;

TextStyle Size(float size) {
    TextStyle style;
    style.size = size;
    return style;
}

using Breaking = std::function<void(Lines& text, std::vector<TextLine>& lines)>;

// The lines of a text whose ideographs are 10 wide.
std::vector<std::string> LinesOf(const std::string& text, const Breaking& breakLines) {
    const TextStyle style = Size(10.0f);
    const ShapedTextPtr shaped = Shaper::Shape(text, *TestFonts::Install(), true);
    Lines whole(*shaped, style, style.size);
    std::vector<TextLine> lines;
    breakLines(whole, lines);

    // Lines count in shaped letters, and a letter knows its character's index in the text without
    // tags. Reading the tags again yields the characters that these indices point into.
    Markup markup(true);
    markup.Read(text);
    const auto characterAt = [&](int letter) {
        // The end of the last line is one past the last letter, where there is no letter to ask.
        const bool isEnd = letter == static_cast<int>(shaped->letters.size());
        return isEnd ? markup.Characters().size()
                     : static_cast<size_t>(shaped->letters[static_cast<size_t>(letter)].character);
    };
    std::vector<std::string> texts;
    for (const TextLine& line : lines) {
        const size_t from = characterAt(line.first), to = characterAt(line.end);
        texts.push_back(Text::FromCharacters(markup.Characters().substr(from, to - from)));
    }
    return texts;
}

// Lines filled with as many characters as fit.
std::vector<std::string> Wrap(const std::string& text, float width) {
    return LinesOf(text, [width](Lines& whole, auto& lines) { whole.Break(width, lines); });
}

// Lines as they are shown: ending at pauses.
std::vector<std::string> Arrange(const std::string& text, Vector2 bounds) {
    return LinesOf(text, [bounds](Lines& whole, auto& lines) { whole.Arrange(bounds, lines); });
}

// A width of 100 holds ten characters. Filling the first text would put 八九 behind the comma on
// line one; Arrange ends the line at the comma, since the rest still fits on the second. The
// height of 0 sets no limit.
TEST(TextLayout, EndsTheLinesOfShortTextsWhereReadersPause) {
    // The two texts with 六七八九十 after 一二三四五， show the limit: ten characters behind the comma fit on
    // one line, eleven would need a third, so there the lines are filled instead.
    struct {
        const char* text;
        float width;
        std::vector<std::string> lines;
    } const cases[] = {
        {"一二三四五六七，八九十一二", 100, {"一二三四五六七，", "八九十一二"}},
        {"一二三四五。六七八，九十一二", 100, {"一二三四五。", "六七八，九十一二"}},      // a stop before a comma
        {"一，二三四五六七八九十一二三四", 100, {"一，二三四五六七八九", "十一二三四"}},  // no line this short
        {"一二三四（五六，七）八九十", 100, {"一二三四（五六，七）", "八九十"}},          // no pause within brackets
        {"一二【三四】五，六七八九十", 100, {"一二【三四】五，", "六七八九十"}},          // a name within a sentence
        {"【一二三四】【五六七八九】", 100, {"【一二三四】", "【五六七八九】"}},
        {"一二三四五，六七八九十一二三四五", 100, {"一二三四五，", "六七八九十一二三四五"}},
        {"一二三四五，六七八九十一二三四五六", 100, {"一二三四五，六七八九", "十一二三四五六"}},  // no further line
        {"一二三四五六七八九十一", 100, {"一二三四五六七八", "九十一"}},  // no single character on the last line
        {"一二三四五六七的八九十一二", 100, {"一二三四五六七的", "八九十一二"}},  // no word is torn there
        {"一二三四五六七，八九十一二\n甲", 100, {"一二三四五六七，", "八九十一二\n", "甲"}},
    };
    for (const auto& arranged : cases) {
        EXPECT_EQ(Arrange(arranged.text, {arranged.width, 0.0f}), arranged.lines) << arranged.text;
    }
    // Two large characters on separate lines need more height than on one.
    const std::string large = "<size=150%>一</size>二三四五，<size=150%>六</size>七八九十一二";
    // A line with a character of 150% is 1.5 lines high. Ending at the comma puts one on each
    // line, 3 in all, which the first height just allows. Filled, both stand on the first line and
    // 1.5 + 1 = 2.5 fit into 2.6.
    const float lineHeight = 10.0f * TextLayout::LineHeight;
    EXPECT_EQ(Arrange(large, {100.0f, 3.0f * lineHeight}),
              (std::vector<std::string>{"一二三四五，", "六七八九十一二"}));
    EXPECT_EQ(Arrange(large, {100.0f, 2.6f * lineHeight}), Wrap(large, 100.0f));
    // Texts with long paragraphs fill their lines.
    const std::string book = "一二三四五六，七八九十一二三四五六，七八九十一二三四五六，七八九十一二三四五六七八。";
    // One long paragraph decides for the whole text: the short one before it would end at its
    // comma if it stood alone, as in the first case above.
    for (const std::string& text : {book, "一二三四五六七，八九十一二\n" + book}) {
        EXPECT_EQ(Arrange(text, {100.0f, 0.0f}), Wrap(text, 100.0f));
    }
}

TEST(TextLayout, BreaksLinesWhereReadersExpectIt) {
    // Closing marks don't begin a line and opening ones don't end it, so a neighbour moves along
    // with them. Spaces at the end may stand out beyond the width. Between two nobr parts a break
    // is possible, within them it isn't. A width of 0 means no wrapping, and a line end at the
    // very end opens an empty line.
    struct {
        const char* text;
        float width;
        std::vector<std::string> lines;
    } const cases[] = {
        {"一二三四五六", 30, {"一二三", "四五六"}},
        {"一二三，四五", 30, {"一二", "三，四", "五"}},
        {"一二三。》四五六", 40, {"一二", "三。》四", "五六"}},
        {"一二（三四五", 30, {"一二", "（三四", "五"}},
        {"一二【“三”】", 55, {"一二", "【“三”】"}},
        {"甲乙·丙丁", 25, {"甲", "乙·", "丙丁"}},
        {"the end of it", 45, {"the end ", "of it"}},
        {"打开box吧", 32, {"打开", "box吧"}},
        {"read /fəˈnetɪks/", 70, {"read ", "/fəˈnetɪks/"}},
        {"凤凰<b>凤</b>凰", 30, {"凤凰凤", "凰"}},
        {"一二 <nobr>三四</nobr>五六", 35, {"一二 ", "三四五", "六"}},
        {"一二<nobr>三四</nobr><nobr>五六</nobr>", 30, {"一二", "三四", "五六"}},
        {"一二三    四", 30, {"一二三    ", "四"}},
        {"一\n\n二三四", 20, {"一\n", "\n", "二三", "四"}},
        {"一\n", 20, {"一\n", ""}},
        {"", 20, {""}},
        {"一二三四五六", 0, {"一二三四五六"}},
        {"mississippi", 22, {"miss", "issip", "pi"}},  // longer than a line: torn
        {"一二", 3, {"一", "二"}},                     // at least one character
    };
    for (const auto& wrapped : cases) EXPECT_EQ(Wrap(wrapped.text, wrapped.width), wrapped.lines) << wrapped.text;
}

TEST(TextLayout, ReadsItsTagsAndPrintsAllOtherBrackets) {
    // Runs as: characters, then b, i, colour and size where set.
    const auto read = [](const std::string& text, bool tags) {
        Markup markup(tags);
        markup.Read(text);
        std::string result;
        for (size_t i = 0; i < markup.Characters().size(); ++i) {
            const uint16_t index = markup.RunOf()[i];
            Text::Append(result, markup.Characters()[i]);
            // The attributes are written once, behind the last character of a run.
            if (i + 1 < markup.Characters().size() && markup.RunOf()[i + 1] == index) continue;
            const TextRun& run = markup.Runs()[index];
            if (run.bold) result += "|b";
            if (run.italic) result += "|i";
            // Red is enough to tell the colours of the cases apart: 255 for #ff8000, 10 for
            // #0A0000.
            if (run.isColored) result += "|" + std::to_string(static_cast<int>(run.color.r * 255.0f + 0.5f));
            if (run.fixedSize > 0.0f) result += "|" + std::to_string(static_cast<int>(run.fixedSize));
            if (run.sizeFactor != 1.0f) result += "|" + std::to_string(static_cast<int>(run.sizeFactor * 100.0f)) + "%";
            result += ";";
        }
        return result;
    };
    // Closing tags go by kind and not by nesting, so b may end while i goes on. An inner size
    // replaces the outer one: 90% within 26 is no longer fixed. A closing tag without an opening
    // one vanishes, whereas unknown or malformed tags are printed as they stand.
    struct {
        const char *text, *read;
    } const cases[] = {
        {"普<b>粗<i>斜</i></b>通", "普;粗|b;斜|b|i;通;"},
        {"<COLOR=#ff8000>橙<Color=#0A0000>黑</color>橙</COLOR>", "橙|255;黑|10;橙|255;"},
        {"<size=26>大<size=90%>小</size>大</size>平", "大|26;小|90%;大|26;平;"},
        {"<b>交<i>错</b>开</i>", "交|b;错|b|i;开|i;"},
        {"<Apple碎片 x5><主武器>", "<Apple碎片 x5><主武器>;"},
        {"a<b and c>d", "a<b and c>d;"},
        {"<color=red>x<color=#12345>y<size=>z<size=-3>", "<color=red>x<color=#12345>y<size=>z<size=-3>;"},
        {"<<b>粗</b>>", "<;粗|b;>;"},
        {"剩下</color>的", "剩下的;"},
        {"没有完<b", "没有完<b;"},
    };
    for (const auto& text : cases) EXPECT_EQ(read(text.text, true), text.read);
    EXPECT_EQ(read("<b>原样</b>", false), "<b>原样</b>;");
}

TEST(TextLayout, MeasuresInLinesOfOnePointTwoTimesTheSize) {
    TestFonts::Install();
    TextStyle style = Size(20.0f);
    EXPECT_EQ(TextLayout::Measure("汉字", style), Vector2(40.0f, 24.0f));
    EXPECT_EQ(TextLayout::Measure("汉字汉", style, 40.0f), Vector2(40.0f, 48.0f));
    // The largest character sets the height of its line: 1.2 * 40.
    EXPECT_FLOAT_EQ(TextLayout::Measure("汉<size=40>字</size>", style).y, 48.0f);
    EXPECT_EQ(TextLayout::CountLines("汉字汉\n字", style, 40.0f), 3);

    // Marks in a row share their empty halves; a dash is one stroke.
    EXPECT_FLOAT_EQ(TextLayout::Measure("【汉】【字】", style).x, 110.0f);
    // Six characters of 20 would be 120; at three places two marks meet and lose half a character,
    // 10 each time.
    EXPECT_FLOAT_EQ(TextLayout::Measure("（“汉”）。", style).x, 90.0f);
    const float space = TextLayout::Measure("汉 字", style).x - 40.0f;
    EXPECT_FLOAT_EQ(TextLayout::Measure("汉·字", style).x, 60.0f);
    // Between spaces the dot takes 10, half its usual width. The width of a space depends on the
    // font and is therefore measured above.
    EXPECT_NEAR(TextLayout::Measure("汉 · 字", style).x, 50.0f + 2.0f * space, 0.01f);
    EXPECT_GT(TextLayout::Measure("——", style).x, 1.7f * TextLayout::Measure("—", style).x);

    style.characterSpacing = 10.0f;  // 2 between letters, none behind the last
    EXPECT_FLOAT_EQ(TextLayout::Measure("汉字汉", style).x, 64.0f);
    style.lineSpacing = 0.9f;
    // The factor applies to the step from line to line, not to the first line: 0.9 * 24 = 21.6,
    // twice.
    EXPECT_FLOAT_EQ(TextLayout::Measure("汉\n字\n汉", style).y, 24.0f + 2.0f * 21.6f);
    // Counted in hundredths of the size like the letter spacing: -5 at size 20 takes 1 from 48.
    style.lineSpacing = 1.0f, style.extraLineSpacing = -5.0f;
    EXPECT_FLOAT_EQ(TextLayout::Measure("汉\n字", style).y, 47.0f);

    // What was measured is enough room for the same text.
    style = Size(14.7f);
    // At a size that isn't whole, rounding could make the measured width a trace too narrow and
    // push the last letter onto a second line.
    for (const char* text : {"phoenix 凤凰", "AVAVAV To Te", "/ˈfəʊnɪks/ n. 传说中的鸟"}) {
        const Vector2 size = TextLayout::Measure(text, style);
        EXPECT_EQ(TextLayout::CountLines(text, style, size.x), 1) << text;
    }
}

TEST(TextLayout, BestFitTakesTheLargestSizeThatFits) {
    TestFonts::Install();
    // The size of 50 plays no part once the limits are set. In the second case two lines would
    // allow only 40 / 2.4 = 16.7, so one line at 100 / 5 = 20 wins. In the last case the fixed 28
    // shrinks by 20 / 28, chosen size over largest, and all five characters are 20 wide.
    struct {
        const char* text;
        Vector2 bounds;
        float size;
    } const cases[] = {
        {"汉字", {200, 100}, 28},                       // the largest
        {"汉字汉字汉", {100, 40}, 20},                  // one line of five
        {"汉字汉字汉字", {60, 50}, 20},                 // two lines of three
        {"汉字汉字汉字汉字", {20, 20}, 12},             // fits at no size: the smallest
        {"<size=28>汉字</size>汉字汉", {100, 40}, 20},  // fixed sizes shrink along
    };
    for (const auto& fitted : cases) {
        TextStyle style = Size(50.0f);
        style.smallestFit = 12.0f, style.largestFit = 28.0f;
        TextLayout layout;
        layout.Set(fitted.text, style, fitted.bounds);
        EXPECT_FLOAT_EQ(layout.FontSize(), fitted.size) << fitted.text;
    }

    // A word is made smaller before it is torn.
    TextStyle style = Size(50.0f);
    style.smallestFit = 8.0f, style.largestFit = 40.0f;
    TextLayout layout;
    // The height has room for several lines even at size 40, so only the rule against tearing
    // words makes the text smaller.
    layout.Set("phoenix", style, {60.0f, 200.0f});
    EXPECT_EQ(layout.LineCount(), 1);
    EXPECT_LE(layout.Size().x, 60.5f);
}

TEST(TextLayout, CutsWhatDoesNotFit) {
    TestFonts::Install();
    TextStyle style = Size(10.0f);
    const auto shown = [&](const char* text, Vector2 bounds) {
        TextLayout layout;
        layout.Set(text, style, bounds);
        std::string result;
        const std::u32string characters = Text::ToCharacters(text);
        std::vector<PlacedGlyph> glyphs = layout.Glyphs();  // by pages; the dots have −1 and come last
        // As an unsigned number -1 is the largest value there is, which moves the dots behind all
        // letters.
        std::ranges::stable_sort(glyphs, {}, [](const PlacedGlyph& it) { return static_cast<unsigned>(it.character); });
        for (const PlacedGlyph& glyph : glyphs) {
            EXPECT_LE(glyph.rect.x + glyph.rect.width, bounds.x + 1.5f) << text;
            result += glyph.character < 0 ? "." : Text::Of(characters[static_cast<size_t>(glyph.character)]);
        }
        return result;
    };
    style.overflow = Overflow::Truncate;
    // Two characters a line and two lines of 12 make four.
    EXPECT_EQ(shown("一二三四五六", {20, 24}), "一二三四");
    // The first line stays even if the height is too small for it.
    EXPECT_EQ(shown("一二三四五六", {20, 5}), "一二");
    style.overflow = Overflow::Ellipsis;
    EXPECT_EQ(shown("一二三四五六", {40, 12}), "一二三...");
    EXPECT_EQ(shown("一二三四五六", {30, 24}), "一二三四五六");
    EXPECT_EQ(shown("一二 三四五六", {32, 12}), "一二...");
    style.wrap = false;
    // Without wrapping the text keeps to one line, although the height has room for eight.
    EXPECT_EQ(shown("一二三四五六", {40, 100}), "一二三...");
    EXPECT_EQ(shown("一二三四", {40, 12}), "一二三四");
}

TEST(TextLayout, AlignsInItsRectangle) {
    TestFonts::Install();
    TextStyle style = Size(10.0f);
    const auto center = [&](Alignment alignment) {
        style.alignment = alignment;
        TextLayout layout;
        layout.Set("口", style, {100.0f, 50.0f});
        return layout.Glyphs().at(0).rect.Center();
    };
    const Vector2 topLeft = center(Alignment::TopLeft), middle = center(Alignment::MiddleCenter);
    const Vector2 bottomRight = center(Alignment::BottomRight);
    EXPECT_NEAR(middle.x - topLeft.x, 45.0f, 0.01f);
    EXPECT_NEAR(middle.y - topLeft.y, -19.0f, 0.01f);
    EXPECT_NEAR(bottomRight.x - topLeft.x, 90.0f, 0.01f);
    EXPECT_NEAR(bottomRight.y - topLeft.y, -38.0f, 0.01f);
    // Ideographs look centred, too.
    EXPECT_NEAR(middle.x, 50.0f, 0.4f);
    EXPECT_NEAR(middle.y, -25.0f, 0.4f);
}

TEST(TextLayout, DoesNothingForEqualArguments) {
    TestFonts::Install();
    TextLayout layout;
    // Set tells whether it laid the text out again. Styles are compared by their values, as each
    // call here builds a new one.
    EXPECT_TRUE(layout.Set("汉字", Size(10.0f), {100.0f, 50.0f}));
    EXPECT_FALSE(layout.Set("汉字", Size(10.0f), {100.0f, 50.0f}));
    EXPECT_TRUE(layout.Set("汉字", Size(11.0f), {100.0f, 50.0f}));
}

TEST(Font, TakesAllLettersOfAWordFromOneFont) {
    const FontPtr& chinese = TestFonts::Install();
    const auto faces = [&](const char* word) {
        std::set<Face*> used;
        for (const auto& letter : chinese->FindWord(Text::ToCharacters(word))) used.insert(letter.face);
        return used;
    };
    EXPECT_THAT(faces("phoenix"), ElementsAre(chinese->Find(U'汉').face));
    // In "phoenix" the letter n comes from the Chinese face; here the whole word, n included,
    // follows ə to the first fallback.
    EXPECT_THAT(faces("fəʊnɪks"), ElementsAre(chinese->Fallbacks()[0]->Find(U'ə').face));

    // An accent lies over its letter and takes no width.
    const auto marked = chinese->FindWord(U"ɔ\u0303t");
    ASSERT_EQ(marked.size(), 3u);
    EXPECT_EQ(marked[1].advance, 0.0f);
    EXPECT_NE(marked[1].offset, Vector2{});
}

TEST(Font, RefusesFilesThatAreNotFonts) {
    EXPECT_EQ(Font::FromFile("/nowhere.ttf"), nullptr);
    EXPECT_EQ(Font::FromFile(ProjectRoot() + "/CMakeLists.txt"), nullptr);

    // A font with no glyphs: their number is in the fifth and sixth byte of the table "maxp".
    Bytes font = Files::ReadBytes(ProjectRoot() + "/Resources/Fonts/DejaVuSans.ttf").value();
    // The first match is the entry in the table directory at the front of the file: tag, checksum,
    // then the table's offset in bytes 8 to 11, highest byte first.
    const size_t entry = font.find("maxp");
    size_t table = 0;
    // Without the cast, bytes from 0x80 up could be negative and set all the higher bits of the
    // offset.
    for (size_t i = 8; i < 12; ++i) table = table << 8 | static_cast<unsigned char>(font[entry + i]);
    // Two bytes replace two, so the offsets of all other tables stay right.
    font.replace(table + 4, 2, 2, '\0');
    const std::string empty = Files::Join(Folders::TemporaryCache(), "empty.ttf");
    // Without the file FromFile would return null as well, and the test would pass for the wrong
    // reason.
    ASSERT_TRUE(Files::Write(empty, font));
    EXPECT_EQ(Font::FromFile(empty), nullptr);
}

// Letters on the same page and channel never share a pixel, also when a page is full.
TEST(Font, OpensFurtherPages) {
    const FontPtr font = TestFonts::Load("NotoSansSC-Regular.otf", {.pageSize = 1024});
    std::vector<Face::Drawing> drawings;
    std::set<int> pages;
    for (char32_t c = 0x4E00; drawings.size() < 1500; ++c) {
        if (!font->Has(c)) continue;
        const Font::Letter letter = font->Find(c);
        drawings.push_back(letter.face->Draw(letter.glyph));
        pages.insert(drawings.back().page);
    }
    EXPECT_EQ(pages.size(), 2u);
    for (size_t i = 0; i < drawings.size(); ++i) {
        // Takes each pair once, over a million in all. The check below ends the test at the first
        // overlap instead of reporting thousands.
        for (size_t j = 0; j < i; ++j) {
            const Face::Drawing &a = drawings[i], &b = drawings[j];
            ASSERT_FALSE(a.page == b.page && a.channel == b.channel && a.uv.Overlaps(b.uv));
        }
    }
}

TEST(GlyphField, HoldsTheDistanceToTheEdge) {
    // A square from 10 to 30 with a hole from 16 to 24.
    const auto square = [](float from, float to, bool turned) {
        // The sides run around the square in one direction. Swapping the ends of each turns the
        // direction, which makes the inner square a hole.
        std::vector<GlyphField::Segment> sides = {
            {{from, from}, {from, to}}, {{from, to}, {to, to}}, {{to, to}, {to, from}}, {{to, from}, {from, from}}};
        for (auto& side : sides) {
            if (turned) std::swap(side.a, side.b);
        }
        return sides;
    };
    auto outline = square(10.0f, 30.0f, false);
    for (const auto& side : square(16.0f, 24.0f, true)) outline.push_back(side);

    // Distances count from the middle of a pixel: x = 12 is 12.5, so 2.5 inside the left edge.
    // Pixel 7, 6 lies 2.5 and 3.5 away from the corner at 10, 10: round corners give the root of
    // 2.5² + 3.5², about 4.3, square ones the larger of the two, 3.5. Far outside, the value stops
    // at Reach.
    struct {
        int x, y;
        float distance;  // positive inside
        float square;    // with corners kept
    } const cases[] = {
        {12, 20, 2.5f, 2.5f},
        {9, 20, -0.5f, -0.5f},
        {18, 20, -2.5f, -2.5f},
        {13, 13, 3.5f, 2.5f},
        {0, 0, -GlyphField::Reach, -GlyphField::Reach},
        {7, 6, -4.3f, -3.5f},
        {33, 32, -4.3f, -3.5f},
    };
    for (const auto corners : {GlyphField::Corners::Round, GlyphField::Corners::Square}) {
        std::vector<uint8_t> pixels;
        GlyphField::Draw(outline, 40, 40, corners, pixels);
        for (const auto& point : cases) {
            const float field = static_cast<float>(pixels[static_cast<size_t>(point.y * 40 + point.x)]) / 255.0f;
            const float wanted = corners == GlyphField::Corners::Square ? point.square : point.distance;
            // The edge is stored as 0.5 and PerPixel is the change over one pixel, so this leads
            // back to pixels. The tolerance covers the rounding to whole bytes.
            EXPECT_NEAR((field - 0.5f) / GlyphField::PerPixel, wanted, 0.05f) << point.x << " " << point.y;
        }
    }
}

}  // namespace
