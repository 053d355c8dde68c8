// Runs the passive skills in the player's slots: shows rings and glows for all of them, and lets the two area auras
// weaken the enemies around the player. A unit is inside as soon as any part of its body is.
#pragma once

#include <vector>

#include "Battle/Player/SkillLoadout.h"
#include "Battle/Units/BattleUnit.h"

class PlayerStats;

class SkillPassiveAuraHost : public Component {
public:
    static constexpr int Order = 60;  // after all units have moved

    void OnFrame() override;

private:
    struct Aura {
        SkillId id;
        int level;
        float radius;
    };
    struct Members {
        std::vector<Ref<BattleUnit>> curse, frost;
    };
    std::vector<Aura> FindAuras() const;
    void ShowAuras(const std::vector<Aura>& auras);
    void Work(const std::vector<Aura>& auras);
    Members FindMembers(float curseRadius, float frostRadius) const;

    Members _members;  // who was inside in the last frame
    Neighbour<SkillLoadout> _loadout{*this};
    Neighbour<PlayerStats> _stats{*this};
};
