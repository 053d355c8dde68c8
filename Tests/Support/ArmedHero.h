// The player with everything that fighting needs, and any words as weapons.
#pragma once

#include <string>
#include <vector>

#include "Battle/Player/PlayerAttackRecord.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Player/SkillLoadout.h"
#include "Battle/Relics/Forms/RelicM3OrbitingShieldController.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Tests/Support/TotalsOf.h"

// The reference and the pointers lead to one node and its components. The struct doesn't remove
// the node when it goes, they are good only while the node lives, and a copy means the same hero.
struct ArmedHero {
    static constexpr float BodySize = 1.6f;  // as in the game, where the hero is drawn twice as large

    explicit ArmedHero(Vector2 place = {}) : node(SceneNode::Create("Player")) {
        node.SetTag("Player");
        node.SetPosition(place);
        node.Add<PhysicsBody>();
        node.Add<PlayerCombatBuffs>();
        node.Add<PlayerController>();
        health = &node.Add<PlayerHealth>();
        mana = &node.Add<PlayerMana>();
        stats = &node.Add<PlayerStats>();
        record = &node.Add<PlayerAttackRecord>();
        node.Add<BoxCollider>().SetSize({BodySize, BodySize});
        skills = &node.Add<SkillLoadout>();
        relics = &node.Add<RelicEquipment>();
        // Arm uses relics and stats, so both have to be set by now. It runs before
        // PlayerAutoAttack is added, which thus starts with nothing worn.
        Arm({});
        attack = &node.Add<PlayerAutoAttack>();
        node.Add<RelicM3OrbitingShieldController>();
    }

    // Takes off what was worn. There is room for six letters.
    void Arm(const std::vector<std::string>& words, int tier = 1) {
        // Asks for index 0 until that is refused, so the number worn needn't be known.
        while (relics->TryUnequipToBag(0)) {
        }
        // The order matters, as the first two weapons are the ones that fire. A word that is
        // refused is passed over without notice.
        for (const std::string& word : words) relics->TryEquipDirect(RunRelicItem::Create(-1, word, tier, false, 0));
        // Once, after the last word, so that the stats come from the whole new set.
        stats->Rebuild();
    }

    SceneNode& node;
    PlayerHealth* health;
    PlayerMana* mana;
    PlayerStats* stats;
    PlayerAttackRecord* record;
    SkillLoadout* skills;
    RelicEquipment* relics;
    PlayerAutoAttack* attack;
};
