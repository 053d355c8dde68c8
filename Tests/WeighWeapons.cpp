// More never means less: lets every weapon and every skill fight the same fights with and without each thing that a player
// can add, and tells what lowers the damage. The fights are shared by one process for each core, for a world belongs to its
// process. Tools/weigh_weapons starts it by hand.
//
// In a crowd the smallest difference ends in another fight, and it matters where the hero looks. So one fight proves no
// loss: it is fought again with the enemies on all sides of the hero, and told only when it is lost on average.
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <functional>
#include <map>
#include <set>
#include <thread>

#include "Battle/Relics/RelicOrbitFlight.h"
#include "Battle/Skills/SkillController.h"
#include "Core/GameManager.h"
#include "Core/SkillCatalog.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/DictService.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/World.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/Homebody.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/SharedMemory.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr int Book = 1;
constexpr float Frame = 1.0f / 30.0f;
constexpr float WarmUp = 15.0f;  // until everybody has come and the mana is spent; laps take longer
constexpr float Seconds = 24.0f, SecondsOfRepeats = 72.0f, SecondsOfSkills = 100.0f;
constexpr float Hp = 1e7f;
constexpr float Contact = 1.6f;     // who comes stops so far from the hero
constexpr float MostLost = 0.1f;    // of the damage, before it is told
constexpr float Scratch = 20.0f;    // a second: a weapon that hardly reaches anybody isn't weighed
constexpr int Repeats = 24;         // of a fight that was lost
constexpr float Elsewhere = 0.15f;  // how far off its place everybody then stands, at most

// --- What is added ---

struct Player {
    std::vector<std::string> words;  // the weapon first
    int tier = 1;
    int agility = 0, intelligence = 0, strength = 0;  // more than at the start
    SkillId skill = SkillId::None;
    int level = 1;

    auto operator<=>(const Player&) const = default;
};

// Digits give nothing: these words are parts of speech and nothing else.
constexpr std::pair<const char*, const char*> PartsOfSpeech[] = {
    {"o1", "n."},    {"o2", "v."},    {"o3", "adj."}, {"o4", "adv."}, {"o5", "prep."},
    {"o6", "conj."}, {"o7", "pron."}, {"o8", "num."}, {"o9", "art."}, {"o0", "int."},
};

struct Addition {
    std::string name;
    std::function<void(Player&)> apply;
};

Addition Word(const std::string& name, const std::string& word) {
    // Sorted: whatever is put on first, it is the same player.
    return {name, [word](Player& player) {
                player.words.insert(std::upper_bound(player.words.begin() + 1, player.words.end(), word), word);
            }};
}

std::vector<Addition> Parts() {
    std::vector<Addition> parts;
    for (char letter = 'a'; letter <= 'z'; ++letter) {
        for (const size_t count : {1, 4}) {
            const std::string letters(count, letter);
            parts.push_back(Word(letters, "o" + letters));
        }
    }
    for (const auto& [word, name] : PartsOfSpeech) parts.push_back(Word(name, word));
    return parts;
}

std::string Weapons() {
    std::string letters;
    for (char letter = 'a'; letter <= 'z'; ++letter) {
        if (RelicDeliveryRules::IsDeliveryWord({&letter, 1})) letters += letter;
    }
    return letters;
}

std::vector<Addition> Additions() {
    std::vector<Addition> all = Parts();
    for (const char weapon : Weapons()) {
        all.push_back(Word(fmt::format("a second weapon with {}", weapon), std::string(1, weapon)));
    }
    all.push_back({"a tier", [](Player& player) { ++player.tier; }});
    all.push_back({"ten points of agility", [](Player& player) { player.agility += 10; }});
    all.push_back({"ten points of intelligence", [](Player& player) { player.intelligence += 10; }});
    all.push_back({"ten points of strength", [](Player& player) { player.strength += 10; }});
    return all;
}

// --- The fights ---

struct Fight {
    const char* name;
    std::vector<Vector2> places;
    bool comeNearer = false;
};

std::vector<Vector2> Around(float distance) {
    std::vector<Vector2> places;
    for (int i = 0; i < 8; ++i) places.push_back(Math::DirectionOf(45.0f * static_cast<float>(i) + 10.0f) * distance);
    return places;
}
std::vector<Vector2> Pack(Vector2 corner) {
    std::vector<Vector2> places;
    for (int i = 0; i < 12; ++i) {
        const int column = i / 4;
        const float shift = column % 2 == 0 ? 0.0f : 0.5f;  // no shot slips through between two rows
        places.push_back(corner + Vector2{static_cast<float>(column), static_cast<float>(i % 4 - 2) + shift} * 1.6f);
    }
    return places;
}
const std::vector<Fight> Fights = {
    {"one at 2.3", {{2.3f, 0.0f}}}, {"one at 5", {{5.0f, 0.5f}}},      {"one at 7", {{7.0f, 0.0f}}},
    {"one at 10", {{10.0f, 0.0f}}}, {"a pack", Pack({5.0f, 0.0f})},    {"all around", Around(5.0f)},
    {"one comes", {{9, 3}}, true},  {"many come", Around(9.0f), true},
};

ArmedHero Make(const Player& player) {
    World::Reset();
    GameManager& game = GameManager::Instance();
    game.ResetRunState();
    game.CurrentVocabId = Book;
    game.RunGold = 1000;  // for room
    Random::Seed(5);
    ArmedHero hero;
    while (hero.relics->ExtraCapacity() < 8) hero.relics->TryExpandNextTier();
    hero.Arm(player.words, player.tier);
    hero.stats->AddBaseAttribute(BaseAttributeType::Agility, player.agility);
    hero.stats->AddBaseAttribute(BaseAttributeType::Intelligence, player.intelligence);
    hero.stats->AddBaseAttribute(BaseAttributeType::Strength, player.strength);
    // Critical hits on average, so that chance decides nothing.
    PlayerTotals& totals = TotalsOf(*hero.stats);
    totals.TotalAtk *= 1.0f + totals.TotalCritRate * (totals.TotalCritDmg - 1.0f);
    totals.TotalCritRate = 0.0f;
    hero.mana->TryConsume(hero.mana->Mana());  // as in a long fight
    return hero;
}

std::vector<TestUnit*> Enemies(const Fight& fight) {
    std::vector<TestUnit*> enemies;
    for (const Vector2 place : fight.places) {
        enemies.push_back(&Homebody::Enemy(place, fight.comeNearer ? place.Normalized() * Contact : place, Hp));
    }
    return enemies;
}

// What all of them lose in so many seconds.
float Play(float seconds, const std::vector<TestUnit*>& enemies) {
    for (TestUnit* enemy : enemies) enemy->hp = Hp;
    for (float time = 0.0f; time < seconds; time += Frame) SceneFrame(Frame);
    float lost = 0.0f;
    for (const TestUnit* enemy : enemies) lost += Hp - enemy->hp;
    return lost;
}

// Casts its skill again and again, whatever it costs.
class Caster : public Component {
public:
    void OnFrame() override {
        Get<PlayerMana>()->Restore(100.0f);
        Get<SkillController>()->TryCastSmart(0);
    }
};

// Of a shot, before it flies out.
float SecondsOfLaps(const RelicGunMods& mods) {
    using namespace RelicOrbitFlight;
    const float speed = AngularSpeedDegPerSec(SlowestLinearSpeed, ResolveRadius(mods.WeaponScale()));
    return 360.0f * static_cast<float>(mods.OrbitSatelliteCount) / speed;
}

float Measure(const Player& player, const Fight& fight, float seconds) {
    const ArmedHero hero = Make(player);
    const std::vector<TestUnit*> enemies = Enemies(fight);
    if (player.skill == SkillId::None) {
        Play(WarmUp + SecondsOfLaps(hero.stats->Totals().EquippedGunMods), enemies);
        return Play(seconds, enemies) / seconds;
    }
    hero.attack->SetEnabled(false);
    hero.skills->SetSlot(0, player.skill, player.level);
    hero.node.Add<SkillController>();
    hero.node.Add<Caster>();
    return Play(SecondsOfSkills, enemies) / SecondsOfSkills;
}

// --- All of them ---

// One player in one fight. The first time everybody stands where the fight says, later on another side of the hero.
struct Bout {
    Player player;
    size_t fight = 0;
    int repeat = 0;

    auto operator<=>(const Bout&) const = default;

    float DamagePerSecond() const {
        Fight moved = Fights[fight];
        SeededRandom chance(static_cast<uint32_t>(repeat));
        const auto shift = [&] { return repeat == 0 ? 0.0f : Elsewhere * (2.0f * chance.NextFloat() - 1.0f); };
        for (Vector2& place : moved.places) {
            place = Math::Rotate(place, 360.0f / Repeats * static_cast<float>(repeat));
            place = {place.x + shift(), place.y + shift()};
        }
        return Measure(player, moved, repeat == 0 ? Seconds : SecondsOfRepeats);
    }
};

// Every bout is fought once, whoever asks for it.
class Arena {
public:
    void Add(const Bout& bout) { _damage.try_emplace(bout, Unfought); }
    float DamageOf(const Bout& bout) const { return _damage.at(bout); }  // a second
    size_t BoutCount() const { return _damage.size(); }

    // Those that were added since the last time, by one process for each core.
    void Fight() {
        std::vector<std::pair<const Bout, float>*> bouts;
        for (auto& bout : _damage) {
            if (bout.second == Unfought) bouts.push_back(&bout);
        }
        auto& next = MakeShared<std::atomic<size_t>>();
        const std::span<float> damage = MakeSharedList<float>(bouts.size());
        const unsigned processes = std::max(1u, std::thread::hardware_concurrency());
        for (unsigned i = 0; i < processes; ++i) {
            if (fork() != 0) continue;
            for (size_t n = next++; n < bouts.size(); n = next++) damage[n] = bouts[n]->first.DamagePerSecond();
            std::_Exit(0);
        }
        for (unsigned i = 0; i < processes; ++i) {
            int status = 0;
            wait(&status);
            if (status == 0) continue;
            fmt::print("A fight crashed: see the log.\n");
            std::exit(1);
        }
        for (size_t n = 0; n < bouts.size(); ++n) bouts[n]->second = damage[n];
    }

private:
    static constexpr float Unfought = -1.0f;
    std::map<Bout, float> _damage;
};

// --- Weighing ---

struct Comparison {
    std::string name;
    Player before, after;
};

// Letter a takes shurikens and shields farther out, as their cards tell: they miss some of those who stand near.
bool IsToldOnCard(char weapon, const Addition& addition) {
    return (weapon == 'f' || weapon == 'r') && addition.name.find_first_not_of('a') == std::string::npos;
}

void CompareAdditions(const Player& player, const std::string& name, std::vector<Comparison>& all) {
    for (const Addition& addition : Additions()) {
        if (IsToldOnCard(name.front(), addition)) continue;
        Player stronger = player;
        addition.apply(stronger);
        all.push_back({name + " + " + addition.name, player, stronger});
    }
}

void CompareLevels(const SkillDefinition& skill, std::vector<Comparison>& all) {
    for (int level = 1; level < EquippedSkillEntry::MaxLevel; ++level) {
        const Player player{.words = {"o"}, .skill = skill.Id, .level = level};
        Player better = player;
        ++better.level;
        all.push_back({fmt::format("{} from {} to {}", skill.DisplayName, level, better.level), player, better});
    }
}

struct Weights {
    float before = 0.0f, after = 0.0f;  // damage a second

    bool AreLess() const { return before >= Scratch && after < before * (1.0f - MostLost); }
};

void Weigh(const std::vector<Comparison>& comparisons) {
    Arena arena;
    const auto add = [&arena](const Comparison& comparison, size_t fight, int repeat) {
        arena.Add({comparison.before, fight, repeat});
        arena.Add({comparison.after, fight, repeat});
    };
    const auto weights = [&arena](const Comparison& comparison, size_t fight, int repeat) {
        return Weights{arena.DamageOf({comparison.before, fight, repeat}),
                       arena.DamageOf({comparison.after, fight, repeat})};
    };

    for (const Comparison& comparison : comparisons) {
        for (size_t fight = 0; fight < Fights.size(); ++fight) add(comparison, fight, 0);
    }
    arena.Fight();

    struct Suspect {
        const Comparison& comparison;
        size_t fight;
    };
    std::vector<Suspect> suspects;
    std::set<std::tuple<size_t, float, float>> known;  // the same but for letters that no weapon asks for
    for (const Comparison& comparison : comparisons) {
        for (size_t fight = 0; fight < Fights.size(); ++fight) {
            const Weights once = weights(comparison, fight, 0);
            if (!once.AreLess() || !known.emplace(fight, once.before, once.after).second) continue;
            suspects.push_back({comparison, fight});
            for (int repeat = 1; repeat <= Repeats; ++repeat) add(comparison, fight, repeat);
        }
    }
    arena.Fight();

    size_t losses = 0;
    for (const auto& [comparison, fight] : suspects) {
        Weights mean;
        for (int repeat = 1; repeat <= Repeats; ++repeat) {
            const Weights once = weights(comparison, fight, repeat);
            mean.before += once.before / Repeats;
            mean.after += once.after / Repeats;
        }
        if (!mean.AreLess()) continue;
        ++losses;
        fmt::print("{:<45} {:<12} {:5.0f} -> {:5.0f} a second ({:.2f})\n", comparison.name, Fights[fight].name,
                   mean.before, mean.after, mean.after / mean.before);
    }
    fmt::print("{} additions, {} fights: {} lose a tenth or more, and {} did so only once, by chance.\n",
               comparisons.size(), arena.BoutCount(), losses, suspects.size() - losses);
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string_view> asked(arguments + 1, arguments + count);
    const bool inPairs = std::ranges::find(asked, "pairs") != asked.end();
    const auto named = std::ranges::find_if(asked, [](std::string_view argument) { return argument != "pairs"; });

    std::string csv = "英文单词,词性\n";
    for (const auto& [word, part] : PartsOfSpeech) csv += fmt::format("{},{}\n", word, part);
    Files::Write(Files::Join(Folders::PersistentData(), "dict/" + *VocabRegistry::GetCsvFileName(Book)), csv);
    DataServiceLocator::Set(std::make_unique<DictService>(), nullptr);

    std::vector<Comparison> comparisons;
    for (const char weapon : named != asked.end() ? std::string(*named) : Weapons()) {
        const std::string name(1, weapon);
        CompareAdditions({.words = {name}}, name, comparisons);
        for (const Addition& part : inPairs ? Parts() : std::vector<Addition>()) {
            Player player{.words = {name}};
            part.apply(player);
            CompareAdditions(player, name + " + " + part.name, comparisons);
        }
    }
    for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
        if (asked.empty() && !skill.IsPassiveAura) CompareLevels(skill, comparisons);
    }
    Weigh(comparisons);
}
