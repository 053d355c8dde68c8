// A text in the world, always upright: 0.1 units per font point, × the scale of its node. It lies around the node's
// position as its alignment says (centred unless set) and wraps only at its own line feeds.
#pragma once

#include <string>

#include "Engine/Graphics/WorldView.h"
#include "Engine/Text/TextLayout.h"

class WorldText : public WorldView {
public:
    WorldText() { _style.alignment = Alignment::MiddleCenter, _style.wrap = false; }

    const std::string& Text() const { return _text; }
    void SetText(std::string text) { _text = std::move(text); }
    const TextStyle& Style() const { return _style; }
    void SetStyle(TextStyle style) { _style = std::move(style); }
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }

    Bounds WorldBounds() const override;
    Bounds DrawnBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    Bounds BoundsAt(Vector2 position) const;
    Vector2 Scale() const;
    Vector2 Corner() const;  // the upper left one, from the node's position in font points

    std::string _text;
    TextStyle _style;
    mutable TextLayout _layout;
    Color _color;
};
