/*
 * Adds a tip to the load screen that points at the button for swapping words. It is done once the
 * confirmation appears under that screen, and skipping the tutorial removes it too.
 */
#include "Battle/Tutorial/SwapLesson.h"

#include "Data/TutorialConfig.h"
#include "Engine/UI/UiRect.h"
#include "Tutorial/TutorialSkipChrome.h"

void SwapLesson::TryBegin(SceneNode& loadScreen) {
    TutorialSkipChrome::Sync();
    if (TutorialConfig::ShouldRunInBattleGuides()) loadScreen.Add<SwapLesson>();
}

void SwapLesson::OnFirstFrame() {
    const SceneNode* swap = Node().FindDescendant("换词Btn");
    // Without the button there is nothing to point at, so no tip is shown.
    if (!swap) return;
    const auto isSwapping = [this] { return Node().FindChild("SwapConfirm") != nullptr; };
    _tip = TutorialCoachMark::Show(
        {*swap->Rect()}, "已会的词可以点击【换词】按钮更换，拼写成功后作为已掌握词汇收录为<nobr>可用法宝</nobr>。",
        {.mode = TutorialCoachMark::Mode::Soft,
         .until = isSwapping,
         .ackLabel = "下一步",
         .sortingOrder = CanvasOrders::SwapTip});
    TutorialSkipChrome::Skipped.Add(this, [this] { Destroy(); });
}

void SwapLesson::OnDestroy() {
    // Closes the tip when the component goes before the player has answered.
    if (_tip) _tip->Close();
}
