/*
 * Runs the lesson as a routine on the menu's node: each turn of its loop looks up by name which
 * panels exist and puts a coach mark on the button that leads on. No step counter is kept, so a
 * player who closes a panel gets the fitting hint again.
 */
#include "Meta/TutorialMenuVocabDirector.h"

#include <utility>

#include "Data/TutorialConfig.h"
#include "Engine/Scene/SceneNode.h"
#include "Meta/MainMenuController.h"
#include "Meta/MainMenuNavColors.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Tutorial/TutorialStoryOverlay.h"

namespace {

constexpr const char* PrimaryEnterButtonName = "Tut_VocabEnter_1";
constexpr const char *VocabPanelName = "VocabPanel", *LoadoutName = "RunLoadoutOverlay";

constexpr double LongestSearch = 2.0, Pause = 0.08;  // real seconds
constexpr float RevealMargin = 16.0f;

bool IsThere(const std::string& name) { return Scene::FindNode(name) != nullptr; }

}  // namespace

void TutorialMenuVocabDirector::TryStart(Component& menu) {
    if (GameBootLoadingScreen::IsActive() || !TutorialConfig::ShouldRunMenuVocabPickTeach()) return;
    // A repeated call adds no second director while the menu has one.
    if (IsThere(TutorialStoryOverlay::ObjectName) || menu.Get<TutorialMenuVocabDirector>()) return;
    menu.Node().Add<TutorialMenuVocabDirector>();
}

void TutorialMenuVocabDirector::OnFirstFrame() { Start(Run()); }

void TutorialMenuVocabDirector::OnDisable() {
    // Covers a component that goes away in the middle of a step, with its mark still shown.
    if (_mark) _mark->Close();
}

Routine TutorialMenuVocabDirector::Run() {
    co_await NextFrame();
    co_await NextFrame();
    // Checked before every step: the player may have ended all lessons.
    while (TutorialConfig::ShouldRunMenuVocabPickTeach()) {
        if (IsThere(LoadoutName)) {
            // There is nothing to point at while the loadout is open. Without this wait the loop
            // would spin and never give the frame back.
            co_await NextFrame();
        } else if (!IsThere(VocabPanelName)) {
            co_await CoachUntilNamed(MainMenuNavColors::ButtonOf(MainMenuNavColors::Vocab),
                                     "点「词库选择」，进入小学词库开始教学。", VocabPanelName);
        } else {
            co_await CoachUntilNamed(PrimaryEnterButtonName, "点小学词库的「进入」，开始第一局。", LoadoutName);
        }
    }
    Destroy();
}

// Shows a coach mark on the element until the awaited one exists or the mark was closed.
Routine TutorialMenuVocabDirector::CoachUntilNamed(std::string objectName, std::string tip, std::string awaitedName) {
    Ref<SceneNode> target;
    const double end = Clock::RealNow() + LongestSearch;
    while (!(target = Scene::FindNode(objectName)) && Clock::RealNow() < end) co_await NextFrame();
    if (target) TutorialCoachMark::ScrollToReveal(target->Rect(), RevealMargin);
    co_await NextFrame();

    const std::function<bool()> isDone = [awaitedName] { return IsThere(awaitedName); };
    // The awaited panel may have appeared during the search, and then no mark is needed.
    if (isDone()) co_return;
    _mark = TutorialCoachMark::ShowOrFallback(target ? target->Rect() : nullptr, std::move(tip),
                                              {.mode = TutorialCoachMark::Mode::ForceAction, .until = isDone}, "词库");
    // Waits for the mark rather than for the panel: a mark closed for another reason ends the
    // step, too, and Run chooses anew.
    const std::function<bool()> isClosed = [this] { return !_mark; };
    co_await Until(isClosed);
    co_await RealSeconds(Pause);
}
