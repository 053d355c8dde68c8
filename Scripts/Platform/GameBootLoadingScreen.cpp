/*
 * Shows a boot screen whose bar follows the reported progress at a limited speed. Its state is one
 * process-wide record: the public functions set the target and the text, and a ticker on the
 * canvas moves the bar each frame. Show claims the screen until Hide, which destroys it. A screen
 * opened by SetProgress alone is unclaimed and closes itself 5 seconds after the last report.
 */
#include "Platform/GameBootLoadingScreen.h"

#include <string>

#include <fmt/format.h>

#include "Engine/Base/SharedState.h"
#include "Engine/Resources/Resources.h"
#include "Engine/UI/Ui.h"
#include "UI/CanvasOrders.h"
#include "UI/UiPalette.h"

namespace {

constexpr float BarSpeed = 0.85f;         // of the whole bar per second
constexpr double LongestUnclaimed = 5.0;  // seconds after the last report
constexpr Color BackgroundColor{0.04f, 0.05f, 0.09f};
constexpr Color FooterColor{0.02f, 0.03f, 0.06f, 0.88f};
constexpr Color MissingTitleColor{0.12f, 0.14f, 0.22f};

// The numbers and the text outlive the canvas, so a screen built later begins with what the former
// one left unless Show resets it.
struct BootScreen {
    Ref<SceneNode> root;
    Ref<UiRect> fill;
    Ref<UiText> statusText, percentText;
    float display01 = 0.0f;  // what the bar shows
    float target01 = 0.0f;   // where it is going
    std::string status;
    bool claimed = false;     // opened by Show, whose caller will call Hide
    double lastReport = 0.0;  // real time
};
ProcessState<BootScreen> s_screen;

void ApplyVisual() {
    BootScreen& screen = *s_screen;
    // The fill's right anchor is the progress itself: 0.4 makes it 40% of the inner frame's width.
    if (screen.fill) screen.fill->SetAnchors({0.0f, 0.0f}, {Math::Clamp01(screen.display01), 1.0f});
    if (screen.statusText) screen.statusText->SetText(screen.status);
    if (screen.percentText) {
        screen.percentText->SetText(fmt::format("{}%", Math::RoundToInt(screen.display01 * 100.0f)));
    }
}

class GameBootLoadingScreenTicker : public Component {
public:
    void OnFrame() override {
        BootScreen& screen = *s_screen;
        // An empty bar needs about 1.2 seconds to fill, even if the target jumps to 1 at once.
        screen.display01 = Math::MoveTowards(screen.display01, screen.target01, BarSpeed * Clock::RealDelta());
        ApplyVisual();
        // A SetProgress that came after Hide has opened the screen again: nobody else would close it.
        if (!screen.claimed && Clock::RealNow() - screen.lastReport > LongestUnclaimed) GameBootLoadingScreen::Hide();
    }
};

void EnsureUi() {
    BootScreen& screen = *s_screen;
    if (screen.root) return;
    Canvas& canvas = Canvas::Create("GameBootLoadingScreen", CanvasOrders::BootScreen);
    // The screen has to outlast the loading of the next scene.
    canvas.Node().KeepAcrossScenes();
    screen.root = canvas.Node();

    // Stays a hit target, unlike the footer and the parts of the bar, so that touches end here.
    Ui::Panel("Background", canvas, {}, BackgroundColor);
    const SpritePtr title = Resources::LoadSprite("Art/UI/title_brisk_lore_ember_quill");
    // Without the sprite, a dark tint replaces the white that would otherwise fill the area.
    Ui::Picture("TitleArt", canvas, {0.08f, 0.28f, 0.92f, 0.92f}, title, title ? Color::White : MissingTitleColor);
    Ui::Panel("Footer", canvas, {0.0f, 0.0f, 1.0f, 0.28f}, FooterColor).SetHitTarget(false);
    Ui::Label("GameTitle", canvas, {0.1f, 0.18f, 0.9f, 0.26f}, "字阵奇旅：烬灯秘匣",
              {.size = 36.0f, .color = UiPalette::TextPrimary, .bold = true});

    Image& frame = Ui::Panel("BarFrame", canvas, {0.18f, 0.1f, 0.82f, 0.145f}, {0.18f, 0.22f, 0.3f});
    frame.SetHitTarget(false);
    Image& inner = Ui::Panel("BarInner", frame, Ui::Place().Inset(4.0f), {0.08f, 0.1f, 0.14f});
    inner.SetHitTarget(false);
    Image& fill = Ui::Panel("Fill", inner, {0.0f, 0.0f, 0.0f, 1.0f}, {0.35f, 0.72f, 0.95f});
    fill.SetHitTarget(false);
    fill.Rect().SetPivot({0.0f, 0.5f});
    screen.fill = fill.Rect();

    screen.statusText = Ui::Label("Status", canvas, {0.12f, 0.035f, 0.72f, 0.09f}, "",
                                  {.size = 26.0f, .color = {0.85f, 0.88f, 0.94f}, .alignment = Alignment::MiddleLeft});
    screen.percentText = Ui::Label("Percent", canvas, {0.72f, 0.035f, 0.88f, 0.09f}, "",
                                   {.size = 26.0f, .color = {0.75f, 0.9f, 1.0f}, .alignment = Alignment::MiddleRight});
    canvas.Node().Add<GameBootLoadingScreenTicker>();
    screen.status = "正在启动…";
    // The bar starts at the former target. After a Hide at 0.9, a late SetProgress thus opens the
    // screen at 90% and not at zero.
    screen.display01 = screen.target01;
    ApplyVisual();
}

}  // namespace

bool GameBootLoadingScreen::IsActive() { return s_screen->root && s_screen->root->IsActive(); }

void GameBootLoadingScreen::Show() {
    // Set before the early return: Show also takes over a screen that SetProgress opened, which
    // then keeps its progress and no longer closes itself.
    s_screen->claimed = true;
    if (IsActive()) return;
    EnsureUi();
    s_screen->display01 = s_screen->target01 = 0.0f;
    ApplyVisual();
    s_screen->root->SetActive(true);
}

void GameBootLoadingScreen::SetProgress(float progress01, std::string_view status) {
    // Comes before the new target is stored, so a newly built bar moves from the old target to the
    // new one.
    EnsureUi();
    s_screen->target01 = Math::Clamp01(progress01);
    s_screen->lastReport = Clock::RealNow();
    // An empty status keeps the former text.
    if (!status.empty()) s_screen->status = status;
    ApplyVisual();
}

void GameBootLoadingScreen::Hide() {
    // The claim ends even when there is no screen, so that one opened by a later report can close
    // itself.
    s_screen->claimed = false;
    if (s_screen->root) s_screen->root->Destroy();
}
