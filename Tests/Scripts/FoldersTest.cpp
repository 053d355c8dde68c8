// Rules and formulas know no screen: a folder uses only what lies below it. DEVELOPERS.md tells what each is for.
#include <gtest/gtest.h>

#include <map>

#include "Engine/Base/Files.h"
#include "Tests/Support/ProjectRoot.h"

namespace {

// Battle and Meta hand over to each other.
const std::map<std::string, int> Levels = {{"Engine", 0}, {"Core", 1},     {"Data", 2},   {"Word", 3}, {"Audio", 3},
                                           {"UI", 4},     {"Platform", 5}, {"Battle", 6}, {"Meta", 6}, {"Boot", 7}};

TEST(Folders, UseOnlyWhatLiesBelowThem) {
    constexpr std::string_view Include = "#include \"";
    for (const auto& [folder, level] : Levels) {
        const std::string path = Files::Join(ProjectRoot(), (level == 0 ? "" : "Scripts/") + folder);
        const std::vector<std::string> files = Files::ListRecursively(path);
        EXPECT_FALSE(files.empty()) << folder;
        for (const std::string& file : files) {
            const auto lines = Files::ReadLines(file);
            ASSERT_TRUE(lines) << file;
            for (const std::string& line : *lines) {
                if (!line.starts_with(Include)) continue;
                const std::string used = line.substr(Include.size(), line.find('/') - Include.size());
                const auto known = Levels.find(used);
                ASSERT_NE(known, Levels.end()) << file << ": " << line;
                const bool isBelow = known->second < level || used == folder || (level == 6 && known->second == 6);
                EXPECT_TRUE(isBelow) << file << ": " << line;
            }
        }
    }
}

}  // namespace
