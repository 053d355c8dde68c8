// A laser beam: begins at a small gun beside the player, goes from enemy to enemy, and damages all of them at a fixed
// interval while the first one is alive and in reach. Each volley of the weapon aims its beams again and ends those
// that it no longer needs. Any pause ends all beams.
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

    // Aims the weapon's beam that begins at this enemy, or creates one. Returns the enemies that it will burn, `first`
    // before the others. Later volleys don't end a beam that persists.
    static std::vector<BattleUnit*> EnsureChain(const WeaponShot& shot, BattleUnit& first, int forks, bool persists);
    static void PruneChainsExcept(const WeaponShot& shot, std::span<BattleUnit* const> firstTargets);
    static void ShutdownAll();

    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    void Begin();
    LineView& AddLine(const char* name, float width, Color color, int order);
    void AddGun();

    void Shine();  // once in each frame
    bool IsValid() const;
    void FindReached();
    void LightUp();
    void Tick();
    void Burn(BattleUnit& target, Vector2 direction, float damage, bool isCritical);
    void Fork();

    // A point of the beam and the unit at which it lies.
    struct Point {
        Vector2 place;
        Ref<BattleUnit> unit;
        bool isReached = true;
    };

    WeaponShot _shot;  // of the last volley that aimed it
    std::vector<Ref<BattleUnit>> _targets;
    std::vector<Point> _points;  // the muzzle first
    bool _persists = false;
    int _forks = 0;  // beams that it starts at other enemies with its first tick
    bool _hasForked = false;
    float _untilTick = 0.0f;

    std::vector<Ref<BattleUnit>> _glowing;
    std::unordered_set<uint32_t> _burnt;  // ids of those among them that a tick has hit
    FirstHitCooldownTrim _cooldownTrim;
    Ref<LineView> _core, _glow;
    Ref<SceneNode> _gun;
    std::optional<WeaponLoopSound> _loop;  // only once it reaches an enemy: a wall may end it before
};
