// A ball of fire that bursts on the aimed place and sets the enemies there on fire.
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Skills/DamageOverTime.h"
#include "Battle/Skills/SkillFlight.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Engine/Graphics/Pictures.h"

namespace {

// A cast launches a ball from just in front of the caster to the aimed point, and all harm is done
// when that flight ends. OnCast fixes radius and damage up front and copies them, with the cast,
// into the arrival callback, so Explode needs nothing from the ball. Explode shows the blast,
// strikes the units in the circle and puts a Burn on them, whose strength is a share of the same
// damage.
constexpr float MuzzleOffset = 0.38f;
// The shortest flight keeps the ball visible on near aims: at 16 units a second, the 0.18 s win
// for distances under 2.88 units.
constexpr float Speed = 16.0f, ShortestFlight = 0.18f;
constexpr float BurnShare = 0.25f;  // of the blast's damage, each second

constexpr float Slowdown = 1.3f;
constexpr Color FireTint{1.0f, 0.78f, 0.35f, 0.94f}, FireCore{1.0f, 0.95f, 0.72f, 0.92f};
constexpr Color ScorchTint{0.92f, 0.42f, 0.18f, 0.55f};
constexpr Color BallGlow{1.0f, 0.4f, 0.04f, 0.55f}, BurnGlow{1.0f, 0.45f, 0.12f, 0.42f};
constexpr int GlowOrder = 80, GlowPixels = 32;

constexpr SkillPhase Cast{SkillId::Fireball, "cast", {.tint = FireTint, .order = 72, .slowdown = Slowdown}};
constexpr SkillPhase Ball{SkillId::Fireball, "projectile", {.tint = FireCore, .order = 82, .slowdown = 1.45f}};
constexpr SkillPhase Hit{
    SkillId::Fireball, "hit", {.tint = FireTint, .order = 78, .mostFrames = 8, .slowdown = Slowdown}};
constexpr SkillPhase Scorch{SkillId::Fireball, "dot", {.tint = ScorchTint, .order = 36, .slowdown = Slowdown}};
constexpr SkillPhase Flames{SkillId::Fireball, "burn", {.tint = FireCore, .order = 82, .slowdown = 1.0f / 0.85f}};
// Same pictures and same slowdown as Flames, so that the two layers stay in step; change both
// together.
constexpr SkillPhase FlameGlow{SkillId::Fireball, "burn", {.tint = BurnGlow, .order = 81, .slowdown = 1.0f / 0.85f}};

// The light around the flying ball pulses.
class Glow : public Component {
public:
    void OnCreate() override {
        auto& view = Node().Add<SpriteView>();
        view.SetSprite(Pictures::SoftDot(GlowPixels));
        view.SetColor(BallGlow);
        view.SetSortingOrder(GlowOrder);
    }
    void OnFrame() override {
        // The scale swings between 0.76 and 1, nearly four times a second (24 / 6.28). The clock
        // is shared, so several balls pulse together.
        Node().SetLocalScale(0.88f + 0.12f * std::sin(24.0f * static_cast<float>(Clock::Now())));
    }
};

class Burn : public DamageOverTime {
public:
    Burn() : DamageOverTime(3, 1.0f) {}

protected:
    void OnBegin() override {
        Show("BurnGlow", FlameGlow, 1.35f, {0.0f, -0.06f, 0.01f});
        Show("BurnCore", Flames, 0.95f, {});
        Place();
    }
    void OnTick(float delta) override {
        Place();
        // The override takes the place of the base's tick, so without this call the base would no
        // longer get its ticks.
        DamageOverTime::OnTick(delta);
    }

private:
    void Place() { KeepAt({0.0f, 0.22f, -0.04f}); }
    // Adds one looping layer as a child, so that Place moves all layers at once. When the loop
    // can't start, it leaves before the SpriteView is dereferenced.
    void Show(const char* name, const SkillPhase& phase, float size, Vector3 place) {
        SceneNode& part = SceneNode::Create(name, &Node());
        if (!phase.LoopOn(part)) return;
        Pictures::FitWidth(*part.Get<SpriteView>(), 0.75f * size * phase.Width(), Pictures::Fit::LargerSide);
        part.SetLocalPosition(place);
    }
};

void Explode(const SkillCast& cast, float radius, float damage) {
    Hit.Play(cast.Point, {.width = 2.0f * radius});
    Scorch.Play(cast.Point, {.width = 2.0f * radius});
    SkillAudio::PlayFireballHit();
    // The blast spares charmed monsters, the flames don't.
    for (BattleUnit* unit : BattleTargets::InCircle(cast.Point, radius, Spare::Summons)) {
        SkillStrikes::Land(cast, *unit, damage, CombatImpactSkillKind::Fireball);
        // A blast of 40 hands 10 to the burn.
        DamageOverTime::Apply<Burn>(*unit, "FireballBurn", BurnShare * damage);
    }
}

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::Fireball);
    SkillAudio::PlayFireballFire();
    const Vector2 direction = (cast.Point - cast.Origin).NormalizedOr({1.0f, 0.0f}, 0.001f);
    const Vector2 muzzle = cast.Origin + direction * MuzzleOffset;
    Cast.Play(muzzle);

    const float radius = FireballRules::ResolveExplosionRadius(cast.Level, cast.Power.range);
    const float damage = FireballRules::ResolveDamage(cast.Power, cast.Level);
    // From 8 units away the flight takes 0.5 s. The lambda copies what it uses, because the cast
    // is only a reference here and the landing comes later.
    SceneNode& ball = SkillFlight::Launch("FireballFlight", muzzle, cast.Point,
                                          std::max(ShortestFlight, Distance(muzzle, cast.Point) / Speed),
                                          [=] { Explode(cast, radius, damage); });
    // Measured from the muzzle, not taken from the direction above: with an aim nearer than 0.38,
    // the muzzle lies beyond the point and the ball flies back.
    ball.SetRotation(Math::AngleOf(cast.Point - muzzle));
    SceneNode::Create("FireballGlow", &ball).Add<Glow>();
    Ball.LoopOn(SceneNode::Create("FireballCore", &ball));
}

}  // namespace

const ActiveSkill SkillCasts::Fireball = {.Cast = OnCast};
