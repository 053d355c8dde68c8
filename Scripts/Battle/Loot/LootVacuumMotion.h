// Loot that comes to the player by itself: it lies for a while, flies into the backpack and counts from its arrival on.
// The base of everything of that kind; LootVacuumScheduler decides when it takes off.
#pragma once

#include <optional>

#include "Battle/Loot/WorldDropSpriteHelper.h"
#include "Battle/Units/BattleNotices.h"
#include "Engine/Scene/SceneNode.h"

class LootVacuumMotion : public Component {
public:
    // --- For the interface, which shows the flight ---
    static constexpr float FlySeconds = 0.42f;
    static float FlyEase(float t);  // from 0 to 1, slower towards the end
    static Vector2 LerpFly(Vector2 from, Vector2 to, float t) { return from + (to - from) * FlyEase(t); }

    // --- For the scheduler ---
    bool IsLanded() const;
    bool HasTakenOff() const { return _tookOff; }
    bool IsOfOneKindWith(const LootVacuumMotion& other) const;
    void BeginFly();
    void Collect();  // gives it to the player at once, wherever it is

    // Also when the scene ends: loot that has dropped is never lost.
    void OnDestroy() override { GrantOnce(); }

protected:
    // Lays it down near the wanted place, clear of walls. Out of a chest it jumps there.
    void PutDown(LootFlight contents, const WorldDropSpriteHelper::Look& look, Vector2 position,
                 std::optional<Vector2> scatterFrom);
    const LootFlight& Contents() const { return _flight; }
    virtual void Grant() = 0;

private:
    void GrantOnce();

    LootFlight _flight;  // what the interface will be told
    bool _tookOff = false, _granted = false;
};
