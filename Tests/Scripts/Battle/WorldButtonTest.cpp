/*
 * Moves a scene node about in front of a camera and checks where the button that follows it lands
 * on an 800 by 480 screen, and when it shows at all. The fixture sets up the game, the anchor, the
 * camera and a hidden button that counts its clicks. A change to the anchor or the visibility
 * reaches the screen with the next step, so each test steps before it looks. "Btn" is found only
 * while the button shows, so a null result means hidden.
 */
#include <gtest/gtest.h>

#include "Battle/Boss/BossZoneIntroVfx.h"
#include "Battle/Features/WorldFollowInteractButton.h"
#include "Battle/Features/WorldSpaceNamePlate.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/UiRect.h"
#include "Engine/UI/WorldText.h"
#include "Tests/Support/GameDriver.h"

namespace {

class WorldButtonTest : public testing::Test {
protected:
    WorldButtonTest() : _anchor(SceneNode::Create("Chest")) {
        SceneNode& eye = SceneNode::Create("Camera");
        eye.SetPosition(Vector3{0.0f, 0.0f, -10.0f});
        eye.Add<Camera>();
        _button = WorldFollowInteractButton::Create(&_anchor, "打开宝箱", 0.0f, [this] { ++_clicks; });
    }

    // Must stay above _anchor: members are built in this order, and the anchor's node needs a
    // running game.
    GameDriver _game{{.width = 800, .height = 480}};
    SceneNode& _anchor;
    Ref<WorldFollowInteractButton> _button;
    int _clicks = 0;
};

TEST_F(WorldButtonTest, StaysOnTheScreenAndNearItsAnchor) {
    _game.Step();
    EXPECT_FALSE(GameDriver::FindElement("Btn")) << "hidden at first";
    _button->SetVisible(true);
    // The button's centre is held to x from 64 to 736 and y from 134.4 to 432. So (20, 470) is
    // pulled in to (64, 432), while (300, 200) lies inside and stays.
    const struct {
        Vector2 anchor, button;  // pixels
    } cases[] = {
        {{20.0f, 470.0f}, {64.0f, 432.0f}}, {{790.0f, 40.0f}, {736.0f, 134.4f}}, {{300.0f, 200.0f}, {300.0f, 200.0f}}};
    for (const auto& c : cases) {
        _anchor.SetPosition(Vector2(Camera::Main()->ScreenToWorld(c.anchor)));
        _game.Step();
        const Vector2 place = GameDriver::FindElement("Btn")->Position();
        EXPECT_LT(Distance(place, c.button), 0.1f) << place.x << "," << place.y;
    }
    EXPECT_TRUE(_game.Tap("Btn"));
    EXPECT_EQ(_clicks, 1);

    BossZoneIntroVfx::Show("dog", "狗", "", "");
    // Without a banner the button would rest at y 432 here, as in the first case above; now it has
    // to make way.
    _anchor.SetPosition(Vector2(Camera::Main()->ScreenToWorld({400.0f, 470.0f})));
    _game.Run(1.0);
    EXPECT_FALSE(GameDriver::FindElement("Btn")->Rect()->ScreenRect().Overlaps(LabelsCanvas::Banner()->ScreenRect()));
}

TEST_F(WorldButtonTest, HidesBehindTheCameraAndComesBack) {
    _button->SetVisible(true);
    // The camera stands at -10, so -20 is behind it. Such a point can still project onto the
    // screen, so its position there isn't enough to hide the button.
    for (const float depth : {0.0f, -20.0f, 0.0f}) {
        _anchor.SetPosition(Vector3{0.0f, 0.0f, depth});
        _game.Step();
        EXPECT_EQ(GameDriver::FindElement("Btn") != nullptr, depth == 0.0f);
    }
    // The button and its canvas must follow their anchor within two frames. From here on, _anchor
    // refers to a node that is gone.
    _anchor.Destroy();
    _game.Step();
    _game.Step();
    EXPECT_FALSE(_button);
    EXPECT_FALSE(Scene::FindNode("WorldFollowInteractCanvas"));
    EXPECT_FALSE(WorldFollowInteractButton::Create(nullptr, "", 0.0f, nullptr));
}

// With the heights that the altar and the teacher use. The teacher's node has a scale of 2.
TEST_F(WorldButtonTest, CoversNoName) {
    using Button = WorldFollowInteractButton;
    const struct {
        float scale, nameHeight, fontSize, buttonHeight;
    } hosts[] = {{1.0f, 2.35f, 3.8f, Button::AltarHeight}, {2.0f, 1.35f, 3.4f, Button::ShopHeight}};
    // Leaves the host's button as the only "Btn" to be found.
    _button->Dispose();
    for (const auto& host : hosts) {
        SceneNode& node = SceneNode::Create("Host");
        node.SetLocalScale(host.scale);
        const WorldText* name = WorldSpaceNamePlate::Create(&node, "拼写祭坛", host.nameHeight, host.fontSize, 56);
        const Ref<Button> button = Button::Create(&node, "打开祭坛", host.buttonHeight, nullptr);
        button->SetVisible(true);
        _game.Step();
        const Bounds line = name->WorldBounds();
        // Half the line's box, less its spacing: if LineHeight were 1.2, a box 1.2 high would give
        // 0.5 above the centre instead of 0.6.
        const Vector2 top = line.Center() + line.Size() / (2.0f * TextLayout::LineHeight);  // of the letters
        EXPECT_GE(GameDriver::FindElement("Btn")->Rect()->ScreenRect().y, Camera::Main()->WorldToScreen(top).y)
            << host.scale;
        // Takes the button along, and the two steps let it vanish before the next host looks for
        // its own.
        node.Destroy();
        _game.Step();
        _game.Step();
    }
}

}  // namespace
