// More never means less: lets every weapon and every skill fight the same fights with and without each thing that a player
// can add, and tells what lowers the damage. Tools/weigh_weapons starts it by hand.
#include <fmt/format.h>

#include <algorithm>
#include <map>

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
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr int Book = 1;
constexpr float Frame = 1.0f / 30.0f;
constexpr float WarmUp = 20.5f;  // some shots fly four laps first
constexpr float Seconds = 24.0f, SecondsOfSkills = 100.0f;
constexpr float WalkingSpeed = 2.5f;  // of who was pushed or comes nearer
constexpr float Contact = 1.6f;       // who comes stops so far from the hero
constexpr float MostLost = 0.1f;      // of the damage, before it is told
constexpr float Scratch = 20.0f;      // a second: a weapon that hardly reaches anybody isn't weighed

// --- What is added ---

struct Player {
    std::vector<std::string> words;  // the weapon first
    int tier = 1;
    int agility = 0, intelligence = 0, strength = 0;  // more than at the start
    SkillId skill = SkillId::None;
    int level = 1;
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

std::vector<Addition> Parts() {
    std::vector<Addition> parts;
    for (char letter = 'a'; letter <= 'z'; ++letter) {
        for (const size_t count : {1, 4}) {
            const std::string letters(count, letter);
            parts.push_back({letters, [letters](Player& player) { player.words.push_back("o" + letters); }});
        }
    }
    for (const auto& [word, name] : PartsOfSpeech) {
        parts.push_back({name, [word = word](Player& player) { player.words.push_back(word); }});
    }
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
        all.push_back({fmt::format("a second weapon with {}", weapon), [weapon](Player& player) {
                           player.words.insert(player.words.begin() + 1, std::string(1, weapon));
                       }});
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
    DataServiceLocator::Set(std::make_unique<DictService>(), nullptr);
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

// What all enemies lose in so many seconds.
float Play(float seconds, const Fight& fight, const std::vector<TestUnit*>& enemies) {
    constexpr float Hp = 1e7f;
    for (TestUnit* enemy : enemies) enemy->hp = enemy->maxHp = Hp;
    for (float time = 0.0f; time < seconds; time += Frame) {
        SceneFrame(Frame);
        for (size_t i = 0; i < enemies.size(); ++i) {
            const Vector2 home = fight.comeNearer ? fight.places[i].Normalized() * Contact : fight.places[i];
            SceneNode& node = enemies[i]->Node();
            node.SetPosition(Math::MoveTowards(node.Position(), home, WalkingSpeed * Frame));
        }
    }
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

float DamagePerSecond(const Player& player, const Fight& fight) {
    const ArmedHero hero = Make(player);
    std::vector<TestUnit*> enemies;
    for (const Vector2 place : fight.places) enemies.push_back(&TestUnit::Enemy(place));
    if (player.skill == SkillId::None) {
        Play(WarmUp, fight, enemies);
        return Play(Seconds, fight, enemies) / Seconds;
    }
    hero.attack->SetEnabled(false);
    hero.skills->SetSlot(0, player.skill, player.level);
    hero.node.Add<SkillController>();
    hero.node.Add<Caster>();
    return Play(SecondsOfSkills, fight, enemies) / SecondsOfSkills;
}

// --- Weighing ---

int s_fights = 0, s_losses = 0;

std::vector<float> DamageInAllFights(const Player& player) {
    std::vector<float> damage;
    for (const Fight& fight : Fights) damage.push_back(DamagePerSecond(player, fight));
    return damage;
}

void Weigh(const std::string& what, const Player& player, const std::vector<float>& before) {
    for (size_t i = 0; i < Fights.size(); ++i) {
        ++s_fights;
        if (before[i] < Scratch) continue;
        const float after = DamagePerSecond(player, Fights[i]);
        if (after >= before[i] * (1.0f - MostLost)) continue;
        ++s_losses;
        fmt::print("{:<45} {:<12} {:5.0f} -> {:5.0f} a second ({:.2f})\n", what, Fights[i].name, before[i], after,
                   after / before[i]);
        std::fflush(stdout);
    }
}

void WeighAdditions(const Player& player, const std::string& name) {
    const std::vector<float> before = DamageInAllFights(player);
    fmt::print("{:<20}", name);
    for (size_t i = 0; i < Fights.size(); ++i) fmt::print(" {}: {:.0f} ", Fights[i].name, before[i]);
    fmt::print("\n");
    std::fflush(stdout);
    for (const Addition& addition : Additions()) {
        Player stronger = player;
        addition.apply(stronger);
        Weigh(name + " + " + addition.name, stronger, before);
    }
}

void WeighLevels(SkillId skill, const std::string& name) {
    for (int level = 1; level < EquippedSkillEntry::MaxLevel; ++level) {
        const Player player{.words = {"o"}, .skill = skill, .level = level};
        Player better = player;
        ++better.level;
        Weigh(fmt::format("{} from {} to {}", name, level, better.level), better, DamageInAllFights(player));
    }
}

}  // namespace

int main(int count, char** arguments) {
    const std::string weapons = count > 1 ? arguments[1] : Weapons();
    const bool inPairs = count > 2 && std::string_view(arguments[2]) == "pairs";
    std::string csv = "英文单词,词性\n";
    for (const auto& [word, part] : PartsOfSpeech) csv += fmt::format("{},{}\n", word, part);
    Files::Write(Files::Join(Folders::PersistentData(), "dict/" + *VocabRegistry::GetCsvFileName(Book)), csv);

    for (const char weapon : weapons) {
        const std::string name(1, weapon);
        WeighAdditions({.words = {name}}, name);
        for (const Addition& part : inPairs ? Parts() : std::vector<Addition>{}) {
            Player player{.words = {name}};
            part.apply(player);
            WeighAdditions(player, name + " + " + part.name);
        }
    }
    for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
        if (count == 1 && !skill.IsPassiveAura) WeighLevels(skill.Id, skill.DisplayName);
    }
    fmt::print("{} fights, {} of them lost a tenth or more.\n", s_fights, s_losses);
}
