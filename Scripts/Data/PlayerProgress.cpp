/*
 * Keeps a player's progress consistent through payments and resets. A reset calls the other steps
 * in a fixed order: the unfinished run is paid first, then the ledger is booked, and only then
 * does the record move into Erased, so the snapshot holds settled balances.
 */
#include "Data/PlayerProgress.h"

#include <algorithm>
#include <limits>
#include <utility>

#include <fmt/format.h>

#include "Engine/Base/Dates.h"
#include "Engine/Base/Math.h"

std::string PlayerProgress::WrongKey(const WrongWordRecord& word) {
    return fmt::format("{}:{}", word.VocabId, word.English.empty() ? std::to_string(word.WordId) : word.English);
}

PlayerData& PlayerProgress::EnsurePlayer() {
    if (!Player) {
        Player.emplace();
        Player->CreatedAt = Player->UpdatedAt = Dates::UtcMilliseconds();
    }
    return *Player;
}

void PlayerProgress::Erase(int64_t now) {
    constexpr int64_t Latest = std::numeric_limits<int64_t>::max() - 1;  // a damaged save may hold any number
    constexpr int MostErased = 3;
    // Each reset gets a later time than the previous one, even if the clock went back: LastResetAt
    // 500 and now 300 give 501.
    const int64_t resetAt = std::max(now, Math::Clamp(LastResetAt, int64_t{0}, Latest) + 1);
    PayUnfinishedRun();
    BookDiamonds();
    Words = {};
    WrongWords = {};
    WrongsRemovedAt = {};
    // The exchange empties this record, LastResetAt included, so the time computed above is set
    // again below. The older chain moves along inside the snapshot.
    Erased = std::make_shared<PlayerProgress>(std::exchange(*this, {}));
    PlayerProgress* oldest = Erased.get();
    // At most two steps, so three snapshots stay and a fourth is dropped.
    for (int kept = 1; kept < MostErased && oldest->Erased; ++kept) oldest = oldest->Erased.get();
    oldest->Erased = nullptr;
    LastResetAt = resetAt;
    EnsurePlayer();
}

void PlayerProgress::BookDiamonds() {
    const PlayerData& player = EnsurePlayer();
    Diamonds.Book(Math::AddSaturated(player.Diamond, player.Unfinished.Diamonds), player.StarterDiamondGiftGranted);
}

bool PlayerProgress::PayUnfinishedRun() {
    PlayerData& player = EnsurePlayer();
    // Cleared before paying, so a second call adds nothing.
    const UnfinishedRun run = std::exchange(player.Unfinished, {});
    const auto add = [](OrderedMap<std::string, int>& map, const std::string& key, int count) {
        if (count > 0 && !key.empty()) map.Set(key, Math::AddSaturated(map.Get(key), count));
    };
    player.Diamond = std::max(0, Math::AddSaturated(player.Diamond, run.Diamonds));
    for (const auto& [itemId, left] : run.Items) add(Inventory, itemId, left);
    for (const auto& [key, count] : run.Fragments) add(RelicFragments, key, count);
    if (run.HasEnded) player.TotalRuns = Math::AddSaturated(std::max(player.TotalRuns, 0), 1);
    MirrorInventory();
    return run.HasEnded;
}

void PlayerProgress::MirrorInventory() {
    if (!Player) return;
    Player->MetaShopHintScrolls = Inventory.Get("HintScroll");
    Player->MetaShopSmallPotions = Inventory.Get("SmallHpPotion");
}
