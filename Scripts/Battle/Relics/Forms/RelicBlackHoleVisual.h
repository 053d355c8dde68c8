// What a black hole looks like: a dark mass below all characters with a ring of light, violet mist, and golden motes that
// spiral into it.
#pragma once

#include <array>

#include "Engine/Scene/SceneNode.h"

class ParticleSystem;

namespace RelicBlackHoleVisual {

void Build(SceneNode& hole, float radius, int tier);
void Burst(Vector2 worldPos);  // its end

}  // namespace RelicBlackHoleVisual

class RelicBlackHoleAccretionSpiral : public Component {
public:
    static constexpr int Order = 251;  // after the hole has moved

    void Configure(float radius);
    void OnLateFrame() override;

private:
    static constexpr size_t MoteCount = 54;
    struct Mote {
        float age, angle;  // seconds since it left the rim; degrees at which it left
    };
    std::array<Mote, MoteCount> _motes{};
    float _radius = 0.0f;
    Ref<ParticleSystem> _particles;
};
