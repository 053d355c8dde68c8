// How a rune spring looks: glowing stones laid into the floor, whose edges take on its colour. One part shines more the
// nearer the player is.
#pragma once

#include <vector>

#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/SceneNode.h"

class RuneSpringArt {
public:
    // Four tiles, one picture where a tile is missing, a plain square without any. `radius` is the spring's.
    void Build(SceneNode& spring, float radius);
    void ShowHighlight(float amount01);

    // --- What it is made of ---
    static Color CaveFloorHarmonyAnchor();                                      // the floor's tone
    static Color SpringTint(float brightness, float floorBlend);                // alpha follows the brightness
    static float DeterministicTiltDegrees(Vector3 worldPos, float maxDegrees);  // the same at the same place

    // Fractions of the picture: how far in the edge fades and takes on the floor's tone, and how much is cut off the
    // corners. Nothing happens when all are 0.
    struct EdgeBlend {
        float alphaFade = 0.0f, rgbToFloor = 0.0f, cornerCut = 0.0f;
    };
    static void ApplyEdgeHarmonize(Texture& picture, const EdgeBlend& blend);

private:
    // A layer that brightens.
    struct Glow {
        Ref<SpriteView> view;
        Color idle, near;
        float reach;  // how much of the way to `near` it goes
    };

    bool TryBuildTiles(SceneNode& root, float brightness);
    bool TryBuildSinglePicture(SceneNode& root, float brightness);
    void AddGlow(SpriteView& view, Color nearFactor, float reach);

    std::vector<Glow> _glows;
};
