// On a phone whatever is tapped takes a thumb, on every screen.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/Windows/CharacterPanel.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/DictService.h"
#include "Engine/Base/Text.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Control.h"
#include "Game.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/HudGallery.h"

namespace {

constexpr float Width = 2400.0f, Height = 1080.0f;
// The screen is taken to be 160 mm wide, which makes 15 pixels a millimetre.
constexpr float PixelsPerMillimetre = Width / 160.0f;
// At 15 pixels a millimetre this is 112.5 pixels.
constexpr float Thumb = 7.5f;  // mm

// Asks what a finger there would really hit, not what the rectangles say. A hit on a child, such
// as a label, counts for its control, and a hit on nothing doesn't.
bool Means(Vector2 pixels, const Control& control) {
    const SceneNode* element = Pointers::ElementForFinger(pixels);
    return element && element->IsUnder(control.Node());
}

// The first place off the control's middle that means something else.
Vector2 EndOf(const Control& control, Vector2 way) {
    // Walks outward from the middle, one step of the given way at a time. If the middle itself is
    // covered by something else, the walk ends where it began.
    Vector2 place = control.Node().Rect()->ScreenRect().Center();
    while (Means(place, control)) place += way;
    return place;
}

// Tests two opposite corners and the middle, 2 pixels inside the edge so that rounding there
// doesn't matter. A control that is covered or scrolled out at one of these points is left out.
bool IsWhollySeen(const Control& control) {
    const Rect rect = control.Node().Rect()->ScreenRect().GrownBy({-2.0f, -2.0f});
    return Means(rect.Min(), control) && Means(rect.Center(), control) && Means(rect.Max(), control);
}

// Adds up the reach to both sides of the middle, so the way should be one pixel long. A reach of
// 56 pixels to one side and 57 to the other makes 113 / 15 = 7.53 mm, just enough.
float Room(const Control& control, Vector2 way) {
    return Distance(EndOf(control, -way), EndOf(control, way)) / PixelsPerMillimetre;
}

void ExpectRoomForThumbs(const std::string& screen) {
    int count = 0;
    for (const Control* control : Scene::FindAll<Control>()) {
        if (dynamic_cast<const IDrag*>(control) || !control->IsInteractable() || !IsWhollySeen(*control)) continue;
        ++count;
        const SceneNode* parent = control->Node().Parent();
        const std::string where =
            fmt::format("{}: {}/{}", screen, parent ? parent->Name() : "", control->Node().Name());
        const bool isLetter = control->Node().Name() == "Blank";  // which stands as close to the next as in any word
        // Letters are excused from the width only, their height is checked like any other.
        EXPECT_TRUE(isLetter || Room(*control, {1.0f, 0.0f}) >= Thumb) << where;
        EXPECT_GE(Room(*control, {0.0f, 1.0f}), Thumb) << where;
    }
    // A screen that didn't open would have nothing to measure and pass, so at least two controls
    // must have been checked.
    EXPECT_GT(count, 1) << screen;
}

void Spell() {
    const WordEntry* word = DataServiceLocator::Dict()->FindByEnglish(1, "strawberry");
    SpellingChallengeOverlay::Show(
        &BattleHud::Instance()->CanvasNode(), word, 1, [](auto) {}, "", "");
}

TEST(ThumbsTest, FindRoomOnWhateverIsTapped) {
    // The window has the size from which the millimetres are reckoned.
    GameDriver game({.width = int(Width), .height = int(Height), .onStart = Game::Options().onStart});
    Scenes::Define("Hud", BuildHudGallery);
    ASSERT_TRUE(game.RunUntil([] { return Scene::FindNode("Menu_词库选择") != nullptr; }, 30.0));
    // Each row starts in a freshly loaded scene. Its steps are split at spaces, so a name with a
    // space can't be one. For example, "type:u look" types u, lets a second pass and then measures
    // the screen as "Hud type:u".
    const struct {
        const char* scene;
        const char* steps;  // texts and names to tap, keys to press, "-" to look
    } ways[] = {
        {"MainMenu", "look 词库选择 look Tut_VocabEnter_1 look"},
        {"MainMenu", "怪物图鉴 look A0 look Btn_关闭 错词管理 look 游戏设置 look 退出游戏 look"},
        {"MainMenu", "局外背包 look 关闭 钻石商城 look AdsBtn look"},
        {"Hud", "look key:I look 法宝 look key:I key:C look points look key:C key:Escape look key:Escape type:d look"},
        {"Hud", "type:s look 打开商店 look"},
        {"Hud", "type:u look"},
        {"Hud", "spell look"},
        {"Hud", "type:e look"},
    };
    for (const auto& way : ways) {
        // The chosen book and the pauses don't belong to the scene, so they are set anew before
        // each row.
        GameManager::Instance().CurrentVocabId = 1;
        BattleGameplayPause::ClearAll();
        Scenes::Load(way.scene);
        game.Run(4.0);
        // The last step that wasn't a look, which tells in a failure what had opened the screen.
        std::string last;
        for (const std::string& step : Text::SplitClean(way.steps, " ")) {
            if (step == "look") ExpectRoomForThumbs(std::string(way.scene) + " " + last);
            else if (step.starts_with("type:")) game.Type(step.substr(5));
            else if (step == "points") BattleHud::Instance()->Panel<CharacterPanel>()->AddPoints(5);
            else if (step == "spell") Spell();
            else if (step == "key:I") game.Press(Key::I);
            else if (step == "key:C") game.Press(Key::C);
            else if (step == "key:Escape") game.Press(Key::Escape);
            else EXPECT_TRUE(game.Tap(step)) << step;
            // Whatever the step opened gets a second to settle before it is measured.
            if (step != "look") game.Run(1.0), last = step;
        }
    }
}

}  // namespace
