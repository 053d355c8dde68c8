/*
 * Collects labels during a frame, then draws them in one go and forgets them.
 */
#include "Engine/UI/DebugLabel.h"

#include <utility>
#include <vector>

#include "Engine/App/Screen.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Text/TextDrawing.h"

namespace {

struct Label {
    std::string text;
    Vector2 fromTopLeft;
    float size;
    Color color;
};
std::vector<Label> s_labels;

}  // namespace

void DebugLabel::Show(std::string text, Vector2 fromTopLeft, float size, Color color) {
    s_labels.push_back({std::move(text), fromTopLeft, size, color});
}

void DebugLabel::DrawAll(Painter& painter) {
    TextLayout layout;
    // Leaves an empty list behind, so a label is drawn once unless it is shown again.
    for (const Label& label : std::exchange(s_labels, {})) {
        TextStyle style;
        style.size = label.size;
        style.wrap = style.tags = false;
        layout.Set(label.text, style, {});
        // Here y runs upwards: 20 pixels below the top of a 1080 pixel screen is 1060.
        const Vector2 corner{label.fromTopLeft.x, static_cast<float>(Screen::Height()) - label.fromTopLeft.y};
        DrawLayout(painter, layout, corner, Affine{}, label.color);
    }
}
