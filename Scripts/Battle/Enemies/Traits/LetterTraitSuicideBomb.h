// Letter c: near the player it stops, swells and bursts. A player who runs at once gets away in time.
#pragma once

#include <optional>

#include "Battle/Enemies/LetterTrait.h"

class LetterTraitSuicideBomb : public LetterTrait {
public:
    void Init(int qualityTier, float baseAttackDamage);

    bool DrivesUnit() const override { return _fuseLeft.has_value(); }

protected:
    void Step() override;
    void Rest() override;

private:
    void Arm();
    void ShowFuse(float progress);
    void Shake(Vector2 shake);
    void Explode();

    float _armRadius = 0.0f, _blastRadius = 0.0f;
    float _fuseSec = 0.0f;
    float _damage = 0.0f;
    std::optional<float> _fuseLeft;  // seconds; absent until the fuse burns, which only charm puts out
    Vector2 _shake;                  // the part of its position that comes from shaking
    float _restScale = 1.0f;
};

// A ring and a flash as large as the blast, on real time.
namespace LetterTraitSuicideBombVfx {

void Play(Vector2 origin, float radius);

}  // namespace LetterTraitSuicideBombVfx
