// Electric arcs between the projectiles of one volley, and between orbiting shields. They move along and damage every
// unit on them except the player: summons and charmed monsters, too. A weapon opens a Volley while it creates its
// projectiles, and calls TryAttach for each:
//
//     const RelicProjectileArcHub::Volley arcs(damage, count, mods.ProjectileArcDpsPercent);
#pragma once

#include <unordered_set>
#include <vector>

#include "Engine/Scene/SceneNode.h"

class BattleUnit;
class LineView;
class ParticleSystem;

namespace RelicProjectileArcHub {

class Volley {
public:
    Volley(float weaponDamage, int projectiles, float dpsPercent);
    ~Volley();
    Volley(const Volley&) = delete;
    Volley& operator=(const Volley&) = delete;
};
void TryAttach(SceneNode& projectile);  // in the order of their creation
int AllocPersistentVolley();            // for orbiting shields, which call Register themselves

}  // namespace RelicProjectileArcHub

class RelicProjectileArcLink : public Component {
public:
    static constexpr int Order = 100;  // after everything has moved

    struct Anchor {
        Ref<SceneNode> Node;  // once it is destroyed, its neighbours are joined
        int VolleyId = 0;
        int SpawnIndex = 0;
        float WeaponDamage = 0.0f;
        float DpsPercent = 0.0f;
        bool ClosedRing = false;
    };
    static void Register(const Anchor& anchor);
    static void Unregister(const SceneNode& node);

    void OnLateFrame() override;

private:
    struct Segment {
        Vector2 from, to;
        float damage, dpsPercent;
    };
    struct Arc {
        LineView *glow, *core;
    };

    std::vector<Segment> FindSegments();
    Arc& ArcAt(size_t index);
    void Draw(const Segment& segment, size_t index);
    void Hurt(const std::vector<Segment>& segments);
    ParticleSystem& Sparks();

    std::vector<Anchor> _anchors;
    std::vector<Arc> _arcs;  // spare ones are hidden
    Ref<ParticleSystem> _sparks;
    float _tickRemain = 0.0f;
};
