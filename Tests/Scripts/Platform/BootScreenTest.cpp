/*
 * Runs the boot loading screen and the status toast frame by frame and checks what they show at
 * given times. Both are used through static calls and live in the scene as named nodes, so the
 * tests read their texts by name. Times are simulated with Run and Step, and the limits checked
 * are those between which something must appear, fade or vanish.
 */
#include <gtest/gtest.h>

#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiText.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/PlatformStatusToast.h"
#include "Platform/PrivacyConsentDialog.h"
#include "Tests/Support/GameDriver.h"

namespace {

TEST(GameBootLoadingScreenTest, GlidesToItsTargetAndKeepsTheLastStatus) {
    GameDriver game;
    GameBootLoadingScreen::Show();
    EXPECT_EQ(GameDriver::TextOf("Status"), "正在启动…");
    GameBootLoadingScreen::SetProgress(0.375f, "正在准备");
    EXPECT_EQ(GameDriver::TextOf("Percent"), "0%") << "never jumps";
    game.Run(0.6);
    EXPECT_EQ(GameDriver::TextOf("Percent"), "38%");
    GameBootLoadingScreen::Show();
    EXPECT_EQ(GameDriver::TextOf("Percent"), "38%") << "nothing while it is up";
    // Values above 1 end at 100%, and a call without a text keeps the last status. Below, a
    // negative value ends at 0% in the same way.
    GameBootLoadingScreen::SetProgress(1.4f);
    game.Run(1.0);
    EXPECT_EQ(GameDriver::TextOf("Percent"), "100%");
    EXPECT_EQ(GameDriver::TextOf("Status"), "正在准备");
    GameBootLoadingScreen::SetProgress(-1.0f, "");
    game.Run(1.5);
    EXPECT_EQ(GameDriver::TextOf("Percent"), "0%");

    Scenes::Define("Other", [] {});
    Scenes::Load("Other");
    // That is 20 seconds in the new scene: a screen opened with Show has no time limit.
    for (int i = 0; i < 80; ++i) game.Step(0.25);
    EXPECT_TRUE(GameBootLoadingScreen::IsActive()) << "stays until it is hidden";
    GameBootLoadingScreen::Hide();
    EXPECT_FALSE(GameBootLoadingScreen::IsActive());
}

TEST(GameBootLoadingScreenTest, ProgressAfterHideOpensItOnlyForAWhile) {
    GameDriver game;
    GameBootLoadingScreen::Show();
    GameBootLoadingScreen::Hide();
    GameBootLoadingScreen::SetProgress(0.5f, "正在同步");
    // Opened by progress alone, the screen is still there after 4 seconds and gone after 6.
    for (int i = 0; i < 16; ++i) game.Step(0.25);
    EXPECT_TRUE(GameBootLoadingScreen::IsActive());
    for (int i = 0; i < 8; ++i) game.Step(0.25);
    EXPECT_FALSE(GameBootLoadingScreen::IsActive());
}

TEST(PlatformStatusToastTest, FadesOutAndNeverCoversAnythingImportant) {
    GameDriver game;
    PlatformStatusToast::Show(" \n", 2.0f);
    EXPECT_FALSE(Scene::FindNode("PlatformStatusToast"));
    PlatformStatusToast::Show("一", 4.0f);
    PlatformStatusToast::Show("二", 4.0f);
    EXPECT_EQ(GameDriver::TextOf("Text"), "二");
    const UiText& text = *Scene::FindNode("Text")->Get<UiText>();
    // No element is hit at the centre of the text, so presses pass through the toast to what lies
    // below.
    EXPECT_FALSE(Pointers::ElementAt(text.Rect().ScreenRect().Center()));
    // Of its 4 seconds the toast is fully visible at 2.7, half faded at 3.4 and gone at 4.1.
    game.Run(2.7);
    EXPECT_EQ(text.GetColor().a, 1.0f);
    game.Run(0.7);
    EXPECT_NEAR(text.GetColor().a, 0.5f, 0.03f);
    game.Run(0.7);
    EXPECT_FALSE(Scene::FindNode("PlatformStatusToast"));

    // It moves away from a dialog's title.
    const auto isAtTheTop = [&game] {
        PlatformStatusToast::Show("四", 1.0f);
        game.Step();
        // Screen y grows upwards, so more than 360 means the upper half of a window 720 high.
        return GameDriver::FindElement("Banner")->Rect()->ScreenRect().y > 360.0f;
    };
    EXPECT_TRUE(isAtTheTop());
    PrivacyConsentDialog::Show("", [] {});
    EXPECT_FALSE(isAtTheTop());
    Scene::FindNode("PrivacyConsentOverlay")->Destroy();

    // Too short to be read, so the toast stays longer than asked: it is still there after 0.4
    // seconds and gone after 0.6.
    PlatformStatusToast::Show("三", 0.1f);
    game.Run(0.4);
    EXPECT_TRUE(Scene::FindNode("PlatformStatusToast"));
    game.Run(0.2);
    EXPECT_FALSE(Scene::FindNode("PlatformStatusToast"));
}

}  // namespace
