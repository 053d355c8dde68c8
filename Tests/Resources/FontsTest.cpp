#include <gtest/gtest.h>

#include <set>

#include "Engine/Base/Files.h"
#include "Engine/Base/Text.h"
#include "Tests/Support/ProjectRoot.h"
#include "Tests/Support/TestFonts.h"

namespace {

// The fonts are cut down to what the game shows. When this fails, run Tools/Fonts/make_fonts.py.
TEST(Fonts, HaveEveryCharacterOfTheGamesTexts) {
    const FontPtr& chinese = TestFonts::Install();
    // The game replaces these in a text before it shows it.
    const std::set<char32_t> neverShown = {U'⏱', U'⏲', 0xFEFF};

    std::set<char32_t> missing;
    for (const char* folder : {"Scripts", "Resources", "StreamingAssets"}) {
        for (const char* pattern : {"*.cpp", "*.h", "*.def", "*.json", "*.csv", "*.txt"}) {
            for (const std::string& file : Files::ListRecursively(Files::Join(ProjectRoot(), folder), pattern)) {
                const std::string text = Files::ReadText(file).value_or("");
                for (const char32_t c : Text::Characters(text)) {
                    if (c < 0x80 || Text::IsControl(c) || neverShown.contains(c)) continue;
                    if (!chinese->Has(c) && !chinese->Fallbacks()[0]->Has(c)) missing.insert(c);
                }
            }
        }
    }
    EXPECT_TRUE(missing.empty()) << Text::FromCharacters(std::u32string(missing.begin(), missing.end()));
}

}  // namespace
