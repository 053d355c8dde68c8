/*
 * Puts heaps of gold and diamonds on the ground and books them when they are collected. Both kinds
 * go through PutDown of the base class, which registers them for the flight and later calls Grant
 * once. Gold only raises the run's total, while diamonds also go into the player data. Either way
 * the change event comes after the totals it announces.
 */
#include "Battle/Loot/CurrencyPickup.h"

#include <fmt/format.h>

#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/IDataService.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/UiPalette.h"

namespace {

constexpr float HalfSizeWithoutPicture = 0.28f;

}  // namespace

void CurrencyPickup::SpawnGold(int amount, Vector2 position, std::optional<Vector2> scatterFrom) {
    // With nothing to pay, no node is created, so a computed amount can be passed in unchecked.
    if (amount <= 0) return;
    SceneNode::Create(fmt::format("GoldPickup_{}", amount))
        .Add<CurrencyPickup>()
        .PutDown({.kind = LootVacuumKind::Gold, .amount = amount},
                 {ItemWorldSpriteArt::GetGoldDropSprite(amount), ItemWorldSpriteArt::GetGoldDropWorldScale(amount),
                  UiPalette::Warning, HalfSizeWithoutPicture},
                 position, scatterFrom);
}

void CurrencyPickup::SpawnDiamond(int amount, Vector2 position, std::optional<Vector2> scatterFrom) {
    if (amount <= 0) return;
    SceneNode::Create(fmt::format("DiamondPickup_{}", amount))
        .Add<CurrencyPickup>()
        .PutDown({.kind = LootVacuumKind::Diamond, .amount = amount},
                 {ItemWorldSpriteArt::GetDiamondDropSprite(amount),
                  ItemWorldSpriteArt::GetDiamondDropWorldScale(amount), UiPalette::Cta, HalfSizeWithoutPicture},
                 position, scatterFrom);
}

void CurrencyPickup::PayDiamonds(int amount) {
    int& ofRun = GameManager::Instance().RunDiamonds;
    ofRun = Math::AddSaturated(ofRun, amount);
    IDataService* data = DataServiceLocator::Data();
    // Without a data service the diamonds still count for the run, and listeners still hear of it.
    if (!data) return GameEvents::RaiseRunResourcesChanged();
    // One save for the diamonds and for what RunEnding stores on this event, so that a power cut can't part them.
    data->SaveTogether([&] {
        PlayerData& player = data->GetOrCreatePlayerData();
        player.Diamond = Math::AddSaturated(player.Diamond, amount);
        data->UpdatePlayerData(player);
        // Raised inside the callback and after the player data is updated, so that what listeners
        // store belongs to the same save.
        GameEvents::RaiseRunResourcesChanged();
    });
}

void CurrencyPickup::Grant() {
    if (Contents().kind == LootVacuumKind::Diamond) return PayDiamonds(Contents().amount);
    GameManager::Instance().RunGold += Contents().amount;
    GameEvents::RaiseRunResourcesChanged();
}
