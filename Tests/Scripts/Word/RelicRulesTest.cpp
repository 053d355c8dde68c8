// What equipped words are good for, by their letters and their order.
#include <gtest/gtest.h>

#include "Core/RunRecords.h"
#include "Data/Words/WordEntry.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Word/RelicCapacityReorder.h"
#include "Word/RelicDeliveryRules.h"
#include "Word/RelicGunMods.h"
#include "Word/RelicWeaponSlotAssign.h"
#include "Word/RelicWordLookup.h"

namespace {

using Words = std::vector<std::string>;
using enum RelicDeliveryForm;

TEST(RelicDelivery, AWordsFirstLetterIsItsWeapon) {
    // Capitals don't matter, and an apostrophe or a digit in front is passed over: 3d goes by its
    // d. An é is not passed over, or else été would become a Slash by its t, as tea does.
    const std::pair<const char*, RelicDeliveryForm> cases[] = {
        {"mango", Missile}, {"Bomb", Barrage},    {"fish", Boomerang}, {"'ice", Laser}, {"egg", BlackHole},
        {"3d", Mine},       {"red", OrbitShield}, {"tea", Slash},      {"apple", None}, {"été", None}};
    for (const auto& [word, form] : cases) {
        EXPECT_EQ(RelicDeliveryRules::FormOf(word), form) << word;
        EXPECT_EQ(RelicDeliveryRules::IsPartWord(word), form == None) << word;
        EXPECT_EQ(RelicDeliveryRules::FormFromSetSlug(RelicDeliveryRules::SlugOf(form)), form) << word;
    }
    // Having no form is not enough to be a part: a word without a letter is neither weapon nor
    // part.
    EXPECT_FALSE(RelicDeliveryRules::IsPartWord("..."));
    EXPECT_EQ(RelicDeliveryRules::FormFromSetSlug("R1"), None);
    EXPECT_EQ(RelicDeliveryRules::FormDamageType(Laser), DamageType::Spell);
    EXPECT_EQ(RelicDeliveryRules::DisplayName(static_cast<RelicDeliveryForm>(99)), "零件");
}

TEST(RelicDelivery, TheFirstTwoWeaponsFire) {
    using enum RelicEquipRole;
    // A part needs a weapon somewhere in the list, before or after it: apple is disabled alone but
    // works ahead of bomb. Of red, fish and tree the third weapon is disabled, while owl between
    // them stays a part.
    const struct {
        Words words;
        std::vector<RelicEquipRole> roles;
    } cases[] = {
        {{"apple"}, {DisabledPart}},
        {{"apple", "bomb"}, {Part, MainWeapon}},
        {{"red", "fish", "owl", "tree"}, {MainWeapon, SecondaryWeapon, Part, DisabledWeapon}},
        {{"...", "owl"}, {Unknown, DisabledPart}},
        {{}, {}},
    };
    // A row needs as many roles as words, since both are read by the same index. Unknown neither
    // fires nor gets the danger mark.
    for (const auto& row : cases) {
        for (size_t i = 0; i < row.words.size(); ++i) {
            const int index = static_cast<int>(i);
            EXPECT_EQ(RelicDeliveryRules::RoleAt(index, row.words), row.roles[i]) << row.words[i];
            EXPECT_EQ(RelicDeliveryRules::CanFireAt(index, row.words),
                      row.roles[i] == MainWeapon || row.roles[i] == SecondaryWeapon);
            EXPECT_EQ(RelicDeliveryRules::ShouldMarkCapacityDanger(index, row.words),
                      row.roles[i] == DisabledPart || row.roles[i] == DisabledWeapon);
        }
        // Just before and just after the list; for the empty one these are -1 and 0, and they are
        // all that its row checks.
        for (const int outside : {-1, static_cast<int>(row.words.size())}) {
            EXPECT_EQ(RelicDeliveryRules::RoleAt(outside, row.words), Unknown);
        }
    }
}

TEST(RelicDelivery, LabelsTellTheRole) {
    using enum RelicEquipRole;
    using RelicDeliveryRules::FormatCapacityBarLabel;
    // The number says how many letters of the word are shown: 3 of planet, or none, which leaves
    // the mark alone. A disabled weapon shows its mark in place of the word.
    EXPECT_EQ(FormatCapacityBarLabel("planet", Part, 3), "pla");
    EXPECT_EQ(FormatCapacityBarLabel("tea", MainWeapon, 3), "tea(主)");
    EXPECT_EQ(FormatCapacityBarLabel("tea", SecondaryWeapon, 0), "(副)");
    EXPECT_EQ(FormatCapacityBarLabel("tea", DisabledWeapon, 3), "<nobr> (武器功能</nobr><nobr>失效)</nobr>");
    EXPECT_EQ(RelicDeliveryRules::FormatHudListRoleMark(SecondaryWeapon), " [副]");
}

TEST(CapacityReorder, MovesToInsertionPoints) {
    // insertAt names a gap in the list as it stands before the move, from 0 to 3. Taking x out
    // shifts the others, so gap 2 puts it at index 1: yxz. Gaps beyond the ends are clamped, which
    // makes 99 no move for z. The gaps on both sides of an item, 1 and 2 for y, leave it where it
    // is.
    const struct {
        int from, insertAt;
        const char* after;
    } cases[] = {{0, 3, "yzx"}, {0, 99, "yzx"}, {0, 2, "yxz"}, {2, 0, "zxy"}, {2, -5, "zxy"},
                 {1, 1, "no"},  {1, 2, "no"},   {3, 0, "no"},  {-1, 2, "no"}, {2, 99, "no"}};
    for (const auto& row : cases) {
        std::vector<char> list = {'x', 'y', 'z'};
        const bool moved = RelicCapacityReorder::TryMove(list, row.from, row.insertAt);
        EXPECT_EQ(std::string(list.begin(), list.end()), moved ? row.after : "xyz") << row.from << row.insertAt;
        EXPECT_EQ(moved, std::string(row.after) != "no") << row.from << row.insertAt;
    }
    EXPECT_EQ(RelicCapacityReorder::ToInsertIndex(-1, true), 0);
    EXPECT_EQ(RelicCapacityReorder::ToInsertIndex(2, true), 3);
    // The chip's centre is at (0, 0); the point lies to its left and, as y grows upwards, below
    // it. That is after the chip in a list but before it in a row.
    const Rect chip{-50.0f, -20.0f, 100.0f, 40.0f};
    EXPECT_TRUE(RelicCapacityReorder::IsInsertAfter({-9.0f, -1.0f}, chip, true)) << "lists go downwards";
    EXPECT_FALSE(RelicCapacityReorder::IsInsertAfter({-9.0f, -1.0f}, chip, false));
}

TEST(CapacityReorder, KnowsWhichRelicIsMissedLeast) {
    // The tree that can't fire and the owl that is a part are named before weapons that fire. With
    // two firing weapons it is index 0; a single one is not offered at all.
    const std::pair<Words, int> cases[] = {
        {{"mango", "bomb", "tree"}, 2}, {{"mango", "bomb"}, 0}, {{"mango", "owl"}, 1}, {{"mango"}, -1}, {{}, -1}};
    for (const auto& [words, index] : cases) EXPECT_EQ(RelicCapacityReorder::PreferredUnequipIndex(words), index);
    // What counts is which words fire and in which order: a capital or a part's place changes
    // nothing, swapping or losing a weapon does.
    EXPECT_FALSE(RelicCapacityReorder::FiringPairChanged({"Bomb", "apple"}, {"apple", "bomb"}));
    EXPECT_TRUE(RelicCapacityReorder::FiringPairChanged({"bomb", "tea"}, {"tea", "bomb"}));
    EXPECT_TRUE(RelicCapacityReorder::FiringPairChanged({"bomb", "tea"}, {"bomb"}));
}

TEST(WeaponSlots, AChosenWeaponChangesPlacesWithTheHolder) {
    using namespace RelicWeaponSlotAssign;
    const Words words = {"apple", "rose", "bomb", "tea"};
    // Here rose is the main weapon, bomb the secondary one, and tea doesn't fire. The result is
    // the index of the holder to change places with, so tea at 3 gets 2.
    EXPECT_EQ(TryResolveSetAsMain(words, 2), 1);
    EXPECT_EQ(TryResolveSetAsSecondary(words, 3), 2);
    EXPECT_EQ(TryResolveSetAsSecondary(words, 1), 2) << "the main weapon can become the secondary one";
    EXPECT_FALSE(CanSetAsMain(1, words)) << "it is already";
    EXPECT_FALSE(CanSetAsMain(0, words)) << "a part";
    EXPECT_FALSE(CanSetAsMain(4, words));
    EXPECT_FALSE(CanSetAsSecondary(0, {"rose", "apple"}));
    EXPECT_EQ(PreferTeachChipIndex({"rose", "apple"}), -1);
}

TEST(GunChannel, AddsUpWhatAllRelicsGive) {
    RelicStats first, second;
    first.ConjunctionProjectileMul = 2, second.ConjunctionProjectileMul = 3;
    first.ExtraProjectileCount = second.ExtraProjectileCount = 1;
    first.Penetrate = second.Penetrate = 1.9f;
    first.Backshot = true, second.BackshotCount = 2;
    second.GrantsSecondDeliveryGun = true;
    const RelicGunMods mods = RelicGunChannel::SumFromStats({first, second, {}});
    // Extra shots are added before the multipliers apply: (1 + 1 + 1) × 2 × 3 = 18. Each shot
    // beyond the first costs 1, hence 17. The third relic has default stats and changes nothing.
    EXPECT_EQ(mods.ResolveProjectileCount(), 18);
    EXPECT_EQ(mods.ExtraShotMpCost(), 17);
    // 1.9 is cut to 1 for each relic before adding; cutting the sum of 3.8 would give 3.
    EXPECT_EQ(mods.PenetrateLayers, 2) << "each relic's for itself";
    EXPECT_EQ(mods.ResolveBackshotProjectileCount(), 3);
    EXPECT_EQ(RelicGunChannel::SumFromStats({}), RelicGunMods());
    EXPECT_EQ(RelicGunMods().ExtraShotMpCost(), 0);

    const Words words = {"apple", "rose", "bomb", "tea"};
    // The flag decides whether the second weapon, bomb, is fed along with rose. The part and the
    // third weapon get nothing either way.
    const bool plain[] = {false, true, false, false}, withJ[] = {false, true, true, false};
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(RelicGunChannel::IsGunFedIndex(words, i, false), plain[i]) << i;
        EXPECT_EQ(RelicGunChannel::IsGunFedIndex(words, i, true), withJ[i]) << i;
    }
    EXPECT_FALSE(RelicGunChannel::IsGunFedIndex({}, -1, true)) << "no weapon isn't the weapon at -1";
}

class RelicWordLookupTest : public SaveFolder {};

TEST_F(RelicWordLookupTest, TheEnglishFindsAWordWhoseRowMoved) {
    ShipNoBooks();
    PutBook(1, {"cat", "dog", "tea"});
    PutBook(2, {"owl", "tea"});
    Start();
    // Ids are rows counted from 0. The English wins over the id: row 0 is cat, yet Dog finds row
    // 1. An empty text leaves the id to decide. What isn't in the relic's own book is looked for
    // in the others, as owl is found in book 2.
    const struct {
        int id, book;
        const char* english;
        int current, foundId, foundBook;
    } cases[] = {
        {1, 1, "dog", 2, 1, 1},  {1, 1, "", 2, 1, 1}, {0, 1, "Dog", 2, 1, 1},  // another word has the row now
        {1, 0, "tea", 2, 1, 2},   // a relic without a book is one of the current one
        {9, 1, "owl", 2, 0, 2},   // gone from its book
        {-1, 0, "dog", 2, 1, 1},  // in another book altogether
    };
    for (const auto& row : cases) {
        const WordEntry* entry = RelicWordLookup::Resolve(row.id, row.book, row.english, row.current);
        // Ends the test on null, since the next lines dereference the entry.
        ASSERT_TRUE(entry) << row.english;
        EXPECT_EQ(entry->WordId, row.foundId) << row.english;
        EXPECT_EQ(entry->VocabId, row.foundBook) << row.english;
    }
    const RunRelicItem unknown = RunRelicItem::Create(-1, "zebra", 1, false, 0);
    EXPECT_FALSE(RelicWordLookup::Resolve(unknown, 0));
    EXPECT_EQ(RelicWordLookup::ResolvePos(unknown, 0), std::vector{PartOfSpeech::Noun});
    EXPECT_FALSE(Log::Contains(Log::Level::Warning, "No CSV"));
}

}  // namespace
