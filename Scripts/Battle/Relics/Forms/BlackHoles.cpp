#include <algorithm>

#include "Battle/Relics/Forms/RelicBlackHoleField.h"
#include "Battle/Relics/RelicProjectileArcLink.h"
#include "Battle/Relics/WeaponForm.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattleTargets.h"
#include "Core/RelicDurationRules.h"

namespace {

constexpr float StepDegrees = 16.0f;
constexpr float ShortestWay = 0.01f;
constexpr int Several = 3;                  // a plain weapon has fewer at a time: it always goes for the nearest enemy
constexpr int MostWeighed = 24;             // enemies, the nearest first
constexpr float MostAsideDegrees = 150.0f;  // of the way to the nearest enemy
constexpr Spare SparedByAim = Spare::Charmed | Spare::Hidden | Spare::Summons | Spare::Crystals;

float RadiusOf(const RelicGunMods& mods) { return RelicBlackHoleField::BaseRadius * (1.0f + mods.WeaponScale()); }

// To whom the rim of one comes that has flown all its way.
float Reach(float coreRange, const RelicGunMods& mods) {
    return RelicBlackHoleField::MaxTravelDistance(coreRange, mods.WeaponScale()) + RadiusOf(mods);
}

// One of those whom several others hold, if its way ends amid more of them than the way to the nearest enemy: going for a
// straggler, it would tear that crowd apart. But a boss isn't left for letters, and none flies right away from the nearest
// enemy, whom it has to drag off the player.
BattleUnit& JoinOthers(const SceneNode& player, BattleUnit& nearest, float coreRange, const RelicGunMods& mods) {
    if (nearest.IsBoss()) return nearest;
    const Vector2 from = player.Position();
    const auto wayTo = [from](const BattleUnit& unit) {
        return (Vector2{unit.Node().Position()} - from).NormalizedOr({1.0f, 0.0f}, ShortestWay);
    };
    const auto countAtEndOf = [&](Vector2 way) {
        const Vector2 end = from + way * RelicBlackHoleField::MaxTravelDistance(coreRange, mods.WeaponScale());
        const Vector2 place = ProjectileLinecastHelper::TryGetWallBlockPoint(from, end, &player).value_or(end);
        return BattleTargets::InCircle(place, RadiusOf(mods), SparedByAim).size();
    };
    const Vector2 wayToNearest = wayTo(nearest);
    BattleUnit* best = &nearest;
    size_t most = std::max(countAtEndOf(wayToNearest), size_t{1});  // it takes the nearest one along
    for (BattleUnit* unit : BattleEnemyQueries::CollectNearestEnemies(from, Reach(coreRange, mods), MostWeighed)) {
        if (unit->IsHiddenFromAim() || RelicBlackHoleField::CountAround(unit->Node().Position()) < Several) continue;
        const Vector2 way = wayTo(*unit);
        if (std::abs(Math::SignedAngle(wayToNearest, way)) > MostAsideDegrees) continue;
        const size_t count = countAtEndOf(way);
        if (count <= most) continue;
        most = count;
        best = unit;
    }
    return *best;
}

void Open(const WeaponShot& shot) {
    shot.PlayFireSound();
    SceneNode& player = shot.Player();
    const RelicProjectileArcHub::Volley arcs(shot.Damage, shot.Count, shot.Mods.ProjectileArcDpsPercent);
    for (const Vector2 direction : shot.Fan(StepDegrees)) {
        RelicBlackHoleField& field = RelicBlackHoleField::Spawn({
            .Player = player,
            .From = player.Position(),
            .Direction = direction,
            .Radius = RadiusOf(shot.Mods),
            .LifeSeconds = RelicDurationRules::Scale(RelicBlackHoleField::BaseLingerSec, shot.Mods.DurationPercent),
            .MaxTravel = RelicBlackHoleField::MaxTravelDistance(shot.CoreRange(), shot.Mods.WeaponScale()),
            .Damage = shot.Damage * RelicBlackHoleField::DamageAtkMul,
            .IsCritical = shot.IsCritical,
            .Tier = shot.Tier,
            .TrimsCooldowns = shot.TrimsCooldowns(),
            .HomingDegPerSec = shot.Mods.HomingDegPerSec,
            .Splits = shot.Mods.SplitCount,
            .OrbitLaps = shot.Mods.OrbitSatelliteCount,
            // A larger one sweeps more already: on wider laps it would pass those whom it should hold.
            .OrbitRadius = RelicOrbitFlight::ResolveRadius(0.0f),
        });
        RelicProjectileArcHub::TryAttach(field.Node());
    }
}

}  // namespace

const WeaponForm WeaponForms::BlackHole = {.Fire = Open, .ReachOf = Reach, .Prefer = JoinOthers};
