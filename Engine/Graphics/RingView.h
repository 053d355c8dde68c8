// Shows the line of a circle around its node. Radius and width are world units, whatever the scale of its parents. It is
// exactly round at every size, and a tenth of what a LineView of many points would be to draw.
#pragma once

#include "Engine/Graphics/WorldView.h"

class RingView : public WorldView {
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius) { _radius = radius; }  // of the middle of the line
    void SetWidth(float width) { _width = width; }
    void SetColor(Color color) { SetColors(color, color); }
    void SetColors(Color start, Color end) { _start = start, _end = end; }  // once round, anticlockwise from the right

    Bounds WorldBounds() const override;
    Bounds DrawnBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    Bounds Around(Vector2 center) const;

    float _radius = 1.0f, _width = 0.1f;
    Color _start, _end;
};
