// The sounds of skills and summons: which clip belongs to which moment. Sounds that would repeat too fast are left out.
#pragma once

#include <string_view>

enum class SkillId;

namespace SkillAudio {

void Play(std::string_view clipId);
void PlayCast(SkillId id);         // some skills have none
void PlaySummonSpawn(SkillId id);  // likewise

inline void PlayPhaseDashArrive() { Play("skill_phase_dash_arrive"); }
inline void PlayMarkPlace() { Play("skill_mark_return_place"); }
inline void PlayMarkTeleport() { Play("skill_mark_return_teleport"); }
inline void PlayCycloneBurstHit() { Play("skill_cyclone_burst_hit"); }
inline void PlayManaSurgeFire() { Play("skill_mana_surge_fire"); }
inline void PlayManaSurgeHit() { Play("skill_mana_surge_hit"); }
inline void PlayUltraSnipeFire() { Play("skill_ultra_snipe_fire"); }
inline void PlayUltraSnipeHit() { Play("skill_ultra_snipe_hit"); }
inline void PlayFireballFire() { Play("skill_fireball_fire"); }
inline void PlayFireballHit() { Play("skill_fireball_hit"); }
inline void PlayIceDropHit() { Play("skill_ice_drop_hit"); }
inline void PlayStunHammerFire() { Play("skill_stun_hammer_fire"); }
inline void PlayStunHammerHit() { Play("skill_stun_hammer_hit"); }
inline void PlayCharmKissHit() { Play("skill_charm_kiss_hit"); }
inline void PlayTurretFire() { Play("skill_summon_turret_fire"); }
inline void PlayTurretHit() { Play("skill_summon_turret_hit"); }

void PlayChainLightningHitThrottled();
// Minions and the pet share the minimum gap between two sounds.
void PlaySummonFire(bool isPet);
void PlaySummonHit(bool isPet);

}  // namespace SkillAudio
