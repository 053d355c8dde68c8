// Rules and formulas know no screen: a folder uses only what lies below it. DEVELOPERS.md tells what each is for.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "Engine/Base/Files.h"
#include "Tests/Support/ProjectRoot.h"

namespace {

// Inside the battle a folder uses only those before it.
const std::vector<std::string> BattleOrder = {"Map",      "Units",    "Feedback", "Player",   "Loot",
                                              "Relics",   "Summons",  "Skills",   "Enemies",  "Boss",
                                              "Spelling", "Features", "Hud",      "Tutorial", "Flow"};

// Folders with the same number, such as Word and Audio, may not use each other: what is used needs
// a lower number or has to be the folder itself.
const std::map<std::string, int> Levels = {{"Engine", 0}, {"Core", 1}, {"Data", 2},     {"Word", 3},
                                           {"Audio", 3},  {"UI", 4},   {"Platform", 5}, {"Tutorial", 5},
                                           {"Battle", 6}, {"Meta", 7}, {"Boot", 8}};

TEST(Folders, UseOnlyWhatLiesBelowThem) {
    constexpr std::string_view Include = "#include \"";
    for (const auto& [folder, level] : Levels) {
        // Engine, the only folder with level 0, lies at the root of the project. The others are
        // below Scripts.
        const std::string path = Files::Join(ProjectRoot(), (level == 0 ? "" : "Scripts/") + folder);
        const std::vector<std::string> files = Files::ListRecursively(path);
        // A folder that was renamed or moved would otherwise have no files to check and pass
        // unnoticed.
        EXPECT_FALSE(files.empty()) << folder;
        for (const std::string& file : files) {
            const auto lines = Files::ReadLines(file);
            ASSERT_TRUE(lines) << file;
            for (const std::string& line : *lines) {
                if (!line.starts_with(Include)) continue;
                // The prefix has 10 characters. In #include "Data/Words/WordEntry.h" the first
                // slash is at 14, so 4 characters are taken: "Data". A header without a folder has
                // no slash; the rest of the line is taken then, which is no known folder and fails
                // below.
                const std::string used = line.substr(Include.size(), line.find('/') - Include.size());
                const auto known = Levels.find(used);
                // A folder without a level ends the test, since there is nothing to compare. A
                // wrong use is only noted, so that one pass reports them all.
                ASSERT_NE(known, Levels.end()) << file << ": " << line;
                EXPECT_TRUE(known->second < level || used == folder) << file << ": " << line;
            }
        }
    }
}

TEST(Folders, OfTheBattleUseOnlyThoseBeforeThem) {
    constexpr std::string_view Include = "#include \"Battle/";
    for (size_t level = 0; level < BattleOrder.size(); ++level) {
        const std::string path = Files::Join(ProjectRoot(), "Scripts/Battle/" + BattleOrder[level]);
        for (const std::string& file : Files::ListRecursively(path)) {
            // value_or returns a vector of its own, which lives as long as the loop. Looping over
            // the contents of the temporary optional could leave the lines dangling.
            for (const std::string& line : Files::ReadLines(file).value_or(std::vector<std::string>{})) {
                if (!line.starts_with(Include)) continue;
                // The search starts behind the prefix, which contains a slash itself.
                // "Battle/Units/..." gives "Units".
                const std::string used = line.substr(Include.size(), line.find('/', Include.size()) - Include.size());
                const auto known = std::ranges::find(BattleOrder, used);
                ASSERT_NE(known, BattleOrder.end()) << file << ": " << line;
                // The position in BattleOrder is the level. Skills is at 7, so it may use Map (0)
                // up to itself, but not Enemies (8).
                EXPECT_LE(known - BattleOrder.begin(), static_cast<std::ptrdiff_t>(level)) << file << ": " << line;
            }
        }
    }
}

}  // namespace
