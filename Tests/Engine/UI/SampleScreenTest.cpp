// Draws the sample screen and looks at single pixels. With SCREENSHOTS=folder in the environment the pictures stay:
//     SCREENSHOTS=/tmp ./check 'SampleScreen*'
#include <gtest/gtest.h>

#include <cstdlib>

#include "Engine/App/Application.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/UI/UiRibbon.h"
#include "Tests/Engine/UI/SampleScreen.h"
#include "Tests/Support/TestFonts.h"

namespace {

// Runs each test at both window sizes given at the end. A test builds its scene, steps the
// application without a window and compares pixels of the captured picture with colours, so
// positions come from ScreenRect in pixels, not from canvas units.
class SampleScreenTest : public testing::TestWithParam<std::pair<int, int>> {
protected:
    void SetUp() override {
        const auto [width, height] = GetParam();
        Application::Start({.title = "Sample", .width = width, .height = height, .headless = true});
        // Skipping in SetUp leaves out the test's body, but TearDown still runs and stops the
        // application.
        if (!Renderer::IsRunning()) GTEST_SKIP() << "this machine can't draw";
        TestFonts::Install();
    }
    void TearDown() override { Application::Stop(); }

    // Steps two frames before capturing, so changes made by the test have passed through a whole
    // frame before the one that is looked at. Each call replaces the picture.
    void Draw() {
        Application::Step(0.016);
        Application::Step(0.016);
        _picture = Renderer::Capture();
        ASSERT_TRUE(_picture);
        if (const char* folder = std::getenv("SCREENSHOTS")) {
            // The name holds only the width, so a second Draw in the same test overwrites the
            // first file.
            _picture->SavePng(std::string(folder) + "/sample-" + std::to_string(GetParam().first) + ".png");
        }
    }
    Pixel At(float x, float y) const { return _picture->Get(Math::FloorToInt(x), Math::FloorToInt(y)); }
    // Allows a difference of 2 in 255 for rounding in each colour channel; alpha isn't compared.
    static bool IsNear(Pixel a, Color color) {
        const Pixel b = Pixel::From(color);
        return std::abs(a.r - b.r) <= 2 && std::abs(a.g - b.g) <= 2 && std::abs(a.b - b.b) <= 2;
    }
    // How many pixels of a rectangle have this colour.
    int Count(const Rect& area, Color color) const {
        int count = 0;
        // Walks in steps of one pixel from a start that may lie between pixels; the far edge is
        // left out. From 10.5 to 14.5 it visits the rows 10 to 13.
        for (float y = area.y; y < area.Max().y; ++y) {
            for (float x = area.x; x < area.Max().x; ++x) count += IsNear(At(x, y), color);
        }
        return count;
    }

    TexturePtr _picture;
};

}  // namespace

TEST_P(SampleScreenTest, ShowsEveryElementInItsPlace) {
    const SampleScreen::Parts parts = SampleScreen::Build();
    // Halfway down, rows are cut off at both ends of the window, which the check of the edge below
    // needs.
    parts.list->SetPosition(0.5f);
    Draw();
    const auto find = [&](const char* name) { return parts.canvas->Node().FindDescendant(name)->Rect()->ScreenRect(); };

    // Rows end where the list's window ends.
    const Rect list = find("List"), window = parts.list->Viewport()->ScreenRect();
    EXPECT_GT(Count(window, SampleScreen::Card), 0.4f * window.width * window.height);
    // Looks at the strip between the frame's lower edge and the window's, less a pixel at either
    // end. The inset of 4 units is 2.7 pixels at 1280 × 720, so one row of pixels remains to be
    // checked there.
    EXPECT_EQ(Count({list.x, list.y + 1.0f, list.width, window.y - list.y - 2.0f}, SampleScreen::Card), 0);

    // A thin outline is there on all four sides, whatever the scale.
    const Rect field = find("Field");
    const Color line = SampleScreen::Faint;
    // Each strip reaches 2 pixels to both sides of an edge and is one pixel wide. The outline's
    // single unit is 0.67 pixels in the small window and 1.12 in the large one, so its exact row
    // or column varies.
    EXPECT_GT(Count({field.x - 2.0f, field.Center().y, 4.0f, 1.0f}, line), 0);
    EXPECT_GT(Count({field.Max().x - 2.0f, field.Center().y, 4.0f, 1.0f}, line), 0);
    EXPECT_GT(Count({field.Center().x, field.y - 2.0f, 1.0f, 4.0f}, line), 0);
    EXPECT_GT(Count({field.Center().x, field.Max().y - 2.0f, 1.0f, 4.0f}, line), 0);

    // Letters are drawn in their own colours, and a group fades them like everything else.
    EXPECT_GT(Count(find("Title"), Color::White), 100);
    // This is the colour that the markup in the story gives to one word. Blended edge pixels don't
    // count, hence the low limit.
    EXPECT_GT(Count(find("Story"), Color::FromBytes(0x5A, 0xC8, 0xFA)), 10);
    parts.canvas->Node().Add<UiGroup>().SetAlpha(0.5f);
    Draw();
    // Only the backdrop lies in this corner. At half alpha over black its bytes 18, 23, 36 become
    // about 9, 11, 18.
    EXPECT_TRUE(IsNear(At(2.0f, 2.0f), SampleScreen::Deep * 0.5f));
    EXPECT_EQ(Count(find("Title"), Color::White), 0);
    // The list alone has 30 rows, so the limit holds only if elements share batches.
    EXPECT_LT(Renderer::LastFrame().batches, 30);
}

TEST_P(SampleScreenTest, FlyingIconDrawsItsRibbonBehindItself) {
    Canvas& canvas = Canvas::Create("Hud", 0);
    Image& icon = Ui::Panel("Icon", canvas, Ui::Place::At({0.5f, 0.5f}, {56.0f, 56.0f}), Color::White);
    // Both ends of the gradient are the same red, so the ribbon can be compared at any point along
    // it.
    icon.Node().Add<UiRibbon>().SetColors(Gradient(Color(1, 0, 0, 1), Color(1, 0, 0, 1)));
    for (int i = 0; i < 10; ++i) {
        icon.Rect().SetAnchoredPosition({static_cast<float>(i) * 30.0f, 0.0f});
        Application::Step(0.016);
    }
    // Captures directly, because Draw would step two more frames with the icon at rest.
    _picture = Renderer::Capture();
    const Rect box = icon.Rect().ScreenRect();
    EXPECT_TRUE(IsNear(At(box.Center().x, box.Center().y), Color::White));
    // Half a width left of the icon is 56 units behind its centre, on the path of 270 units it has
    // just flown. Ahead of it nothing may be drawn.
    EXPECT_TRUE(IsNear(At(box.x - 0.5f * box.width, box.Center().y), {1, 0, 0}));
    EXPECT_TRUE(IsNear(At(box.Max().x + 3.0f, box.Center().y), Color::Black));
    // When the icon rests, the ribbon disappears after its points' lifetime.
    for (int i = 0; i < 5; ++i) Application::Step(0.08);
    // Five steps make 0.4 seconds. The icon hasn't moved meanwhile, so the old box still tells
    // where to look.
    _picture = Renderer::Capture();
    EXPECT_TRUE(IsNear(At(box.x - 0.5f * box.width, box.Center().y), Color::Black));
}

INSTANTIATE_TEST_SUITE_P(Sizes, SampleScreenTest, testing::Values(std::pair{1280, 720}, std::pair{2400, 1080}));
