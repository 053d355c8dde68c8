// A dying letter bursts into squares of its own colours, thrown away from the side on which it was hit. A word boss
// does so letter by letter, from left to right, while stars dissolve behind it.
//
// All of it runs on real time: the game stands still while a boss's death is celebrated.
#pragma once

#include <vector>

#include "Battle/Enemies/BodyPixelChunks.h"
#include "Engine/Scene/SceneNode.h"

class WorldView;

class MonsterDeathShatterVfx : public Component {
public:
    // Both read the body's pixels: call them while it can still be seen. False when there was nothing to break.
    static bool Play(SceneNode* source, int qualityTier);
    static bool PlayBoss(SceneNode* source);  // hides the letters itself, each as it bursts

    static float DurationFor(int qualityTier, bool isBoss, int letterCount);

    // For code that waits until a death is over.
    static int ActiveCount();
    static float LastPlayedDuration();  // seconds

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    struct ShatterProfile {
        int maxChunks = 0;                                    // of each piece
        float duration = 0.0f;                                // seconds
        float speedMin = 0.0f, speedMax = 0.0f, lift = 0.0f;  // units a second
        float sizeMul = 0.0f;
        int flashCount = 0;
        Vector2 splashDir;  // where the killing hit went; zero when that isn't known
    };
    // One letter of a boss, or the whole of a monster.
    struct Piece {
        float delay = 0.0f;
        Ref<WorldView> body;
        Vector2 center;
        std::vector<ShatterChunk> chunks;
        bool fired = false;
    };
    static const ShatterProfile& ResolveProfile(int qualityTier, bool isBoss);
    static std::vector<Piece> BuildPieces(const SceneNode& source, int maxChunks, float stagger);
    static bool Spawn(SceneNode& source, ShatterProfile profile, bool isBoss);

    void FireDuePieces();
    void EmitChunks(const Piece& piece);
    void EmitFlash(Vector2 center);
    Vector2 ComposeVelocity(Vector2 fromCenter) const;

    ShatterProfile _profile;
    std::vector<Piece> _pieces;
    float _elapsed = 0.0f, _life = 0.0f;  // seconds of real time
};
