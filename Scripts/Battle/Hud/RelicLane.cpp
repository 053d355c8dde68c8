#include "Battle/Hud/RelicLane.h"

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"

namespace {

constexpr Vector2 TopLeft{0.005f, 0.748f};  // under the task card
constexpr float EmptyHeight = 200.0f;

}  // namespace

void RelicLane::Build() {
    const Vector2 size{HudLayout::RelicLaneWidth(*Node().Rect()), EmptyHeight};
    _lane = Ui::Create("RelicPanel", *this, Ui::Place::At(TopLeft, size, {}, {0.0f, 1.0f}));
}

void RelicLane::OnFrame() {
    _lane->Node().SetActive(!SpellingChallengeOverlay::IsBlockingGameHotkeys() &&
                            !Hud().IsOpen(BattleGameplayPause::Settlement));
}
