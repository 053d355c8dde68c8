/*
 * Sets up a battle by hand, without monsters, so that its interface can be looked at in chosen
 * states. A coroutine makes the map, then the hero with items, skills and relics, then the camera,
 * and last the interface that shows them. After that each typed letter sets off one event, such as
 * flying loot, a dropped relic or the settlement. Player, map and run values live in the game's
 * shared state, where the interface and the typed events find them.
 */
#include "Tests/Support/HudGallery.h"

#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Map/MapLandmark.h"
#include "Battle/Player/ManaInsufficientFeedback.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/Camera.h"
#include "Tests/Support/ArmedHero.h"
#include "UI/UiPalette.h"

namespace {

// The vocabulary that the task, the relics and the settlement all take their words from; they have
// to agree on it.
constexpr int Book = 4;

// Of equally long meanings the first wins. Null when the book has no words, which EndRun doesn't
// expect: it dereferences the result.
const WordEntry* WordWithLongestMeaning() {
    const WordEntry* longest = nullptr;
    for (const WordEntry& word : DataServiceLocator::Dict()->GetVocabEntries(Book)) {
        if (!longest || Text::Length16(word.Definition) > Text::Length16(longest->Definition)) longest = &word;
    }
    return longest;
}

// A battle without monsters and end. What happens to the interface is typed.
class QuietBattle : public Component {
public:
    void OnFirstFrame() override { Start(CoBegin()); }
    // Several letters typed within one frame all act, in their order. Type only after CoBegin is
    // through, as most of them reach for the player or the BattleHud that it makes.
    void OnFrame() override {
        for (const char typed : Input::Typed()) Act(typed);
    }

private:
    // Capitals and unknown letters do nothing.
    void Act(char typed) {
        if (typed == 'm') ManaInsufficientFeedback::NotifyFromSkillInput(0);
        if (typed == 'r') GameEvents::RaiseAuraPulseCooldownReset();
        if (typed == 'g') Fly(LootVacuumKind::Gold, 1250, {});
        if (typed == 'p') Fly(LootVacuumKind::Item, 1, ItemMeta::GetName(ItemType::AttackSpeedPotion));
        if (typed == 'h') BattleNotices::HintScrollUsed();
        // Six and five digits show whether the bars have room for long numbers.
        if (typed == '9') {
            BattleUnits::Player()->Get<PlayerHealth>()->SetMaxHp(123456.0f);
            BattleUnits::Player()->Get<PlayerMana>()->SetMaxMana(98765.0f, true);
        }
        if (typed == 'd') DropRelic("magnificent", 6);
        if (typed == 's') SceneNode::Create("Teacher").Add<NpcShopBehaviour>().Node().SetPosition(Here());
        if (typed == 'u') Get<BattleHud>()->ShowUpgradePanel(28);
        if (typed == 'e') EndRun();
        if (typed == 'x') BattleUnits::Player()->TakeDamage(57.0f, DamageType::Spell, false);
    }
    static Vector2 Here() { return BattleUnits::Player()->Node().Position(); }
    static void DropRelic(const char* word, int tier) {
        RelicPickup::Spawn(RunRelicItem::Create(-1, word, tier, false, Book), Here());
    }
    static void Fly(LootVacuumKind kind, int amount, const std::string& label) {
        // Starts four units left of the player and two above, so that the flight has a way to go.
        const Vector2 from = Here() + Vector2{-4.0f, 2.0f};
        BattleNotices::LootFlies(LootFlight{.from = from,
                                            .colorWithoutPicture = UiPalette::Warning,
                                            .kind = kind,
                                            .amount = amount,
                                            .itemLabel = label});
    }
    // As many as fit, and everything else into the bag.
    static void AddRelics(const ArmedHero& hero) {
        GameManager::Instance().CurrentVocabId = Book;
        // Plenty of gold while the tiers are expanded. The 460 set afterwards replaces whatever is
        // left, so the order matters.
        GameManager::Instance().RunGold = 100000;
        for (int i = 0; i < 10; ++i) hero.relics->TryExpandNextTier();
        GameManager::Instance().RunGold = 460;
        int tier = 1;
        // The words run from one letter to sixteen and take tiers 1 to 7 in this order, so both
        // short and long names are seen.
        for (const char* word : {"owl", "to", "tea", "representative", "misunderstanding", "communication", "a"}) {
            const RunRelicItem relic = RunRelicItem::Create(-1, word, tier++, false, Book);
            if (!hero.relics->TryEquipDirect(relic)) hero.node.Get<RelicBag>()->PickUp(relic);
        }
    }
    void EndRun() {
        const WordEntry& word = *WordWithLongestMeaning();
        // The same word stands twice among the wrong ones and once among the mastered ones, so its
        // long meaning turns up in both lists.
        GameManager::Instance().RunWrongWordIds.assign(2, word.WordId);
        RunSettlement run{.masteredWordIds = {word.WordId, 1, 2, 3},
                          .vocabId = Book,
                          .victory = true,
                          .onContinueExplore = [] {},
                          .onCommitLeave = [] {}};
        for (const WordEntry& relic : DataServiceLocator::Dict()->GetVocabEntries(Book)) {
            // Stops adding at twenty lines; a smaller book gives as many as it has words.
            if (run.fragmentLines.size() < 20) run.fragmentLines.push_back({.English = relic.English, .Fragments = 25});
        }
        run.lastWord =
            "「（机器、计算机、电话、飞机等的）操作员；经营者；经营公司；（尤指）投机取巧的人」的英文是「operator」，它"
            "已经逃脱！你无法获得该法宝了，加油！";
        Get<BattleHud>()->ShowSettlement(run);
    }
    // Spreads five landmarks evenly on a circle of 20 units: 0, 72, 144, 216 and 288 degrees. The
    // number is also cast to the kind, so the circle shows the first five kinds in the order of
    // their values.
    static void AddLandmarks(Vector2 around) {
        for (int i = 0; i < 5; ++i) {
            SceneNode& node = SceneNode::Create("Landmark");
            node.SetPosition(around + Math::DirectionOf(72.0f * static_cast<float>(i)) * 20.0f);
            node.Add<MapLandmark>().What = static_cast<MapLandmark::Kind>(i);
        }
    }

    Routine CoBegin() {
        auto& map = SceneNode::Create("BattleMap").Add<BattleMap>();
        // The hero's place comes from the map, so generation has to end before anything is put
        // into it. Frames may pass meanwhile.
        co_await map.GenerateWithProgress([](float) {});
        BattleMapCache::SetCurrent(&map);

        const ArmedHero hero(map.GetStartPosition());
        hero.node.Add<PlayerBattleVisual>();
        auto& inventory = hero.node.Add<PlayerInventory>();
        inventory.AddCount(ItemType::LargeHpPotion, 12);
        inventory.AddCount(ItemType::SmallManaPotion, 3);
        inventory.AddCount(ItemType::HintScroll, 128);
        // The third slot stays empty. The cooldowns below are for slots 0 and 3, the first and
        // last of the four.
        hero.skills->FromEntries({{SkillId::Fireball, 3}, {SkillId::AuraFocus, 1}, {}, {SkillId::ChainLightning, 6}});
        hero.skills->StartCooldown(0, 12.3f);
        hero.skills->StartCooldown(3, 4.0f);
        GameManager::Instance().PlayerLevel = 27;
        GameManager::Instance().RunExp = 1234;
        SceneNode& eye = SceneNode::Create("Camera");
        eye.Add<Camera>().SetClearColor(UiPalette::SurfaceDeep);
        eye.Add<CameraFollow>().SetTarget(&hero.node);
        // Needs the target from the line before; puts the camera on the hero at once instead of
        // letting it travel there.
        eye.Get<CameraFollow>()->SnapToTarget();

        AddRelics(hero);
        AddLandmarks(map.GetStartPosition());

        auto& hud = Node().Add<BattleHud>();
        // Answers each request to bring the pause up to date with no pause at all, so the battle
        // runs on behind open panels.
        hud.SetCommands({.SyncGameplayPause = [&hud] { hud.ApplyCombatPauseFromUi(false, false); }});
        hud.RegisterPlayer(hero.node);
        // The longest meaning tests the task's text field; 179 seconds are one short of three
        // minutes.
        hud.BindTask(
            {.word = WordWithLongestMeaning(), .vocabId = Book, .index = 1, .total = 3, .timeRemaining = 179.0f});
    }
};

}  // namespace

void BuildHudGallery() { SceneNode::Create("QuietBattle").Add<QuietBattle>(); }
