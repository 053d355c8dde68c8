/*
 * Sets out loot on a cave floor and keeps it coming. Relics are placed once; every five seconds
 * one component drops gold, diamonds and items, puts back missing crystals, makes the hero drink
 * and then kills him. Another answers each notice of flying loot by moving an icon into a corner,
 * and reports its arrival when the icon is gone.
 */
#include "Tests/Support/LootGallery.h"

#include "Battle/Features/CrystalNode.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Loot/ItemPickup.h"
#include "Battle/Loot/LootFlyUiTrail.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/PlayerRevival.h"
#include "Battle/Player/PlayerStats.h"
#include "Core/ItemType.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/UI/Ui.h"
#include "Tests/Support/CaveFloor.h"
#include "UI/CanvasOrders.h"

namespace {

constexpr double Period = 5.0;  // seconds until loot drops and the hero falls again

// Drops gold, diamonds and items, some of them out of a chest in the middle, and drinks.
class Plenty : public Component {
public:
    Ref<PlayerInventory> inventory;
    // One for each tier. A slot that has become empty is filled again at the next drop.
    Ref<CrystalNode> crystals[4];

    void OnFrame() override {
        if (Clock::FrameCount() % 8 == 0) {
            for (const auto& crystal : crystals) {
                if (crystal) crystal->TakeDamage(12.0f, DamageType::Physical, false);
            }
        }
        // Starts at 0, so the first drop comes in the first frame.
        if (Clock::Now() < _next) return;
        _next = Clock::Now() + Period;
        float x = -20.0f;
        // x moves on before each use: the gold lies at -17 to -2 and the diamonds follow at 1, 4
        // and 7.
        for (const int gold : {5, 30, 120, 400, 1500, 5000}) CurrencyPickup::SpawnGold(gold, {x += 3.0f, 11.0f});
        for (const int diamonds : {3, 20, 80}) CurrencyPickup::SpawnDiamond(diamonds, {x += 3.0f, 11.0f});
        x = -20.0f;
        for (const ItemType item : EnumNames::Members<ItemType>()) ItemPickup::Spawn(item, {x += 3.0f, 8.0f});
        // Piles of 10 to 60 gold, 60° apart on a circle of 1.6 units around the chest's place.
        for (int i = 0; i < 6; ++i) {
            CurrencyPickup::SpawnGold(10 + 10 * i, Vector2{15.0f, 2.0f} + Math::DirectionOf(60.0f * i) * 1.6f,
                                      Vector2{15.0f, 2.0f});
        }
        for (const ItemType potion : {ItemType::AttackPotion, ItemType::SpeedPotion, ItemType::DefensivePotion,
                                      ItemType::AttackSpeedPotion, ItemType::LargeHpPotion}) {
            // Added right before its use, so the drinking doesn't depend on what the hero still
            // has.
            inventory->Add(potion);
            inventory->Use(potion);
        }
        for (int tier = 0; tier < 4; ++tier) {
            // Crystals still standing keep the damage they have taken. The amounts rise with the
            // tier: 5, 25, 45 and 65.
            if (crystals[tier]) continue;
            SceneNode& crystal = SceneNode::Create("Crystal");
            crystal.SetPosition(Vector2{-3.0f + 3.0f * static_cast<float>(tier), 2.0f});
            crystal.Add<CrystalNode>().Configure(static_cast<CrystalNode::CrystalTier>(tier), 5 + 20 * tier);
            crystals[tier] = crystal.Get<CrystalNode>();
        }
        // Has to be in the inventory before the blow below, which is far beyond the hero's health,
        // so that he can rise again.
        inventory->Add(ItemType::RevivalPotion);
        inventory->Get<PlayerHealth>()->TakeDamage(1e6f, DamageType::Physical, false);
    }

private:
    double _next = 0.0;
};

// Stands in for the HUD: what takes off flies to a corner.
class Backpack : public Component {
public:
    void OnCreate() override {
        _canvas = Canvas::Create("FlightCanvas", CanvasOrders::BattleHud).Node();
        BattleNotices::LootFlies.Add(this, [this](const LootFlight& flight) {
            flight.taken = true;
            Start(CoFly(flight));
        });
    }

private:
    // Takes the flight by value: the routine runs on for many frames, while the listener's
    // reference is only good during the notice.
    Routine CoFly(LootFlight flight) {
        // Both are measured from the canvas's middle, to which the icon is anchored; the end lies
        // to the lower right.
        const Vector2 start = LabelsCanvas::PlaceOf(flight.from), end{700.0f, -420.0f};
        Image& icon = Ui::Picture("LootFlyIcon", *_canvas, Ui::Place::At({0.5f, 0.5f}, {56.0f, 56.0f}), flight.picture);
        LootFlyUiTrail::Attach(icon);
        // The way stays below 1, so the icon vanishes just short of the corner, shrunk to little
        // more than 72 %.
        for (float t = 0.0f; t < LootVacuumMotion::FlySeconds; t += Clock::Delta()) {
            const float way = t / LootVacuumMotion::FlySeconds;
            icon.Rect().SetAnchoredPosition(LootVacuumMotion::LerpFly(start, end, way));
            icon.Node().SetLocalScale(Math::Lerp(1.0f, 0.72f, LootVacuumMotion::FlyEase(way)));
            co_await NextFrame();
        }
        icon.Node().Destroy();
        // Comes last. The notice was marked as taken, so telling of the arrival is up to this
        // routine.
        flight.onArrived();
    }

    Ref<SceneNode> _canvas;
};

// Returns the inventory, through which Plenty also reaches the health on the same node.
PlayerInventory& MakeHero(Vector2 place) {
    SceneNode& hero = SceneNode::Create("Player");
    hero.SetTag("Player");
    hero.SetPosition(place);
    hero.Add<PhysicsBody>();
    hero.Add<PlayerController>();
    hero.Add<PlayerHealth>();
    hero.Add<PlayerStats>().Rebuild();
    hero.Add<PlayerBattleVisual>();
    hero.Add<PlayerRevival>();
    return hero.Add<PlayerInventory>();
}

}  // namespace

void BuildLootGallery() {
    BuildCaveFloor().SetSize(14.0f);
    for (int tier = 1; tier <= 8; ++tier) {
        // Tiers 1 to 8 stand in a row from -18.6 to 12.2.
        RelicPickup::Spawn(RunRelicItem::Create(-1, "apple", tier, false, 0), {-23.0f + 4.4f * tier, -11.0f});
    }
    for (int i = 0; i < 3; ++i) {
        // Three relics of tiers 2 to 4, 120° apart and close together around one point.
        RelicPickup::Spawn(RunRelicItem::Create(-1, "pear", 2 + i, false, 0),
                           Vector2{18.0f, -5.0f} + Math::DirectionOf(20.0f + 120.0f * i) * 2.4f);
    }
    SceneNode::Create("Backpack").Add<Backpack>();
    // The right side of an assignment is evaluated first, so the hero exists before Plenty does,
    // and Plenty has its inventory before a frame runs.
    SceneNode::Create("Plenty").Add<Plenty>().inventory = MakeHero({-10.0f, 1.0f});
}
