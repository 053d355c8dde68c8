/*
 * Chooses one of three fixed layouts by the screen's width divided by its height, and keeps
 * followed elements in place when that size changes. Follow adds a small component to the element,
 * which calls the given function again after a change and applies the anchors and offsets it
 * returns.
 */
#include "Battle/Hud/HudLayout.h"

#include <algorithm>

#include "Engine/App/Screen.h"

namespace {

constexpr float NarrowUpTo = 1.65f, WideFrom = 1.9f;

constexpr HudLayout Narrow{.taskCardLeft = 0.014f,
                           .taskCardRight = 0.19f,
                           .bottomClusterY = 0.04f,
                           .quitButtonLeft = 0.668f,
                           .quitButtonRight = 0.768f,
                           .padRight = 0.37f,
                           .padTop = 0.48f,
                           .skillsCentre = {0.84f, 0.33f}};
constexpr HudLayout Middle{.taskCardLeft = 0.012f,
                           .taskCardRight = 0.178f,
                           .bottomClusterY = 0.03f,
                           .quitButtonLeft = 0.672f,
                           .quitButtonRight = 0.772f,
                           .padRight = 0.345f,
                           .padTop = 0.45f,
                           .skillsCentre = {0.848f, 0.265f}};
constexpr HudLayout Wide{.taskCardLeft = 0.011f,
                         .taskCardRight = 0.172f,
                         .bottomClusterY = 0.02f,
                         .quitButtonLeft = 0.675f,
                         .quitButtonRight = 0.775f,
                         .padRight = 0.33f,
                         .padTop = 0.43f,
                         .skillsCentre = {0.855f, 0.245f}};

constexpr float RelicLaneOfWidth = 0.05f, NarrowestRelicLane = 48.0f;

class ScreenFollower : public Component {
public:
    std::function<Ui::Place()> wanted;

    void OnFrame() override {
        // The exchange stores the new size and yields the old one, so a change is handled once and
        // other frames end here.
        if (std::exchange(_fittedTo, Screen::Size()) == Screen::Size()) return;
        UiRect& rect = *Node().Rect();
        const Ui::Place place = wanted();
        rect.SetAnchors(place.anchorMin, place.anchorMax);
        rect.SetOffsets(place.offsetMin, place.offsetMax);
    }

private:
    // Starts with the present size, so the first frame moves nothing: the caller must have placed
    // the element already.
    Vector2 _fittedTo = Screen::Size();
};

}  // namespace

// Both limits belong to the outer layouts. 4:3 gives 1.33 and Narrow, 16:9 gives 1.78 and Middle,
// 20:9 gives 2.22 and Wide.
const HudLayout& HudLayout::ForAspect(float widthByHeight) {
    return widthByHeight <= NarrowUpTo ? Narrow : widthByHeight >= WideFrom ? Wide : Middle;
}

const HudLayout& HudLayout::OfScreen() {
    const Vector2 screen = Screen::Size();
    return ForAspect(screen.y > 0.0f ? screen.x / screen.y : 16.0f / 9.0f);
}

void HudLayout::Follow(UiRect& element, std::function<Ui::Place()> place) {
    element.Node().Add<ScreenFollower>().wanted = std::move(place);
}

// A canvas of 1920 units gives 96, one of 800 would give 40 and is raised to 48. A width of 1 or
// less counts as not laid out yet and gets the 96 of a 1920 canvas.
float HudLayout::RelicLaneWidth(const UiRect& canvas) {
    return canvas.Width() > 1.0f ? std::max(canvas.Width() * RelicLaneOfWidth, NarrowestRelicLane) : 96.0f;
}
