#include <gtest/gtest.h>

#include "Engine/Resources/Resources.h"
#include "Engine/Scene/World.h"
#include "Engine/Text/Font.h"
#include "Tests/Support/ProjectRoot.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/PhoneticTextHelper.h"
#include "UI/TmpTextHelper.h"

namespace {

class TextHelpersTest : public testing::Test {
protected:
    TextHelpersTest() { Resources::Start(ProjectRoot() + "/Resources"); }
    ~TextHelpersTest() override {
        World::Reset();
        Font::SetDefault(nullptr);
        Resources::Reset();
    }
};

TEST_F(TextHelpersTest, CharactersForALatinFont) {
    EXPECT_EQ(TmpTextHelper::NormalizeForLatinFont("【复习】单词…"), "[复习]单词.");
    EXPECT_EQ(TmpTextHelper::NormalizeForLatinFont("《a》\u3000▼▲▶◀（“1”），★；Ａ😀"), "<a>  ^><(\"1\"),*;Ａ😀");
    EXPECT_EQ(PhoneticTextHelper::ToDisplaySafe(" \t/ˈæpl/\u3000"), "/ˈæpl/");
}

TEST_F(TextHelpersTest, ThePhoneticFontIsTheFirstFallback) {
    const FontPtr phonetic = Resources::LoadFont("Fonts/DejaVuSans");
    const FontPtr latin = BattleHudFontProvider::GetLatin();
    const FontPtr primary = BattleHudFontProvider::Get();
    const std::vector<FontPtr> expected = {phonetic, latin};
    EXPECT_EQ(primary->Fallbacks(), expected);
    primary->SetFallbacks({latin, phonetic});
    EXPECT_EQ(BattleHudFontProvider::Get()->Fallbacks(), expected);
    EXPECT_EQ(latin->Fallbacks().front(), phonetic);
    const FontPtr damage = BattleHudFontProvider::GetForDamageNumbers();
    EXPECT_TRUE(damage->Has('8') && damage != latin);

    // Without the other files one font does it all.
    Resources::Reset();
    Font::SetDefault(phonetic);
    EXPECT_EQ(BattleHudFontProvider::GetForDamageNumbers(), phonetic);
    EXPECT_EQ(BattleHudFontProvider::Get(), phonetic);
    BattleHudFontProvider::ApplyTextStyle(static_cast<UiText*>(nullptr));
}

}  // namespace
