/*
 * Maps moments of a skill to clip names and passes them to GameAudio. Casts and spawns are looked
 * up in tables by skill, while hits and shots that come in quick succession pass through throttles
 * first. All of them end in SkillAudio::Play, which does nothing as long as there is no GameAudio.
 */
#include "Audio/SkillAudio.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Core/SkillId.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/Clock.h"

namespace {

struct Sound {
    SkillId skill;
    const char* clip;
};
// Skills may share a clip, as AcidVenom does with StunHammer. The search stops at the first match,
// so a second entry for the same skill would never be heard.
constexpr Sound Casts[] = {
    {SkillId::PhaseDash, "skill_phase_dash_cast"},       {SkillId::CycloneBurst, "skill_cyclone_burst_cast"},
    {SkillId::ManaSurge, "skill_mana_surge_cast"},       {SkillId::UltraSnipe, "skill_ultra_snipe_cast"},
    {SkillId::AcidVenom, "skill_stun_hammer_cast"},      {SkillId::BallLightning, "skill_chain_lightning_cast"},
    {SkillId::Fireball, "skill_fireball_cast"},          {SkillId::ChainLightning, "skill_chain_lightning_cast"},
    {SkillId::IceDrop, "skill_ice_drop_cast"},           {SkillId::StunHammer, "skill_stun_hammer_cast"},
    {SkillId::CharmKiss, "skill_charm_kiss_cast"},       {SkillId::SummonMinion, "skill_summon_minion_cast"},
    {SkillId::SummonTurret, "skill_summon_turret_cast"}, {SkillId::SummonPet, "skill_summon_pet_cast"},
};
constexpr Sound Spawns[] = {
    {SkillId::SummonMinion, "skill_summon_minion_spawn"},
    {SkillId::SummonTurret, "skill_summon_turret_spawn"},
    {SkillId::SummonPet, "skill_summon_pet_spawn"},
};

// The array's size is deduced, so tables of different lengths can use the same search. A skill
// that isn't listed stays silent.
template <size_t Count>
void PlayFrom(const Sound (&sounds)[Count], SkillId id) {
    const auto sound = std::ranges::find(sounds, id, &Sound::skill);
    if (sound != std::end(sounds)) SkillAudio::Play(sound->clip);
}

// At most one sound in so many real seconds.
class Throttle {
public:
    explicit Throttle(double interval) : _interval(interval) {}
    void Play(const char* clip) {
        // A sound that comes too early is dropped, not delayed, and doesn't extend the wait. With
        // a gap of 0.08 s, requests at 0, 0.05 and 0.10 s play the first and the third.
        if (Clock::RealNow() - _last < _interval) return;
        _last = Clock::RealNow();
        SkillAudio::Play(clip);
    }

private:
    double _interval;
    double _last = -999.0;
};
struct Throttles {
    // Shots and hits of summons are timed apart, so that a shot doesn't swallow the hit that
    // follows it.
    Throttle chainHit{0.08}, summonFire{0.12}, summonHit{0.18};
};
ProcessState<Throttles> s_throttles;

}  // namespace

void SkillAudio::Play(std::string_view clipId) {
    // Skills share a source with weapon fire, so GameAudio::StopCombatOneShots cuts them too.
    if (GameAudio* audio = GameAudio::Instance()) audio->PlaySkillSfx(clipId);
}

void SkillAudio::PlayCast(SkillId id) { PlayFrom(Casts, id); }

void SkillAudio::PlaySummonSpawn(SkillId id) { PlayFrom(Spawns, id); }

void SkillAudio::PlayChainLightningHitThrottled() { s_throttles->chainHit.Play("skill_chain_lightning_hit"); }

void SkillAudio::PlaySummonFire(bool isPet) {
    s_throttles->summonFire.Play(isPet ? "skill_summon_pet_fire" : "skill_summon_minion_fire");
}

void SkillAudio::PlaySummonHit(bool isPet) {
    s_throttles->summonHit.Play(isPet ? "skill_summon_pet_hit" : "skill_summon_minion_hit");
}
