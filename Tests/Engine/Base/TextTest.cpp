/*
 * Checks the text, number and enum name helpers on UTF-8 strings. Lengths, cuts and comparisons
 * count in UTF-16 units although the strings are UTF-8, so many cases use characters for which the
 * two disagree. Most tests are tables run through one loop, with the input printed on failure.
 * Parsing returns an empty optional for anything but a complete, valid text.
 */
#include "Engine/Base/Text.h"

#include <gtest/gtest.h>

#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Numbers.h"

// "𝄞" counts two units and "é" (one character) one.
TEST(Text, CutsCountUnitsAndNeverSplitACharacter) {
    // A cut that would fall inside a pair stops before it: two units of "a𝄞b" leave room for half
    // of 𝄞 only, so just "a" remains. A limit beyond the end returns the whole text.
    const struct {
        std::string text;
        size_t units;
        std::string first;
    } cases[] = {
        {"", 3, ""},      {"apple", 3, "app"}, {"我确认", 2, "我确"}, {"a𝄞b", 2, "a"},
        {"a𝄞b", 3, "a𝄞"}, {"é𝄞", 9, "é𝄞"},     {"abc", 0, ""},
    };
    for (const auto& c : cases) EXPECT_EQ(Text::Cut16(c.text, c.units), c.first) << c.text << " " << c.units;
    EXPECT_EQ(Text::Length16("a𝄞我"), 4u);
    // The last character goes as a whole, here three bytes.
    EXPECT_EQ(Text::WithoutLast("a我"), "a");
    EXPECT_EQ(Text::WithoutLast(""), "");
}

TEST(Text, TrimsWhiteSpaceOfEveryKind) {
    // U+3000 and U+00A0 take several bytes in UTF-8, so trimming has to look at characters; the
    // space between the words stays.
    EXPECT_EQ(Text::Trim("\u3000\t 苹果 apple\u00A0\r\n"), "苹果 apple");
    EXPECT_EQ(Text::Trim("\u3000 "), "");
    EXPECT_TRUE(Text::IsBlank("\u3000\n"));
    EXPECT_FALSE(Text::IsBlank("\u200Bx"));
}

TEST(Text, CaseIgnoresTheLanguage) {
    // One character becomes one: İ turns into a plain i, whereas full Unicode lowercasing would
    // add a combining dot.
    EXPECT_EQ(Text::Lower("CAFÉ İ Σ 我"), "café i σ 我");
    EXPECT_EQ(Text::Upper("café ə 7"), "CAFÉ Ə 7");
}

TEST(Text, ComparesByUnits) {
    // 𝄞 starts with the unit D834, which sorts before ！ (FF01) and after 我 (6211); comparing UTF-8
    // bytes would put it behind both. Ignoring case compares capitals: "_" (5F) comes after "B"
    // (42), but would come before "b" (62).
    const struct {
        std::string a, b;
        int exact, ignoringCase;
    } cases[] = {
        {"", "", 0, 0},     {"a", "", 1, 1},        {"a", "B", 1, -1},   {"Apple", "apple", -1, 0},
        {"é", "É", 1, 0},   {"ab", "abc", -1, -1},  {"𝄞", "！", -1, -1}, {"𝄞", "我", 1, 1},
        {"a_", "aB", 1, 1}, {"苹果", "苹果", 0, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Text::Compare(c.a, c.b), c.exact) << c.a << " " << c.b;
        // Swapping the arguments must flip the sign, as sorting relies on it.
        EXPECT_EQ(Text::Compare(c.b, c.a), -c.exact) << c.a << " " << c.b;
        EXPECT_EQ(Text::CompareIgnoringCase(c.a, c.b), c.ignoringCase) << c.a << " " << c.b;
    }
    EXPECT_TRUE(Text::ContainsIgnoringCase("The CAFÉ", "café"));
}

TEST(Text, TakesApartAndPutsTogether) {
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(Text::Split("a,,b,", ","), (Pieces{"a", "", "b", ""}));
    // Even an empty text has one piece, so the result is never empty here.
    EXPECT_EQ(Text::Split("", ","), (Pieces{""}));
    // Every character of the second text separates on its own, including those of several bytes.
    EXPECT_EQ(Text::SplitAny("n.；v.,adj.", "；,"), (Pieces{"n.", "v.", "adj."}));
    EXPECT_EQ(Text::SplitClean(" a ，，\u3000b", "，"), (Pieces{"a", "b"}));
    // \r\n counts as one line end and a lone \r as another; the end after "c" opens no further
    // line.
    EXPECT_EQ(Text::Lines("a\r\n\nb\rc\n"), (Pieces{"a", "", "b", "c"}));
    EXPECT_EQ(Text::Join({"a", "b", ""}, "、"), "a、b、");
    // The search runs from left to right and goes on behind each match, so the third "a" is left
    // over.
    EXPECT_EQ(Text::Replace("aaa", "aa", "b"), "ba");
    // An empty search text would match everywhere, so it changes nothing.
    EXPECT_EQ(Text::Replace("abc", "", "x"), "abc");
}

TEST(Text, ClassesCoverEveryScript) {
    // A combining accent belongs to a word without being a letter, and ½ is a number but not a
    // digit.
    const struct {
        char32_t character;
        bool letter, digit, word, space;
    } cases[] = {
        {U'a', true, false, true, false},       {U'我', true, false, true, false},
        {U'ə', true, false, true, false},       {U'7', false, true, true, false},
        {U'٣', false, true, true, false},       {U'_', false, false, true, false},
        {U'-', false, false, false, false},     {U'\u0301', false, false, true, false},
        {U'\u3000', false, false, false, true}, {U'½', false, false, false, false},
        {U'\t', false, false, false, true},
    };
    for (const auto& c : cases) {
        const std::string name = Text::Of(c.character);
        EXPECT_EQ(Text::IsLetter(c.character), c.letter) << name;
        EXPECT_EQ(Text::IsDigit(c.character), c.digit) << name;
        EXPECT_EQ(Text::IsWordCharacter(c.character), c.word) << name;
        EXPECT_EQ(Text::IsWhiteSpace(c.character), c.space) << name;
    }
}

TEST(Text, WalksOverATemporaryText) {
    std::string walked;
    // A temporary inside the range expression can be gone before the first pass, so Characters has
    // to keep the text itself.
    for (char32_t character : Text::Characters(Text::Trim("  我 and a text too long to lie in place  "))) {
        Text::Append(walked, character);
    }
    EXPECT_EQ(walked, "我 and a text too long to lie in place");
}

TEST(Text, RepairsWhatComesFromOutside) {
    // The start of a character that breaks off becomes one mark, however many bytes it has. Bytes
    // that can never begin a valid sequence, as in the overlong zero, get one mark each. A leading
    // byte order mark disappears.
    const struct {
        std::string damaged, repaired;
    } cases[] = {
        {"\xEF\xBB\xBFplain", "plain"},
        {"long enough for eight \xFF bytes", "long enough for eight \uFFFD bytes"},
        {"cut \xE6\x88", "cut \uFFFD"},                                // the start of a character
        {"\xC0\x80 \xED\xA0\x80", "\uFFFD\uFFFD \uFFFD\uFFFD\uFFFD"},  // an overlong zero, half a pair
        {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},              // beyond the last character
        {"\xE6g", "\uFFFDg"},                                          // the letter behind stays
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Text::Repair(c.damaged), c.repaired);
        EXPECT_TRUE(Text::IsValid(c.repaired));
    }
    EXPECT_FALSE(Text::IsValid("\xE6\x88"));
    EXPECT_TRUE(Text::IsValid("我确认 𝄞 and more ASCII"));
}

TEST(Numbers, FixedPointTextsRoundTheDecimalText) {
    // Rounding works on the decimal text, with halves away from zero: 3.85f is stored as 3.8499999
    // but gives 3.9. 4.5499997f is 4.55 at seven digits and so gives 4.6, while 4.5499f stays at
    // 4.5. A result of zero loses its minus sign, and UpTo also drops zeros behind the point.
    const struct {
        float value;
        int decimals;
        std::string fixed, upTo;
    } cases[] = {
        {3.85f, 1, "3.9", "3.9"},
        {2.035f, 2, "2.04", "2.04"},
        {2.5f, 0, "3", "3"},
        {-0.04f, 1, "0.0", "0"},
        {-0.05f, 1, "-0.1", "-0.1"},
        {999.95f, 1, "1000.0", "1000"},
        {0.0f, 2, "0.00", "0"},
        {0.095f, 2, "0.10", "0.1"},
        {0.004f, 2, "0.00", "0"},
        {12345678.0f, 1, "12345678.0", "12345678"},
        {1e10f, 0, "10000000000", "10000000000"},
        {0.5f, 0, "1", "1"},
        {4.5499997f, 1, "4.6", "4.6"},  // 3.5 × 1.3
        {4.5499f, 1, "4.5", "4.5"},
        {12345.678f, 2, "12345.68", "12345.68"},
        {0.05f, 0, "0", "0"},
        {100.0f, 0, "100", "100"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Numbers::Fixed(c.value, c.decimals), c.fixed) << c.value;
        EXPECT_EQ(Numbers::UpTo(c.value, c.decimals), c.upTo) << c.value;
    }
}

TEST(Numbers, ReadsWholeTextsOnly) {
    EXPECT_EQ(Numbers::ParseInt(" +12\n"), 12);
    EXPECT_EQ(Numbers::ParseInt("-2147483648"), -2147483647 - 1);
    EXPECT_EQ(Numbers::ParseLong("1700000000000"), 1700000000000);
    EXPECT_EQ(Numbers::ParseFloat("-1.5e1"), -15.0f);
    // A valid start is not enough: "12x" gives nothing, not 12. 2147483648 is one more than int
    // holds, and the last text is a full-width digit.
    for (const char* text : {"", "+", "+-1", "1 2", "12x", "2147483648", "1.0", "0x10", "１"}) {
        EXPECT_EQ(Numbers::ParseInt(text), std::nullopt) << text;
    }
    // A comma is no decimal point whatever the locale, and 1e99 exceeds the float range.
    for (const char* text : {"", "1,5", "inf", "nan", "1e99", "1.5.2"}) {
        EXPECT_EQ(Numbers::ParseFloat(text), std::nullopt) << text;
    }
}

namespace {
// Covers a negative value, wide gaps and a name outside ASCII.
enum class Fruit { Unknown = -1, None = 0, Apple = 10, 梨 = 11, Last = 254 };
enum class Small : uint8_t { First, Second };
}  // namespace

TEST(EnumNames, GoBothWays) {
    EXPECT_EQ(EnumNames::Of(Fruit::Apple), "Apple");
    EXPECT_EQ(EnumNames::Of(Fruit::Last), "Last");
    // A value without a name prints as its number, but Parse below does not take numbers back.
    EXPECT_EQ(EnumNames::Of(static_cast<Fruit>(7)), "7");
    EXPECT_EQ(EnumNames::Parse<Fruit>("梨"), Fruit::梨);
    EXPECT_EQ(EnumNames::Parse<Fruit>("Unknown"), Fruit::Unknown);
    EXPECT_EQ(EnumNames::Parse<Fruit>("apple"), std::nullopt);
    EXPECT_EQ(EnumNames::Parse<Fruit>("10"), std::nullopt);
    EXPECT_EQ(EnumNames::ParseIgnoringCase<Fruit>("aPPLE"), Fruit::Apple);
    EXPECT_EQ(EnumNames::Members<Small>(), (std::vector{Small::First, Small::Second}));
    EXPECT_FALSE(EnumNames::IsMember(static_cast<Fruit>(7)));
}
