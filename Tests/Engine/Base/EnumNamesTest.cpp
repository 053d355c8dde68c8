#include "Engine/Base/EnumNames.h"

#include <gtest/gtest.h>

// Saves use these names as keys: if the compiler's description can't be read, words and skills are lost.
TEST(EnumNames, ReadsTheDescriptionsOfBothCompilers) {
    const char* descriptions[] = {
        "const char* Describe() [with E = Item; E ...Values = {(Item)-1, Item::None, (<unnamed>::Item)1, Item::Apple}]",
        "const char *Describe() [E = Item, Values = <(Item)-1, Item::None, ((anonymous namespace)::Item)1, Item::Apple>]",
    };
    for (const char* description : descriptions) {
        std::string found;
        for (const auto& [value, name] : EnumNames::detail::Read(description)) {
            found += std::to_string(value) + std::string(name) + " ";
        }
        EXPECT_EQ(found, "0None 2Apple ") << description;
    }
}
