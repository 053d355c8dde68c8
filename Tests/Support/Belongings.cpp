/*
 * Turns saves into flat maps of names and numbers, so that two of them can be subtracted and the
 * rest printed. ReadSave gets a save from the disk, Count flattens it, Changes compares two counts
 * and Describe writes the result. Nothing is kept between calls.
 */
#include "Tests/Support/Belongings.h"

#include <fmt/format.h>

#include "Data/StoreAccount.h"
#include "Engine/Base/Files.h"

Belongings Count(const SaveDto& save) {
    Belongings all;
    // This assignment replaces the whole map, so it has to come before the sums below.
    if (save.Player) all = {{"diamonds", save.Player->Diamond}, {"runs", save.Player->TotalRuns}};
    for (const auto& [itemId, quantity] : save.MetaInventory) all[itemId] += quantity;
    for (const auto& [key, count] : save.RelicFragments) all["fragments of " + key] += count;
    for (const auto& [key, tier] : save.RelicMetagameTiers) all["tier of " + key] += tier;
    for (const ProgressEntry& word : save.Progress) {
        const bool isMastered = word.Status == static_cast<int>(VocabProgressStatus::Mastered);
        if (isMastered) all["mastered " + word.English] = 1;  // in however many books
        else ++all["words seen"];
    }
    return all;
}

Belongings Changes(const Belongings& before, const Belongings& after) {
    Belongings changes = after;
    // A name that is missing from after is created at 0 and goes below it: 2 potions used up give
    // -2.
    for (const auto& [name, count] : before) changes[name] -= count;
    std::erase_if(changes, [](const auto& change) { return change.second == 0; });
    return changes;
}

std::string Describe(const Belongings& changes) {
    std::string text;
    for (const auto& [name, change] : changes) text += fmt::format(" {:+} {}", change, name);
    return text;
}

std::optional<SaveDto> ReadSave() {
    const std::string path =
        Files::Join(Folders::PersistentData(), fmt::format("vellumkeep_save_{}.json", StoreAccount::LocalPlayer));
    // The copy is read only if the first file can't be; the first text that is read goes to Parse
    // and ends the search.
    for (const std::string& file : {path, path + ".copy"}) {
        if (const auto text = Files::ReadText(file)) return SaveDocument::Parse(*text);
    }
    return std::nullopt;
}
