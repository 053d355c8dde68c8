// A laser beam: begins at a small gun beside the player, goes from enemy to enemy, and burns all of them in a steady beat as
// long as the first one lives in its reach. Each volley of the weapon aims its beams anew; those that it leaves out end.
// Any pause ends them all.
#pragma once

#include <optional>
#include <span>
#include <unordered_set>
#include <vector>

#include "Battle/Relics/WeaponForm.h"
#include "Battle/Relics/WeaponHits.h"
#include "Battle/Relics/WeaponLoopSound.h"

class LineView;

class RelicLaserBeamEffect : public Component {
public:
    static float ResolveTickInterval(float fireRatePercent, float attackSpeedMul);

    // Aims the weapon's beam that begins at this enemy, or a new one. Answers whom it will burn, the first one first.
    // One that persists outlives later volleys.
    static std::vector<BattleUnit*> EnsureChain(const WeaponShot& shot, BattleUnit& first, int forks, bool persists);
    static std::vector<BattleUnit*> FirstTargets(const WeaponShot& shot, bool ofForksOnly);  // where its beams begin
    static void PruneChainsExcept(const WeaponShot& shot, std::span<BattleUnit* const> firstTargets);
    static void ShutdownAll();

    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    void Begin();
    LineView& AddLine(const char* name, float width, Color color, int order);
    void AddGun();

    void Shine();  // for one frame
    bool IsValid() const;
    void FindReached();
    void LightUp();
    void Tick();
    void Burn(BattleUnit& target, Vector2 direction, float damage, bool isCritical);
    void Fork();

    // A point of the beam and the unit that it belongs to: it is drawn where that one is drawn.
    struct Point {
        Vector2 place;
        Ref<BattleUnit> unit;
        bool isReached = true;
    };

    WeaponShot _shot;  // of the last volley that aimed it
    std::vector<Ref<BattleUnit>> _targets;
    std::vector<Point> _points;  // the muzzle first
    bool _persists = false;
    int _forks = 0;  // beams that it sends to others when it first burns
    bool _hasForked = false;
    float _untilTick = 0.0f;

    std::vector<Ref<BattleUnit>> _glowing;
    std::unordered_set<uint32_t> _burnt;  // those that glow and had their first tick
    FirstHitCooldownTrim _cooldownTrim;
    Ref<LineView> _core, _glow;
    Ref<SceneNode> _gun;
    std::optional<WeaponLoopSound> _loop;  // from its first light on: many a beam ends before it reaches anybody
};
