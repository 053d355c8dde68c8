// A block of ice falls on the aimed place: it hurts little and freezes for long.
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Skills/SkillFlight.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Units/MonsterCombatState.h"

namespace {

// Drops a block onto the aimed point and, once it lands, strikes and freezes the units in the
// circle. The radius is resolved at the cast, damage and freeze time on landing, from the copied
// cast. The frozen state and its look are separate: the unit's status holds the state,
// FrozenEffect the shell and the tint, and both are given the same seconds.
constexpr float FallHeight = 4.2f, FallSeconds = 0.38f;

constexpr float Slowdown = 1.15f;
constexpr Color IceTint{0.55f, 0.92f, 1.0f, 0.92f}, IceCore{0.78f, 0.98f, 1.0f, 0.88f};
constexpr SpriteTints::Tint Frozen{.towards = {0.25f, 0.72f, 0.88f}, .share = 0.45f, .alpha = 0.89f};

constexpr SkillPhase Cast{SkillId::IceDrop, "cast", {.tint = IceTint, .order = 70, .slowdown = Slowdown}};
constexpr SkillPhase Fall{SkillId::IceDrop, "travel", {.tint = IceCore, .order = 76, .slowdown = Slowdown}};
constexpr SkillPhase Hit{
    SkillId::IceDrop, "hit", {.tint = IceTint, .order = 78, .mostFrames = 8, .slowdown = Slowdown}};
constexpr SkillPhase Shell{SkillId::IceDrop, "status", {.tint = IceTint, .order = 84, .slowdown = 1.0f / 0.75f}};

class FrozenEffect : public UnitEffect {
protected:
    void OnBegin() override {
        _ice = Shell.LoopOn(Node());
        // Puts the shell in place at once instead of waiting for the first tick.
        OnTick(0.0f);
        // The body is tinted only when the shell's loop has started. OnEnd clears the tint by the
        // same Name, so the two must match.
        if (_ice) SpriteTints::SetOnBody(Unit(), Name, Frozen);
    }
    void OnRenewed() override {
        if (_ice) _ice->Restart();
    }
    void OnTick(float) override { KeepAt({0.0f, 0.12f, -0.05f}); }
    void OnEnd() override { SpriteTints::ClearOnBody(Unit(), Name); }

private:
    static constexpr const char* Name = "IceDrop";
    Ref<PictureLoop> _ice;
};

void Land(const SkillCast& cast, float radius) {
    Hit.Play(cast.Point, {.width = 2.0f * radius});
    SkillAudio::PlayIceDropHit();
    const float seconds = IceDropRules::ResolveFreezeDuration(cast.Level);
    for (BattleUnit* unit : BattleTargets::InCircle(cast.Point, radius, SkillStrikes::Friends)) {
        SkillStrikes::Land(cast, *unit, IceDropRules::ResolveDamage(cast.Power, cast.Level),
                           CombatImpactSkillKind::IceDrop);
        // Asked after the strike, since that may have killed the unit; the dead get neither the
        // state nor the shell.
        if (unit->IsDead()) continue;
        SkillStrikes::StatusOf(*unit).SetFrozen(seconds);
        UnitEffect::Apply<FrozenEffect>(&unit->Node(), "IceDropFrozen", seconds, UnitEffect::Renew::KeepLonger);
    }
}

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::IceDrop);
    Cast.Play(cast.Point + Vector2{0.0f, 0.35f});
    const float radius = IceDropRules::ResolveFreezeRadius(cast.Level, cast.Power.range);
    // Starts 4.2 units above the point and falls for 0.38 s, about 11 units a second, whatever the
    // distance to the caster.
    Fall.LoopOn(SkillFlight::Launch("IceDropFall", cast.Point + Vector2{0.0f, FallHeight}, cast.Point, FallSeconds,
                                    [=] { Land(cast, radius); }));
}

}  // namespace

const ActiveSkill SkillCasts::IceDrop = {.Cast = OnCast};
