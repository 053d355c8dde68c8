/*
 * Checks the helpers that prepare texts for display: replacing characters, cutting marked-up text,
 * fitting it to a number of lines and choosing fonts with their fallbacks. Most of them take a
 * string and return one, so the fixture starts only the project's resources, not a whole game. The
 * fonts loaded from there decide the widths in the line tests, and the last test takes the
 * resources away again to see what remains.
 */
#include <gmock/gmock.h>

#include "Engine/Base/Text.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/World.h"
#include "Engine/Text/Font.h"
#include "Engine/UI/Ui.h"
#include "Tests/Support/ProjectRoot.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/PhoneticTextHelper.h"
#include "UI/TmpTextHelper.h"
#include "UI/UiTextEllipsis.h"

namespace {

using testing::EndsWith;
using testing::StartsWith;

class TextHelpersTest : public testing::Test {
protected:
    TextHelpersTest() { Resources::Start(ProjectRoot() + "/Resources"); }
    ~TextHelpersTest() override {
        // The nodes and the default font go before the resources, which their fonts were loaded
        // from.
        World::Reset();
        Font::SetDefault(nullptr);
        Resources::Reset();
    }
};

TEST_F(TextHelpersTest, CharactersForALatinFont) {
    EXPECT_EQ(TmpTextHelper::NormalizeForLatinFont("【复习】单词…"), "[复习]单词.");
    // Punctuation is replaced, but the fullwidth letter and the emoji pass through unchanged.
    EXPECT_EQ(TmpTextHelper::NormalizeForLatinFont("《a》\u3000▼▲▶◀（“1”），★；Ａ😀"), "<a>  ^><(\"1\"),*;Ａ😀");
    EXPECT_EQ(PhoneticTextHelper::ToDisplaySafe(" \t/ˈæpl/\u3000"), "/ˈæpl/");
}

TEST_F(TextHelpersTest, ACutLeavesNoTagOpen) {
    const struct {
        const char* text;
        // Counts the characters of tags too, but not the closing tags that are added. The colour
        // tag has 15, so 17 leaves "ab", and 10 ends within the tag and leaves nothing. The emoji
        // counts as two and is not split: 3 drops it, 4 keeps it. A text shorter than the length
        // is returned as it is, even with a tag open.
        int length;
        const char* cut;
    } cases[] = {
        {"<color=#FF0000>abcdef</color>", 10, ""},
        {"<color=#FF0000>abcdef</color>", 17, "<color=#FF0000>ab</color>"},
        {"<color=#FF0000>abcdef</color>", 24, "<color=#FF0000>abcdef</color>"},
        {"<b>x<i>yz</i></b>", 8, "<b>x<i>y</i></b>"},
        {"<b>x<i>yz</i></b>w", 14, "<b>x<i>yz</i></b>"},
        {"<B>x</b >yz", 10, "<B>x</b >y"},
        {"<b>x</i>yz", 9, "<b>x</i>y</b>"},
        {"<u>a<br/>bcd", 10, "<u>a<br/>b"},
        {"<size=120%>大号字</size>", 13, "<size=120%>大号</size>"},
        {"ab😀cd", 3, "ab"},
        {"ab😀cd", 4, "ab😀"},
        {"abc", 0, ""},
        {"<b>abc", 99, "<b>abc"},
    };
    for (const auto& row : cases) {
        EXPECT_EQ(UiTextEllipsis::TruncatePreservingTags(row.text, row.length, true), row.cut) << row.text;
    }
    // Without the repair of tags the cut goes right through one.
    EXPECT_EQ(UiTextEllipsis::TruncatePreservingTags("<b>abc", 2, false), "<b");
}

// An ideograph is as wide as the font size, here 10.
TEST_F(TextHelpersTest, TextsEndWhereTheirLinesEnd) {
    TextStyle style;
    style.font = BattleHudFontProvider::Get();
    style.size = 10.0f;
    // At a width of 41 four ideographs fit on a line and eight on two. Nine are too many, so seven
    // stay and the dots take the last place, after the closing tag. With no lines, or a width of
    // 0.5, the text comes back unchanged; at 2 only the dots are left.
    const struct {
        const char* text;
        float width;
        int lines;
        const char* fitted;
    } cases[] = {
        {"一二三四五六", 31, 2, "一二三四五六"},
        {"一二三四五六七八九", 41, 2, "一二三四五六七..."},
        {"<b>一二三四五六七八九</b>", 41, 2, "<b>一二三四五六七</b>..."},
        {"一二三四五六七八九", 41, 0, "一二三四五六七八九"},
        {"一二三四五六七八九", 0.5f, 1, "一二三四五六七八九"},
        {"一二三", 2, 1, "..."},
        {"", 41, 1, ""},
    };
    for (const auto& row : cases) {
        const std::string fitted = UiTextEllipsis::FitToLines(row.text, style, row.width, row.lines);
        EXPECT_EQ(fitted, row.fitted) << row.text << " in " << row.width;
    }

    UiRect& rect = Ui::Create("Line", SceneNode::Create("Screen"));
    auto& label = rect.Node().Add<UiText>();
    label.SetStyle(style);
    // FitToLines would already cut at this width, but ApplyTo takes it for a label whose layout is
    // still to come and sets the full text.
    rect.SetWidth(5.0f);
    UiTextEllipsis::ApplyTo(&label, "一二三四五六七八九", 1, false);
    EXPECT_EQ(label.Text(), "一二三四五六七八九") << "not laid out yet";
    rect.SetWidth(41.0f);
    UiTextEllipsis::ApplyTo(&label, "一二三四五六七八九", 1, false);
    EXPECT_THAT(label.Text(), testing::AllOf(StartsWith("一二三"), EndsWith("...")));
    EXPECT_EQ(label.LineCount(), 1);
}

TEST_F(TextHelpersTest, ThePhoneticFontIsTheFirstFallback) {
    const FontPtr phonetic = Resources::LoadFont("Fonts/DejaVuSans");
    const FontPtr latin = BattleHudFontProvider::GetLatin();
    const FontPtr primary = BattleHudFontProvider::Get();
    const std::vector<FontPtr> expected = {phonetic, latin};
    EXPECT_EQ(primary->Fallbacks(), expected);
    // The font is shared, so anyone can upset its fallbacks. The next Get has to put them in order
    // again.
    primary->SetFallbacks({latin, phonetic});
    EXPECT_EQ(BattleHudFontProvider::Get()->Fallbacks(), expected);
    EXPECT_EQ(latin->Fallbacks().front(), phonetic);
    const FontPtr damage = BattleHudFontProvider::GetForDamageNumbers();
    EXPECT_TRUE(damage->Has('8') && damage != latin);

    // Without the other files one font does it all.
    Resources::Reset();
    // The pointer held here keeps the font usable after the reset.
    Font::SetDefault(phonetic);
    EXPECT_EQ(BattleHudFontProvider::GetForDamageNumbers(), phonetic);
    EXPECT_EQ(BattleHudFontProvider::Get(), phonetic);
    // The cast gives the null pointer a type; the call merely has to return.
    BattleHudFontProvider::ApplyTextStyle(static_cast<UiText*>(nullptr));
}

}  // namespace
