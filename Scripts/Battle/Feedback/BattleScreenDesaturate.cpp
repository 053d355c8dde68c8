/*
 * Lays a veil over the screen and lets a coroutine move its alpha. Show takes the veil already in
 * the scene or builds one at alpha 0, and both fading in and fading out go through FadeTo. A fade
 * that ends at 0 destroys the veil's node.
 */
#include "Battle/Feedback/BattleScreenDesaturate.h"

#include "Engine/UI/Ui.h"
#include "UI/CanvasOrders.h"

namespace {

constexpr Color VeilColor{0.82f, 0.82f, 0.84f};

}  // namespace

BattleScreenDesaturate& BattleScreenDesaturate::Show(float targetAlpha, float fadeInSeconds) {
    auto* present = Scene::Find<BattleScreenDesaturate>();
    BattleScreenDesaturate& veil = present ? *present : Build();
    veil.FadeTo(targetAlpha, fadeInSeconds);
    return veil;
}

BattleScreenDesaturate& BattleScreenDesaturate::Build() {
    Canvas& canvas = Canvas::Create("BattleScreenDesaturate", CanvasOrders::DefeatVeil);
    Ui::Panel("GrayOverlay", canvas, {}, VeilColor).SetHitTarget(false);
    auto& group = canvas.Node().Add<UiGroup>();
    group.SetAlpha(0.0f);
    group.SetInteractable(false);
    group.SetTakesHits(false);
    auto& veil = canvas.Node().Add<BattleScreenDesaturate>();
    veil._group = group;
    return veil;
}

void BattleScreenDesaturate::FadeOutAndDestroy(float seconds) { FadeTo(0.0f, seconds); }

void BattleScreenDesaturate::FadeTo(float alpha, float seconds) {
    // Two fades at once would fight over the alpha, and an old fade to 0 would destroy a veil that
    // is being shown again.
    _fade.Stop();
    _fade = Start(CoFade(alpha, seconds));
}

Routine BattleScreenDesaturate::CoFade(float to, float seconds) {
    const float from = _group->Alpha();
    // With 0 seconds the loop is skipped, so nothing is divided by 0 and the alpha jumps to its
    // goal.
    for (float elapsed = Clock::RealDelta(); elapsed < seconds; elapsed += Clock::RealDelta()) {
        _group->SetAlpha(Math::Lerp(from, to, elapsed / seconds));
        co_await NextFrame();
    }
    _group->SetAlpha(to);
    if (to <= 0.0f) Node().Destroy();
}
