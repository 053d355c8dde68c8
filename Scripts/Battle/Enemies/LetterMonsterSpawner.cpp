/*
 * Keeps the map stocked with letter monsters for the current task. Init has to come first, since
 * it supplies the player, the map and the forms to draw from; a new task or switching spawning on
 * then clears the old monsters, plans pack centers and queues them. The queue is emptied a few
 * packs per frame, and packs, summons and boss guards alike are made by SpawnLetterInstance and
 * recorded in _active. That list keeps entries of monsters that are gone until the next clearing,
 * so its size counts those made, while ActiveCount counts those left.
 */
#include "Battle/Enemies/LetterMonsterSpawner.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <optional>

#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Enemies/RangedMonsterBehaviour.h"
#include "Battle/Loot/MonsterLoot.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Units/MonsterAlertSystem.h"
#include "Battle/Units/WalkSlide.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/SharedState.h"
#include "Word/RelicQualityHelper.h"

namespace {

constexpr int RunForms = 4;

constexpr int BasePackCount = 28, PackCountPerTask = 4;
constexpr float SmallestPack = 6.0f, LargestPack = 11.0f;  // before the book's factor; packs stay below the larger one
constexpr float PackRadius = 2.8f, SwarmRadius = 0.9f;
constexpr float PackSpacingAtLevel = 5.0f * 9.0f;  // before the book's factor
constexpr float SmallestSpacing = 28.0f, LargestSpacing = 50.0f;
constexpr float MapMargin = 4.0f;
constexpr float GridJitter = 0.18f;
constexpr float PackDistance = 0.85f, ShortPackDistance = PackDistance / 2.0f;  // in spacings
constexpr float ShortPlayerDistance = 0.6f;                                     // in safe radii
constexpr int FullDistanceDraws = 50, ShortDistanceDraws = 30;
constexpr int MostRetries = 100;  // for a map that has hardly any room outside the safe zone
// Packs must not appear on the screen, wherever the player is when a task begins.
constexpr float NearestToPlayer = 32.0f;

constexpr float BaseMaxMonsters = 480.0f;
constexpr float SpawnPerWave = 8.0f;
constexpr float MorePerTask = 0.3f;
constexpr int CapPerPack = 12;
// Hundreds of monsters made in one frame would hold up the game. They appear out of sight, and the player is never there
// before them.
constexpr int PacksPerFrame = 3;

constexpr float GuardBaseCount = 28.0f, GuardPerTask = 12.0f;
constexpr float GuardRadius = 10.0f, GuardSpacing = 3.4f;
constexpr int GuardTries = 20;

constexpr float HelperRadius = 1.6f;

SceneState<Ref<LetterMonsterSpawner>> s_instance;

bool IsApart(Vector2 place, const std::vector<Vector2>& others, float distance) {
    return std::ranges::all_of(others, [&](Vector2 other) { return Distance(place, other) >= distance; });
}

}  // namespace

// A spawner that is gone or inactive counts as none, so callers must expect null.
LetterMonsterSpawner* LetterMonsterSpawner::Instance() {
    LetterMonsterSpawner* spawner = s_instance->Get();
    return spawner && spawner->IsActive() ? spawner : nullptr;
}

void LetterMonsterSpawner::OnEnable() { *s_instance = *this; }

void LetterMonsterSpawner::Init(int vocabLevel, int vocabId, SceneNode& player) {
    // The level is clamped before RefreshUnlockProgress reads it. The spawn position is kept as a
    // fixed point, because the safe zone stays around it after the player has moved on.
    _vocabLevel = VocabEconomyProfile::ClampLevel(vocabLevel);
    _player = player;
    _playerSpawnPos = player.Position();
    _map = BattleMapCache::Current();
    RefreshUnlockProgress(vocabId);
}

// Monsters already standing keep their form, but packs still in the queue pick from the new ones,
// since a form is drawn only when its pack appears.
void LetterMonsterSpawner::RefreshUnlockProgress(int vocabId) {
    const float progress = RelicQualityHelper::QueryVocabUnlockProgress01(vocabId);
    _runForms = MonsterProgressionHelper::PickRunForms(_vocabLevel, progress, RunForms);
    _frontierLetters = MonsterProgressionHelper::GetFrontierLetters(_vocabLevel, progress);
    MonsterLoot::SetRunCurrencyContext(_vocabLevel, progress);
}

void LetterMonsterSpawner::SetTaskDifficultyIndex(int currentTaskIndex) {
    _taskIndex = std::max(0, currentTaskIndex);
    if (_isSpawningEnabled) SpawnAllPacksOnce();
}

void LetterMonsterSpawner::SetMonsterSpawningEnabled(bool enabled) {
    // Setting the same value again does nothing, so a repeated switch-on doesn't refill the map.
    // Switching off drops the packs still due but leaves the monsters already standing.
    if (std::exchange(_isSpawningEnabled, enabled) == enabled) return;
    _duePacks.clear();
    if (enabled) SpawnAllPacksOnce();
}

// The queue goes with the monsters, or the next frames would bring the rest of the old packs.
void LetterMonsterSpawner::ClearAllSpawnedMonsters() {
    for (const Ref<LetterMonster>& monster : _active) {
        if (monster) monster->Node().Destroy();
    }
    _active.clear();
    _duePacks.clear();
}

int LetterMonsterSpawner::ActiveCount() const {
    return static_cast<int>(std::ranges::count_if(_active, [](const Ref<LetterMonster>& m) { return bool(m); }));
}

// --- How many, how far apart ---

float LetterMonsterSpawner::PackSpacing() const {
    // A factor of 1 gives 45; a factor of 0.5 would give 22.5 and is raised to 28.
    return Math::Clamp(PackSpacingAtLevel * VocabEconomyProfile::GetIntervalMul(_vocabLevel), SmallestSpacing,
                       LargestSpacing);
}

float LetterMonsterSpawner::SafeRadius() const {
    return std::max(_map ? _map->ZoneStartRadius() : 0.0f, (_map ? 0.8f : 1.0f) * PackSpacing());
}

int LetterMonsterSpawner::MostMonsters() const {
    // With a cap factor of 1, task index 2 gives a growth of 1.6 and 768 monsters; the wave term,
    // 2 * 13 = 26, is a floor for very small factors.
    const float growth = 1.0f + MorePerTask * static_cast<float>(_taskIndex);
    const int base = std::max(1, Math::RoundToInt(VocabEconomyProfile::GetCapMul(_vocabLevel) * BaseMaxMonsters));
    return std::max(2 * Math::RoundToInt(growth * SpawnPerWave), Math::RoundToInt(growth * static_cast<float>(base)));
}

float LetterMonsterSpawner::RiskAt(Vector2 place) const { return _map ? _map->RiskFactor01(place) : 1.0f; }

// --- Packs ---

void LetterMonsterSpawner::SpawnAllPacksOnce() {
    ClearAllSpawnedMonsters();
    if (!_player || !_map) return;
    const int packs =
        std::max(1, Math::RoundToInt(VocabEconomyProfile::GetPackCountMul(_vocabLevel) * float{BasePackCount})) +
        PackCountPerTask * _taskIndex;
    // Room for 12 monsters per pack is kept even where the book's factor makes MostMonsters small,
    // so that late packs are less likely to find the cap used up.
    _cap = static_cast<size_t>(std::max(MostMonsters(), CapPerPack * packs));
    _duePacks = BuildEvenPackCenters(packs);
    const Vector2 player = _player->Position();
    // Farthest first, because SpawnDuePacks takes from the end: the pack nearest to the player
    // comes next.
    std::ranges::sort(_duePacks, std::greater(), [player](Vector2 center) { return Distance(center, player); });
    SpawnDuePacks();
}

void LetterMonsterSpawner::OnFrame() { SpawnDuePacks(); }

void LetterMonsterSpawner::SpawnDuePacks() {
    for (int pack = 0; pack < PacksPerFrame && !_duePacks.empty(); ++pack) {
        const Vector2 center = _duePacks.back();
        _duePacks.pop_back();
        SpawnPack(center, _cap);
    }
}

void LetterMonsterSpawner::SpawnPack(Vector2 center, size_t cap) {
    const float sizeMul = VocabEconomyProfile::GetPackSizeMul(_vocabLevel);
    const int smallest = std::max(1, Math::RoundToInt(sizeMul * SmallestPack));
    // The upper bound is exclusive, so a factor of 1 draws 6 to 10. Keeping it at smallest + 1 or
    // more leaves one value to draw when a small factor rounds both bounds together.
    const int drawn = Random::Range(smallest, std::max(Math::RoundToInt(sizeMul * LargestPack), smallest + 1));
    // Risk scales the draw by 0.5 to 1.25: a draw of 8 becomes 4 at no risk and 10 at full risk.
    const float crowd = 0.5f + 0.75f * Math::Clamp01(RiskAt(center));
    const int groups = std::max(2, Math::RoundToInt(static_cast<float>(drawn) * crowd));

    // The size includes monsters that have died since the map was filled, so kills make no room
    // for packs still due.
    for (int group = 0; group < groups && _active.size() < cap; ++group) {
        const Vector2 place = ScatterAround(center, PackRadius);
        const auto form = PickForm();
        const int quality = VocabEconomyProfile::RollQualityTier(_vocabLevel, _taskIndex, RiskAt(center));
        SpawnLetterInstance(form.Letter, place, form.IsRanged, quality, false);

        const auto& profile = LetterMonsterProfile::Get(form.Letter);
        // Copies come only with letters that have no trait. With a factor of 1 a v brings two, of
        // its own form and quality and marked as minions.
        if (profile.ExtraSwarmSpawns <= 0 || profile.Trait != LetterTraitId::None) continue;
        const int copies = Math::RoundToInt(VocabEconomyProfile::GetSwarmProfileMul(_vocabLevel) *
                                            static_cast<float>(profile.ExtraSwarmSpawns));
        for (int i = 0; i < copies && _active.size() < cap; ++i) {
            SpawnLetterInstance(form.Letter, ScatterAround(place, SwarmRadius), form.IsRanged, quality, true);
        }
    }
}

Vector2 LetterMonsterSpawner::ScatterAround(Vector2 center, float radius) const {
    const Vector2 place = center + Random::InsideUnitCircle() * radius;
    // A point that can't be walked on falls back to the center, so several monsters may be given
    // the same spot.
    return _map->IsWalkableForMovement(place) ? place : center;
}

MonsterProgressionHelper::MonsterForm LetterMonsterSpawner::PickForm() const {
    return MonsterProgressionHelper::PickWeightedRunForm(_runForms, _frontierLetters, _vocabLevel);
}

// --- Where packs stand ---

bool LetterMonsterSpawner::IsOutsideSpawnSafeZone(Vector2 place) const {
    // Two circles count: the safe radius around where the player started, and 32 units around
    // where the player is now.
    return Distance(place, _playerSpawnPos) >= SafeRadius() && Distance(place, _player->Position()) >= NearestToPlayer;
}

// An even grid over the map, a little disturbed.
std::vector<Vector2> LetterMonsterSpawner::GridPlaces() const {
    const float spacing = PackSpacing();
    const float halfWidth = _map->MapWidth() / 2.0f - MapMargin, halfHeight = _map->MapHeight() / 2.0f - MapMargin;
    const int columns = std::max(1, Math::FloorToInt(2.0f * halfWidth / spacing));
    const int rows = std::max(1, Math::FloorToInt(2.0f * halfHeight / spacing));
    // A shift of up to 0.18 spacings either way leaves neighbours at least 0.64 spacings apart,
    // which is 28.8 at a spacing of 45.
    const auto jitter = [&] { return Random::Range(-GridJitter, GridJitter) * spacing; };

    std::vector<Vector2> places;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const float x = -halfWidth + spacing * (static_cast<float>(column) + 0.5f) + jitter();
            const float y = -halfHeight + spacing * (static_cast<float>(row) + 0.5f) + jitter();
            if (_map->IsWalkableForMovement({x, y}) && IsOutsideSpawnSafeZone({x, y})) places.emplace_back(x, y);
        }
    }
    // BuildEvenPackCenters cuts off the end of this list, so without the shuffle the last rows
    // would lose their packs first.
    Random::Shuffle(places);
    return places;
}

std::vector<Vector2> LetterMonsterSpawner::BuildEvenPackCenters(int targetCount) const {
    const auto wanted = static_cast<size_t>(std::max(targetCount, 0));
    std::vector<Vector2> centers = GridPlaces();
    if (centers.size() > wanted) centers.resize(wanted);
    // Random places make up for what the grid lacks. A place in the safe zone uses up one of 100
    // retries, counted over the whole loop; one outside it but too near another pack is taken to
    // mean a full map and ends the search. The result can therefore be shorter than asked.
    for (int retries = 0; centers.size() < wanted && retries < MostRetries;) {
        const Vector2 place = GetPackCenterPosition(centers);
        if (!IsOutsideSpawnSafeZone(place)) ++retries;
        else if (IsApart(place, centers, ShortPackDistance * PackSpacing())) centers.push_back(place);
        else break;
    }
    return centers;
}

// First with full distances, then with shorter ones, and anywhere when the map seems full.
Vector2 LetterMonsterSpawner::GetPackCenterPosition(const std::vector<Vector2>& existing) const {
    for (int draw = 0; draw < FullDistanceDraws + ShortDistanceDraws; ++draw) {
        const bool isFull = draw < FullDistanceDraws;
        // The shorter distance loosens only this extra test; IsOutsideSpawnSafeZone still applies
        // in full to every draw.
        const float toPlayer = (isFull ? 1.0f : ShortPlayerDistance) * SafeRadius();
        const float toPacks = (isFull ? PackDistance : ShortPackDistance) * PackSpacing();
        const Vector2 place = _map->GetRandomPositionInBounds();
        const bool isFar = IsOutsideSpawnSafeZone(place) && Distance(place, _player->Position()) >= toPlayer;
        if (isFar && IsApart(place, existing, toPacks)) return place;
    }
    // This place has passed no test, so the caller has to check it, as BuildEvenPackCenters does.
    return _map->GetRandomPositionInBounds();
}

// --- Single monsters ---

LetterMonster& LetterMonsterSpawner::SpawnLetterInstance(char letter, Vector2 position, bool isRanged,
                                                         int rolledQuality, bool isSwarmMinion) {
    position = WalkSlide::SnapToWalkable(_map.Get(), position, _player ? Vector2(_player->Position()) : position);
    SceneNode& node = SceneNode::Create(
        fmt::format("{}{}{}", isRanged ? "RangedLetter_" : "Letter_", letter, isSwarmMinion ? "_m" : ""));
    node.SetPosition(Vector3{position, 0.0f});
    LetterMonster& monster = isRanged ? static_cast<LetterMonster&>(node.Add<RangedMonsterBehaviour>())
                                      : static_cast<LetterMonster&>(node.Add<LetterMonsterBehaviour>());
    monster.Setup({.letter = letter,
                   .vocabLevel = _vocabLevel,
                   .qualityTier = TutorialConfig::ClampFirstRunQualityTier(rolledQuality),
                   .moveSpeedQualityTier = TutorialConfig::QualityTierForMoveSpeed(rolledQuality),
                   .isSwarmMinion = isSwarmMinion});
    // Recording it here lets ClearAllSpawnedMonsters reach summons and guards as well as packs.
    _active.emplace_back(monster);
    return monster;
}

LetterMonster& LetterMonsterSpawner::SpawnForm(const MonsterProgressionHelper::MonsterForm& form, Vector2 position) {
    const int quality = VocabEconomyProfile::RollQualityTier(_vocabLevel, _taskIndex, RiskAt(position));
    return SpawnLetterInstance(form.Letter, position, form.IsRanged, quality, false);
}

BattleUnit* LetterMonsterSpawner::SpawnTraitSummon(char letter, Vector2 position, bool isRanged, int qualityTier,
                                                   float hpShare, float damageShare) {
    LetterMonster& minion = SpawnLetterInstance(letter, position, isRanged, qualityTier, true);
    minion.ScaleAsTraitSummon(hpShare, damageShare);
    return &minion;
}

BattleUnit* LetterMonsterSpawner::SpawnRunMonsterNear(Vector2 position) {
    // This counts the living, unlike the packs' cap, so a kill makes room for a helper again.
    // Without forms there is nothing to draw from.
    if (_runForms.empty() || ActiveCount() >= MostMonsters()) return nullptr;
    const Vector2 place = position + Random::InsideUnitCircle() * HelperRadius;
    return &SpawnForm(PickForm(), WalkSlide::SnapToWalkable(_map.Get(), place, position));
}

// --- The boss's guards ---

int LetterMonsterSpawner::SpawnBossGuards(Vector2 bossPos) {
    if (!_map) return 0;
    const int wanted = Math::RoundToInt(VocabEconomyProfile::GetGuardMul(_vocabLevel) *
                                        (GuardBaseCount + GuardPerTask * static_cast<float>(_taskIndex)));
    std::vector<Vector2> guards;
    const auto hasRoom = [&](Vector2 place) {
        return std::ranges::all_of(guards, [&](Vector2 other) { return Distance(place, other) >= GuardSpacing; });
    };
    // Guards alternate between an inner ring of radius 4.8 and an outer one of 8.8. The outer ones
    // are turned by 0.42 radians, about 24 degrees, and each guard by up to 0.12 more or less,
    // hence the conversion to degrees.
    for (int i = 0; i < wanted; ++i) {
        const bool isInner = i % 2 == 0;
        const float angle = 360.0f * static_cast<float>(i) / static_cast<float>(wanted) +
                            ((isInner ? 0.0f : 0.42f) + Random::Range(-0.12f, 0.12f)) * Math::RadToDeg;
        const float radius = GuardRadius * (isInner ? 0.48f : 0.88f);
        std::optional<Vector2> place = bossPos + Math::DirectionOf(angle) * radius;
        if (!_map->IsWalkableForMovement(*place)) {
            place.reset();
            // Looks around the boss in steps of 18 degrees, starting at the guard's own angle, and
            // takes the first place that is walkable and clear of the other guards.
            for (int turn = 0; turn < GuardTries && !place; ++turn) {
                const float distance = std::max(2.5f, radius + Random::Range(-1.2f, 1.2f));
                const Vector2 other =
                    bossPos + Math::DirectionOf(angle + 360.0f * static_cast<float>(turn) / GuardTries) * distance;
                if (_map->IsWalkableForMovement(other) && hasRoom(other)) place = other;
            }
        }
        // A guard closer than 3.4 to an earlier one is left out rather than moved, so fewer than
        // wanted may stand.
        if (!place || !hasRoom(*place)) continue;
        guards.push_back(*place);
        SpawnForm(PickForm(), *place).ConfigureAsBossEscort(Distance(*place, bossPos));
    }
    return static_cast<int>(guards.size());
}

// Needs no spawner: it only passes both positions on with the escort's own radius.
void LetterMonsterSpawner::AlertBossEscort(Vector2 bossPos, Vector2 playerPos) {
    MonsterAlertSystem::PropagateAggro(bossPos, playerPos, MonsterAlertSystem::BossEscortAlertRadius);
}
