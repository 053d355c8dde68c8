/*
 * Keeps all living cameras in one list, which Main searches, and converts between world and
 * screen. The point conversions rest on ToScreen, so they agree with each other.
 */
#include "Engine/Graphics/Camera.h"

#include <algorithm>
#include <vector>

#include "Engine/App/Screen.h"

namespace {

// Every text over a unit asks for its camera in every frame.
std::vector<Camera*>& All() {
    // Never deleted, so that a camera destroyed during exit still finds the list.
    static auto& s_cameras = *new std::vector<Camera*>;
    return s_cameras;
}

}  // namespace

Camera::Camera() { All().push_back(this); }
Camera::~Camera() { std::erase(All(), this); }

Camera* Camera::Main() {
    const auto isActive = [](const Camera* camera) { return !camera->IsDestroyed() && camera->Node().IsActive(); };
    const auto main = std::ranges::find_if(All(), isActive);
    return main == All().end() ? nullptr : *main;
}

float Camera::Aspect() const { return static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()); }

Affine Camera::ToScreen() const {
    // With a size of 14 and a height of 1120 pixels this is 1120 / 28 = 40. The lower bound
    // prevents a division by zero.
    const float pixelsPerUnit = static_cast<float>(Screen::Height()) / (2.0f * std::max(_size, 0.0001f));
    const Vector2 position = Node().Position();
    // The offset puts the camera's own position at the middle of the screen.
    return {{pixelsPerUnit, 0.0f}, {0.0f, pixelsPerUnit}, Screen::Size() * 0.5f - position * pixelsPerUnit};
}

Vector3 Camera::WorldToScreen(Vector3 world) const { return {ToScreen().Apply(world), world.z - Node().WorldZ()}; }

Vector3 Camera::WorldToViewport(Vector3 world) const {
    const Vector3 screen = WorldToScreen(world);
    return {screen.x / static_cast<float>(Screen::Width()), screen.y / static_cast<float>(Screen::Height()), screen.z};
}

Vector3 Camera::ScreenToWorld(Vector2 pixels, float depth) const {
    // Depth counts from the camera, as in the z that WorldToScreen returns, so that z can be
    // passed back here.
    return {ToScreen().Inverse().Apply(pixels), Node().WorldZ() + depth};
}

Bounds Camera::VisibleBounds() const {
    const Vector2 position = Node().Position();
    const Vector2 half{_size * Aspect(), _size};
    return {position - half, position + half};
}
