/*
 * Turns a monster into a bomb with a fuse. Step waits until the player is within the arming radius
 * and lights the fuse; from then on it counts down, swells, reddens and shakes the body, and at
 * zero Explode shows the blast, hurts a player still in range and kills the monster. Whether the
 * fuse burns is told by the optional _fuseLeft alone, which also makes the trait drive the unit.
 * Rest puts the fuse out and restores the look.
 */
#include "Battle/Enemies/Traits/LetterTraitSuicideBomb.h"

#include <algorithm>
#include <cmath>

#include "Battle/Enemies/LetterMonster.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Enemies/MonsterMoveSquashVisual.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Units/OutsidePull.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/RingView.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr float SmallestDamage = 8.0f;
// The fuse burns at least as long as a player needs to notice it and to run out of the blast.
constexpr float RunningSpeed = 6.5f, ReactionSeconds = 0.6f;
constexpr float PunchMagnitude = 0.4f, PunchDuration = 0.32f;
constexpr Color WarningRed{1.0f, 0.25f, 0.15f};
constexpr const char* TintName = "SuicideBomb";

constexpr float BlastSeconds = 0.45f;
constexpr int RingOrder = 80, FlashOrder = 79;

// Lives on a node of its own, so the blast plays on after the monster is gone, and destroys that
// node when its time is up.
class BlastView : public Component {
public:
    void Begin(float radius);
    void OnFrame() override;

private:
    float _radius = 0.0f, _life = BlastSeconds;
    RingView* _ring = nullptr;
    SpriteView* _flash = nullptr;
};

void BlastView::Begin(float radius) {
    _radius = std::max(0.5f, radius);
    _ring = &SceneNode::Create("BlastRing", &Node()).Add<RingView>();
    _ring->SetSortingOrder(RingOrder);
    _flash = &SceneNode::Create("BlastFlash", &Node()).Add<SpriteView>();
    _flash->SetSprite(Pictures::SoftDot(32));
    _flash->SetSortingOrder(FlashOrder);
    // Sets size and colours at once, so that ring and flash are never drawn with their defaults.
    OnFrame();
}

void BlastView::OnFrame() {
    _life -= Clock::RealDelta();
    if (_life <= 0.0f) return Node().Destroy();
    const float progress = 1.0f - Math::Clamp01(_life / BlastSeconds);
    const float left = 1.0f - progress;
    // Fast at first, then slowing: at half time left is 0.5 and spread 0.875, so a blast of radius
    // 2 already shows a ring of 1.775.
    const float spread = 1.0f - left * left * left;

    _ring->SetRadius(0.2f + (_radius - 0.2f) * spread);
    _ring->SetWidth(0.28f - 0.22f * progress);
    _ring->SetColors({1.0f, 0.45f, 0.15f, left * 0.95f}, {1.0f, 0.2f, 0.05f, left * 0.55f});

    _flash->Node().SetLocalScale(_radius * (0.4f + 0.75f * spread));
    _flash->SetColor({1.0f, 0.85f, 0.35f, left * 0.9f});
}

}  // namespace

void LetterTraitSuicideBombVfx::Play(Vector2 origin, float radius) {
    SceneNode& node = SceneNode::Create("SuicideBombVfx");
    node.SetPosition(origin);
    node.Add<BlastView>().Begin(radius);
}

void LetterTraitSuicideBomb::Init(int qualityTier, float baseAttackDamage) {
    using namespace LetterTraitTuning;
    _armRadius = SuicideArmRadius(qualityTier);
    _blastRadius = SuicideBlastRadius(qualityTier);
    // With an arming radius of 1.5 and a blast radius of 4.1 the player has 2.6 to run, which
    // takes 0.4 seconds; with the reaction time the fuse lasts at least 1 second, whatever the
    // tier says.
    _fuseSec = std::max(SuicideFuseSec(qualityTier), (_blastRadius - _armRadius) / RunningSpeed + ReactionSeconds);
    _damage = std::max(SmallestDamage, SuicideDamageMul(qualityTier) * baseAttackDamage);
}

void LetterTraitSuicideBomb::Step() {
    if (!_fuseLeft) {
        if (DistanceToPlayer() <= _armRadius) Arm();
        return;
    }
    *_fuseLeft -= Clock::FixedDelta;
    ShowFuse(1.0f - Math::Clamp01(*_fuseLeft / _fuseSec));
    if (*_fuseLeft <= 0.0f) Explode();
}

void LetterTraitSuicideBomb::Arm() {
    _fuseLeft = _fuseSec;
    _shake = {};
    // ShowFuse multiplies this scale anew in each step instead of the current one, or the growth
    // would pile up. Only x is kept, so the scale is taken to be uniform.
    _restScale = Node().LocalScale().x;
    if (auto* gait = Get<MonsterMoveSquashVisual>()) gait->SetHeld(true);
}

// Without a burning fuse there is nothing to undo, and _restScale may not have been taken yet.
void LetterTraitSuicideBomb::Rest() {
    if (!_fuseLeft) return;
    _fuseLeft.reset();
    Node().SetLocalScale(_restScale);
    SpriteTints::ClearOnBody(Node(), TintName);
    if (auto* gait = Get<MonsterMoveSquashVisual>()) gait->SetHeld(false);
}

void LetterTraitSuicideBomb::ShowFuse(float progress) {
    // The square keeps the swelling for the end: at half the fuse only a quarter of the growth
    // shows.
    Node().SetLocalScale(_restScale * (1.0f + (LetterTraitTuning::SuicideScalePeak - 1.0f) * progress * progress));
    const float shake = 0.05f + 0.16f * progress;
    // Wrapped while still a double, because a large time in a float would be too coarse for these
    // fast waves.
    const auto time = static_cast<float>(std::fmod(Clock::RealNow(), 1000.0));
    Shake(Vector2{std::sin(58.0f * time), std::cos(49.0f * time)} * shake);
    SpriteTints::SetOnBody(Node(), TintName, {.towards = WarningRed, .share = 0.35f + 0.65f * progress});
}

// Shakes around the present position, because the monster can be pushed and dragged away meanwhile.
void LetterTraitSuicideBomb::Shake(Vector2 shake) {
    auto* body = Get<PhysicsBody>();
    // Takes the last offset out before adding the new one, so shaking never adds up to a drift. At
    // x 10.1 with an old offset of 0.1, a pull of 0.3 and a new offset of -0.05, it goes to 10.25.
    const Vector2 place = body->Position() + OutsidePull::Consume(body) - _shake + shake;
    const BattleMap* map = BattleMapCache::Current();
    // _shake stays as it is when the move is refused, since the body still stands with the old
    // offset.
    if (map && !map->IsWalkableForMovement(place)) return;
    _shake = shake;
    body->MoveTo(place);
}

void LetterTraitSuicideBomb::Explode() {
    const Vector2 place = Node().Position();
    LetterTraitSuicideBombVfx::Play(place, _blastRadius);
    if (auto* camera = Scene::Find<CameraFollow>()) camera->Punch(PunchMagnitude, PunchDuration);
    // Measured now and not when the fuse was lit, so a player who has left the radius takes
    // nothing.
    if (DistanceToPlayer() <= _blastRadius) {
        Player().TakeThreatDamage(_damage, DamageType::Physical, DamageElement::None, &Node());
    }
    // Comes last, because the damage above still names this node as its source.
    if (auto* monster = Get<LetterMonster>()) monster->DieFromTraitSuicide();
}

void LetterTraits::SuicideBomb(LetterMonster& monster) {
    // The contact damage is read once, here; later changes to it don't reach the bomb.
    monster.Node().Add<LetterTraitSuicideBomb>().Init(monster.QualityTier(), monster.ContactDamage());
}
