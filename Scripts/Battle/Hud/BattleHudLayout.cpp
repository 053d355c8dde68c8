// Where the battle's widgets lie. Places are fractions of the screen; the rest are canvas units.
#include <algorithm>

#include "Battle/Hud/BattleHud.h"
#include "Engine/App/Screen.h"
#include "Engine/UI/Ui.h"
#include "UI/HudArt.h"
#include "UI/VirtualJoystick.h"

namespace {

constexpr float RelicLaneLeft = 0.005f;
constexpr float PadGap = 0.005f;  // between the relic lane and the stick's pad
constexpr float SmallestPadLeft = 0.06f;
constexpr float PadBottom = 0.03f;
constexpr Color Touchable{1.0f, 1.0f, 1.0f, 0.001f};  // unseen, but catches fingers

constexpr float StickTravel = 0.42f;  // of the base's half size
constexpr float StickDeadZone = 0.08f;
constexpr float StickOfScreenHeight = 0.286f;
constexpr float SmallestStick = 242.0f, LargestStick = 374.0f;
constexpr float KnobOfStick = 0.36f;

// Tablets, ordinary screens and long phones hold their widgets in different places.
struct ScreenBand {
    float padRight, padTop;
};
constexpr ScreenBand Narrow{0.37f, 0.48f}, Middle{0.345f, 0.45f}, Wide{0.33f, 0.43f};

const ScreenBand& BandOf(float aspect) { return aspect <= 1.65f ? Narrow : aspect >= 1.9f ? Wide : Middle; }

}  // namespace

float BattleHud::ResolveHudRelicLaneWidthPx() const {
    const float width = _canvasGo ? _canvasGo->Rect()->Width() : 0.0f;
    return width > 1.0f ? std::max(width * 0.05f, 48.0f) : 96.0f;
}

// The pad begins right of the relic lane.
float BattleHud::ResolveJoystickPadLeftFrac() const {
    const float width = _canvasGo->Rect()->Width() > 1.0f ? _canvasGo->Rect()->Width() : 1920.0f;
    return std::max(ResolveHudRelicLaneWidthPx() / width + RelicLaneLeft + PadGap, SmallestPadLeft);
}

void BattleHud::CreateVirtualJoystick() {
    Image& pad = Ui::Panel("VirtualJoystick", *_canvasGo, {}, Touchable);
    Image& ring = Ui::Picture("Background", pad, Ui::Place::At({0.5f, 0.5f}, {}), HudArt::GetJoystickRing(64));
    Image& knob = Ui::Picture("Knob", ring, Ui::Place::At({0.5f, 0.5f}, {}), HudArt::GetJoystickKnob(32));
    pad.Node().Add<VirtualJoystick>().Init(&pad.Rect(), &ring.Rect(), &knob.Rect(), StickTravel, StickDeadZone);
}

void BattleHud::ApplyResolutionLayoutTuning() {
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    const ScreenBand& band = BandOf(height > 0.0f ? width / height : 16.0f / 9.0f);

    if (const SceneNode* pad = _canvasGo->FindChild("VirtualJoystick")) {
        const float left = ResolveJoystickPadLeftFrac();
        const float right = band.padRight > left + 0.12f ? band.padRight : std::min(left + 0.28f, 0.42f);
        pad->Rect()->SetAnchors({left, PadBottom}, {right, band.padTop});
        const float size = Math::Clamp(height * StickOfScreenHeight, SmallestStick, LargestStick);
        const SceneNode* ring = pad->FindChild("Background");
        ring->Rect()->SetSizeBeyondAnchors({size, size});
        ring->FindChild("Knob")->Rect()->SetSizeBeyondAnchors(Vector2{size, size} * KnobOfStick);
    }
}
