// Shows a line of any number of points with a width in world units. Points may be rewritten every frame.
#pragma once

#include <span>
#include <vector>

#include "Engine/Graphics/WorldView.h"

class LineView : public WorldView {
public:
    void SetPoints(std::span<const Vector3> points) { _points.assign(points.begin(), points.end()); }
    const std::vector<Vector3>& Points() const { return _points; }

    // Widths are linear between the ends and never scaled by parents.
    void SetWidth(float start, float end) { _startWidth = start, _endWidth = end; }
    void SetWidthFactor(float factor) { _widthFactor = factor; }
    void SetColors(Color start, Color end) { _start = start, _end = end; }

    void SetInWorldSpace(bool world) { _worldSpace = world; }  // default; else in the node's own space
    void SetClosed(bool closed) { _closed = closed; }
    void SetRoundness(int endVertices, int cornerVertices) {
        _endVertices = endVertices, _cornerVertices = cornerVertices;
    }

    Bounds WorldBounds() const override;
    Bounds DrawnBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    Bounds BoundsUnder(const Affine& pose) const;

    std::vector<Vector3> _points;
    Color _start, _end;
    float _startWidth = 1.0f, _endWidth = 1.0f, _widthFactor = 1.0f;
    int _endVertices = 0, _cornerVertices = 0;
    bool _worldSpace = true, _closed = false;
};
