// The cave around the player as far as it is known, with the boss's direction and what was found on the way.
#pragma once

#include <vector>

#include "Battle/Hud/HudPanel.h"

class BattleMap;

class MiniMap : public HudPanel {
public:
    void Build() override;
    void OnFrame() override;

private:
    struct Feature {
        Vector2 world;
        Color color;
    };
    struct View {  // the part of the world that is shown
        Vector2 centre, halfSize;
        Vector2 ShareOf(Vector2 world) const;  // −1..1 inside
        bool Contains(Vector2 world) const;
    };

    bool BuildTerrain(const BattleMap& map);
    void Explore(const BattleMap& map, Vector2 player);
    void RevealAround(const BattleMap& map, Vector2 player);
    bool IsExplored(const BattleMap& map, Vector2 world) const;
    void ShowTerrain(const BattleMap& map, const View& view);
    void ScanFeatures();
    void ShowFeatures(const BattleMap& map, const View& view);
    void Place(Image& marker, Vector2 share) const;
    Image& FeatureMarker(size_t index);

    Ref<UiRect> _view;
    Ref<TextureImage> _terrain;
    Ref<UiRect> _featureRoot;
    Ref<Image> _player, _boss;
    std::vector<Ref<Image>> _featureMarkers;  // made when they are needed, and kept

    std::vector<bool> _explored;  // by cell of the map's grid, row by row
    Vector2 _lastReveal;
    float _untilReveal = 0.0f, _untilScan = 0.0f;  // seconds
    std::vector<Feature> _features;
};
