/*
 * Puts a relic on the ground and gives it away once. Spawn builds the node with its picture, hint,
 * light and trigger circle. OnTriggerInside announces the relic when the player touches it; the
 * interface then marks the prompt as open and answers through CollectToBag, TryCollectToEquip or
 * NotifyPromptClosed. Two flags steer this: _promptShowing holds back further offers while a relic
 * is being offered, and _ignoreUntilExit keeps a declined one quiet until the player leaves its
 * circle.
 */
#include "Battle/Loot/RelicPickup.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Loot/RelicGroundHint.h"
#include "Battle/Loot/RelicLightBeam.h"
#include "Battle/Loot/WorldDropSpriteHelper.h"
#include "Battle/Map/LootDropPlacement.h"
#include "Battle/Player/ProximityInteractGate.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Units/BattleNotices.h"
#include "Battle/Units/BattleUnit.h"
#include "Engine/Physics/Collider.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/RelicTierColors.h"

namespace {

constexpr float TriggerRadius = 0.75f;  // in the picture's scale
constexpr float HalfSizeWithoutPicture = 0.32f;

// When the player touches several relics, they are offered one after the other.
bool IsAnyOffered() { return std::ranges::any_of(Scene::FindAll<RelicPickup>(), &RelicPickup::IsPromptShowing); }

}  // namespace

void RelicPickup::Spawn(RunRelicItem relic, Vector2 position) {
    if (relic.English.empty()) return;
    // Chooses the art, colour and beam only; the node's name and _item keep the unclamped tier. A
    // tier of 11 looks like 8, a tier of 0 like 1.
    const int tier = std::clamp(relic.QualityTier, 1, 8);
    SceneNode& node = SceneNode::Create(fmt::format("RelicPickup_{}_T{}", relic.English, relic.QualityTier));
    node.SetPosition(LootDropPlacement::Resolve(position));
    node.Add<RelicPickup>()._item = std::move(relic);
    WorldDropSpriteHelper::Apply(
        node, {RelicWorldSpriteArt::GetDropSprite(tier), RelicWorldSpriteArt::GetDropWorldScale(tier),
               RelicTierColors::GetColor(tier), HalfSizeWithoutPicture});
    node.Add<RelicGroundHint>();
    RelicLightBeam::Build(node, tier);
    auto& reach = node.Add<CircleCollider>();
    reach.SetTrigger(true);
    reach.SetRadius(LootDropPlacement::ScalePickupRadius(TriggerRadius));
}

// --- Being reached ---

void RelicPickup::OnTriggerInside(Collider& other) {
    if (_ignoreUntilExit || !ProximityInteractGate::IsPlayerCollider(&other) || IsAnyOffered()) return;
    const BattleUnit* player = BattleUnits::Of(&other);
    if ((player && player->IsDead()) || BattleNotices::IsGuideBusy()) return;
    // Sets no flag itself: _promptShowing changes only when the interface calls
    // NotifyPromptOpened.
    BattleNotices::RelicReached(*this);
}

void RelicPickup::OnTriggerExit(Collider& other) {
    if (ProximityInteractGate::IsPlayerCollider(&other)) _ignoreUntilExit = false;
}

void RelicPickup::NotifyPromptClosed() {
    _promptShowing = false;
    _ignoreUntilExit = true;
}

// --- Being taken ---

void RelicPickup::CollectToBag() {
    auto* bag = Scene::Find<RelicBag>();
    // A relic already taken is destroyed, so a second answer can't add it to the bag again.
    if (IsDestroyed() || !bag) return;
    bag->PickUp(_item);
    BattleNotices::RelicFound(_item, false);
    Node().Destroy();
}

bool RelicPickup::TryCollectToEquip() {
    auto* equipment = Scene::Find<RelicEquipment>();
    // TryEquipDirect comes last, so nothing is equipped from a destroyed pickup. A refusal counts
    // as a closed prompt.
    if (IsDestroyed() || !equipment || !equipment->TryEquipDirect(_item)) {
        NotifyPromptClosed();
        return false;
    }
    Node().Destroy();
    return true;
}

std::string RelicGroundPickupRules::FormatEquipDisabledHint(const RelicEquipment& worn, const RunRelicItem& relic) {
    const int missing = worn.MissingCellsFor(relic);
    return missing > 0 ? fmt::format("差 {} 容量可装配", missing) : "";
}
