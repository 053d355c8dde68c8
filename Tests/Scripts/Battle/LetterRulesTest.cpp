// What the letters are as monsters and as parts of a boss, against values worked out by hand.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "Battle/Boss/BossLetterTraitKit.h"
#include "Battle/Enemies/BossLetterTraitScaled.h"
#include "Battle/Enemies/LetterMonsterProfile.h"
#include "Battle/Enemies/LetterMonsterStats.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Enemies/MonsterProgressionHelper.h"
#include "Engine/Base/Random.h"

namespace {

using testing::ElementsAre;

TEST(LetterMonsters, GrowWithAlphabetLevelAndTier) {
    using namespace LetterMonsterStatFormula;
    // The first three cases share their values: capitals count as small letters, levels below 1 as
    // level 1, and what is no letter as a.
    const struct {
        char letter;
        int level, tier;
        LetterMonsterCoreStats melee, ranged;
    } cases[] = {
        {'a', 1, 0, {60.48f, 8.74368f, 3.6f, 2.52f}, {38.631168f, 6.2928f, 2.268f, 1.188f}},
        {'A', -4, 0, {60.48f, 8.74368f, 3.6f, 2.52f}, {38.631168f, 6.2928f, 2.268f, 1.188f}},
        {'?', 1, 0, {60.48f, 8.74368f, 3.6f, 2.52f}, {38.631168f, 6.2928f, 2.268f, 1.188f}},
        {'z', 12, 3, {34736.486f, 1337.6563f, 1161.6f, 813.12f}, {22187.683f, 1265.2f, 731.808f, 383.328f}},
        // Beyond the last tier the quality factor is gone, the others stay.
        {'a', 1, 4, {77.4144f, 23.401267f, 4.608f, 3.2256f}, {49.447895f, 22.977331f, 2.90304f, 1.52064f}},
    };
    for (const auto& c : cases) {
        // Compares ratios, because the values run from about 1 to more than 30000. One absolute
        // tolerance would be too loose for some or too strict for others.
        const auto near = [&](const LetterMonsterCoreStats& actual, const LetterMonsterCoreStats& expected) {
            EXPECT_NEAR(actual.Hp / expected.Hp, 1.0f, 1e-5f) << c.letter << c.tier;
            EXPECT_NEAR(actual.Atk / expected.Atk, 1.0f, 1e-5f) << c.letter << c.tier;
            EXPECT_NEAR(actual.Def / expected.Def, 1.0f, 1e-5f) << c.letter << c.tier;
            EXPECT_NEAR(actual.Res / expected.Res, 1.0f, 1e-5f) << c.letter << c.tier;
        };
        near(ComputeMelee(c.letter, c.level, c.tier), c.melee);
        near(ComputeRanged(c.letter, c.level, c.tier), c.ranged);
    }
}

TEST(LetterMonsters, HaveOneBonusEach) {
    using Stats = LetterMonsterCombatStats;
    // Each line reads the one value its letter is known for. Capitals and tiers outside the usual
    // range are mixed in and have to resolve as well.
    EXPECT_FLOAT_EQ(Stats::Resolve('a', 0).BonusAtk, 9.1f);
    EXPECT_NEAR(Stats::Resolve('J', 3).CritDmgMul, 16.3146f, 1e-4f);
    EXPECT_NEAR(Stats::Resolve('d', 3).SpellResist, 0.3137f, 1e-4f);
    EXPECT_NEAR(Stats::Resolve('n', 7).Evasion, 0.1882f, 1e-4f);
    EXPECT_NEAR(Stats::Resolve('i', 3).CritRate, 0.502f, 1e-3f);
    EXPECT_FLOAT_EQ(Stats::Resolve('s', -1).HomingDegPerSec, 39.0f);
    EXPECT_FLOAT_EQ(Stats('b', 1).BonusDef, 12.0f);
    EXPECT_EQ(Stats::Resolve('?', 3).BonusAtk, 0.0f) << "what is no letter has no bonus";
    // Chance and strength of critical hits belong to two letters: neither has any.
    for (const char letter : {'i', 'j'}) {
        // At tier 3 the letter i has a chance of about one half. If its critical hits did count,
        // 20 rolls would miss them about once in a million runs.
        for (int i = 0; i < 20; ++i) EXPECT_EQ(Stats::Resolve(letter, 3).RollAttackDamage(10.0f), 10.0f);
    }
}

TEST(LetterMonsters, OnlyElitesAndChiefsHaveNames) {
    // The tier picks colour and title: none below 2, blue for elites, orange for chiefs. Melee
    // forms show a capital letter and ranged ones a small one, and a swarm adds its own suffix.
    // The letter l is named after its trait only where it shoots.
    const struct {
        char letter;
        int tier;
        bool swarm, ranged;
        const char* text;
    } cases[] = {
        {'b', 1, false, false, ""},
        {'b', 2, false, false, "<color=#1D9FFF>【精英】壁垒·B</color>"},
        {'a', 2, true, false, "<color=#1D9FFF>【精英】凶恶的A (幻影)</color>"},
        {'z', 3, true, true, "<color=#FFBB33>【头目】顽强的z·狂击者 (幻影) (终焉)</color>"},
        {'u', 3, false, false, "<color=#FFBB33>【头目】残暴的U·漫游者 (暗刃)</color>"},
        {'a', 3, false, true, "<color=#FFBB33>【头目】诡秘的a·行者</color>"},
        {'g', 3, false, true, "<color=#FFBB33>【头目】飞速的g·潜伏者 (疾行)</color>"},
        {'l', 2, false, true, "<color=#1D9FFF>【精英】扇弹·l</color>"},
        {'l', 2, false, false, "<color=#1D9FFF>【精英】凶恶的L</color>"},  // which doesn't shoot
    };
    for (const auto& c : cases) {
        const auto& profile = LetterMonsterProfile::Get(c.letter);
        EXPECT_EQ(LetterMonsterProfile::BuildFloatingLabelText(c.letter, c.tier, profile, c.swarm, c.ranged), c.text);
    }
}

TEST(LetterMonsters, UnknownTiersAreOrdinary) {
    // An unknown tier must fall back to the values of tier 0 instead of reading past a table.
    for (const int tier : {0, 4, -1}) {
        EXPECT_EQ(LetterTraitTuning::FanProjectileCount(tier), 2);
        EXPECT_EQ(LetterTraitTuning::HomingDegPerSec(tier), 40.0f);
    }
    EXPECT_EQ(LetterTraitTuning::FanProjectileCount(3), 5);
    // In both cases the minions are one tier below the monster that calls them.
    EXPECT_EQ(LetterTraitTuning::SummonMinionQuality(1), 0);
    EXPECT_EQ(LetterTraitTuning::SummonMinionQuality(2), 1);
}

// --- Which ones a run meets ---

TEST(MonsterProgression, UnlocksLettersWithTheBook) {
    using namespace MonsterProgressionHelper;
    // Level and mastered share both unlock letters. At level 1 the share adds up to four: 5
    // letters at 0, 6 at 0.1 and 9 from 0.25 on. Levels below 1 count as level 1, and the alphabet
    // ends it at 26.
    const struct {
        int level;
        float mastered;
        int letters;
    } cases[] = {{1, 0.0f, 5},  {1, 0.1f, 6},  {1, 0.25f, 9}, {1, 1.0f, 9},  {4, 1.0f, 20},
                 {6, 1.0f, 26}, {8, 0.0f, 26}, {0, 0.0f, 5},  {-3, 1.0f, 9}, {40, 0.0f, 26}};
    for (const auto& c : cases) EXPECT_EQ(GetUnlockedLetterCount(c.level, c.mastered), c.letters) << c.level;
    // Nine letters are unlocked here, a to i, and the frontier is the last two of them.
    EXPECT_EQ(GetFrontierLetters(1, 1.0f), "hi");
}

TEST(MonsterProgression, RunsMeetOneRangedFormInFour) {
    using namespace MonsterProgressionHelper;
    // The seed makes the draws repeatable, so that the checks on shares below don't fail by
    // chance.
    Random::Seed(3);
    std::map<char, int> met;
    for (int run = 0; run < 2000; ++run) {
        const std::vector<MonsterForm> forms = PickRunForms(1, 0.0f, 4);
        ASSERT_EQ(forms.size(), 4u);
        EXPECT_EQ(std::ranges::count(forms, true, &MonsterForm::IsRanged), 1);
        for (size_t i = 0; i < forms.size(); ++i) {
            EXPECT_EQ(std::ranges::count(forms, forms[i]), 1) << "no form twice";
            // Counts melee forms only, as one ranged form a run would blur the comparison of
            // letters.
            if (!forms[i].IsRanged) ++met[forms[i].Letter];
        }
    }
    EXPECT_GT(met['e'], met['a'] * 5 / 4) << "the newest letters come more often";

    // Five letters in two forms make a pool of 10, so asking for 10 returns it whole and in its
    // own order. Asking for 9 takes the 5 melee forms there are and fills up with 4 ranged ones.
    EXPECT_EQ(PickRunForms(1, 0.0f, 10), BuildUnlockedPool(1, 0.0f));
    // More melee forms than there are letters: ranged ones fill up.
    EXPECT_EQ(std::ranges::count(PickRunForms(1, 0.0f, 9), true, &MonsterForm::IsRanged), 4);
}

TEST(MonsterProgression, TheLevelSetsTheShareOfRangedMonsters) {
    using namespace MonsterProgressionHelper;
    Random::Seed(3);
    const std::vector<MonsterForm> forms = {{'a', false}, {'b', false}, {'c', false}, {'d', true}};
    int ranged = 0;
    for (int i = 0; i < 20000; ++i) ranged += PickWeightedRunForm(forms, "de", 1).IsRanged;
    // The expected share is about 0.18. Over 20000 draws chance moves it by about 0.003, well
    // within the tolerance.
    EXPECT_NEAR(ranged / 20000.0, 0.2 / 1.1, 0.01);
    // Without forms to choose from it returns a default one, so callers need no check of their
    // own.
    EXPECT_EQ(PickWeightedRunForm({}, "de", 1), MonsterForm{});

    int late = 0;
    for (int i = 0; i < 20000; ++i) late += PickWeightedRunForm({{'a', false}, {'z', false}}, "", 7).Letter == 'z';
    // At level 7 z is drawn as if it weighed 0.7 against 1 for a, which makes about 41 percent.
    EXPECT_NEAR(late / 20000.0, 0.7 / 1.7, 0.01);
}

// --- Bosses ---

TEST(BossTraits, ComeFromTheLettersOfTheWord) {
    // Letters count once however often they occur, capitals count too, and spaces and hyphens are
    // passed over. In apple p, l and e give three traits, as a has none. The threat line names
    // three of them at most, even when a word has five.
    const struct {
        const char* word;
        size_t traits;
        bool ranged;
        const char* threat;
    } cases[] = {
        {"apple", 3, true, "威胁：扇弹 · 追弹 · 闪现"},
        {"APPLE pie", 4, true, "威胁：召唤 · 扇弹 · 追弹"},
        {"ice-cream", 5, true, "威胁：爆破 · 召唤 · 眩击"},
        {"bap", 2, false, "威胁：壁垒"},  // only ranged bosses have homing shots
        {"a", 0, false, ""},
        {"", 0, false, ""},
    };
    for (const auto& c : cases) {
        const BossLetterTraitKit kit = BossLetterTraitKit::Resolve(c.word);
        EXPECT_EQ(kit.Traits().size(), c.traits) << c.word;
        EXPECT_EQ(kit.ForcesRanged(), c.ranged) << c.word;
        EXPECT_EQ(kit.FormatThreatLine(7, c.ranged), c.threat) << c.word;
        // A negative argument gives an empty list.
        EXPECT_TRUE(kit.PickThreatLabels(-1, true).empty());
    }
    const auto sig = BossLetterTraitScaled::Resolve(1);
    const BossLetterTraitKit both = BossLetterTraitKit::Resolve("hb"), neither = BossLetterTraitKit::Resolve("c");
    // The factors of several letters multiply: 1.12 × 0.9 is 1.008. A letter that has nothing to
    // do with hp leaves the factor at 1.
    EXPECT_FLOAT_EQ(both.HpMul(sig), 1.12f * 0.9f);
    EXPECT_FLOAT_EQ(neither.HpMul(sig), 1.0f);
    EXPECT_FLOAT_EQ(neither.BastionRegenFracPerSec(sig), 0.0f);
}

TEST(BossTraits, GrowWithTheLevelWithinBounds) {
    for (const int level : {-2, 0, 1}) EXPECT_FLOAT_EQ(BossLetterTraitScaled::Resolve(level).BastionHpMul, 1.12f);
    const auto highest = BossLetterTraitScaled::Resolve(12);
    // Level 12 is treated as level 9, the highest, just as levels below 1 are treated as 1.
    EXPECT_EQ(highest.DiffLevel, 9);
    EXPECT_FLOAT_EQ(highest.DiffMul, 1.24f);
    // 1.12 × 1.24 would be about 1.39, so the bound takes effect here.
    EXPECT_FLOAT_EQ(highest.BastionHpMul, 1.28f) << "capped";
    // The fuse is divided by the factor, so it gets shorter with the level: about 0.85 s instead
    // of 1.05 s.
    EXPECT_FLOAT_EQ(highest.BlastFuseSec, 1.05f / 1.24f);
    EXPECT_FLOAT_EQ(highest.HighDamageHpMul, 0.82f) << "not below its floor";
    std::vector<int> caps;
    for (int level = 1; level <= 9; ++level) caps.push_back(BossLetterTraitScaled::Resolve(level).SummonCap);
    // The cap rises by one at level 4 and then stays.
    EXPECT_THAT(caps, ElementsAre(6, 6, 6, 7, 7, 7, 7, 7, 7));
}

}  // namespace
