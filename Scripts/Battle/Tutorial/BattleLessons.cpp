/*
 * Holds the lessons as routines and, in a table, when each may begin. A routine shows its tips one
 * after another through Tell and Ask and waits for each to end. Its conditions compare the present
 * state with one noted before the tip appeared, so they notice what the player did.
 * TutorialDirector walks the table, starts a routine and can stop it at any wait, so a routine
 * mustn't count on reaching its end.
 */
#include "Battle/Tutorial/BattleLessons.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Hud/Windows/BackpackPanel.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Tutorial/TutorialDirector.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Word/RelicCapacityReorder.h"
#include "Word/RelicWeaponSlotAssign.h"

namespace {

RelicEquipment* Worn(const TutorialDirector& director) { return director.Hud().OfPlayer<RelicEquipment>(); }

// --- What is always there ---

Routine TeachBars(TutorialDirector& director) {
    return director.Tell("BottomHud", "底部交互区：红柱代表生命值，蓝柱是法力值。快捷栏可直接点击使用物品。");
}

Routine TeachTask(TutorialDirector& director) {
    return director.Tell("TaskPanel",
                         "这里是任务卡：显示本局任务内容。下方倒计时是完成任务的时限——超时当前任务失败，你仍可继续后"
                         "续任务。");
}

Routine TeachSkills(TutorialDirector& director) {
    return director.Tell("SkillButtonsMobile",
                         "右侧是技能按钮：装配的技能在这里释放（直接点击智能施法，或按住滑动瞄准、松手施放）。本游戏"
                         "采用自动普攻，靠近怪物会自动攻击。");
}

Routine TeachMainWeapon(TutorialDirector& director) {
    using namespace RelicWeaponSlotAssign;
    const RelicEquipment& worn = *Worn(director);
    // A copy from before the player acts; the last condition needs it to see that the main weapons
    // have changed.
    const Words before = worn.Englishes();
    // A lesson that ends here with nothing to teach still counts as given.
    if (!ShouldTeachSetMain(before)) co_return;

    const auto isOpen = [&director] { return director.Element(SetMainButtonName) != nullptr; };
    const int chip = PreferTeachChipIndex(before);
    // The name of the chip holds both its index and its word: index 1 with the word "apple" gives
    // HudRelicChip_1_apple.
    co_await director.Ask(fmt::format("HudRelicChip_{}_{}", chip, worn.GetEquipped(chip)->English),
                          TeachOpenSecondaryChipTip, isOpen);
    // The tip can end without the button being there, and then the next step would have nothing to
    // point at.
    if (!isOpen()) co_return;
    const TutorialDirector::Condition isMain = [&worn, before] {
        return RelicCapacityReorder::FiringPairChanged(before, worn.Englishes());
    };
    co_await director.Ask(SetMainButtonName, TeachCoachTip, isMain);
}

Routine TeachBag(TutorialDirector& director) {
    const auto isOpen = [&director] { return director.Hud().IsOpen(BattleGameplayPause::Backpack); };
    return director.Ask("BackpackBtn", "点「拾取」后，法宝会进入背包而不会丢失。点这里打开背包，看看怎么装配。",
                        isOpen);
}

// --- Windows ---

Routine TeachSkillChoice(TutorialDirector& director) {
    // Watches the panel rather than a particular choice, so the tip goes once the panel is gone,
    // whatever was picked.
    const auto isChosen = [&director] { return !director.Hud().IsUpgradePanelVisible(); };
    return director.Ask(
        "UpgradeSub",
        "升级了！你可以从三个技能中选一个装配到技能槽，每局可以最多装配四个技能。三选一之后会有一定概率会有"
        "[拼写挑战]奖励！",
        isChosen);
}

Routine TeachSpelling(TutorialDirector& director) {
    return director.Tell("SpellingChallenge/Box", "这是拼写挑战：按提示补全单词，点「提交答案」。成功可拿额外奖励。");
}

constexpr const char* Attributes = "LeftCol";

Routine TeachCharacter(TutorialDirector& director) {
    co_await director.Tell(
        Attributes, "这是角色属性面板。显示当前的生命、法力、等级及各项属性数值，如敏捷、智力、力量及各项派生属性等");
    // Asked only after the first tip is closed, so it goes by what is on the screen then. Element
    // also gives null for a bar that exists but is inactive.
    if (director.Element("AttrAllocBar")) {
        co_await director.Tell(
            "AttrAllocBar",
            "你可以在这里分配属性点：+敏捷（攻速/移速/防御）+智力（法力/技能伤）、+力量（生命/普攻伤）"
            "。注意最后需要点「确认」保存才能生效！");
    } else {
        co_await director.Tell(Attributes,
                               "有待分配点数时，面板左下部会出现「属性分配」条，用于 +敏捷/+智力/+力量 加点。");
    }
}

Routine TeachFoundRelic(TutorialDirector& director) {
    // The names joined by a bar are lit together. The tip is done as soon as the detail window
    // closes, whichever button did it.
    const auto isAnswered = [&director] { return !director.Hud().IsOpen(BattleGameplayPause::RelicDetail); };
    return director.Tell(
        "RelicPickupBagBtn|RelicPickupEquipBtn",
        "走近法宝会弹出详情。点「拾取」放入背包；点「装配」直接装到容量条。容量不够时「装配」会变灰，并"
        "提示还差多少。",
        isAnswered);
}

// --- The capacity for relics ---

void GiveGoldFor(int price) {
    // A reference, so the addition below changes the run's own gold. The event is raised only if
    // there was something to add.
    int& gold = GameManager::Instance().RunGold;
    const int missing = RelicCapacityReorder::GoldShortfallForExpandTeach(gold, price);
    if (missing == 0) return;
    gold += missing;
    GameEvents::RaiseRunResourcesChanged();
}

Routine TeachMoreCapacity(TutorialDirector& director) {
    using namespace RelicCapacityReorder;
    const RelicEquipment& worn = *Worn(director);
    // Comes before the tip that asks for the purchase, so that the player isn't told to buy
    // something without the gold for it.
    GiveGoldFor(RelicCapacityRules::GetExpandCostForTier(worn.NextExpandTierIndex()));
    // The capacity is noted when this is created, before the first tip. Created after the
    // purchase, it would never become true.
    const auto isBought = [&worn, before = worn.ExtraCapacity()] { return worn.ExtraCapacity() > before; };
    const auto isAsked = [&director] { return director.Element(ExpandConfirmOkName) != nullptr; };
    const auto isAnswered = [isAsked] { return !isAsked(); };

    co_await director.Ask(ExpandButtonName, CapGoldExpandTip, isAsked);
    if (isAsked()) {
        // The question has no button to refuse. When the lessons are ended here, it is closed without buying.
        const ScopeExit close([question = Ref(director.Element(ExpandConfirmRootName)->Node())] {
            // Also runs when the block is left in the usual way. By then the question may be gone,
            // which the Ref shows.
            if (question) question->Destroy();
        });
        co_await director.Ask(std::string(ExpandConfirmRootName) + "/Card", CapGoldConfirmTip, isAnswered);
    }
    // Closing the question isn't proof of a purchase, so the capacity decides whether the last tip
    // makes sense.
    if (!isBought()) co_return;
    co_await NextFrame();  // in which the bar shows what was bought
    co_await director.Tell(ExtraEmptySegmentName, CapGoldEmptyTip);
}

Routine TeachCapacity(TutorialDirector& director) {
    using namespace RelicCapacityReorder;
    const RelicEquipment& worn = *Worn(director);
    // Brings the relic page to the front before the tips that point at its parts.
    director.Hud().Panel<BackpackPanel>()->ShowPage(BackpackPanel::Page::Relics);
    co_await director.Tell("CapacityBaseRow|CapacityExtraRow", CapConceptTip);

    // A negative index means that there is no relic to take off, and the step is left out.
    if (const int spare = PreferredUnequipIndex(worn.Englishes()); spare >= 0) {
        const auto isOff = [&worn, before = worn.EquippedCount()] { return worn.EquippedCount() < before; };
        co_await director.Ask("Tut_CapChip_" + worn.GetEquipped(spare)->English, CapUnequipTip, isOff);
    }
    // Runs as part of this lesson, so stopping the lesson also stops it.
    if (worn.CanExpandMore()) co_await TeachMoreCapacity(director);
}

// --- When ---

using namespace BattleGameplayPause;

// The order is the priority among lessons for the same window: the first one that is due and not
// yet given starts. One that isn't due is passed over and tried again later, as with the bag,
// which waits for a relic in it. The director remembers lessons by the address of their entry, so
// the entries must stay where they are.
constexpr BattleLesson Lessons[] = {
    {None, None, TeachBars},
    {None, None, TeachTask},
    {None, None, TeachSkills},
    {None, RelicDetail, TeachMainWeapon},
    {None, Backpack, TeachBag, [](const TutorialDirector& director) { return director.HasBaggedRelic(); }},
    {UpgradePanel, UpgradePanel, TeachSkillChoice},
    {SpellingChallenge, SpellingChallenge, TeachSpelling,
     [](const TutorialDirector& director) { return director.HasChallengeToExplain(); }},
    {CharacterPanel, CharacterPanel, TeachCharacter},
    {RelicDetail, RelicDetail, TeachFoundRelic,
     [](const TutorialDirector& director) { return director.Element("RelicPickupBagBtn") != nullptr; }},
    {Backpack, Backpack, TeachCapacity,
     [](const TutorialDirector& director) { return director.HasFoundRelic() || Worn(director)->EquippedCount() > 0; }},
};

}  // namespace

std::span<const BattleLesson> AllBattleLessons() { return Lessons; }
