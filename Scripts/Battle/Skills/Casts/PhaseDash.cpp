// A sudden step ahead, through monsters and rock, to any place where one can stand.
#include "Audio/SkillAudio.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Skills/SkillCast.h"
#include "Battle/Skills/TeleportVfx.h"

namespace {

constexpr Color PhaseTint{0.55f, 0.92f, 1.0f, 0.88f};
constexpr TeleportVfx Look{
    .vanish = {SkillId::PhaseDash, "cast", {.tint = PhaseTint, .order = 72, .mostFrames = 8}},
    .arrive = {SkillId::PhaseDash, "arrive", {.tint = PhaseTint, .order = 74, .mostFrames = 8}},
    .lineStart = {0.55f, 0.88f, 1.0f, 0.92f},
    .lineEnd = {0.72f, 0.55f, 1.0f, 0.75f},
    .ghost = {0.45f, 0.88f, 1.0f, 0.88f},
};

// When the end lies in rock, the player moves along one axis only; when that ends in rock, too, the player stays.
Vector2 ResolveTarget(Vector2 from, Vector2 to) {
    const BattleMap* map = BattleMapCache::Current();
    for (const Vector2 end : {to, Vector2{to.x, from.y}, Vector2{from.x, to.y}}) {
        if (!map || map->IsWalkableForMovement(end)) return end;
    }
    return from;
}

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::PhaseDash);
    const float distance = PhaseDashRules::ResolveDashDistanceUnits(cast.Level, cast.Power.range);
    const Vector2 target = ResolveTarget(cast.Origin, cast.Origin + cast.Direction * distance);
    Look.PlayVanish(*cast.Player, cast.Origin, target);
    cast.Player->SetPosition(target);

    const float ghostSeconds = PhaseDashRules::ResolveGhostSec(cast.Level, cast.Power.range);
    Look.PlayArrive(*cast.Player, target, ghostSeconds);
    SkillAudio::PlayPhaseDashArrive();
    if (auto* buffs = cast.Player->Get<PlayerCombatBuffs>()) {
        buffs->EnablePhaseDash(ghostSeconds, ghostSeconds + PhaseDashRules::InvulnGraceSec);
    }
}

}  // namespace

const ActiveSkill SkillCasts::PhaseDash = {.Cast = OnCast};
