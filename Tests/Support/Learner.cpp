/*
 * Finds out what a finger would really hit and plays the lessons through GameDriver's taps.
 * Reaching and pressing go by the topmost element at the middle of the target, so something
 * covered counts as out of reach. Following a tip notes its text and then taps.
 */
#include "Tests/Support/Learner.h"

#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiRect.h"
#include "Engine/UI/UiText.h"
#include "Tutorial/TutorialCoachMark.h"

namespace {

// A node lies within itself; null lies within nothing.
bool IsWithin(const SceneNode* node, const SceneNode& whole) {
    while (node && node != &whole) node = node->Parent();
    return node != nullptr;
}

}  // namespace

bool Learner::CanReach(const SceneNode& element) {
    const SceneNode* hit = Pointers::ElementAt(element.Rect()->ScreenRect().Center());
    return hit && (IsWithin(hit, element) || IsWithin(&element, *hit));  // a text lets pointers through to its button
}

bool Learner::Press(GameDriver& game, const SceneNode* element) {
    if (!element || !CanReach(*element)) return false;
    if (const auto* button = element->Get<Button>(); button && !button->IsInteractable()) return false;
    game.Tap(element->Rect()->ScreenRect().Center());
    return true;
}

bool Learner::IsTaught() { return Scene::Find<TutorialCoachMark>() != nullptr; }

bool Learner::FollowTip() {
    // Declines to close the lessons, so that they go on.
    if (GameDriver::FindElement("关闭新手引导？")) return _game.Tap("取消");
    const auto* mark = Scene::Find<TutorialCoachMark>();
    const SceneNode* tip = mark ? mark->Node().FindDescendant("Tip") : nullptr;
    if (!tip) return false;
    const std::string text = tip->Get<UiText>()->Text();
    // A tip that stays up over several calls is noted once.
    if (_read.empty() || _read.back() != text) _read.push_back(text);
    const SceneNode* button = mark->Node().FindDescendant("Ack");
    if (!button) button = mark->Node().FindDescendant("HoleFrame");
    _game.Tap(button->Rect()->ScreenRect().Center());
    return true;
}
