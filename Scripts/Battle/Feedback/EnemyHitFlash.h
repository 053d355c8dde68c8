// Shows that an enemy is hit: its body lights up, is squashed along the blow, trembles, and blinks as long as a laser
// holds it. Runs on real time, so that it goes on while a hit-stop holds the fight.
#pragma once

#include <vector>

#include "Engine/Scene/SceneNode.h"

class MeshView;
class SpriteView;

class EnemyHitFlash : public Component {
public:
    static constexpr int Order = 320;  // after the body has been posed

    static EnemyHitFlash& Of(SceneNode& unit) { return unit.GetOrAdd<EnemyHitFlash>(); }
    static void SetSustainGlowOn(SceneNode* unit, bool on);

    // A new hit never shortens a running flash and never weakens a flinch or a tremble.
    void Play(float intensity, float duration, Vector2 impactDir, float flinchStrength);
    void PlayJitter(float strength, float duration);

    // Narrower along the blow, longer across it.
    static Vector2 ComputeFlinchScale(Vector2 pose, Vector2 impactDir, float amount);

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    struct BodySprite {
        Ref<SpriteView> view, overlay;
    };
    struct BodyMesh {
        Ref<MeshView> view;
        Color own;
    };
    // The body's scale or position. A hit changes only what is shown; when other code sets a new value meanwhile, Own()
    // takes that as the body's own.
    struct Shaken {
        Vector2 own, shown;
        Vector2 Own(Vector2 current) { return own = current == shown ? own : current; }
    };

    float FlashLevel(float delta);
    void Show(float flashLevel);
    void Flinch(float delta);
    void Jitter(float delta);

    std::vector<BodySprite> _sprites;
    std::vector<BodyMesh> _meshes;
    Ref<SceneNode> _movingPart;  // what flinches and trembles; none on units without one
    Shaken _scale, _place;

    // Times are seconds of real time.
    float _flashRemaining = 0.0f, _flashDuration = 0.0f, _flashIntensity = 0.0f;
    float _flinchRemaining = 0.0f, _flinchStrength = 0.0f;
    float _jitterRemaining = 0.0f, _jitterDuration = 0.0f, _jitterStrength = 0.0f, _jitterSeed = 0.0f;
    Vector2 _flinchDir;
    bool _sustainGlow = false;
    bool _isLit = false;
};
