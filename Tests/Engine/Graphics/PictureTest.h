// What the drawing tests share: a small picture of the world, 8 pixels to a unit, and questions about its pixels.
#pragma once

#include <gtest/gtest.h>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/SceneNode.h"
#include "Tests/Support/GameDriver.h"

class PictureTest : public testing::Test {
protected:
    static constexpr int Side = 64, PixelsPerUnit = 8;

    void SetUp() override {
        ASSERT_TRUE(_game.CanDraw());
        SceneNode& eye = SceneNode::Create("Camera");
        eye.SetPosition(Vector3{0.0f, 0.0f, -10.0f});
        eye.Add<Camera>().SetSize(0.5f * Side / PixelsPerUnit);
    }

    // One frame, then the colours as they are on the screen, 0 to 255. World coordinates.
    void Draw(double seconds = GameDriver::FrameTime) {
        _game.Step(seconds);
        _picture = _game.Picture();
    }
    Pixel At(Vector2 world) const {
        const Vector2 pixel = world * PixelsPerUnit + Vector2{Side * 0.5f, Side * 0.5f};
        return _picture->Get(Math::FloorToInt(pixel.x), Math::FloorToInt(pixel.y));
    }

    static SpritePtr Square(Color color = Color::White) {  // 1 × 1 unit
        const TexturePtr texture = Texture::Create(4, 4);
        texture->Fill(color);
        return Sprite::Create(texture, 4.0f);
    }
    static SpriteView& Put(SpritePtr sprite, Vector3 position = {}, float scale = 1.0f) {
        SceneNode& node = SceneNode::Create("View");
        node.SetPosition(position);
        node.SetLocalScale(scale);
        SpriteView& view = node.Add<SpriteView>();
        view.SetSprite(std::move(sprite));
        return view;
    }

    GameDriver _game{{.width = Side, .height = Side}};
    TexturePtr _picture;
};

inline void ExpectPixel(Pixel actual, int r, int g, int b, int tolerance = 2) {
    EXPECT_NEAR(actual.r, r, tolerance);
    EXPECT_NEAR(actual.g, g, tolerance);
    EXPECT_NEAR(actual.b, b, tolerance);
}
