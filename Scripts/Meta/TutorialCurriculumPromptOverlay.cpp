/*
 * Builds a modal card with two buttons, each of which runs one TutorialConfig function, destroys
 * the overlay and refreshes the main menu. The overlay's node, looked up by name, is the only
 * record that it is open. A third way out is the Skipped event of TutorialSkipChrome, which
 * destroys the overlay without running either function. A small component animates the accepting
 * button and its halo.
 */
#include "Meta/TutorialCurriculumPromptOverlay.h"

#include <fmt/format.h>

#include <cmath>

#include "Data/TutorialConfig.h"
#include "Engine/Scene/SceneNode.h"
#include "Meta/MainMenuController.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"

namespace {

constexpr const char* OverlayName = "TutorialCurriculumPromptOverlay";
constexpr const char* TitleText = "本次更新有新的游戏机制";
constexpr const char* BodyText =
    "本次更新加入了主武器/副武器（详情里可一键切换）与容量条点按卸下等新内容。\n\n"
    "建议先启动一次新手教学，熟悉这些操作；也可以拒绝，自行探索。";
constexpr const char *AcceptLabel = "启动新游戏教学", *DeclineLabel = "拒绝教学自己探索";

constexpr float HaloWidth = 10.0f;
constexpr double PulseSpeed = 3.2;  // radians a second

// Lets the recommended button pulse.
class RecommendPulse : public Component {
public:
    void OnFrame() override {
        // Turns the sine into 0 to 1, with a full cycle about every 1.96 seconds. At a beat of 0.5
        // the grey is 0.91, the halo's alpha 0.34 and its scale 1.025.
        const auto beat = static_cast<float>(0.5 + 0.5 * std::sin(PulseSpeed * (Clock::RealNow() - _start)));
        const float grey = 0.82f + 0.18f * beat;
        buttonImage->SetColor({grey, grey, grey});
        halo->SetColor(Color::White.WithAlpha(0.16f + 0.36f * beat));
        halo->Node().SetLocalScale(1.0f + 0.05f * beat);
    }

    Ref<Image> buttonImage, halo;

private:
    double _start = Clock::RealNow();
};

}  // namespace

void TutorialCurriculumPromptOverlay::Show() {
    if (Scene::FindNode(OverlayName)) return;
    Image& dim = Kit::Modal(OverlayName, CanvasOrders::CurriculumPrompt, UiPalette::P07.WithAlpha(0.88f));
    Image& card = Ui::Panel("Card", dim, {0.18f, 0.22f, 0.82f, 0.78f}, Color::White,
                            GameButtonSprite::CreateButton(UiPalette::SurfaceMain));
    Ui::Label("Title", card, {0.06f, 0.82f, 0.94f, 0.96f}, TitleText,
              {.size = 32.0f, .color = UiPalette::TextPrimary, .bold = true});
    Ui::Label("Body", card, {0.08f, 0.3f, 0.92f, 0.8f}, BodyText,
              {.size = 26.0f, .color = UiPalette::TextSecondary, .alignment = Alignment::TopLeft});

    // The button that ends all lessons may be on the screen: pressing it answers this question, too.
    TutorialSkipChrome::Skipped.Add(&dim, [&dim] { dim.Node().Destroy(); });
    // Makes the click action for either button. The decision runs first and the menu's refresh
    // last, so the menu is refreshed with the answer already given.
    const auto answer = [overlay = Ref<SceneNode>(dim.Node())](void (*decide)()) {
        return [overlay, decide] {
            decide();
            overlay->Destroy();
            MainMenuController::RefreshAfterPlatformReady();
        };
    };
    const Ui::LabelLook label{.size = 28.0f, .color = UiPalette::TextPrimary, .bold = true};
    const Ui::Place acceptPlace{0.06f, 0.07f, 0.48f, 0.26f};
    // The negative inset makes the halo 10 units larger than the button on each side.
    Image& halo = Ui::Panel("RecommendHalo", card, acceptPlace.Inset(-HaloWidth), Color::White.WithAlpha(0.28f),
                            GameButtonSprite::CreateButton(UiPalette::Cta));
    halo.SetHitTarget(false);
    Button& accept = GameButton::Create(fmt::format("Recommend_{}", AcceptLabel), card, acceptPlace, AcceptLabel,
                                        {.fill = UiPalette::Cta, .label = label, .sound = UiAudio::Kind::Confirm},
                                        answer(TutorialConfig::ResetTeachingContent));
    GameButton::Create(fmt::format("Btn_{}", DeclineLabel), card, {0.52f, 0.07f, 0.94f, 0.26f}, DeclineLabel,
                       {.fill = UiPalette::SurfaceCard, .label = label, .sound = UiAudio::Kind::Cancel},
                       answer(TutorialConfig::ApplyOpeningSkipTutorial));
    // OnFrame uses both references without a check, so they have to be set while the component is
    // being added.
    accept.Node().Add<RecommendPulse>([&](RecommendPulse& pulse) {
        pulse.buttonImage = accept.Node().Get<Image>();
        pulse.halo = halo;
    });
}
