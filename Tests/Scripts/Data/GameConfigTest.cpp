/*
 * Parses the balance configuration from JSON text, with a null pointer for a missing file, and
 * compares the result with the defaults in the code.
 */
#include "Data/GameConfig.h"

#include <gtest/gtest.h>

#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"

namespace {

TEST(BalanceConfiguration, KeepsDefaultsForWhatAFileLacks) {
    const std::string partial = R"({"bossBase":{"bossBaseHp":300},"later":1})";
    // Only the given value changes, its neighbour keeps the default of 3, and the unknown key
    // "later" is ignored.
    EXPECT_FLOAT_EQ(GameConfig::Parse(&partial).bossBase.bossBaseHp, 300.0f);
    EXPECT_FLOAT_EQ(GameConfig::Parse(&partial).bossBase.bossBaseAtk, 3.0f);
    Log::Clear();
    const std::string broken = "{nonsense";
    EXPECT_FLOAT_EQ(GameConfig::Parse(&broken).relicBase.baseAtk, 6.3f);
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[GameConfig] Parse error: "));
    GameConfig::Parse(nullptr);
    EXPECT_TRUE(
        Log::Contains(Log::Level::Warning, "[GameConfig] File not found or empty: Config/GameConfig, using defaults."));
}

// The numbers stand in the file, for whoever changes the balance, and in the code, for a missing file.
TEST(BalanceConfiguration, TheShippedFileEqualsTheDefaults) {
    const auto shipped = Files::ReadText(Folders::Resources() + "/Config/GameConfig.json");
    ASSERT_TRUE(shipped);
    // Compares the whole structure, so a number changed in only one of the two places fails here.
    EXPECT_TRUE(GameConfig::Parse(&*shipped) == GameConfigData{});
}

}  // namespace
