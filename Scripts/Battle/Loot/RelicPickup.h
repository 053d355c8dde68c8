// A relic on the ground, in a column of light that tells its tier from afar. When the player touches it, it calls
// BattleNotices::RelicReached; the interface then offers it, and calls the functions below with the player's answer.
#pragma once

#include "Core/RunRecords.h"
#include "Engine/Scene/SceneNode.h"

class RelicEquipment;

class RelicPickup : public Component {
public:
    static void Spawn(RunRelicItem relic, Vector2 position);  // near it, clear of walls

    const RunRelicItem& Item() const { return _item; }
    bool IsPromptShowing() const { return _promptShowing; }

    // --- For the interface ---
    void NotifyPromptOpened() { _promptShowing = true; }
    void NotifyPromptClosed();  // and it stays: it is offered again once the player has stepped away
    void CollectToBag();
    bool TryCollectToEquip();  // it stays when it doesn't fit

    void OnTriggerInside(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

private:
    RunRelicItem _item;
    bool _promptShowing = false, _ignoreUntilExit = false;
};

namespace RelicGroundPickupRules {

// The text under the equip button when the relic doesn't fit; empty when it does.
std::string FormatEquipDisabledHint(const RelicEquipment& worn, const RunRelicItem& relic);

}  // namespace RelicGroundPickupRules
