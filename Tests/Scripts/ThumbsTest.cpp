// On a phone every button takes a thumb, on every screen.
#include <gtest/gtest.h>

#include "Core/BattleGameplayPause.h"
#include "Core/GameManager.h"
#include "Engine/Base/Text.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Button.h"
#include "Game.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/HudGallery.h"

namespace {

constexpr float Width = 2400.0f, Height = 1080.0f;
constexpr float PixelsPerMillimetre = Width / 160.0f;
constexpr float Thumb = 7.5f;  // mm

bool Means(Vector2 pixels, const Button& button) {
    const SceneNode* element = Pointers::ElementForFinger(pixels);
    return element && element->IsUnder(button.Node());
}

// The first place off the button's middle that means something else.
Vector2 EndOf(const Button& button, Vector2 way) {
    Vector2 place = button.Node().Rect()->ScreenRect().Center();
    while (Means(place, button)) place += way;
    return place;
}

bool IsWhollySeen(const Button& button) {
    const Rect rect = button.Node().Rect()->ScreenRect().GrownBy({-2.0f, -2.0f});
    return Means(rect.Min(), button) && Means(rect.Center(), button) && Means(rect.Max(), button);
}

float Room(const Button& button, Vector2 way) {
    return Distance(EndOf(button, -way), EndOf(button, way)) / PixelsPerMillimetre;
}

void ExpectRoomForThumbs(const std::string& screen) {
    int count = 0;
    for (const Button* button : Scene::FindAll<Button>()) {
        if (!button->IsInteractable() || !IsWhollySeen(*button)) continue;
        ++count;
        const std::string where = screen + ": " + button->Node().Parent()->Name() + "/" + button->Node().Name();
        EXPECT_GE(Room(*button, {1.0f, 0.0f}), Thumb) << where;
        EXPECT_GE(Room(*button, {0.0f, 1.0f}), Thumb) << where;
    }
    EXPECT_GT(count, 1) << screen;
}

TEST(ThumbsTest, FindRoomOnEveryButton) {
    GameDriver game({.width = int(Width), .height = int(Height), .onStart = Game::Options().onStart});
    Scenes::Define("Hud", BuildHudGallery);
    ASSERT_TRUE(game.RunUntil([] { return Scene::FindNode("Menu_词库选择") != nullptr; }, 30.0));
    const struct {
        const char* scene;
        const char* steps;  // texts and names to tap, keys to press, "-" to look
    } ways[] = {
        {"MainMenu", "look 词库选择 look Tut_VocabEnter_1 look"},
        {"MainMenu", "怪物图鉴 look 错词管理 look 游戏设置 look 退出游戏 look"},
        {"MainMenu", "局外背包 look 关闭 钻石商城 look"},
        {"Hud", "look key:I look 法宝 look key:I key:C look key:C key:Escape look key:Escape type:d look"},
        {"Hud", "type:s look 打开商店 look"},
        {"Hud", "type:u look"},
        {"Hud", "type:e look"},
    };
    for (const auto& way : ways) {
        GameManager::Instance().CurrentVocabId = 1;
        BattleGameplayPause::ClearAll();
        Scenes::Load(way.scene);
        game.Run(4.0);
        std::string last;
        for (const std::string& step : Text::SplitClean(way.steps, " ")) {
            if (step == "look") ExpectRoomForThumbs(std::string(way.scene) + " " + last);
            else if (step.starts_with("type:")) game.Type(step.substr(5));
            else if (step == "key:I") game.Press(Key::I);
            else if (step == "key:C") game.Press(Key::C);
            else if (step == "key:Escape") game.Press(Key::Escape);
            else EXPECT_TRUE(game.Tap(step)) << step;
            if (step != "look") game.Run(1.0), last = step;
        }
    }
}

}  // namespace
