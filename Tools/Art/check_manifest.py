#!/usr/bin/python3
"""Compares the pictures below Resources/Art with the list of those that the game loads: names and sizes.

Lists what is missing, has another size or is loaded by nobody. Returns 1 when there is anything to list; ./check runs
this."""

import pathlib
import re
import struct
import sys

RESOURCES = pathlib.Path(__file__).resolve().parents[2] / 'Resources'

# Path and size; {a,b} and {01..08} stand for each of their values.
WANTED = '''
Art/Monster/upercase_letter/{A..Z}                                                                  128x128
Art/Monster/lowercase_letter/{a..z}                                                                 128x128
Art/Monster/projectile/project_boss_{a..z}                                                          128x64
Art/Monster/projectile/project_{a..z}                                                               64x64

Art/MapTiles/Cave/atlas_tiles_cave_a/floor_16/slices_64/floor_{00..15}                              64x64
Art/MapTiles/Cave/atlas_tiles_cave_a/wall_ring_20/slices_64/wall_{00..19}                           64x64
Art/MapTiles/Cave/atlas_tiles_cave_a/concave_64/wall_concave_{sw,nw,se,ne}                          64x64
Art/MapTiles/Cave/atlas_tiles_cave_a/junction_64/wall_inner_{bl,tl,br,tr}                           64x64

Art/Characters/Hero/pixelpack_a6/move_{DIR}_{00..04}                                                128x128
Art/Characters/Hero/pixelpack_a6/attack_{DIR}_{00..06}                                              128x128
Art/Characters/Hero/pixelpack_a6/gameover_south_{00..06}                                            128x128
Art/Characters/Hero/pixelpack_a6/gameover_{OTHER}_{00..04}                                          128x128
Art/Characters/Hero/blade_m1/blade_{DIR}_{00..06}                                                   128x128
Art/Characters/NPC/Teacher/teacher_npc_rot_{DIR}                                                    128x128

Art/Skills/{PhaseDash,MarkReturn,CycloneBurst,CurseArmorBreak,ManaSurge,UltraSnipe,AcidVenom}_64    64x64
Art/Skills/{BallLightning,Fireball,ChainLightning,FrostField,IceDrop,StunHammer,CharmKiss}_64       64x64
Art/Skills/{SummonMinion,SummonTurret,SummonPet,AuraFocus,AuraMana,AuraPulse}_64                    64x64

Art/VFX/RelicProjectiles/fx_proj_r1_travel_q{1..8}                                                  144x64
Art/VFX/RelicProjectiles/fx_proj_r2_travel_q{1..8}                                                  96x24
Art/VFX/RelicProjectiles/fx_proj_d_travel_q{1..8}                                                   160x160
Art/VFX/RelicProjectiles/fx_melee_m3_shield_{DIR}_q{1..8}                                           144x144
Art/VFX/RelicProjectiles/fx_proj_r1_hit_q{1..8}_{01..08}                                            288x288
Art/VFX/RelicProjectiles/fx_proj_r4_cast_q{1..8}                                                    64x32
Art/VFX/RelicProjectiles/fx_melee_m1_blade_mark                                                     96x96
Art/VFX/RelicProjectiles/fx_proj_{r3,r5}_travel_q1                                                  96x96
Art/VFX/RelicProjectiles/fx_proj_r5_hit_q1_{01,02}                                                  96x96
Art/VFX/RelicProjectiles/fx_proj_{r2,r4}_hit_q1                                                     48x48
Art/VFX/RelicProjectiles/fx_proj_{r1,r5}_cast_q1                                                    64x64
Art/VFX/RelicProjectiles/fx_proj_r2_cast_q{1..8}                                                    128x64
Art/VFX/RelicProjectiles/fx_proj_r3_cast_q1                                                         128x64
Art/VFX/RelicProjectiles/fx_proj_r3_adhere_q1                                                       64x64
Art/VFX/RelicProjectiles/fx_melee_m3_hit_q1                                                         64x64

Art/Items/RelicDrop/relic_drop_t{1..8}                                                              112x112
Art/Items/Consumables/{smallhealthpotion,bighealthpotion,smallmanapotion,bigmanapotion}             64x64
Art/Items/Consumables/{attackscroll,speedscroll,attackspeed,defensivepotion}                        64x64
Art/Items/Consumables/{infoscroll,rebornscroll,XPscroll}                                            64x64
Art/Items/Gold/{fewcoin,somecoin,abagcoin,manycoins,abighoardcoins,astackofgoldbars}                64x64
Art/Items/Diamond/{fewdiamond,manydiamond,somanydiamond}                                            64x64
Art/Items/Chests/{simplebox,advancebox,goldbox,diamondbox}                                          64x64
Art/Map/spelling_altar                                                                              192x256
Art/Tiles/Cave/Features/cave_rune_spring_static_{00..03}                                            64x64
Art/Tiles/Cave/Features/cave_rune_spring_{static,mana}_128                                          128x128
Art/Tiles/Cave/Features/cave_prop_crystal_cluster_anim_{00..03}                                     64x64

Art/UI/main_menu_bg                                                                                 1440x1080
Art/UI/title_brisk_lore_ember_quill                                                                 1600x480
Art/UI/vertical_bar_track                                                                           22x22

Art/VFX/Skills/fx_skill_fireball_{projectile,burn}_{01..04}                                         64x64
Art/VFX/Skills/fx_skill_fireball_cast_{01..04}                                                      96x96
Art/VFX/Skills/fx_skill_fireball_hit_{01..08}                                                       256x256
Art/VFX/Skills/fx_skill_fireball_dot_{01..04}                                                       256x256
Art/VFX/Skills/fx_skill_ice_drop_{status,travel}_{01..04}                                           96x96
Art/VFX/Skills/fx_skill_ice_drop_cast_{01..04}                                                      128x128
Art/VFX/Skills/fx_skill_ice_drop_hit_{01..08}                                                       256x256
Art/VFX/Skills/fx_skill_frost_field_status_{01..04}                                                 96x96
Art/VFX/Skills/fx_skill_stun_hammer_status_{01..04}                                                 128x64
Art/VFX/Skills/fx_skill_stun_hammer_travel_{01..04}                                                 64x64
Art/VFX/Skills/fx_skill_stun_hammer_{cast,hit}_{01..04}                                             96x96
Art/VFX/Skills/fx_skill_summon_minion_{move,attack}_{01..08}_{01..05}                               128x128
Art/VFX/Skills/fx_skill_summon_pet_{move,attack}_{01..04}_{01..05}                                  96x96
Art/VFX/Skills/fx_skill_summon_pet_{cast,spawn}_{01..04}                                            192x192
Art/VFX/Skills/fx_skill_summon_pet_bite_{01..08}                                                    192x192
Art/VFX/Skills/fx_skill_summon_turret_unit_01                                                       192x192
Art/VFX/Skills/fx_skill_summon_turret_projectile_01                                                 32x32
Art/VFX/Skills/fx_skill_summon_turret_launch_{01..04}                                               64x64
Art/VFX/Skills/fx_skill_summon_turret_hit_{01..04}                                                  192x192
Art/VFX/Skills/fx_skill_curse_armor_break_status_{01..08}                                           96x96
Art/VFX/Skills/fx_skill_mark_return_{mark,glow}_01                                                  192x192
Art/VFX/Skills/fx_skill_mark_return_{place,dissolve}_{01..08}                                       192x192
Art/VFX/Skills/fx_skill_mark_return_{cast,arrive}_{01..08}                                          96x96
Art/VFX/Skills/fx_skill_phase_dash_{cast,arrive}_{01..08}                                           96x96
Art/VFX/Skills/fx_skill_cyclone_burst_burst_{01..08}                                                256x256
Art/VFX/Skills/fx_skill_cyclone_burst_cast_{01..08}                                                 96x96
Art/VFX/Skills/fx_skill_cyclone_burst_wind_{01..04}                                                 96x96
Art/VFX/Skills/fx_skill_cyclone_burst_dust_{01..04}                                                 48x48
Art/VFX/Skills/fx_skill_charm_kiss_hit_{01..04}                                                     256x256
Art/VFX/Skills/fx_skill_charm_kiss_cast_{01..04}                                                    96x96

Art/VFX/Status/fx_aura_status_{slow,speed,heal,empower}                                             64x64
Art/VFX/EnemyDeath/vfx_enemy_dissolve_stars_{00..06}                                                256x128
'''

# The game does without these.
OPTIONAL = '''
Art/VFX/RelicProjectiles/fx_proj_r1_travel_{02..04}_q{1..8}                                         144x64
Art/VFX/RelicProjectiles/fx_proj_{r3,r5}_travel_{02..04}_q1                                         96x96
'''

OTHER = 'south-east,east,north-east,north,north-west,west,south-west'


def each(text):
    """The text with every {…} written out."""
    found = re.search(r'\{([^}]*)\}', text)
    if not found:
        return [text]
    inside = {'DIR': 'south,' + OTHER, 'OTHER': OTHER}.get(found[1], found[1])
    if '..' in inside:
        first, last = inside.split('..')
        values = [f'{n:0{len(first)}}' for n in range(int(first), int(last) + 1)] if first.isdigit() else \
                 [chr(c) for c in range(ord(first), ord(last) + 1)]
    else:
        values = inside.split(',')
    return [done for value in values for done in each(text[:found.start()] + value + text[found.end():])]


def listed(table):
    return {path: tuple(map(int, size.split('x')))
            for line in table.split('\n') if line.strip()
            for pattern, size in [line.split()]
            for path in each(pattern)}


def read_size(file):
    """The width and height of an RGBA picture with 8 bits a channel; None for any other file."""
    start = file.read_bytes()[:26]
    if not start.startswith(b'\x89PNG\r\n\x1a\n') or start[24:] != b'\x08\x06':
        return None
    return struct.unpack('>II', start[16:24])


def main():
    wanted, optional = listed(WANTED), listed(OPTIONAL)
    there = {str(p.relative_to(RESOURCES).with_suffix('')): p for p in (RESOURCES / 'Art').rglob('*') if p.is_file()}
    faults = [f'missing  {path}' for path in wanted if path not in there]
    for path, file in sorted(there.items()):
        size = (wanted | optional).get(path)
        if size is None or file.suffix != '.png':
            faults.append(f'surplus  {path}{file.suffix}: Tools/Art/check_manifest.py doesn\'t list it')
        elif (found := read_size(file)) != size:
            found = f'{found[0]}x{found[1]}' if found else 'no RGBA picture'
            faults.append(f'differs  {path}: {found} instead of {size[0]}x{size[1]}')
    print('\n'.join(faults + [f'{len(wanted)} pictures wanted, {len(faults)} faults']))
    return 1 if faults else 0


if __name__ == '__main__':
    sys.exit(main())
