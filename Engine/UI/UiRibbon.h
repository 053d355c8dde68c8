// The ribbon that a flying icon draws behind itself in canvas space.
#pragma once

#include <vector>

#include "Engine/Graphics/Gradient.h"
#include "Engine/Scene/Component.h"

class Painter;

class UiRibbon : public Component {
public:
    void SetWidth(float head, float tail) { _headWidth = head, _tailWidth = tail; }
    void SetColors(Gradient gradient) { _colors = std::move(gradient); }  // from the head to the tail

    void Draw(Painter& painter, float alpha) const;

    void OnCreate() override;
    void OnEnable() override { _points.clear(); }
    void OnLateFrame() override;

private:
    struct Point {
        Vector2 position;  // in the root canvas
        double born;
    };
    std::vector<Point> _points;  // oldest first; the head is wherever the icon is
    Gradient _colors{Color::White.WithAlpha(0.55f), Color::White.WithAlpha(0.0f)};
    float _headWidth = 16.0f, _tailWidth = 3.0f;
};
