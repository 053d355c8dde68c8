// Plays as nobody should: presses everything, everywhere, with several fingers, while the window changes its size,
// loses the focus and stutters. The game must go on, without an error in its log.
#include <gtest/gtest.h>

#include "Engine/App/Application.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/World.h"
#include "Game.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/PackForRun.h"

namespace {

constexpr int Moves = 600;

// Makes one random move per call. It has its own random numbers, so the game's use of the global
// ones can't change which moves follow, and the same seed gives the same sequence.
class Monkey {
public:
    Monkey(GameDriver& game, uint32_t seed) : _game(game), _random(seed) {}

    void Move() {
        const int pointer = _random.Next(4);
        // Only 0 to 11 have a case of their own. 12 and 13 both end in a tap, which makes it twice
        // as likely as any other move.
        switch (_random.Next(14)) {
            case 0: return _game.Touch(Anywhere(), pointer);
            case 1: return _game.Move(Anywhere(), pointer);
            case 2: return _game.Lift(pointer);
            case 3: return _game.Drag(Anywhere(), Anywhere(), 0.1, pointer);
            case 4: return _game.Wheel(Anywhere(), static_cast<float>(_random.Next(7) - 3));
            case 5: return _game.Press(static_cast<Key>(_random.Next(static_cast<int>(Key::Count))));
            case 6: return _game.Hold(static_cast<Key>(_random.Next(static_cast<int>(Key::Count))));
            // Held keys stay down until something releases them, and this lets go of everything at
            // once.
            case 7: return Input::ReleaseAll();
            // A single frame of up to 2.999 seconds, as after a long stutter.
            case 8: return _game.Step(0.001 * _random.Next(3000));
            // Mixes plain letters, a character of several bytes and something that looks like
            // markup.
            case 9: return _game.Type("a字<b>");
            case 10: {
                // Happens in one of ten draws. The pause and the loss of focus are undone within
                // the same move, or the remaining moves would meet a sleeping game.
                if (_random.Next(10) > 0) return;
                World::RaisePause(true);
                World::RaiseFocus(false);
                _game.Step();
                World::RaisePause(false);
                return World::RaiseFocus(true);
            }
            case 11: {
                constexpr int Sizes[][2] = {{640, 360}, {800, 360}, {320, 180}, {400, 400}};
                const auto& size = Sizes[_random.Next(4)];
                if (_random.Next(10) == 0) _game.Resize(size[0], size[1]);
                return;
            }
            default: return _game.Tap(Anywhere(), pointer);
        }
    }

private:
    Vector2 Anywhere() {
        // Gives x from -30 to 669 and y from -30 to 389, so some touches land just outside the
        // window of 640 by 360.
        return {static_cast<float>(_random.Next(700) - 30), static_cast<float>(_random.Next(420) - 30)};
    }

    GameDriver& _game;
    SeededRandom _random;
};

TEST(MonkeyTest, NothingBreaksTheGame) {
    GameDriver game({.width = 640, .height = 360, .onStart = Game::Options().onStart});
    ASSERT_TRUE(game.RunUntil([] { return Scene::FindNode("Menu_词库选择") != nullptr; }, 30.0));
    PackForRun();
    Monkey monkey(game, 1);
    std::string scenes;
    for (int i = 0; i < Moves; ++i) {
        monkey.Move();
        game.Step();
        if (i % 20 == 0) game.Picture();  // else nothing would be drawn
        // The way out of the program is closed, or it would soon be over; and now and then somebody helps it on.
        if (SceneNode* quit = Scene::FindNode("QuitGameConfirm")) quit->Destroy();
        // Random taps alone might never reach a battle. These lead through the book and the
        // loadout at moves 150 to 154, and again from 450.
        if (i % 300 == 150) game.Tap("Menu_词库选择");
        if (i % 300 == 152) game.Tap("Tut_VocabEnter_1");
        if (i % 300 == 154) game.Tap("Tut_ReadyConfirm");
        if (i % 300 == 250) game.Tap("DepartBtn");
        if (i % 600 == 599) Scenes::Load("MainMenu");
        // Appends a name only when the scene changes, so the text becomes a history such as
        // "MainMenuBattle".
        if (!scenes.ends_with(Scenes::ActiveName())) scenes += Scenes::ActiveName();
        ASSERT_FALSE(Application::IsQuitting());
    }
    EXPECT_NE(scenes.find("Battle"), std::string::npos) << scenes;
    for (const Log::Entry& entry : Log::Entries()) EXPECT_NE(entry.level, Log::Level::Error) << entry.message;
}

}  // namespace
