// Letter i: calls weaker small i to its side while the player is near, as many at once as its tier allows.
#include <vector>

#include "Battle/Enemies/LetterMonster.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Engine/Base/Random.h"

namespace {

constexpr float WakePlayerDist = 28.0f;
constexpr float WakePollSeconds = 0.35f;
constexpr int MostAtOnce = 2;
constexpr float SpreadRadius = 0.85f;

class LetterTraitSummon : public LetterTrait {
public:
    void Init(int qualityTier);

protected:
    void Step() override;

private:
    int _tier = 0;
    float _timer = 0.0f;          // seconds to the next call
    float _wakePollTimer = 0.0f;  // while the player is far away
    std::vector<Ref<BattleUnit>> _called;
};

void LetterTraitSummon::Init(int qualityTier) {
    _tier = qualityTier;
    // At random, so that the monsters of a pack don't all summon at the same time.
    _timer = Random::Range(0.0f, 1.25f) + 0.5f * LetterTraitTuning::SummonInterval(qualityTier);
}

void LetterTraitSummon::Step() {
    _wakePollTimer -= Clock::FixedDelta;
    if (_wakePollTimer > 0.0f) return;
    const bool isFar = DistanceToPlayer() > WakePlayerDist;
    _wakePollTimer = isFar ? WakePollSeconds : 0.0f;
    auto* spawner = LetterMonsterSpawner::Instance();
    if (isFar || !spawner) return;

    _timer -= Clock::FixedDelta;
    if (_timer > 0.0f) return;
    _timer = LetterTraitTuning::SummonInterval(_tier);

    std::erase_if(_called, [](const Ref<BattleUnit>& minion) { return !minion; });
    const int room = LetterTraitTuning::SummonCap(_tier) - static_cast<int>(_called.size());
    for (int i = 0; i < std::min(room, MostAtOnce); ++i) {
        const Vector2 place = Vector2(Node().Position()) + Random::InsideUnitCircle() * SpreadRadius;
        _called.emplace_back(spawner->SpawnTraitSummon('i', place, true, LetterTraitTuning::SummonMinionQuality(_tier),
                                                       LetterTraitTuning::SummonMinionHpMul(_tier),
                                                       LetterTraitTuning::SummonMinionDmgMul(_tier)));
    }
}

}  // namespace

void LetterTraits::Summon(LetterMonster& monster) {
    if (monster.IsSwarmMinion()) return;  // summoned monsters summon none
    monster.Node().Add<LetterTraitSummon>().Init(monster.QualityTier());
}
