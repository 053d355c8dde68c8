#include "Tests/Support/Learner.h"

#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/UiText.h"
#include "Tutorial/TutorialCoachMark.h"

bool Learner::IsTaught() { return Scene::Find<TutorialCoachMark>() != nullptr; }

bool Learner::FollowTip() {
    if (GameDriver::FindElement("关闭新手引导？")) return _game.Tap("取消");
    const auto* mark = Scene::Find<TutorialCoachMark>();
    const SceneNode* tip = mark ? mark->Node().FindDescendant("Tip") : nullptr;
    if (!tip) return false;
    const std::string text = tip->Get<UiText>()->Text();
    if (_read.empty() || _read.back() != text) _read.push_back(text);
    const SceneNode* button = mark->Node().FindDescendant("Ack");
    if (!button) button = mark->Node().FindDescendant("HoleFrame");
    _game.Tap(button->Rect()->ScreenRect().Center());
    return true;
}
