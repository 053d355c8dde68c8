// What a consumable does to the player who uses it: potions heal little by little, strengthen for a while or act at once.
// A second strengthening one of a kind that still works makes it last longer, not stronger.
#pragma once

#include <vector>

#include "Core/ItemType.h"
#include "Engine/Scene/Component.h"

class PlayerDurationBuffIndicators;
class PlayerHealth;
class PlayerMana;
class PlayerStats;
struct PlayerTotals;

class PlayerPotionEffects : public Component {
public:
    void Begin(ItemType type);

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;  // ends all effects and takes their bonuses back

private:
    struct Buff {
        ItemType type;
        float remaining;  // real seconds: potions run out while a panel pauses the game
        float PlayerTotals::*total;
        float bonus;
    };
    struct Heal {
        float total, duration;
        float elapsed = 0.0f, healed = 0.0f;  // game seconds, hit points
    };

    void BeginHeal(ItemType type);
    void HealLittleByLittle(float delta);
    void Strengthen(ItemType type, float PlayerTotals::*total, float bonus);
    void RunDownBuffs(float delta);

    std::vector<Buff> _buffs;  // each kind once
    std::vector<Heal> _heals;

    Neighbour<PlayerDurationBuffIndicators> _indicators{*this};
    Neighbour<PlayerHealth> _health{*this};
    Neighbour<PlayerMana> _mana{*this};
    Neighbour<PlayerStats> _stats{*this};
};
