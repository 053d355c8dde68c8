/*
 * Checks that the monster stories and the pages of the opening story keep to their set lengths and
 * hold no angle brackets.
 */
#include <gtest/gtest.h>

#include "Data/Codex/MonsterCodexId.h"
#include "Data/Codex/MonsterCodexStories.h"
#include "Engine/Base/Text.h"
#include "Tutorial/TutorialStoryTexts.h"

namespace {

// A single < or > is enough, even if it doesn't form a tag.
bool HasMarkup(std::string_view text) { return text.find_first_of("<>") != text.npos; }

TEST(Stories, FitTheirCardsAndHoldNoMarkup) {
    for (char letter = 'a'; letter <= 't'; ++letter) {
        for (int tier = 0; tier < 4; ++tier) {
            const std::string_view story = MonsterCodexStories::Story(letter, tier);
            const auto length = static_cast<int>(Text::Length16(story));
            EXPECT_GE(length, MonsterCodexId::MinStoryChars) << letter << tier;
            EXPECT_LE(length, MonsterCodexId::MaxStoryChars) << letter << tier;
            EXPECT_FALSE(HasMarkup(story)) << letter << tier;
        }
    }
}

TEST(Stories, OpenWithThreePagesOfFixedLength) {
    const size_t lengths[] = {116, 112, 128};
    // The loop takes its count from `lengths`, so with fewer pages it would read past their end.
    // ASSERT ends the test before that.
    ASSERT_EQ(TutorialStoryTexts::OpeningStoryPages.size(), std::size(lengths));
    for (size_t i = 0; i < std::size(lengths); ++i) {
        const std::string_view page = TutorialStoryTexts::OpeningStoryPages[i];
        EXPECT_EQ(Text::Length16(page), lengths[i]) << i;
        EXPECT_FALSE(HasMarkup(page)) << i;
    }
}

}  // namespace
