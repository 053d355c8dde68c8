/*
 * Checks what a hero's inventory does with items, from picking them up to the last effect wearing
 * off. The fixture puts the inventory on one player node together with real health, mana, stats
 * and revival components, so an item's effect is read from those parts and not from the inventory
 * alone. Time moves only when a test runs frames, which lets the tests tell effects that wait
 * during a pause from effects that run on. Running effects also show as child nodes of the player,
 * and these are looked up by name.
 */
#include "Battle/Player/PlayerInventory.h"

#include <gmock/gmock.h>

#include "Battle/Player/PlayerAttackRecord.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerRevival.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Summons/PetUnit.h"
#include "Battle/Units/UnitBody.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TotalsOf.h"

namespace {

using enum ItemType;

class PlayerInventoryTest : public testing::Test {
protected:
    // Health, mana and stats are on the node before the inventory, and each test starts from
    // freshly built totals. The listener counts change events, so a test can also prove that a
    // refused call raised none.
    void SetUp() override {
        World::Reset();
        SceneNode& player = SceneNode::Create("Player");
        player.SetTag("Player");
        health = &player.Add<PlayerHealth>();
        mana = &player.Add<PlayerMana>();
        controller = &player.Add<PlayerController>();
        attack = &player.Add<PlayerAttackRecord>();
        stats = &player.Add<PlayerStats>();
        inventory = &player.Add<PlayerInventory>();
        player.Add<PlayerRevival>();
        stats->Rebuild();
        // Without natural regeneration a rise in health can only come from an item. This has to
        // follow Rebuild, which computes the totals.
        TotalsOf(*stats).TotalHpRegen = 0.0f;
        inventory->OnInventoryChanged.Add([this] { ++changes; });
    }
    void TearDown() override { World::Reset(); }

    void AddAndUse(ItemType type) {
        inventory->Add(type);
        EXPECT_TRUE(inventory->Use(type));
    }
    // Each frame is 0.02 s. The 0.001 keeps rounding in the summed time from adding a frame: 1.1 s
    // gives 55 frames. A time between two frames is rounded up, so 0.15 s gives 8 frames, or 0.16
    // s.
    static void Run(double realSeconds) {
        for (double t = 0.0; t < realSeconds - 0.001; t += 0.02) SceneFrame();
    }
    void Kill() { health->TakeDamage(1e6f, DamageType::Physical, false); }
    // A null result means the effect has no marker at the moment, and the tests use that to see
    // that it ended.
    SceneNode* Marker(const char* name) const {
        return inventory->Node().FindChild(std::string("BuffIndicator_") + name);
    }

    PlayerHealth* health = nullptr;
    PlayerMana* mana = nullptr;
    PlayerController* controller = nullptr;
    PlayerAttackRecord* attack = nullptr;
    PlayerStats* stats = nullptr;
    PlayerInventory* inventory = nullptr;
    int changes = 0;
};

// --- Carrying ---

TEST_F(PlayerInventoryTest, KindsStackAndFillTheQuickBar) {
    // Slots go by first appearance: the second small potion joins slot 0, and the attack potion,
    // the fifth kind, lands in slot 4. The first four kinds also take quick bar places 0 to 3.
    for (const ItemType type : {SmallHpPotion, HintScroll, SmallHpPotion, ExpScroll, SpeedPotion, AttackPotion}) {
        inventory->Add(type);
    }
    EXPECT_EQ(inventory->GetBackpackSlot(0)->count, 2);
    EXPECT_EQ(inventory->GetBackpackSlot(4)->type, AttackPotion);
    // An unused slot and indices such as -1 or 30 all give an empty result.
    EXPECT_FALSE(inventory->GetBackpackSlot(5) || inventory->GetBackpackSlot(-1) || inventory->GetBackpackSlot(30));
    EXPECT_EQ(inventory->GetQuickBarItem(3), SpeedPotion) << "the fifth kind has no place";

    // Assigning moves the kind: place 0 is left empty, and the scroll that was in place 2 isn't
    // swapped back into it.
    inventory->AssignToQuickBar(SmallHpPotion, 2);
    EXPECT_EQ(inventory->GetQuickBarItem(0), std::nullopt);
    EXPECT_EQ(inventory->GetQuickBarItem(2), SmallHpPotion);
    changes = 0;
    // No large potion is carried, and 4 is one past the last place, so both calls must change
    // nothing and raise no event.
    inventory->AssignToQuickBar(LargeHpPotion, 1);
    inventory->AssignToQuickBar(SmallHpPotion, 4);
    EXPECT_EQ(changes, 0) << "neither there nor a slot";

    EXPECT_TRUE(inventory->UseQuickSlot(2));
    EXPECT_TRUE(inventory->UseQuickSlot(2));
    EXPECT_EQ(changes, 2);
    // Both potions of the stack are used up, so the place has been cleared along with backpack
    // slot 0. The other stacks don't move up, which is why the next new kind gets slot 0.
    EXPECT_FALSE(inventory->UseQuickSlot(2));
    EXPECT_FALSE(inventory->GetBackpackSlot(0) || inventory->GetQuickBarItem(2)) << "the last one is drunk";
    inventory->Add(LargeHpPotion);
    EXPECT_EQ(inventory->GetBackpackSlot(0)->type, LargeHpPotion);
}

TEST_F(PlayerInventoryTest, BeginsWithWhatWasPacked) {
    int pickedUp = 0;
    inventory->OnItemPickedUp.Add([&pickedUp](ItemType) { ++pickedUp; });
    const PlayerInventory::QuickBar quickBar = {std::nullopt, HintScroll, LargeHpPotion, std::nullopt};
    // The loadout holds five items of two kinds but raises a single change event. Gold bags turn
    // into run gold, 100 for the two of them.
    inventory->ApplyStarterLoadout({{HintScroll, 3}, {GoldBag, 2}}, quickBar);
    EXPECT_EQ(inventory->GetCount(HintScroll), 3);
    EXPECT_EQ(inventory->GetQuickBarItem(1), HintScroll);
    EXPECT_EQ(inventory->GetQuickBarItem(2), std::nullopt) << "it wasn't packed";
    EXPECT_EQ(GameManager::Instance().RunGold, 100);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(pickedUp, 3);
}

// --- Drinking ---

TEST_F(PlayerInventoryTest, PotionsHealLittleByLittleWhileTheGameRuns) {
    TotalsOf(*stats).TotalDurationPercent = 0.5f;  // 4.5 seconds instead of 3
    auto& pet = PetUnit::Spawn({3.0f, 0.0f}, *stats, 1.0f, 0.0f);
    pet.TakeDamage(30.0f, DamageType::Physical, false);
    const float hurtPet = pet.HpNormalized();
    // Defence is added to the blow because it will be subtracted again, which leaves the hero at
    // about 10 HP with plenty of room for healing.
    health->TakeDamage(health->MaxHp() - 10.0f + stats->EffectiveDef(), DamageType::Physical, false);
    const float hurt = health->Hp();
    AddAndUse(SmallHpPotion);
    AddAndUse(SmallHpPotion);
    // Healing waits while the game is paused: 5 s would outlast both potions, yet no health
    // arrives.
    BattleGameplayPause::Push(BattleGameplayPause::Shop);
    Run(5.0);
    EXPECT_FLOAT_EQ(health->Hp(), hurt);
    BattleGameplayPause::ClearAll();
    // Half of the 4.5 s. The two potions work side by side, each giving 30% of the maximum, so
    // half of 60% has arrived.
    Run(2.25);
    EXPECT_NEAR(health->Hp() - hurt, 0.3f * health->MaxHp(), 2.0f);
    EXPECT_TRUE(Marker("SmallHpPotion"));
    // Now 4.75 s have been played, past the end of both potions, so the sum must be exact and the
    // marker gone.
    Run(2.5);
    EXPECT_NEAR(health->Hp() - hurt, 0.6f * health->MaxHp(), 0.1f);
    EXPECT_FALSE(Marker("SmallHpPotion"));
    EXPECT_GT(pet.HpNormalized(), hurtPet);

    // With mana emptied first, the normalized value is just what the potion gives. It comes at
    // once, with no frame in between.
    mana->TryConsume(mana->Mana());
    AddAndUse(LargeManaPotion);
    EXPECT_FLOAT_EQ(mana->ManaNormalized(), 0.8f);
    AddAndUse(ExpScroll);
    EXPECT_EQ(GameManager::Instance().RunExp, 200);
}

TEST_F(PlayerInventoryTest, AUsedItemIsGoneEvenWhenItDoesNothing) {
    // At the highest level, and with health and mana untouched, these items have nothing to add.
    // Use still reports success and takes the item.
    GameManager::Instance().PlayerLevel = LevelProgression::HighestLevel;
    for (const ItemType type : {SmallHpPotion, LargeManaPotion, ExpScroll, HintScroll}) {
        AddAndUse(type);
        EXPECT_EQ(inventory->GetCount(type), 0);
    }
}

TEST_F(PlayerInventoryTest, ASecondPotionLastsLongerAndIsntStronger) {
    // One potion lasts 45 s here, so the two attack potions together last 90 s.
    TotalsOf(*stats).TotalDurationPercent = 0.5f;
    // Taken before the attributes rise, because a bonus is fixed when the potion is drunk. It is
    // 25% of attack once, not twice, although two potions follow.
    const float attack = 0.25f * stats->Totals().TotalAtk, defence = 0.3f * stats->Totals().TotalDef;
    for (const ItemType type : {AttackPotion, AttackPotion, AttackSpeedPotion, DefensivePotion}) AddAndUse(type);
    stats->AddBaseAttribute(BaseAttributeType::Strength, 30);  // the bonus stays what it was
    stats->AddBaseAttribute(BaseAttributeType::Agility, 30);
    BattleGameplayPause::Push(BattleGameplayPause::Shop);
    Run(44.0);
    EXPECT_FLOAT_EQ(stats->WeaponAtk(), stats->Totals().TotalAtk + attack);
    EXPECT_FLOAT_EQ(stats->Totals().WeaponSpeedBonusPercent, 0.5f);
    EXPECT_FLOAT_EQ(stats->EffectiveDef(), stats->Totals().TotalDef + defence);
    const Vector3 place = Marker("AttackPotion")->LocalPosition();
    // At 46 s the single potions are over, while the attack potion has 44 s left.
    Run(2.0);
    EXPECT_EQ(Marker("AttackPotion")->LocalPosition(), place) << "though the one beside it is gone";
    EXPECT_FLOAT_EQ(stats->Totals().WeaponSpeedBonusPercent, 0.0f) << "they run out during a pause, too";
    EXPECT_TRUE(Marker("AttackPotion"));
    EXPECT_FALSE(UnitBody::VisibleBounds(&inventory->Node())) << "what floats above the hero doesn't rise above it";
    // At 91 s the second attack potion has run out too, and attack and defence are back to the
    // plain totals.
    Run(45.0);
    EXPECT_FLOAT_EQ(stats->WeaponAtk(), stats->Totals().TotalAtk);
    EXPECT_FLOAT_EQ(stats->EffectiveDef(), stats->Totals().TotalDef);
    EXPECT_FALSE(Marker("AttackPotion"));
    BattleGameplayPause::ClearAll();
    AddAndUse(SpeedPotion);  // still works when the scene ends and its neighbours are gone
}

// --- Revival ---

TEST_F(PlayerInventoryTest, EveryFallTakesOneRevivalPotion) {
    int defeats = 0;
    const Subscription listening = GameEvents::OnPlayerDefeatPending.Add([&defeats] { ++defeats; });
    inventory->AddCount(RevivalPotion, 2);
    // A revival potion can't be used by hand. The refusal costs nothing, as one of the two is
    // still left after the first death.
    EXPECT_FALSE(inventory->Use(RevivalPotion));
    Kill();
    EXPECT_EQ(inventory->GetCount(RevivalPotion), 1);
    AddAndUse(SmallHpPotion);  // which doesn't heal a dead player
    // The hero lies dead for a while before getting up: still dead after 1.1 s, back with half the
    // health at 1.26 s.
    Run(1.1);
    EXPECT_TRUE(health->IsDead());
    Run(0.15);
    EXPECT_FLOAT_EQ(health->HpNormalized(), 0.5f);
    EXPECT_TRUE(Marker("RevivalPotion"));

    // Again, while the light of the first one is still there.
    Kill();
    EXPECT_EQ(inventory->GetCount(RevivalPotion), 0);
    Run(1.25);
    EXPECT_FALSE(health->IsDead());
    EXPECT_EQ(defeats, 0);
    // With no potion left this death is the first to announce a defeat. The two before it raised
    // no event.
    Kill();
    EXPECT_EQ(defeats, 1);
    Run(6.0);
    EXPECT_TRUE(health->IsDead());
    EXPECT_FALSE(Marker("RevivalPotion"));
    // The event outlives the test and the listener refers to a local variable, so it has to be
    // taken off here.
    GameEvents::OnPlayerDefeatPending.Remove(listening);
}

TEST_F(PlayerInventoryTest, ARevivedHeroIsGoldenAsLongAsInvulnerable) {
    SceneNode& player = inventory->Node();
    const auto& buffs = player.GetOrAdd<PlayerCombatBuffs>();
    // The visual shows the hero with sprites from the resource folder, so resources are started
    // before it is added.
    Resources::Start(Folders::Resources());
    player.Add<PlayerBattleVisual>();
    // A tint other than white counts as golden here.
    const auto isGolden = [&] { return player.Get<SpriteView>()->GetColor() != Color::White; };
    inventory->Add(RevivalPotion);
    Kill();
    // The revival comes a little over 1 s in, so part of the protection is already used up when
    // the pause begins.
    Run(2.0);
    BattleGameplayPause::Push(BattleGameplayPause::UpgradePanel);
    // Protection waits during a pause, unlike the attack potions: 10 s pass here without ending
    // it, yet 5 s of play afterwards do. Marker and tint must follow it both times.
    Run(10.0);
    EXPECT_TRUE(buffs.IsInvulnerable());
    EXPECT_TRUE(Marker("RevivalPotion"));
    EXPECT_TRUE(isGolden());
    BattleGameplayPause::ClearAll();
    Run(5.0);
    EXPECT_FALSE(buffs.IsInvulnerable());
    EXPECT_FALSE(Marker("RevivalPotion"));
    EXPECT_FALSE(isGolden());
}

}  // namespace
