/*
 * Carries a piece of loot from the drop to the player. PutDown places it and registers it with the
 * scheduler, which later calls BeginFly; the interface then shows the flight and reports the
 * arrival, which leads to Collect. Every way out, destruction included, passes through GrantOnce.
 */
#include "Battle/Loot/LootVacuumMotion.h"

#include <utility>

#include "Battle/Loot/ChestLootScatterMotion.h"
#include "Battle/Loot/LootVacuumScheduler.h"
#include "Battle/Map/LootDropPlacement.h"

float LootVacuumMotion::FlyEase(float t) {
    const float left = 1.0f - Math::Clamp01(t);
    // Halfway through the time, three quarters of the way are done: 1 - 0.5 * 0.5 = 0.75.
    return 1.0f - left * left;
}

void LootVacuumMotion::PutDown(LootFlight contents, const WorldDropSpriteHelper::Look& look, Vector2 position,
                               std::optional<Vector2> scatterFrom) {
    _flight = std::move(contents);
    _flight.picture = look.sprite;
    _flight.colorWithoutPicture = look.colorWithoutSprite;
    WorldDropSpriteHelper::Apply(Node(), look);

    const Vector2 place = LootDropPlacement::Resolve(position);
    if (scatterFrom) {
        ChestLootScatterMotion::Launch(Node(), *scatterFrom, place);
    } else {
        Node().SetPosition(place);
    }
    LootVacuumScheduler::Register(*this);
}

bool LootVacuumMotion::IsLanded() const {
    const auto* scatter = Get<ChestLootScatterMotion>();
    // A piece that didn't jump out of a chest has no scatter motion and counts as landed at once.
    return !scatter || scatter->IsLanded();
}

bool LootVacuumMotion::IsOfOneKindWith(const LootVacuumMotion& other) const {
    return _flight.kind == other._flight.kind && _flight.itemLabel == other._flight.itemLabel;
}

void LootVacuumMotion::BeginFly() {
    _tookOff = true;
    _flight.from = Node().Position();
    // The piece may be gone before the interface reports the arrival, hence the reference that is
    // checked first.
    _flight.onArrived = [self = Ref(this)] {
        if (self) self->Collect();
    };
    BattleNotices::LootFlies(_flight);
    // Nobody took over the flight, so no arrival would ever be reported.
    if (!_flight.taken) return Collect();
    Node().SetActive(false);  // the interface shows it from now on
}

void LootVacuumMotion::Collect() {
    GrantOnce();
    Node().Destroy();
}

void LootVacuumMotion::GrantOnce() {
    // The flag is set before Grant runs, so the destruction that follows Collect can't pay a
    // second time.
    if (!std::exchange(_granted, true)) Grant();
}
