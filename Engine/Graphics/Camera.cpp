#include "Engine/Graphics/Camera.h"

#include "Engine/App/Screen.h"

Camera* Camera::Main() { return Scene::Find<Camera>(); }

float Camera::Aspect() const { return static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()); }

Affine Camera::ToScreen() const {
    const float pixelsPerUnit = static_cast<float>(Screen::Height()) / (2.0f * std::max(_size, 0.0001f));
    const Vector2 position = Node().Position();
    return {{pixelsPerUnit, 0.0f}, {0.0f, pixelsPerUnit}, Screen::Size() * 0.5f - position * pixelsPerUnit};
}

Vector3 Camera::WorldToScreen(Vector3 world) const { return {ToScreen().Apply(world), world.z - Node().WorldZ()}; }

Vector3 Camera::WorldToViewport(Vector3 world) const {
    const Vector3 screen = WorldToScreen(world);
    return {screen.x / static_cast<float>(Screen::Width()), screen.y / static_cast<float>(Screen::Height()), screen.z};
}

Vector3 Camera::ScreenToWorld(Vector2 pixels, float depth) const {
    return {ToScreen().Inverse().Apply(pixels), Node().WorldZ() + depth};
}

Bounds Camera::VisibleBounds() const {
    const Vector2 position = Node().Position();
    const Vector2 half{_size * Aspect(), _size};
    return {position - half, position + half};
}
