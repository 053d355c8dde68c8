// A hammer that flies straight on, and hits and stuns the first enemy in its way.
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Battle/Units/ProjectileLinecastHelper.h"

namespace {

// Sends out a node that moves itself straight on and tests, frame by frame, the stretch it is
// about to cover. OnCast rolls the damage once and hands it with the cast to HammerFlight, which
// keeps its own copies. A wall cuts the stretch before enemies are looked for, so those behind it
// aren't met. The flight ends at a unit, at a wall or, without a hit picture, when its range is
// used up.
constexpr float MuzzleOffset = 0.42f;
constexpr float Speed = 37.4f;
constexpr float Depth = -0.02f;

constexpr float Slowdown = 1.12f;
constexpr Color HammerTint{1.0f, 0.78f, 0.28f, 0.94f}, ShockTint{0.88f, 0.86f, 0.78f, 0.9f};
constexpr SkillPhase Cast{SkillId::StunHammer, "cast", {.tint = HammerTint, .order = 72, .slowdown = Slowdown}};
constexpr SkillPhase Travel{SkillId::StunHammer, "travel", {.tint = HammerTint, .order = 80, .slowdown = Slowdown}};
constexpr SkillPhase Hit{SkillId::StunHammer, "hit", {.tint = ShockTint, .order = 78, .slowdown = Slowdown}};
constexpr SkillPhase Stars{
    SkillId::StunHammer, "status", {.tint = {1.0f, 0.96f, 0.35f}, .order = 92, .slowdown = 1.0f / 0.8f}};

class StunnedEffect : public UnitEffect {
protected:
    void OnBegin() override {
        _stars = Stars.LoopOn(Node());
        OnTick(0.0f);
    }
    void OnRenewed() override {
        if (_stars) _stars->Restart();
    }
    void OnTick(float) override { KeepAt({0.0f, 0.92f, -0.04f}); }

private:
    Ref<PictureLoop> _stars;
};

class HammerFlight : public Component {
public:
    // Has to follow right after the component is added: until then the range left is 0, and the
    // first moving frame would end the flight.
    void Begin(const SkillCast& cast, PlayerStats::Roll roll) {
        _cast = cast;
        _roll = roll;
        _rangeLeft = StunHammerRules::ResolveRange(cast.Level, cast.Power.range);
        Node().SetPosition(Vector3{cast.Origin + cast.Direction * MuzzleOffset, Depth});
        Node().SetRotation(Math::AngleOf(cast.Direction));
        Travel.LoopOn(Node());
    }
    void OnFrame() override {
        const float step = Clock::Delta() * Speed;
        // While the clock stands still there is no stretch to test.
        if (step <= 0.0f) return;
        const Vector2 from = Node().Position();
        // At 60 frames a second a step is about 0.62 units. The whole line is tested and not just
        // its end, or the hammer could jump over something thin.
        const Vector2 to = from + _cast.Direction * step;
        const auto wall = ProjectileLinecastHelper::TryGetWallBlockPoint(from, to, _cast.Player.Get());
        const auto met = BattleTargets::AlongLine(from, wall.value_or(to), SkillStrikes::Friends | Spare::Hidden);
        // Takes the first as the nearest, so the units must come in order along the line.
        if (!met.empty()) return Strike(*met.front());
        if (wall) return End(*wall);

        Node().SetPosition(Vector3{to, Depth});
        // Counted after the move, so the last step isn't shortened and the flight may pass its
        // range by less than one step.
        _rangeLeft -= step;
        if (_rangeLeft <= 0.0f) Node().Destroy();
    }

private:
    void End(Vector2 place) {
        Hit.Play(place, {.degrees = Node().Rotation()});
        Node().Destroy();
    }
    void Strike(BattleUnit& target) {
        End(target.Node().Position());
        SkillAudio::PlayStunHammerHit();
        const float seconds = StunHammerRules::ResolveStunDuration(_cast.Level);
        // State and stars are set before the damage lands, while this blow can't have killed the
        // target yet.
        SkillStrikes::StatusOf(target).SetStunned(seconds);
        UnitEffect::Apply<StunnedEffect>(&target.Node(), "StunHammerStunned", seconds, UnitEffect::Renew::KeepLonger);
        SkillStrikes::LandRolled(_cast, target, _roll, CombatImpactSkillKind::StunHammer);
    }

    SkillCast _cast;
    PlayerStats::Roll _roll;
    float _rangeLeft = 0.0f;
};

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::StunHammer);
    SkillAudio::PlayStunHammerFire();
    Cast.Play(cast.Origin + cast.Direction * MuzzleOffset, {.degrees = Math::AngleOf(cast.Direction)});
    // The roll is made here at the cast and not on impact, so what happens during the flight
    // doesn't change it.
    SceneNode::Create("StunHammerFlight")
        .Add<HammerFlight>()
        .Begin(cast, SkillStrikes::Roll(cast, StunHammerRules::ResolveDamage(cast.Power, cast.Level)));
}

}  // namespace

const ActiveSkill SkillCasts::StunHammer = {.Cast = OnCast};
