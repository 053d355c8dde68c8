#include <gtest/gtest.h>

#include <string_view>

#include "Data/MonsterCodexStories.h"
#include "Meta/TutorialStoryTexts.h"

namespace {

size_t Utf16Length(std::string_view utf8) {
    size_t units = 0;
    for (unsigned char byte : utf8) {
        if ((byte & 0xC0) != 0x80) ++units;
        if (byte >= 0xF0) ++units;    // a surrogate pair
    }
    return units;
}

bool HasMarkup(std::string_view text) { return text.find_first_of("<>") != text.npos; }

TEST(Stories, FitTheirCardsAndHoldNoMarkup) {
    for (char letter = 'a'; letter <= 't'; ++letter) {
        for (int tier = 0; tier < 4; ++tier) {
            const std::string_view story = MonsterCodexStories::Story(letter, tier);
            EXPECT_GE(Utf16Length(story), 350u) << letter << tier;
            EXPECT_LE(Utf16Length(story), 800u) << letter << tier;
            EXPECT_FALSE(HasMarkup(story)) << letter << tier;
        }
    }
}

TEST(Stories, OpenWithThreePagesOfFixedLength) {
    const size_t lengths[] = {116, 112, 128};
    ASSERT_EQ(TutorialStoryTexts::OpeningStoryPages.size(), std::size(lengths));
    for (size_t i = 0; i < std::size(lengths); ++i) {
        const std::string_view page = TutorialStoryTexts::OpeningStoryPages[i];
        EXPECT_EQ(Utf16Length(page), lengths[i]) << i;
        EXPECT_FALSE(HasMarkup(page)) << i;
    }
}

}  // namespace
