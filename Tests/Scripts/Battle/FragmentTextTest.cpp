// The settlement's list of fragments.
#include <gtest/gtest.h>

#include "Battle/Hud/Windows/FragmentText.h"
#include "Data/RunSettlementRules.h"

namespace {

TEST(FragmentTextTest, ListsEachWordOnce) {
    // Spellings that differ only in case are added up under the first one, 2 + 3 = 5. A zero as
    // the last number drops the entry, an empty first name falls back to the second, and an entry
    // without both is left out.
    EXPECT_EQ(FragmentText::Format({{"Apple", "apple", 2, 2},
                                    {"book", "book", 1, 1},
                                    {"nothing", "nothing", 1, 0},
                                    {"apple", "apple", 3, 3},
                                    {"", "cat", 4, 4},
                                    {"", "", 4, 4}}),
              "<Apple碎片 x5>  <book碎片 x1>  <cat碎片 x4>");
    EXPECT_EQ(FragmentText::Format({}), "");
}

TEST(FragmentTextTest, BreaksLinesOnlyBetweenGroups) {
    const struct {
        const char* text;
        float width;
        const char* wrapped;
    } cases[] = {
        {"<abcd>  <efgh>", 230.0f, "<abcd>\n<efgh>"},  // ten characters to a line
        {"<ab>  <cd>", 230.0f, "<ab>  <cd>"},
        {"<a b c d e f g> x", 230.0f, "<a b c d e f g>\nx"},  // too long for any line
        {"<a> \t\n b\tc<d>", 900.0f, "<a>  b\tc  <d>"},
        {"a <b c  d", 900.0f, "a  <b c  d"},  // never closed
        {"<苹果碎片>  <书>", 230.0f, "<苹果碎片>\n<书>"},
        {"ab", 1.0f, "ab"},
        {"  ", 230.0f, "  "},
    };
    // Blanks between groups become two spaces or one line break, while those inside a group or
    // plain text stay. A first group that is too wide gets no empty line before it.
    for (const auto& c : cases) EXPECT_EQ(FragmentText::Wrap(c.text, 28.0f, c.width), c.wrapped) << c.text;
}

}  // namespace
