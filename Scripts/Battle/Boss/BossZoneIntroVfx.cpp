/*
 * Shows the banner that announces a word boss, with a red vignette, slow motion, sound and a
 * camera punch. Show builds the canvas and starts CoPlay, which fades in, holds and hands over to
 * CoLeave, which fades out and destroys the node. Game events can cut this short through
 * LeaveEarly. The group's alpha is the state the routines share, and destroying the node ends the
 * slow motion however the intro comes to its end.
 */
#include "Battle/Boss/BossZoneIntroVfx.h"

#include <cmath>

#include "Audio/GameAudio.h"
#include "Audio/GameMusic.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/UI/Ui.h"
#include "UI/CanvasOrders.h"
#include "UI/UiPalette.h"

namespace {

// Seconds.
constexpr float FadeIn = 0.28f;
// Together with both fades the intro lasts 4.88 seconds of real time.
constexpr float Hold = 4.0f;
constexpr float FadeOut = 0.6f, EarlyFadeOut = 0.2f;

constexpr float OutlineWidth = 0.7f;
constexpr float SlowMoScale = 1.0f / 3.0f;
constexpr float ShakeMagnitude = 0.5f, ShakeSeconds = 0.4f;

constexpr float VignetteMaxAlpha = 0.72f;
constexpr float VignettePulseSpeed = 7.5f;  // radians a second

constexpr Vector2 BannerRest{0.0f, -168.0f};
constexpr Vector2 BannerStart{0.0f, -128.0f};
constexpr float BannerWidth = 920.0f, TextWidth = 880.0f;
constexpr float ThreatLineRoom = 40.0f;
constexpr float SmallestText = 14.0f;  // long examples shrink, and end in dots at last

// Derived from the palette's warning colour, with green and blue lowered to make it redder.
// Clamped, as the added red could exceed 1.
Color VignetteColor(float alpha) {
    using UiPalette::Warning;
    return {Math::Clamp01(Warning.r + 0.15f), Warning.g * 0.35f, Warning.b * 0.3f, Math::Clamp01(alpha)};
}

}  // namespace

void BossZoneIntroVfx::Show(const std::string& english, const std::string& definition, const std::string& phraseExample,
                            const std::string& threatLine) {
    auto& intro = SceneNode::Create("BossZoneIntroVfx").Add<BossZoneIntroVfx>();
    // Has to come before the routine starts, since CoPlay uses the group, the banner and the
    // vignette made here.
    intro.Build(english, definition, phraseExample, threatLine);
    intro._playing = intro.Start(intro.CoPlay());

    if (GameAudio* audio = GameAudio::Instance()) audio->PlayBossAppear();
    if (GameMusic* music = GameMusic::Instance()) music->EnterBossEncounter();
    if (CameraFollow* follow = CameraFollow::Main()) follow->Punch(ShakeMagnitude, ShakeSeconds);
}

// Four ways in which the warning can lose its point, all leading to LeaveEarly. Several may come
// for the same intro.
void BossZoneIntroVfx::OnCreate() {
    GameEvents::OnBossKilled.Add(this, [this](int) { LeaveEarly(); });
    GameEvents::OnTaskFailed.Add(this, [this](int) { LeaveEarly(); });
    GameEvents::OnPlayerDefeatPending.Add(this, &BossZoneIntroVfx::LeaveEarly);
    GameEvents::OnRunEnded.Add(this, [this](bool) { LeaveEarly(); });
}

void BossZoneIntroVfx::Build(const std::string& english, const std::string& definition,
                             const std::string& phraseExample, const std::string& threatLine) {
    auto& canvas = SceneNode::Create("Canvas", &Node()).Add<Canvas>();
    canvas.SetSortingOrder(CanvasOrders::BossIntro);
    _group = canvas.Node().Add<UiGroup>();
    // Invisible until CoPlay raises it, so that the banner doesn't flash up before the fade.
    _group->SetAlpha(0.0f);
    _group->SetInteractable(false);
    // The fight goes on beneath the banner, which mustn't catch its input.
    _group->SetTakesHits(false);
    _vignette = Ui::Panel("DangerVignette", canvas, {}, VignetteColor(0.0f), Pictures::Vignette());

    const std::string threat = Text::Trim(threatLine);
    const float room = threat.empty() ? 0.0f : ThreatLineRoom;
    // Without a threat the plate is 248 high and its bars lie at 108 and -108; with one it is 288,
    // and they lie at 128 and -128.
    const float plateHeight = 248.0f + room, barY = plateHeight * 0.5f - 16.0f;
    constexpr Vector2 Middle{0.5f, 0.5f}, Top{0.5f, 1.0f};
    _banner = Ui::Create("Banner", canvas, Ui::Place::At(Top, {BannerWidth, 300.0f + room}, BannerStart, Top));
    LabelsCanvas::SetBanner(*_banner);
    Ui::Panel("Plate", *_banner, Ui::Place::At(Middle, {BannerWidth, plateHeight}),
              UiPalette::SurfaceDeep.WithAlpha(0.62f));
    for (const float y : {barY, -barY}) {
        Ui::Panel("Bar", *_banner, Ui::Place::At(Middle, {840.0f, 5.0f}, {0.0f, y}), UiPalette::Warning);
    }

    // Centred so far below the plate's upper edge.
    const auto line = [&](const std::string& text, float size, Color color, float below, float height) -> UiText& {
        // Measured from the upper edge, so the lines keep their distance from it when the plate
        // grows. The heading, 46 below, is at y = 78 on the low plate and at 98 on the high one.
        const Ui::Place place = Ui::Place::At(Middle, {TextWidth, height}, {0.0f, plateHeight * 0.5f - below});
        UiText& label = Ui::Label("Text", *_banner, place, text,
                                  {.size = size,
                                   .color = color,
                                   .smallest = SmallestText,
                                   .wrap = false,
                                   .overflow = Overflow::Ellipsis,
                                   .tags = false});
        label.SetOutline(OutlineWidth, UiPalette::P07);  // the fight is seen through the plate
        return label;
    };
    line("发现单词BOSS！", 42.0f, UiPalette::Warning, 46.0f, 52.0f).SetBold(true);
    line(english.empty() ? "?" : english, 54.0f, UiPalette::White, 96.0f, 64.0f).SetBold(true);
    // A meaning of nothing but spaces gets no line. The lines below keep their places all the
    // same.
    if (const std::string meaning = Text::Trim(definition); !meaning.empty()) {
        line(meaning, 26.0f, {0.85f, 0.88f, 0.92f}, 142.0f, 40.0f);
    }
    if (!threat.empty()) line(threat, 28.0f, {1.0f, 0.78f, 0.42f}, 186.0f, 40.0f).SetBold(true);
    if (const std::string phrase = Text::Trim(phraseExample); !phrase.empty()) {
        // The threat line covers 166 to 206 below the edge. The example moves down to begin at
        // 210, or takes that room itself when there is no threat.
        const float below = threat.empty() ? 182.0f : 232.0f;
        UiText& example = line("例句：" + phrase, 22.0f, {0.78f, 0.82f, 0.88f, 0.95f}, below, 44.0f);
        TextStyle style = example.Style();
        style.italic = true;
        example.SetStyle(style);
    }
}

void BossZoneIntroVfx::ShowVignette(float strength) { _vignette->SetColor(VignetteColor(VignetteMaxAlpha * strength)); }

// Counts in real time, because the slow motion it sets would otherwise stretch the intro to three
// times its length.
Routine BossZoneIntroVfx::CoPlay() {
    BattleGameplayPause::SetSlowMo(SlowMoScale);
    for (float t = 0.0f; t < FadeIn; t += Clock::RealDelta()) {
        const float k = t / FadeIn;
        _group->SetAlpha(k);
        ShowVignette(k);
        _banner->SetAnchoredPosition(Math::Lerp(BannerStart, BannerRest, k));
        co_await NextFrame();
    }
    // The loop ends before k has reached 1, so the final values are set by hand.
    _group->SetAlpha(1.0f);
    _banner->SetAnchoredPosition(BannerRest);
    for (float t = 0.0f; t < Hold; t += Clock::RealDelta()) {
        // The strength swings between 0.56 and 1, which makes an alpha of about 0.40 to 0.72.
        ShowVignette(0.78f + 0.22f * std::sin(VignettePulseSpeed * t));
        co_await NextFrame();
    }
    co_await CoLeave(FadeOut);
}

// Fades from the alpha reached so far, so that leaving in the middle of the fade-in doesn't light
// the banner up first. The game's speed follows the alpha: at 0.5 it is two thirds, and it nears 1
// as the banner goes.
Routine BossZoneIntroVfx::CoLeave(float seconds) {
    const float shown = _group->Alpha();
    for (float t = 0.0f; t < seconds; t += Clock::RealDelta()) {
        const float k = shown * (1.0f - t / seconds);
        _group->SetAlpha(k);
        ShowVignette(k);
        BattleGameplayPause::SetSlowMo(Math::Lerp(1.0f, SlowMoScale, k));
        co_await NextFrame();
    }
    Node().Destroy();
}

// The boss or the player has fallen, or the run is over: nobody needs the warning any more.
void BossZoneIntroVfx::LeaveEarly() {
    // The old routine has to stop first, or both would set alpha and speed in the same frames. A
    // second event restarts the short fade from whatever alpha is left.
    _playing.Stop();
    _playing = Start(CoLeave(EarlyFadeOut));
}

// Ends the slow motion also when the scene ends in the middle of it.
void BossZoneIntroVfx::OnDestroy() { BattleGameplayPause::ClearSlowMo(); }
