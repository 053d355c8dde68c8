// The shields that words with R put around the player: they circle, stop monsters' shots, and hurt and push back everybody
// whom they brush against. Always on the player's node; without such a word there are none.
#pragma once

#include <array>
#include <unordered_map>
#include <vector>

#include "Battle/Player/PlayerStats.h"
#include "Engine/Resources/Assets.h"

class BattleUnit;
class RelicEquipment;
class SceneNode;

class RelicM3OrbitingShieldController : public Component {
public:
    static constexpr int MaxShields = 6;

    // The equipped words that put up shields.
    struct Sources {
        int gunFed = 0;  // strengthened by parts
        int naked = 0;
        int tier = 1;  // the highest of them
    };
    static int ResolveFaceCount(const Sources& sources, const RelicGunMods& mods);

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct Shield {
        Ref<SceneNode> node;
        float angle = 0.0f;  // on the ring, degrees
        Vector2 place;       // from the player
        float scale = 1.0f;  // that brings its picture to the right width
        float pulseLeft = 0.0f;
    };

    Sources FindSources() const;
    void Build(int count);
    void Clear();
    void Turn(float delta);
    void Show(Shield& shield);
    void LoadFaces(int tier);
    void SyncArcs();
    void Pulse(Shield& shield, float delta) const;

    static bool Block(Vector2 from, Vector2 to, bool isHit);
    Shield* FindOnWay(Vector2 from, Vector2 to);

    void HurtWhoTouches();
    void Hurt(BattleUnit& unit, Vector2 shield, float damage);

    Vector2 Center() const;
    float Width() const;
    float BlockRadius() const;
    float ContactDamage() const;
    float TurningSpeed() const;

    Sources _sources;
    RelicGunMods _mods;  // plain ones when no shield word is strengthened
    std::vector<Shield> _shields;
    float _builtScale = 0.0f;
    float _phase = 0.0f;                              // of the ring, degrees
    std::unordered_map<uint32_t, double> _nextHitAt;  // by the id of the unit; game clock
    float _arcDamage = 0.0f, _arcPercent = 0.0f;      // as registered with the arcs

    std::array<SpritePtr, 8> _faces;  // by direction
    int _facesTier = 0;

    Neighbour<PlayerStats> _stats{*this};
    Neighbour<RelicEquipment> _equipment{*this};
};
