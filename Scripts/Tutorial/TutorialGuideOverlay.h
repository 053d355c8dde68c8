// The card with which lessons, and a few screens of the menu, tell or ask something: a title, a text, one button or
// two. It closes by its buttons only.
#pragma once

#include <functional>
#include <string>

#include "Engine/Scene/SceneNode.h"
#include "UI/CanvasOrders.h"

namespace TutorialGuideOverlay {

struct Card {
    std::string title, body;
    bool isBlocking = true;  // false: the screen around it stays usable
    std::function<void()> onContinue;
    std::string confirmLabel;        // empty: "知道了", or "关闭" when it isn't blocking
    std::function<void()> onCancel;  // none: there is no such button
    std::string cancelLabel;         // empty: "取消"
    int sortingOrder = CanvasOrders::GuideCard;
};

// Destroying the node closes the card without an answer.
Ref<SceneNode> Show(Card card);

}  // namespace TutorialGuideOverlay
