/*
 * Shows wind around a unit for as long as its combat buffs report the burst of speed. OnCreate
 * makes two overlays, one at the feet and one around the body; OnLateFrame then pulses and turns
 * them, tints the unit's sprite and drops streaks behind it while it runs. When the buff ends the
 * component destroys itself, and OnDestroy takes the overlays and the tint away.
 */
#include "Battle/Skills/CycloneWind.h"

#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr const char* TintName = "CycloneWind";
constexpr Color WindTint{0.78f, 0.92f, 1.0f, 0.9f}, BodyTint{0.62f, 1.0f, 0.82f}, AuraTint{0.55f, 0.98f, 0.78f, 0.55f};
constexpr SkillPhase Feet{SkillId::CycloneBurst, "wind", {.tint = WindTint, .order = 42, .slowdown = 1.26f}};
constexpr float FeetWidth = 1.45f, AuraWidth = 1.0f, StreakWidth = 0.42f;
constexpr float FeetDegreesPerSecond = 72.0f, AuraDegreesPerSecond = -38.0f;
constexpr float StreakInterval = 0.07f, StreakSeconds = 0.18f;
// Compared with the squared speed, so running starts at about 0.35 units a second.
constexpr float RunningSqrSpeed = 0.12f;

SpriteView& AddDot(SceneNode& node, float width, int order) {
    auto& view = node.Add<SpriteView>();
    view.SetSprite(Pictures::SoftDot(32));
    view.SetSortingOrder(order);
    Pictures::FitWidth(view, width);
    return view;
}

}  // namespace

void CycloneWind::OnCreate() {
    SceneNode& feet = UnitBody::CreateOverlay("CycloneWindFeet", Node());
    feet.SetLocalPosition(Vector3{0.0f, -0.14f, 0.0f});
    // A soft dot stands in when LoopOn reports that it can't play the wind, so _feet has a view
    // either way.
    _feet = Feet.LoopOn(feet, FeetWidth) ? *feet.Get<SpriteView>() : AddDot(feet, FeetWidth, Feet.look.order);

    SceneNode& aura = UnitBody::CreateOverlay("CycloneSpeedAura", Node());
    aura.SetLocalPosition(Vector3{0.0f, 0.02f, 0.01f});
    _aura = AddDot(aura, AuraWidth, 49);
}

void CycloneWind::OnLateFrame() {
    if (!_buffs || !_buffs->IsBurstMoveSpeedActive()) return Destroy();
    // Swings between 0 and 1 about every 0.84 seconds and drives feet, aura and tint in step.
    const float pulse = 0.5f + 0.5f * std::sin(7.5f * static_cast<float>(Clock::Now()));
    _feet->SetColor(WindTint.WithAlpha(0.72f + 0.28f * pulse));
    _feet->Node().Turn(FeetDegreesPerSecond * Clock::Delta());
    _aura->SetColor(AuraTint.WithAlpha(0.28f + 0.3f * pulse));
    _aura->Node().SetLocalScale(0.92f + 0.16f * pulse);
    _aura->Node().Turn(AuraDegreesPerSecond * Clock::Delta());
    if (auto* hero = Get<SpriteView>()) {
        SpriteTints::Of(*hero).Set(TintName, {.towards = BodyTint, .share = 0.38f + 0.2f * pulse});
    }

    const Vector2 velocity = _body ? _body->Velocity() : Vector2{};
    // Standing still pauses the streak timer without resetting it. Past this line the velocity
    // isn't zero, which Streak relies on for its direction.
    if (velocity.SqrLength() < RunningSqrSpeed) return;
    _sinceStreak += Clock::Delta();
    if (_sinceStreak < StreakInterval) return;
    _sinceStreak = 0.0f;
    Streak(velocity, pulse);
}

void CycloneWind::Streak(Vector2 velocity, float pulse) {
    SceneNode& streak = SceneNode::Create("CycloneMoveStreak");
    streak.SetPosition(Vector3{Vector2(Node().DrawnPosition()) - velocity.Normalized() * 0.22f, -0.01f});
    AddDot(streak, StreakWidth, 48).SetColor(BodyTint.WithAlpha(0.35f + 0.3f * pulse));
    streak.DestroyAfter(StreakSeconds);
}

void CycloneWind::OnDestroy() {
    // Streaks aren't tracked here; they go by their own timer.
    if (_feet) _feet->Node().Destroy();
    if (_aura) _aura->Node().Destroy();
    if (auto* hero = Get<SpriteView>()) SpriteTints::Of(*hero).Clear(TintName);
}
