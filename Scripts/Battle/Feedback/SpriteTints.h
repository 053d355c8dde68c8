// All that colours a sprite at the same time: frost, ice, charm, a burning fuse, stealth. Each effect sets and clears its
// own tint, and the sprite shows them together over its own colour, so that none leaves its colour behind when another
// one ends.
//
//     SpriteTints::SetOnBody(enemy, "Frost", {.towards = FrostBlue, .share = 0.4f});
//     SpriteTints::ClearOnBody(enemy, "Frost");
#pragma once

#include <string_view>
#include <vector>

#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/SceneNode.h"

class SpriteTints : public Component {
public:
    struct Tint {
        Color towards = Color::White;
        float share = 0.0f;  // how far the colour moves towards it
        float alpha = 1.0f;  // multiplied; towards doesn't change it, so a hidden unit stays hidden in ice and fire
        bool operator==(const Tint&) const = default;
    };

    static SpriteTints& Of(SpriteView& view);             // what the view shows at the first call is its own colour
    void Set(std::string_view effect, const Tint& tint);  // later ones lie over earlier ones
    void Clear(std::string_view effect);

    // On every sprite of a unit's body, hidden ones included.
    static void SetOnBody(SceneNode& unit, std::string_view effect, const Tint& tint);
    static void ClearOnBody(SceneNode& unit, std::string_view effect);

private:
    struct Entry {
        std::string_view effect;
        Tint tint;
    };
    void Apply();

    Neighbour<SpriteView> _view{*this};
    Color _own;
    std::vector<Entry> _tints;
};
