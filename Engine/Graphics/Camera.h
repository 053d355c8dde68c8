// Decides what is seen of the world: looks along +z and shows `2 × Size` world units of height.
#pragma once

#include "Engine/Scene/Component.h"
#include "Engine/Scene/SceneNode.h"

class Camera : public Component {
public:
    Camera();
    ~Camera() override;
    static Camera* Main();  // the oldest active one, if any

    float Size() const { return _size; }  // half the height in world units
    void SetSize(float size) { _size = size; }
    float Aspect() const;  // width ÷ height of the window
    Color ClearColor() const { return _clearColor; }
    void SetClearColor(Color color) { _clearColor = color; }

    // Origin at the bottom left; z of the result is the depth in world units (behind the camera when negative).
    Vector3 WorldToScreen(Vector3 world) const;    // device pixels
    Vector3 WorldToViewport(Vector3 world) const;  // 0..1
    Vector3 ScreenToWorld(Vector2 pixels, float depth = 10.0f) const;
    Bounds VisibleBounds() const;  // what is seen of the game plane
    Affine ToScreen() const;       // world → device pixels

private:
    float _size = 14.0f;
    Color _clearColor = Color::Black;
};
