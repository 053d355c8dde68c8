// What the interface's tests share: frames without a window, and pointer events.
#pragma once

#include <gtest/gtest.h>

#include "Engine/App/Screen.h"
#include "Engine/Input/Input.h"
#include "Engine/Scene/World.h"
#include "Engine/UI/Ui.h"

// Gives each test an empty world and a window of 1920 × 1080, where a canvas unit is one pixel.
// Both are shared state, so a test that resizes the window or creates nodes leaves nothing to the
// next.
class UiTest : public testing::Test {
protected:
    void SetUp() override { Screen::SetSize(1920, 1080); }
    void TearDown() override { World::Reset(); }

    // Pointers come before the components' frame, so these see the effects of a press at once;
    // canvases come last and take in what the components changed.
    static void Frame(double delta = 0.02) {
        Input::BeginFrame();
        World::BeginFrame(delta);
        Pointers::Process();
        World::RunFrame();
        World::RunLate();
        Canvas::UpdateAll();
        World::EndFrame();
    }

    // The event is fed before the frame that handles it, so each event costs a frame: a Tap takes
    // two, 0.04 seconds.
    static void Point(Input::PointerChange::Kind kind, Vector2 pixels, int pointer = 1, Vector2 wheel = {}) {
        Input::FeedPointer({kind, pointer, pixels, wheel});
        Frame();
    }
    static void Press(Vector2 pixels, int pointer = 1) { Point(Input::PointerChange::Kind::Press, pixels, pointer); }
    static void Move(Vector2 pixels, int pointer = 1) { Point(Input::PointerChange::Kind::Move, pixels, pointer); }
    static void Release(Vector2 pixels, int pointer = 1) {
        Point(Input::PointerChange::Kind::Release, pixels, pointer);
    }
    static void Tap(Vector2 pixels, int pointer = 1) {
        Press(pixels, pointer);
        Release(pixels, pointer);
    }
};

inline void ExpectRect(const Rect& actual, const Rect& expected, float tolerance = 0.05f) {
    EXPECT_NEAR(actual.x, expected.x, tolerance);
    EXPECT_NEAR(actual.y, expected.y, tolerance);
    EXPECT_NEAR(actual.width, expected.width, tolerance);
    EXPECT_NEAR(actual.height, expected.height, tolerance);
}
