// What the text of a relic promises has to happen: the same fight is fought with and without it. A part word carries the
// promise, in its letters or as its part of speech.
#include <gtest/gtest.h>

#include <map>
#include <numeric>

#include "Battle/Player/PlayerCombatState.h"
#include "Core/GameManager.h"
#include "Core/Letters.h"
#include "Core/SkillRules.h"
#include "Engine/Base/Random.h"
#include "Engine/Input/Input.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"

namespace {

// The macro picks the letter out of each entry of the list, so a weapon added there is tested here
// without further work.
constexpr char Weapons[] = {
#define WEAPON_FORM(name, letter, ...) letter,
#include "Word/RelicDeliveryForms.def"
};

// Far more than a fight takes away, so damage isn't cut short by death. Shares of it give the weak
// enemies: 0.02 leaves 20,000 hp, and 1e-6 leaves a single one.
constexpr float FullHp = 1e6f;
constexpr float Frame = 0.025f;

// Begin builds a fresh world with a dressed hero, Fight lets it fight for four seconds and returns
// what can be measured, and the tests compare two such results. Some of them compare for exact
// equality, so two runs may differ in nothing but the words worn: same seed, same gold, same
// frames.
class RelicPromisesTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        // The small book below takes the place of the shipped ones. It has to be written before
        // Begin creates the service that reads it.
        ShipNoBooks();
        // Digits give nothing: these words differ by their part of speech alone.
        ASSERT_TRUE(Files::Write(PathOf("dict/" + *VocabRegistry::GetCsvFileName(1)),
                                 "英文单词,词性\nogg1,adv.\nogg2,prep.\nogg3,conj.\nogg4,pron.\nogg5,num.\n"
                                 "ogg6,adj.\nogg7,v.\nogg8,art.\n"));
    }

    // The same moment again, with other words.
    static ArmedHero Begin(const std::vector<std::string>& words) {
        World::Reset();
        DataServiceLocator::Set(std::make_unique<DictService>(), nullptr);
        GameManager& game = GameManager::Instance();
        game.ResetRunState();
        game.CurrentVocabId = 1;
        // Set after the reset, and enough for the four steps of two cells that the loop below
        // buys. The 14 cells then hold a weapon and the longest part, 1 + 9 letters.
        game.RunGold = 1000;
        Random::Seed(5);
        ArmedHero hero;
        while (hero.relics->ExtraCapacity() < 8) hero.relics->TryExpandNextTier();
        hero.Arm(words, 8);
        TotalsOf(*hero.stats).TotalCritRate -= 0.05f;  // what everybody has: chance decides nothing
        return hero;
    }
    static void Wait(float seconds, float frame = Frame) {
        // The tolerance swallows rounding errors, which could otherwise add a frame: one second is
        // 40 frames.
        for (; seconds > 0.001f; seconds -= frame) SceneFrame(frame);
    }

    // Single numbers are kept as lists, too, so that one type of member pointer can name any of
    // these fields.
    struct Outcome {
        std::vector<float> damage, push, fallen;  // of each enemy
        std::vector<float> hp, mana, cooldown;    // the hero's, and that of a skill: one number each
    };
    static Outcome Fight(ArmedHero hero, const std::vector<Vector2>& places, float enemyHp = 1.0f) {
        // Hp, mana and cooldown start away from their limits. At full hp or with a skill that is
        // ready, healing, mana gained and a shorter cooldown would not show.
        hero.health->Heal(-100.0f, true);
        hero.mana->TryConsume(60.0f);
        hero.skills->SetSlot(0, SkillId::Fireball, 1);
        hero.skills->StartCooldown(0, 30.0f);
        if (hero.relics->Englishes().front() == "d") Wait(9.3f, 0.1f);  // mines wait for the enemies
        std::vector<TestUnit*> enemies;
        for (const Vector2 place : places) {
            enemies.push_back(&TestUnit::Enemy(place, FullHp));
            // The enemy is made with full hp and wounded afterwards, so what it has left is a
            // small share of what it began with.
            enemies.back()->hp *= enemyHp;
        }
        Outcome outcome;
        outcome.push.resize(places.size());
        for (float time = 0.0f; time < 4.0f; time += Frame) {
            SceneFrame(Frame);
            for (size_t i = 0; i < enemies.size(); ++i) {  // whoever was pushed walks back
                SceneNode& node = enemies[i]->Node();
                // Adds up the distance in every frame, because an enemy that walks back 0.05 per
                // frame may stand in its place again when the fight ends.
                outcome.push[i] += Distance(node.Position(), places[i]) + enemies[i]->recoil.Length();
                node.SetPosition(Math::MoveTowards(node.Position(), places[i], 2.0f * Frame));
            }
        }
        for (const TestUnit* enemy : enemies) {
            outcome.damage.push_back(FullHp * enemyHp - enemy->hp);
            outcome.fallen.push_back(enemy->IsDead() ? 1.0f : 0.0f);
        }
        outcome.hp = {hero.health->Hp()};
        outcome.mana = {hero.mana->Mana()};
        outcome.cooldown = {hero.skills->GetCooldownRemaining(0)};
        return outcome;
    }
};

TEST_F(RelicPromisesTest, StrengthenWeapons) {
    // Each row is tried with each weapon. If the weapon's letter is in butFor, the result has to
    // be exactly that of the plain part; otherwise it has to differ. The row with oggz, for
    // example, must change nothing for d, r and t.
    const struct Promise {
        const char* text;
        const char* part;
        std::string_view butFor;  // the letters of weapons for which it means nothing
        std::vector<float> Outcome::*seenIn = &Outcome::damage;
        float enemyHp = 1.0f;           // as a share
        std::string_view onlyFor = {};  // if given, weapons in neither list may keep it or not
    } promises[] = {
        {"攻击", "oggm", ""},
        {"额外弹道", "oggg", ""},
        {"背射", "oggh", ""},
        {"连词投射", "ogg3", ""},
        {"攻击频率", "oggnnnn", ""},
        {"每100金币攻击", "oggv", ""},
        {"暴击", "oggkkkkkk", ""},
        {.text = "尺度", .part = "oggaaaa", .butFor = "bit", .onlyFor = "mfedr"},  // all reach farther: see below
        {"发射物追踪", "oggssss", "idrt"},
        {"持续时间", "oggllll", "irt"},
        {"弹射段数", "oggp", "medrt"},
        {"分裂", "oggz", "drt"},
        {"弹道环绕", "oggx", "idrt"},
        {"弹道电弧", "oggq", "idt"},
        {"穿透", "ogg1", "fiedrt"},
        {"击退", "ogg2", "mfied", &Outcome::push},
        {.text = "召唤伤害", .part = "ogg4", .butFor = "mbfiert", .onlyFor = "d"},
        {"残血处决", "oggy", "id", &Outcome::fallen, 0.02f},
        {"击杀回血", "ogg5", "", &Outcome::hp, 1e-6f},
        {"击杀回蓝", "oggw", "", &Outcome::mana, 1e-6f},
        {"命中减CD", "oggc", "mdr", &Outcome::cooldown},
    };
    // The first one is aimed at. The others stand where only one of the promises brings a shot of the fan of three.
    const Vector2 ahead = Math::DirectionOf(15.0f), below = Math::DirectionOf(-15.0f);
    const std::vector<Vector2> around = {
        {4, 0},      {7.5f, 0},   {4, 3},        {0, 8},
        {-4.95f, 0}, {-4, -1.7f}, ahead * 17.5f, below * 15.0f + below.Perpendicular() * 5.0f,
        {7, -4}};
    // Blades that cut often on their way may not come home in time.
    const std::vector<Vector2> onTheArc = {{4, 0},  {7, 2}, {7.6f, 5},  {5.5f, 9.6f}, {2, 10.8f},
                                           {-2, 9}, {0, 8}, {-1.5f, 6}, {-4.95f, 0},  {-1.2f, 4.6f}};
    // None is farther away than 2.6, for the two weapons that act near the hero.
    const std::vector<Vector2> close = {{0.9f, 0}, {0, 2.2f}, {-2.6f, 0}};
    for (const char capital : Weapons) {
        const char weapon = Letters::Lower(capital);
        const std::vector<Vector2>& places = weapon == 'f' ? onTheArc : weapon == 'd' || weapon == 'r' ? close : around;
        const auto fight = [&](const char* part, float enemyHp) {
            // The weapon goes first, since Fight looks at the first word to find out whether mines
            // have to be laid.
            ArmedHero hero = Begin({std::string(1, weapon), part});
            // Puts the range back to its base, so that a longer reach can't pass for a larger
            // scale.
            TotalsOf(*hero.stats).TotalAttackRange = PlayerStats::BaseAttackRange;  // the next test's
            return Fight(hero, places, enemyHp);
        };
        std::map<float, Outcome> without;
        std::string broken, kept;
        for (const Promise& promise : promises) {
            const auto isIn = [weapon](std::string_view list) { return list.find(weapon) != list.npos; };
            const bool shallBeKept = !isIn(promise.butFor);
            if (shallBeKept && !promise.onlyFor.empty() && !isIn(promise.onlyFor)) continue;
            // The plain fight depends on the enemies' hp alone, so it is fought once for each of
            // the three shares and then reused.
            const auto [plain, isNew] = without.try_emplace(promise.enemyHp);
            if (isNew) plain->second = fight("ogg", promise.enemyHp);
            // Any difference in any number counts, however small. That works because both fights
            // are otherwise the same down to the random numbers.
            const bool isKept = fight(promise.part, promise.enemyHp).*promise.seenIn != plain->second.*promise.seenIn;
            // Collects the promises, so that one run names all that are wrong for a weapon and not
            // just the first.
            if (isKept != shallBeKept) (isKept ? kept : broken) += fmt::format(" {} ({})", promise.text, promise.part);
        }
        if (!broken.empty()) {
            ADD_FAILURE() << "Weapon " << weapon << " doesn't keep what cards promise:" << broken
                          << ". Mend it, or name it in butFor where a promise can't mean anything for it.";
        }
        if (!kept.empty()) ADD_FAILURE() << "Weapon " << weapon << " keeps" << kept << ": take it out of butFor.";
    }
}

TEST_F(RelicPromisesTest, MakeWeaponsReachFarther) {
    const std::pair<const char*, float> justOutOfReach[] = {{"m", 15.5f}, {"b", 15.5f}, {"f", 15.0f}, {"i", 24.0f},
                                                            {"e", 8.5f},  {"r", 6.0f},  {"t", 5.9f}};
    for (const auto& [weapon, distance] : justOutOfReach) {
        // The only enemy stands beyond the normal reach, so the damage is exactly 0. Three letters
        // a have to bring the same spot into reach.
        EXPECT_EQ(Fight(Begin({weapon, "o"}), {{distance, 0}}).damage.front(), 0.0f) << weapon;
        EXPECT_GT(Fight(Begin({weapon, "oaaa"}), {{distance, 0}}).damage.front(), 0.0f) << weapon;
    }
}

TEST_F(RelicPromisesTest, StrengthenTheSecondWeaponToo) {
    const auto fight = [](const char* part) {
        // All three enemies stand 6 or more away, and t alone doesn't reach even 5.9. So the
        // damage comes from b, the second weapon, and the first can't hide what the part does for
        // it.
        const std::vector<float> damage = Fight(Begin({"t", "b", part}), {{6, 0}, {6, 2}, {6, -2}}).damage;
        return std::reduce(damage.begin(), damage.end());
    };
    EXPECT_GT(fight("oggj"), 2.0f * fight("ogg"));
}

TEST_F(RelicPromisesTest, StrengthenTheHero) {
    const struct {
        const char* text;
        const char* part;
        // Takes no captures, so a plain function pointer is enough. It may change the hero, since
        // each one is measured once.
        float (*measure)(ArmedHero& hero);  // the more, the better
    } promises[] = {
        {"防御", "oggb",
         [](ArmedHero& hero) {
             hero.health->TakeThreatDamage(50, DamageType::Physical, DamageElement::None, nullptr);
             return hero.health->Hp();
         }},
        {"法术减伤", "oggi",
         [](ArmedHero& hero) {
             hero.health->TakeThreatDamage(50, DamageType::Spell, DamageElement::None, nullptr);
             return hero.health->Hp();
         }},
        {"闪避", "oggyyyy",
         [](ArmedHero& hero) {
             // Dodging is a matter of chance, so many small hits are taken: at most 80 damage,
             // less 2 for each one dodged.
             for (int i = 0; i < 40; ++i) {
                 hero.health->TakeThreatDamage(2, DamageType::Physical, DamageElement::None, nullptr);
             }
             return hero.health->Hp();
         }},
        {"生命上限", "oggd", [](ArmedHero& hero) { return hero.health->Hp(); }},
        {"生命恢复", "oggr",
         [](ArmedHero& hero) {
             // Leaves room for two seconds of recovery to show.
             hero.health->Heal(-100, true);
             Wait(2.0f);
             return hero.health->Hp();
         }},
        {"移速", "oggf",
         [](ArmedHero& hero) {
             Input::FeedKey(Key::D, true);
             Wait(1.0f);
             // The key is let go again, or it would still be held in the next measurement.
             Input::FeedKey(Key::D, false);
             return hero.node.Position().x;
         }},
        {"减负", "ogg6",
         [](ArmedHero& hero) {
             // A shorter stun is better, so the sign is turned round to make more the better
             // result.
             return -hero.node.Add<PlayerCombatState>().ResolveControlDuration(2, ControlEffectKind::Stun,
                                                                               DamageElement::None);
         }},
        {"暴击伤害", "oggk",
         [](ArmedHero& hero) {
             // Makes every hit critical, so that the result depends on the size of the bonus and
             // not on luck.
             TotalsOf(*hero.stats).TotalCritRate = 1.0f;
             return hero.stats->RollOutgoingDamage(100).damage;
         }},
        {"装配容量", "oggu", [](ArmedHero& hero) { return static_cast<float>(hero.relics->CapacityLimit()); }},
        {"技能范围", "oggo", [](ArmedHero& hero) { return hero.stats->AsSkillCaster().range; }},
        {"技能增伤", "ogg7", [](ArmedHero& hero) { return hero.stats->AsSkillCaster().spell; }},
        {"经验", "ogg8", [](ArmedHero& hero) { return hero.stats->ApplyExpGainBonus(100); }},
    };
    for (const auto& promise : promises) {
        ArmedHero plain = Begin({"ogg"});
        // Has to be measured before the next Begin, which resets the world that this hero lives
        // in.
        const float without = promise.measure(plain);
        ArmedHero strengthened = Begin({promise.part});
        EXPECT_GT(promise.measure(strengthened), without) << promise.text;
    }
}

}  // namespace
