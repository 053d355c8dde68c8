/*
 * Runs the lesson as one coroutine, CoTeach, which works through tasks for three relic words, a
 * skill and two kinds of potion. CoLead handles one task: it limits the screen to the task's
 * target, keeps a coach mark on it and polls until the task is done. Progress is read from the
 * loadout and the scene instead of from presses, so a task that is already fulfilled ends at once.
 * Skip stops the coroutine and picks just the words. Both paths free the screen through
 * StopLeading.
 */
#include "Meta/Loadout/TutorialLoadoutDirector.h"

#include <algorithm>
#include <iterator>

#include <fmt/format.h>

#include "Core/ItemMeta.h"
#include "Core/SkillCatalog.h"
#include "Data/DataServiceLocator.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/EnumNames.h"
#include "Meta/Loadout/LoadoutRelicColumn.h"
#include "Meta/Loadout/LoadoutSkillColumn.h"
#include "Meta/Loadout/RunLoadoutScreen.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "Word/RelicCapacityRules.h"

// One quick slot and the least it must hold. Slots count from 0, while the tips show the player
// slot + 1.
struct TutorialLoadoutDirector::QuickFill {
    int slot;
    ItemType type;
    int count;
};

namespace {

constexpr double BetweenSteps = 0.08, BeforeTheEnd = 0.15;  // real seconds
constexpr double LongestWithoutTarget = 2.0;

// Together they fill the capacity that everybody begins with.
struct TaughtRelic {
    const char* english;
    const char* role;
};
// Taught in this order, and put first in the list in the same order. The spelling has to equal the
// word's Identity: for a word that isn't among the relics Pick changes nothing, and CoLead goes on
// after its wait.
constexpr TaughtRelic Relics[] = {
    {"am", "它是「零件」，自己不能攻击；需要和武器一起装备，才能修饰武器、带来增强或特殊效果。"},
    {"be", "它是「武器」，自己会开火攻击。"},
    {"in", "它也是「武器」，自己会开火攻击。"},
};
constexpr SkillId TaughtSkill = SkillId::Fireball;

// Searches by name at every call, because an element kept from an earlier frame may have been
// replaced since.
UiRect* Find(const std::string& name) {
    const SceneNode* node = Scene::FindNode(name);
    return node ? node->Rect() : nullptr;
}

bool IsWarehouseOpen() { return Find("MetaWarehouseOverlay") != nullptr; }

UiRect* WarehouseRow(ItemType type) { return Find("Tut_WarehouseRow_" + std::string(EnumNames::Of(type))); }
// None while the row isn't selected.
UiRect* AddButton(ItemType type) {
    const UiRect* row = WarehouseRow(type);
    const SceneNode* button = row ? row->Node().FindChild("AddBtn") : nullptr;
    return button ? button->Rect() : nullptr;
}

}  // namespace

// --- The way through it ---

void TutorialLoadoutDirector::OnFirstFrame() {
    TutorialConfig::EnsureTutorialConsumables();
    TutorialSkipChrome::Skipped.Add(this, &TutorialLoadoutDirector::Skip);
    std::vector<std::string> words;
    for (const TaughtRelic& relic : Relics) words.emplace_back(relic.english);
    Get<LoadoutRelicColumn>()->PutFirst(std::move(words));
    // Locks the named elements until CoLead names the first target. It also makes IsLed true,
    // which Skip relies on to tell that the lesson is still under way.
    Screen().LeadTo("");
    Start(CoTeach());
}

void TutorialLoadoutDirector::OnDestroy() {
    // CoTeach ends without closing its last mark, so one may still be open when the screen goes.
    if (_mark) _mark->Close();
}

Routine TutorialLoadoutDirector::CoTeach() {
    for (size_t i = 0; i < std::size(Relics); ++i) {
        co_await CoLead(PickRelic(i));
        co_await CoExplainCapacity(i);
    }
    co_await CoLead(ArmSkillSlot());
    co_await CoLead(ChooseSkill());
    static constexpr QuickFill QuickItems[] = {{0, ItemType::SmallHpPotion, 2}, {1, ItemType::SmallManaPotion, 2}};
    for (const QuickFill& fill : QuickItems) {
        // When the slot can't be found, Pack fills it directly. The next three tasks then end at
        // once: two see the slot packed, and the last sees no open warehouse.
        co_await CoLead(OpenWarehouse(fill));
        co_await CoLead(SelectItem(fill));
        co_await CoLead(AddItem(fill));
        co_await CoLead(CloseWarehouse());
    }
    co_await RealSeconds(BeforeTheEnd);
    // Has to come before the mark: while the screen is led, Confirm only shows InfoDialog, and
    // that would close the mark without starting anything.
    StopLeading();

    // When the start is refused, a dialog tells why: the mark closes, so that the player can change the loadout.
    _mark = TutorialCoachMark::Show(
        {Find("Tut_ReadyConfirm")}, "准备完成。点这里开始试炼。",
        {.mode = TutorialCoachMark::Mode::ForceAction, .until = [] { return Find("InfoDialog") != nullptr; }});
}

// Checks the task once per frame, and before the first mark too. The task is taken by value, so
// the coroutine owns its functions while it is suspended.
Routine TutorialLoadoutDirector::CoLead(Task task) {
    for (double lastSeen = Clock::RealNow(); !task.isDone(); co_await NextFrame()) {
        UiRect* target = task.find();
        if (!target) {
            // Time counts from the last sighting, or from the start when there was none: a target
            // last seen at 10.0 s is waited for until 12.0 s, then the step is performed. The
            // continue still passes through NextFrame, so the game runs on meanwhile.
            if (Clock::RealNow() - lastSeen < LongestWithoutTarget) continue;
            task.perform();
            break;
        }
        lastSeen = Clock::RealNow();
        Screen().LeadTo(target->Node().Name());
        target = task.find();  // LeadTo builds the elements anew
        if (_mark) {
            _mark->Retarget(target);
        } else {
            _mark = TutorialCoachMark::Show({target}, task.tip, {.mode = TutorialCoachMark::Mode::ForceAction});
        }
    }
    // Without a mark, as when the task was done before it began, there is nothing to close and no
    // pause is due.
    if (!_mark) co_return;
    _mark->Close();
    // Keeps presses from reaching the named elements during the pause between two steps.
    Screen().LeadTo("");
    co_await RealSeconds(BetweenSteps);
}

Routine TutorialLoadoutDirector::CoExplainCapacity(size_t relic) {
    const char* english = Relics[relic].english;
    // With a limit of 6 and two letters to a word, the texts report 4 left, then 2, then full.
    // With a limit of 8, the last word would report 2 left instead.
    const int used = Loadout().UsedCells(), limit = Loadout().CapacityLimit(), left = std::max(0, limit - used);
    // Needs both conditions, because the text for a full loadout closes the subject and fits only
    // after the last word.
    const bool isFull = left == 0 && relic + 1 == std::size(Relics);
    const std::string outlook =
        isFull
            ? "已经占满，无法再携带更多法宝了，但是随着法宝数量的增加，容量条也会跟着成长，可以携带更多或更长的法宝。"
            : fmt::format("还剩 {} 格。", left);
    _mark = TutorialCoachMark::Show({Find("Tut_RelicCapacity")},
                                    fmt::format("已装入 {}，占了 {} 格。容量 {}/{}，{}", english,
                                                RelicCapacityRules::LetterCost(english), used, limit, outlook),
                                    {});
    // Holds its own copy of the handle, which turns empty once the mark is closed.
    const auto isRead = [mark = _mark] { return !mark; };
    co_await Until(isRead);
    co_await RealSeconds(BetweenSteps);
}

// Skipping the lesson still picks its words, because a run needs a weapon.
void TutorialLoadoutDirector::Skip() {
    // Comes first; otherwise CoTeach would go on and lead the screen again.
    StopRoutines();
    // No longer led means that CoTeach has passed its tasks, so the words have had their turn.
    if (!Screen().IsLed()) return;
    for (const TaughtRelic& relic : Relics) Pick(relic.english);
    StopLeading();
}

// The list returns to the player's own order in a moment in which nobody can press it: the last mark appears over it, or
// the question closes that skipped the lesson.
void TutorialLoadoutDirector::StopLeading() {
    Get<LoadoutRelicColumn>()->PutFirst({});
    Screen().StopLeading();
}

// --- What the player is asked to do ---

TutorialLoadoutDirector::Task TutorialLoadoutDirector::PickRelic(size_t relic) {
    // The lambdas may keep this bare pointer, because it points to a literal in Relics that lives
    // as long as the program.
    const char* english = Relics[relic].english;
    return {
        .tip = fmt::format("点这件法宝 {}。{}占 {} 格（一格=一个字母）。", english, Relics[relic].role,
                           RelicCapacityRules::LetterCost(english)),
        .find = [this, english] { return Get<LoadoutRelicColumn>()->RowOf(english); },
        .isDone = [this, english] { return IsPicked(english); },
        .perform = [this, english] { Pick(english); },
    };
}

TutorialLoadoutDirector::Task TutorialLoadoutDirector::ArmSkillSlot() {
    return {
        .tip = "先点这个空技能槽，把它选中。",
        .find = [] { return Find("Tut_SkillSlotEmpty_0"); },
        .isDone = [this] { return Get<LoadoutSkillColumn>()->HasArmedSlot() || Loadout().IsEquipped(TaughtSkill); },
        .perform = [this] { EquipSkill(); },
    };
}

TutorialLoadoutDirector::Task TutorialLoadoutDirector::ChooseSkill() {
    return {
        .tip = fmt::format("再点「{}」，装进刚才选中的技能槽。", SkillCatalog::GetOrDefault(TaughtSkill).DisplayName),
        .find = [] { return Find("Tut_SkillRow_" + std::string(EnumNames::Of(TaughtSkill))); },
        .isDone = [this] { return Loadout().IsEquipped(TaughtSkill); },
        .perform = [this] { EquipSkill(); },
    };
}

// The lambdas copy fill, so they don't depend on the caller's object. For slot 0 the tip says 1,
// while the element is called QuickSlot0.
TutorialLoadoutDirector::Task TutorialLoadoutDirector::OpenWarehouse(const QuickFill& fill) {
    return {
        .tip = fmt::format("点底部第 {} 格快捷栏，打开仓库，准备装入{}。", fill.slot + 1, ItemMeta::GetName(fill.type)),
        .find = [fill] { return Find(fmt::format("QuickSlot{}", fill.slot)); },
        .isDone = [this, fill] { return IsPacked(fill) || IsWarehouseOpen(); },
        .perform = [this, fill] { Pack(fill); },
    };
}

TutorialLoadoutDirector::Task TutorialLoadoutDirector::SelectItem(const QuickFill& fill) {
    return {
        .tip = fmt::format("点选「{}」。战斗中点快捷栏就能用。", ItemMeta::GetName(fill.type)),
        .find = [fill] { return WarehouseRow(fill.type); },
        .isDone = [this, fill] { return IsPacked(fill) || AddButton(fill.type); },
        .perform = [this, fill] { Pack(fill); },
    };
}

TutorialLoadoutDirector::Task TutorialLoadoutDirector::AddItem(const QuickFill& fill) {
    return {
        .tip = fmt::format("点「加入物品栏」，把 {} 个{}装进这一格（要点 {} 次）。", fill.count,
                           ItemMeta::GetName(fill.type), fill.count),
        .find = [fill] { return AddButton(fill.type); },
        .isDone = [this, fill] { return IsPacked(fill); },
        .perform = [this, fill] { Pack(fill); },
    };
}

TutorialLoadoutDirector::Task TutorialLoadoutDirector::CloseWarehouse() {
    return {
        .tip = "点「关闭」，回到出发准备页。",
        .find = [] { return Find("Tut_WarehouseClose"); },
        .isDone = [] { return !IsWarehouseOpen(); },
        .perform = [] {},
    };
}

// --- What the loadout knows ---

RunLoadoutScreen& TutorialLoadoutDirector::Screen() const { return *Get<RunLoadoutScreen>(); }
RunLoadout& TutorialLoadoutDirector::Loadout() const { return Screen().Loadout(); }

bool TutorialLoadoutDirector::IsPicked(const char* english) const {
    return std::ranges::any_of(Loadout().Picks(), [&](int relic) {
        // Picks hold positions in Relics, not words, so each has to be looked up there.
        return Loadout().Relics()[static_cast<size_t>(relic)].word->Identity == english;
    });
}

void TutorialLoadoutDirector::Pick(const char* english) {
    // Needed because the call below toggles: a word already picked would be taken out again.
    if (IsPicked(english)) return;
    const auto& relics = Loadout().Relics();
    // The projection yields a string_view, so words are compared by their text, not by address.
    // The distance from begin is the number that TogglePick expects.
    const auto relic = std::ranges::find(relics, english,
                                         [](const LoadoutRelic& one) { return std::string_view(one.word->Identity); });
    if (relic != relics.end()) Loadout().TogglePick(static_cast<int>(relic - relics.begin()));
    Screen().Refresh();
}

void TutorialLoadoutDirector::EquipSkill() {
    // Slot 0 is also the one that ArmSkillSlot points at, so a performed step ends like a played
    // one.
    Loadout().AssignSkill(0, TaughtSkill);
    Screen().Refresh();
}

bool TutorialLoadoutDirector::IsPacked(const QuickFill& fill) const {
    const auto& slot = Loadout().quickSlots.GetSlot(fill.slot);
    // More than asked is accepted as well: 3 potions satisfy a count of 2.
    return slot.ItemType == fill.type && slot.Count >= fill.count;
}

void TutorialLoadoutDirector::Pack(const QuickFill& fill) {
    TutorialConfig::EnsureTutorialConsumables();
    // Assigns the whole count in one call, where the player would press once for each potion.
    Loadout().quickSlots.TryAssignToSlot(fill.slot, fill.type, fill.count, *DataServiceLocator::Data());
    Screen().Refresh();
}
