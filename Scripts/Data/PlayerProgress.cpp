#include "Data/PlayerProgress.h"

#include "Engine/Base/Dates.h"

PlayerData& PlayerProgress::EnsurePlayer() {
    if (!Player) {
        Player.emplace();
        Player->CreatedAt = Player->UpdatedAt = Dates::UtcMilliseconds();
    }
    return *Player;
}

void PlayerProgress::MirrorInventory() {
    if (!Player) return;
    Player->MetaShopHintScrolls = Inventory.Get("HintScroll");
    Player->MetaShopSmallPotions = Inventory.Get("SmallHpPotion");
}
