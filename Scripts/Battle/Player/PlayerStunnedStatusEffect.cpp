/*
 * Plays a looping picture sequence of stars at the player's head for as long as the effect lasts.
 * ApplyOrRefresh is the entry; UnitEffect then drives StunStars, which sets up its sprite once and
 * on each tick picks a frame and moves to the unit. The frames are shared by all of these effects.
 */
#include "Battle/Player/PlayerStunnedStatusEffect.h"

#include "Battle/Feedback/FramePlayer.h"
#include "Battle/Feedback/SkillVfxArt.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"

namespace {

constexpr const char* StatusPhase = "status";
constexpr int MostFrames = 4;
constexpr float Slower = 0.8f;                // than over a monster
constexpr float StatusSizeMul = 1.0f / 3.0f;  // likewise
constexpr float FallbackHeadOffsetY = 0.95f;
constexpr float HeadNestFromCrownY = 0.32f;  // the stars circle around the head, not above it
constexpr float HeadZ = -0.04f;
constexpr int SortingOrder = 94;
constexpr Color StarTint{1.0f, 0.96f, 0.35f};

ProcessState<std::vector<SpritePtr>> s_frames{
    [] { return SkillVfxArt::LoadPhaseFrames(SkillId::StunHammer, StatusPhase, MostFrames); }};

class StunStars : public UnitEffect {
public:
    static constexpr int Order = PlayerBattleVisual::Order + 1;

protected:
    void OnBegin() override {
        auto& view = Node().Add<SpriteView>();
        // Relies on ApplyOrRefresh, which starts no effect when there are no frames.
        view.SetSprite(s_frames->front());
        view.SetColor(StarTint);
        view.SetSortingOrder(SortingOrder);
        const float width = SkillVfxArt::GetWorldWidth(SkillId::StunHammer, StatusPhase) * StatusSizeMul;
        Pictures::FitWidth(view, width);
        // A tick of no length puts the stars in place at once, instead of leaving them at the
        // node's first position until the next tick.
        OnTick(0.0f);
    }
    void OnRenewed() override {
        _player.Restart();
        OnTick(0.0f);
    }
    void OnTick(float delta) override {
        Get<SpriteView>()->SetSprite((*s_frames)[_player.Loop(delta, s_frames->size())]);
        Node().SetPosition(Unit().Position() + Vector3{0.0f, CrownY() - HeadNestFromCrownY, HeadZ});
    }

private:
    // Height of the top of the body above the unit's position. The unit's own sprite comes first,
    // then its visible bounds, then a fixed height, which puts the stars at 0.95 - 0.32 = 0.63.
    float CrownY() const {
        const auto* hero = Unit().Get<SpriteView>();
        const auto body = hero && hero->GetSprite() ? hero->WorldBounds() : UnitBody::VisibleBounds(&Unit());
        return body ? body->max.y - Unit().Position().y : FallbackHeadOffsetY;
    }

    FramePlayer _player{Slower * SkillVfxArt::GetSequenceFps(SkillId::StunHammer, StatusPhase)};
};

}  // namespace

void PlayerStunnedStatusEffect::ApplyOrRefresh(SceneNode* player, float durationSec) {
    // Without pictures the stun simply shows no stars.
    if (s_frames->empty()) return;
    UnitEffect::Apply<StunStars>(player, "PlayerStunnedStatus", durationSec, UnitEffect::Renew::KeepLonger);
}
