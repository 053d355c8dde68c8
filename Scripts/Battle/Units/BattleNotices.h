// Events by which the fight tells the HUD what happened, without knowing it. Without a HUD nobody listens.
#pragma once

#include <functional>
#include <string>

#include "Engine/Base/Event.h"
#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

class NpcShopBehaviour;
class RelicPickup;
struct RunRelicItem;

enum class LootVacuumKind { Item = 0, Gold = 1, Diamond = 2 };

// A piece of loot that flies from the ground into the backpack.
struct LootFlight {
    Vector2 from;  // in the world
    SpritePtr picture;
    Color colorWithoutPicture;
    LootVacuumKind kind = LootVacuumKind::Gold;
    int amount = 0;
    std::string itemLabel;
    std::function<void()> onArrived;
    mutable bool taken = false;  // set by the handler that shows the flight; else the player gets the loot at once
};

namespace BattleNotices {

inline constexpr int NoSkillSlot = -1;
inline Event<int> ManaInsufficient;  // the skill slot that wanted it
inline Event<const LootFlight&> LootFlies;
inline Event<> HintScrollUsed;
inline Event<RelicPickup&> RelicReached;             // the player stands before one: its card shall open
inline Event<const RunRelicItem&, bool> RelicFound;  // true when it was put on at once, false = into the bag
inline Event<NpcShopBehaviour&> ShopOpened;          // its shelf shall be shown
inline Event<> ShopLeft;                             // and be closed: the player walked away

// Lessons answer it: while one leads the player, nothing else may open.
inline Event<bool&> GuideBusyAsked;
inline bool IsGuideBusy() {
    bool isBusy = false;
    GuideBusyAsked(isBusy);
    return isBusy;
}

}  // namespace BattleNotices
