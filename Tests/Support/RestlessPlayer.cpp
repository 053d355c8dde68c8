/*
 * Plays at random: each Move draws one action, carries it out through the game driver and then
 * lets a short random time pass. More than half of the draws press a button that can be reached at
 * that moment; the rest are keys, taps, drags, new window sizes or waiting. What was pressed,
 * tapped, dragged or resized is appended to _way.
 */
#include "Tests/Support/RestlessPlayer.h"

#include <fmt/format.h>

#include <array>
#include <vector>

#include "Engine/App/Screen.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/UiRect.h"
#include "Tests/Support/Learner.h"

namespace {

// Escape and Return stand here twice to be drawn twice as often: 2 in 14 each.
constexpr std::array Keys = {Key::Escape, Key::Escape, Key::I, Key::C, Key::K,         Key::M,      Key::Digit1,
                             Key::Digit2, Key::V,      Key::B, Key::A, Key::Backspace, Key::Return, Key::Return};
constexpr std::array Directions = {Key::Left, Key::Right, Key::Up, Key::Down};
constexpr int Sizes[][2] = {{1280, 720}, {1920, 1080}, {2400, 1080}, {1024, 768}, {640, 360}};

// Buttons that skip the lessons are pressed seldom, because they end what is tested here.
constexpr int SkipsOneIn = 12;
bool EndsLessons(std::string_view button) { return button == "SkipBtn" || button == "SkipTutorialBtn"; }

}  // namespace

void RestlessPlayer::Move() {
    switch (_random.Next(20)) {
        case 0:
        case 1: {
            const Key key = Keys[static_cast<size_t>(_random.Next(std::size(Keys)))];
            _way += fmt::format(" <{}>", EnumNames::Of(key));
            _game.Press(key);
            break;
        }
        case 2: {
            const Key key = Directions[static_cast<size_t>(_random.Next(std::size(Directions)))];
            _game.Hold(key);
            _game.Run(0.5);
            _game.Release(key);
            break;
        }
        case 3:
            _way += " tap";
            _game.Tap(Somewhere());
            break;
        case 4:
            _way += " drag";
            _game.Drag(Somewhere(), Somewhere(), 0.1);
            break;
        case 5: {
            // A second draw lets only one in four through, so a new size comes in 1 of 80 moves.
            if (_random.Next(4) > 0) break;
            const auto& size = Sizes[_random.Next(std::size(Sizes))];
            _way += fmt::format(" {}x{}", size[0], size[1]);
            _game.Resize(size[0], size[1]);
            break;
        }
        case 6:
        case 7: _game.Run(2.0); break;
        // The 12 numbers from 8 to 19 end here, 60% of the moves.
        default: PressSomething();
    }
    // Between 0 and 0.45, in steps of 0.05, so some moves follow each other without a pause.
    _game.Run(0.05 * _random.Next(10));
}

bool RestlessPlayer::PressSomething() {
    std::vector<const SceneNode*> inReach;
    for (const Button* button : Scene::FindAll<Button>()) {
        const SceneNode& node = button->Node();
        if (node.Name() == "Btn_退出" || !button->IsInteractable() || !Learner::CanReach(node)) continue;
        // This only lets the button into the list. With five others in reach it is then pressed in
        // 1/12 * 1/6, or 1 of 72 cases.
        if (EndsLessons(node.Name()) && _random.Next(SkipsOneIn) > 0) continue;
        inReach.push_back(&node);
    }
    if (inReach.empty()) return false;
    const SceneNode& button = *inReach[static_cast<size_t>(_random.Next(static_cast<int>(inReach.size())))];
    // Written down before the tap, since the tap may remove the button's node.
    _way += fmt::format(" {}", button.Name());
    _game.Tap(button.Rect()->ScreenRect().Center());
    return true;
}

Vector2 RestlessPlayer::Somewhere() {
    // Reads the size at each call, so points stay on the screen after a resize.
    return {static_cast<float>(_random.Next(Screen::Width())), static_cast<float>(_random.Next(Screen::Height()))};
}
