/*
 * Puts a name to each loss of health that the player's damage event reports. OnHealth compares the
 * new value with the last one and, if it fell, lets Nearest search the scene at that very moment;
 * Describe turns the node's name into the text that is kept. The subscription holds this, so the
 * destructor has to end it.
 */
#include "Tests/Support/Assailants.h"

#include <limits>

#include "Battle/Enemies/MonsterProjectile.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Core/GameEvents.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Clock.h"

namespace {

// Their nodes are called "RangedLetter_b_m", "WordBoss_apple", "RangedProjectile_b", "BossProjectile_apple".
std::string Describe(const std::string& name, bool isShot) {
    // Without an underscore npos + 1 wraps to 0 and the text starts at the front. RangedLetter_b_m
    // gives only its b, while a boss keeps the whole rest.
    const size_t start = name.find('_') + 1;
    const bool isBoss = name.find("Boss") != name.npos;
    return (isBoss ? "boss " : "letter ") + name.substr(start, isBoss ? name.npos : 1) + (isShot ? ", shot" : "");
}

}  // namespace

Assailants::Assailants(BattleUnit* hero) : _hero(hero) {
    _onHealth = GameEvents::OnPlayerDamaged.Add([this](float now, float) { OnHealth(now); });
}

Assailants::~Assailants() { GameEvents::OnPlayerDamaged.Remove(_onHealth); }

void Assailants::OnHealth(float now) {
    // _health starts at 0, so the first report only sets the measure. Healing leaves the last name
    // as it was.
    if (now < _health && _hero) _last = Nearest();
    _health = now;
}

std::string Assailants::Nearest() const {
    const bool isShot = Clock::Delta() != Clock::FixedDelta;
    const Vector2 hero = _hero->Node().Position();
    const SceneNode* nearest = nullptr;
    float best = std::numeric_limits<float>::max();
    const auto consider = [&](const SceneNode& node, float distance) {
        if (distance >= best) return;
        best = distance;
        nearest = &node;
    };
    if (isShot) {
        for (const auto* shot : Scene::FindAll<MonsterProjectile>()) {
            consider(shot->Node(), Distance(shot->Node().Position(), hero));
        }
    } else {
        const auto* body = _hero->Node().GetInChildren<Collider>();
        BattleEnemyRegistry::ForEach([&](const BattleUnit& unit) {
            const auto* other = unit.Node().GetInChildren<Collider>();
            // Measured between colliders and not between positions, so the size of a body counts.
            if (unit.IsMonsterOrBoss() && body && other) consider(unit.Node(), body->DistanceTo(*other));
        });
    }
    return nearest ? Describe(nearest->Name(), isShot) : "nobody in sight";
}
