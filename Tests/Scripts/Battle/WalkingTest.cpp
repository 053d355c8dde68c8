/*
 * Starts the real game in a small window, taps through the menus into the cave, and measures how
 * the hero walks by key and by finger, at several frame rates and along a wall. Each test first
 * calls EnterTheCave, which fills in the player and the map and removes whatever could push or
 * slow the hero. After that the tests hold inputs, step the game, and compare either the hero's
 * position or the place where the hero is drawn.
 */
#include <gtest/gtest.h>

#include <optional>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerController.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiRect.h"
#include "Game.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/PackForRun.h"
#include "UI/VirtualJoystick.h"

namespace {

// The whole game, as a new player finds it.
constexpr float WalkingSpeed = 6.5f;  // of a player without relics, units a second

class WalkingTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        // The game is made after the save folder is set up and is gone before the folder is torn
        // down, so it runs entirely within the folder's lifetime.
        _game.emplace(GameDriver::Options{.width = 640, .height = 360, .onStart = Game::Options().onStart});
    }
    void TearDown() override {
        _game.reset();
        SaveFolder::TearDown();
    }

    // By the buttons that a player would press.
    void EnterTheCave() {
        // A failed ASSERT leaves just the function it stands in. The wrapper makes a button that
        // never appears end this function as well.
        ASSERT_NO_FATAL_FAILURE(Press("Menu_词库选择"));
        PackForRun();
        ASSERT_NO_FATAL_FAILURE(Press("Tut_VocabEnter_1"));
        ASSERT_NO_FATAL_FAILURE(Press("Tut_ReadyConfirm"));
        ASSERT_NO_FATAL_FAILURE(Press("DepartBtn"));
        ASSERT_TRUE(_game->RunUntil([] { return Scene::FindNode("VirtualJoystick") != nullptr; }));
        EXPECT_FALSE(BattleGameplayPause::IsFrozen());
        _player = Scene::Find<PlayerController>();
        _map = BattleMapCache::Current();
        // The tests use both without asking again.
        ASSERT_TRUE(_player && _map);
        // Nobody bumps into the player.
        ASSERT_TRUE(LetterMonsterSpawner::Instance());
        // Spawning stops first; otherwise new monsters could appear after the old ones are
        // cleared.
        LetterMonsterSpawner::Instance()->SetMonsterSpawningEnabled(false);
        LetterMonsterSpawner::Instance()->ClearAllSpawnedMonsters();
        Scene::Find<WordBossBehaviour>()->Node().Destroy();  // time slows down when it is met
    }

    // Waits until nothing covers it.
    void Press(const std::string& name) {
        const auto isOnTop = [&name] {
            const SceneNode* button = Scene::FindNode(name);
            // The topmost element at the button's centre may be its label, so the search climbs
            // from there to the button. If something else covers the button, the climb ends at the
            // root with null, and so does a button that doesn't exist yet.
            SceneNode* top = button ? Pointers::ElementAt(button->Rect()->ScreenRect().Center()) : nullptr;
            while (top && top != button) top = top->Parent();
            return top != nullptr;
        };
        ASSERT_TRUE(_game->RunUntil(isOnTop, 20.0)) << name;
        _game->Tap(name);
    }

    Vector2 Place() const { return _player->Node().Position(); }
    // The place on the screen, which is what smoothness is judged by.
    Vector2 Drawn() const { return _player->Node().DrawnWorld().offset; }

    std::optional<GameDriver> _game;
    Ref<PlayerController> _player;
    Ref<BattleMap> _map;
};

TEST_F(WalkingTest, FromTheMenuIntoTheCaveWithKeysAndWithAFinger) {
    ASSERT_NO_FATAL_FAILURE(EnterTheCave());
    Vector2 before = Place();
    EXPECT_TRUE(_map->IsWalkableForMovement(before));
    _game->Hold(Key::D);
    _game->Run(0.5);
    _game->Release(Key::D);
    // This is 3.38 units, and the tolerance of 0.2 is about 0.03 seconds of walking.
    EXPECT_NEAR(Place().x - before.x, 0.52f * WalkingSpeed, 0.2f);
    EXPECT_EQ(Place().y, before.y);

    // The base comes under the finger, wherever that touches; a second finger changes nothing.
    constexpr int Thumb = 1, Palm = 2;
    const Rect pad = GameDriver::FindElement("VirtualJoystick")->Rect()->ScreenRect();
    // The touch lands 25 pixels from the centre of the pad. The base moves there, so a touch
    // without a drag gives no direction.
    const Vector2 press = pad.Center() + Vector2(20.0f, -15.0f);
    const UiRect* base = GameDriver::FindElement("Background")->Rect();
    const Vector2 rest = base->ScreenRect().Center();
    before = Place();
    _game->Touch(press, Thumb);
    EXPECT_NEAR(Distance(base->ScreenRect().Center(), press), 0.0f, 0.01f);
    EXPECT_EQ(VirtualJoystick::Direction(), Vector2());
    // The drag is far longer than the pad needs, and the direction still has length 1. The palm
    // then touches and lifts without taking the stick from the thumb.
    _game->Move(press + Vector2(-200.0f, 0.0f), Thumb);
    _game->Touch(pad.Center() + Vector2(60.0f, 60.0f), Palm);
    _game->Lift(Palm);
    EXPECT_NEAR(Distance(VirtualJoystick::Direction(), {-1.0f, 0.0f}), 0.0f, 1e-5f);
    _game->Run(0.5);
    // Half a second at full speed is 3.25 units; the check leaves room for the start.
    EXPECT_LT(Place().x, before.x - 2.4f);
    EXPECT_EQ(Place().y, before.y);
    _game->Lift(Thumb);
    EXPECT_EQ(VirtualJoystick::Direction(), Vector2());
    EXPECT_NEAR(Distance(base->ScreenRect().Center(), rest), 0.0f, 0.01f);
    // The hero stops at once, without gliding on after the finger is lifted.
    before = Place();
    _game->Run(0.2);
    EXPECT_EQ(Place(), before);

    // A battle that ends under the finger doesn't leave the next player walking.
    _game->Touch(press, Thumb);
    _game->Move(press + Vector2(0.0f, 80.0f), Thumb);
    EXPECT_GT(VirtualJoystick::Direction().y, 0.5f);
    // The thumb is still down when the scene changes. The direction is shared by the whole
    // program, so it has to be cleared with the scene.
    Scenes::Load("MainMenu");
    _game->Run(0.1);
    EXPECT_EQ(VirtualJoystick::Direction(), Vector2());
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

// What a player sees: the hero moves evenly over the floor and rests on the screen, whatever the frames are like.
TEST_F(WalkingTest, IsSmoothAtAnyFrameRate) {
    ASSERT_NO_FATAL_FAILURE(EnterTheCave());
    const Vector2 start = _map->GetStartPosition();
    const struct {
        const char* name;
        double frames[2];  // seconds, alternating
        float slowMotion;
    } cases[] = {{"30 fps", {1 / 30.0, 1 / 30.0}, 1.0f},
                 {"60 fps", {1 / 60.0, 1 / 60.0}, 1.0f},
                 {"144 fps", {1 / 144.0, 1 / 144.0}, 1.0f},
                 {"uneven frames", {0.014, 0.019}, 1.0f},
                 {"slow motion", {1 / 60.0, 1 / 60.0}, 0.3f}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // Each case starts from the same place, 8 units before the start position, so that there
        // is floor ahead.
        _player->Node().SetPosition(start - Vector2(8.0f, 0.0f));
        BattleGameplayPause::SetSlowMo(c.slowMotion);
        _game->Hold(Key::D);
        // Slow motion needs more real time for the same walk: at 0.3 the loop lasts 3.3 seconds,
        // which is one second of the game.
        for (double t = 0.0; t < 1.0 / c.slowMotion; t += c.frames[0]) _game->Step(c.frames[0]);  // the camera settles

        Vector2 drawn = Drawn(), seen = Camera::Main()->WorldToScreen(drawn);
        float unevenness = 0.0f, tremble = 0.0f;
        for (int i = 0; i < 40; ++i) {
            _game->Step(c.frames[i % 2]);
            // The frame's own length counts: 0.014 seconds should move the hero 0.091 units and
            // 0.019 seconds 0.1235. Equal steps in uneven frames would fail.
            const float expected = WalkingSpeed * c.slowMotion * static_cast<float>(c.frames[i % 2]);
            const Vector2 nowSeen = Camera::Main()->WorldToScreen(Drawn());
            unevenness = std::max(unevenness, std::fabs(Drawn().x - drawn.x - expected) / expected);
            // The camera follows the hero, so the hero's place on the screen should hardly change
            // from one frame to the next.
            tremble = std::max(tremble, Distance(nowSeen, seen));
            drawn = Drawn(), seen = nowSeen;
        }
        EXPECT_LT(unevenness, 0.01f);
        EXPECT_LT(tremble, 0.1f);  // pixels a frame
        _game->Release(Key::D);
    }
    // Slow motion is shared state, and the last case leaves it on.
    BattleGameplayPause::ClearSlowMo();
}

TEST_F(WalkingTest, ThePlayerSlidesAlongWallsAndCanLeaveThem) {
    ASSERT_NO_FATAL_FAILURE(EnterTheCave());
    // Five cells of floor side by side with rock above all of them.
    const auto isEdge = [this](int x, int y) {
        return _map->GetCaveCellWalkable(x, y) && !_map->GetCaveCellWalkable(x, y + 1);
    };
    CaveCell left{-1, 0};
    for (int y = 0; y < _map->CaveGridRows(); ++y) {
        for (int x = 0, run = 0; x < _map->CaveGridCols(); ++x) {
            // The count restarts with each row and at each cell that is no edge. If cells 7 to 11
            // qualify, it reaches 5 at 11 and the left one is 7. A later find replaces an earlier
            // one.
            run = isEdge(x, y) ? run + 1 : 0;
            if (run == 5) left = {x - 4, y};
        }
    }
    ASSERT_GE(left.x, 0);
    _player->Node().SetPosition(_map->GetCaveCellWorld(left.x, left.y));
    _game->Hold(Key::W);
    _game->Hold(Key::D);
    // One second is enough to reach the wall, so the height measured next is that of a hero who
    // leans on it.
    _game->Run(1.0);

    const float wall = Drawn().y;
    EXPECT_GT(wall, _map->GetCaveCellWorld(left.x, left.y).y + 2.5f);
    // Two keys share the speed: 6.5 / sqrt(2) is about 4.6 units a second to the right. The wall
    // must take the upward part and leave this one whole.
    const float along = WalkingSpeed / std::sqrt(2.0f) * static_cast<float>(GameDriver::FrameTime);
    for (int i = 0; i < 60; ++i) {
        const Vector2 before = Drawn();
        _game->Step();
        EXPECT_NEAR(Drawn().x - before.x, along, along * 0.01f);
        // Exactly equal, since any bouncing against the wall would show as trembling.
        EXPECT_EQ(Drawn().y, wall);
    }
    _game->Release(Key::W);
    _game->Hold(Key::S);
    _game->Run(0.1);
    // A tenth of a second gives about 0.46 units downwards, so a hero who stuck to the wall would
    // fail here.
    EXPECT_LT(Drawn().y, wall - 0.2f);
}

}  // namespace
