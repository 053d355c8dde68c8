/*
 * Builds an almost transparent touch pad with a ring in its middle and a knob in the ring, then
 * hands the three rectangles to a VirtualJoystick, which does the steering. The places of pad and
 * ring are given as functions, used for HudLayout::Follow, because they depend on the screen and
 * on the relic lane's width.
 */
#include "Battle/Hud/MoveStick.h"

#include <algorithm>

#include "Battle/Hud/HudLayout.h"
#include "Engine/App/Screen.h"
#include "UI/HudArt.h"
#include "UI/VirtualJoystick.h"

namespace {

constexpr float LaneMargins = 0.01f;  // left and right of the relic lane, where the pad begins
constexpr float SmallestLeft = 0.06f, LargestRight = 0.42f;
constexpr float SmallestWidth = 0.12f, WidthBesideWideLane = 0.28f;
constexpr float Bottom = 0.03f;
constexpr Color Touchable{1.0f, 1.0f, 1.0f, 0.001f};  // invisible, but catches pointers

constexpr float Travel = 0.42f;  // of the ring's half size
constexpr float DeadZone = 0.08f;
constexpr float RingOfScreenHeight = 0.286f;
constexpr float SmallestRing = 242.0f, LargestRing = 374.0f;
constexpr float KnobOfRing = 0.36f;

Ui::Place PadPlace(const UiRect& canvas) {
    const HudLayout& layout = HudLayout::OfScreen();
    const float lane = HudLayout::RelicLaneWidth(canvas) / std::max(canvas.Width(), 1.0f);
    const float left = std::max(lane + LaneMargins, SmallestLeft);
    // With a lane of 0.2 the pad starts at 0.21. A padRight above 0.33 is used as it is; otherwise
    // the pad would be too narrow, and it ends at min(0.49, 0.42) = 0.42.
    const float right =
        layout.padRight > left + SmallestWidth ? layout.padRight : std::min(left + WidthBesideWideLane, LargestRight);
    return {left, Bottom, right, layout.padTop};
}

Ui::Place RingPlace() {
    const float size =
        Math::Clamp(static_cast<float>(Screen::Height()) * RingOfScreenHeight, SmallestRing, LargestRing);
    return Ui::Place::At({0.5f, 0.5f}, {size, size});
}

}  // namespace

void MoveStick::Build() {
    const auto place = [this] { return PadPlace(*Node().Rect()); };
    Image& pad = Ui::Panel("VirtualJoystick", *this, place(), Touchable);
    HudLayout::Follow(pad.Rect(), place);
    Image& ring = Ui::Picture("Background", pad, RingPlace(), HudArt::GetJoystickRing(64));
    HudLayout::Follow(ring.Rect(), RingPlace);
    // 0.5 - 0.18 = 0.32, so the knob spans 0.32 to 0.68 of the ring, and scales with it.
    constexpr float Beside = 0.5f - KnobOfRing / 2.0f;
    Image& knob =
        Ui::Picture("Knob", ring, {Beside, Beside, 1.0f - Beside, 1.0f - Beside}, HudArt::GetJoystickKnob(32));
    pad.Node().Add<VirtualJoystick>().Init(&pad.Rect(), &ring.Rect(), &knob.Rect(), Travel, DeadZone);
}
