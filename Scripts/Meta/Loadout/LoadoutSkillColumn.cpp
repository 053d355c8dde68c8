/*
 * Shows the skill slots and the catalog of skills below one another, and turns two taps, one on a
 * slot and one on a skill, into an assignment in RunLoadout. The first tap arms its slot or skill,
 * and the second completes the pair and disarms both, so at most one of _armedSlot and _armedSkill
 * is set. After a tap Refresh throws all cards and rows away and makes them again from RunLoadout
 * and the armed state, so nothing is updated in place. Build has to run before the first Refresh,
 * because it creates the containers that are filled.
 */
#include "Meta/Loadout/LoadoutSkillColumn.h"

#include <algorithm>

#include <fmt/format.h>

#include "Engine/Base/EnumNames.h"
#include "Meta/Loadout/RunLoadoutScreen.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"
#include "UI/UiAudio.h"

using namespace UiPalette;

namespace {

constexpr float RowHeight = 140.0f, HeaderHeight = 44.0f;
constexpr Color LockedTint = TextDisabled;

struct Category {
    SkillCategory id;
    const char* name;
};
constexpr Category Categories[] = {
    {SkillCategory::Mobility, "机动/规避"}, {SkillCategory::SingleTarget, "单体法术"},
    {SkillCategory::AoE, "范围伤害"},       {SkillCategory::Control, "控制"},
    {SkillCategory::Summon, "召唤"},        {SkillCategory::Aura, "光环/被动"},
};
const char* NameOf(SkillCategory id) {
    // A category that is missing from Categories gets "?" here, and its skills get no rows, as
    // ShowSkills goes through the same table.
    const auto category = std::ranges::find(Categories, id, &Category::id);
    return category != std::end(Categories) ? category->name : "?";
}

// Lets an empty slot pulse while a chosen skill waits for one.
class SlotHighlightPulse : public Component {
public:
    void OnFrame() override {
        _phase += 4.2f * Clock::RealDelta();
        // Runs from 0 to 1 and back in about 1.5 seconds (2π / 4.2). It starts at 0, which is P03,
        // the colour of an open card, so a card made anew doesn't jump.
        const float k = 0.5f - 0.5f * std::cos(_phase);
        Get<Image>()->SetColor(Math::Lerp(P03, P05, k));
        Get<OutlineEffect>()->SetColor(Math::Lerp(LoadoutUi::Border.WithAlpha(0.42f), LoadoutUi::BorderSelected, k));
    }

private:
    float _phase = 0.0f;
};

void AddIcon(Ui::Parent box, float left, SkillId skill, bool isOpen) {
    Image& plate = Ui::Panel("IconPlate", box, Ui::Place::At({0.0f, 0.5f}, {68.0f, 68.0f}, {left, 0.0f}, {0.0f, 0.5f}),
                             isOpen ? P02 : P07);
    // The plate lies on a card or row that is a button itself and must not catch its taps.
    plate.SetHitTarget(false);
    // Only slots get here without a skill: a locked one shows the lock, an open one the bare
    // plate. Catalog rows show a locked skill by its tint.
    if (skill == SkillId::None) {
        if (!isOpen) Ui::Label("LockBadge", plate, {}, "锁", {.size = 30.0f, .color = LockedTint, .bold = true});
        return;
    }
    Ui::Picture("Icon", plate, Ui::Place().Inset(6.0f), GameSkillIconSprite::CreateSkillIcon(skill),
                isOpen ? White : LockedTint);
}

}  // namespace

RunLoadout& LoadoutSkillColumn::Loadout() const { return Get<RunLoadoutScreen>()->Loadout(); }

void LoadoutSkillColumn::Build() {
    LoadoutUi::SectionHeader(*this, {0.0304f, 0.824f, 0.453f, 0.884f}, "技能图鉴");
    _list = LoadoutUi::List("Tut_SkillCatalog", *this, {0.0304f, 0.3576f, 0.453f, 0.816f});
    LoadoutUi::SectionHeader(*this, {0.0304f, 0.2956f, 0.453f, 0.3516f}, "出发技能选择");
    _slots = Ui::Create("SkillSlotsRoot", *this, {0.0304f, 0.1176f, 0.453f, 0.2896f});
}

void LoadoutSkillColumn::Refresh() {
    ShowSlots();
    ShowSkills();
}

// --- Choosing ---

void LoadoutSkillColumn::TapSlot(int slot) {
    if (_armedSkill != SkillId::None) {
        // The exchange disarms the skill in the same step. A skill that sits in another slot moves
        // here, because AssignSkill clears its old place.
        Loadout().AssignSkill(slot, std::exchange(_armedSkill, SkillId::None));
        _armedSlot.reset();
    } else {
        // A second tap on the same slot disarms it, except while the screen is led: then it stays
        // armed.
        const bool isSecondTap = _armedSlot == slot && !Get<RunLoadoutScreen>()->IsLed();
        _armedSlot = isSecondTap ? std::nullopt : std::optional(slot);
    }
    Refresh();
}

void LoadoutSkillColumn::TapSkill(SkillId id) {
    if (_armedSlot) {
        Loadout().AssignSkill(*std::exchange(_armedSlot, std::nullopt), id);
        _armedSkill = SkillId::None;
    } else {
        // With no slot waiting, a tap arms the skill, a tap on another skill switches to that one,
        // and a tap on the same skill disarms it.
        _armedSkill = _armedSkill == id ? SkillId::None : id;
    }
    Refresh();
}

// --- The slots ---

void LoadoutSkillColumn::ShowSlots() {
    _slots->Node().DestroyChildren();
    for (int slot = 0; slot < RunLoadout::MostSkillSlots; ++slot) AddSlot(slot);
}

void LoadoutSkillColumn::AddSlot(int slot) {
    const bool isLed = Get<RunLoadoutScreen>()->IsLed();
    const int count = Loadout().SlotCount(), number = slot + 1;
    // Slots are bought in order, so only the first closed one is for sale. With two open, slot 2
    // is sold as number 3, and those after it have to wait.
    const bool isOpen = slot < count, isForSale = slot == count, isArmed = _armedSlot == slot;
    const SkillId skill = isOpen ? Loadout().SkillIn(slot) : SkillId::None;
    const int price = isOpen ? 0 : SkillCatalog::GetRunSlotUnlockCost(number);

    // The name is also what Reacts is asked about below, so it can't be changed on its own. Open
    // slots count from 0 in it and locked ones from 1: slot 2 is Tut_SkillSlotEmpty_2 when open,
    // but Tut_SkillSlotLocked_3 when locked.
    std::string name = fmt::format("Tut_SkillSlotEmpty_{}", slot), title = "已解锁槽位",
                text = "从上方技能图鉴中选择技能";
    if (!isOpen) {
        name = fmt::format("Tut_SkillSlotLocked_{}", number);
        title = "未解锁槽位";
        text = isLed       ? "教程中请先完成高亮引导"
               : isForSale ? fmt::format("<nobr>点击解锁（仅本局有效）◆{}</nobr>", price)
                           : "请先解锁前置槽位";
    } else if (skill != SkillId::None) {
        const SkillDefinition definition = SkillCatalog::GetOrDefault(skill);
        name = fmt::format("Tut_SkillSlotFilled_{}", slot);
        title = fmt::format("{} [{}]", definition.DisplayName, NameOf(definition.Category));
        // Without this text the title takes the full height of the card.
        text.clear();
    }

    // Two columns, with slots 0 and 1 in the upper row. Slot 3 gets left 0.512 and bottom 0.02,
    // and so reaches to 1.0 and 0.48.
    const float left = 0.01f + 0.502f * static_cast<float>(slot % 2), bottom = slot < 2 ? 0.52f : 0.02f;
    Image& card = Ui::Panel(name, *_slots, {left, bottom, left + 0.488f, bottom + 0.46f},
                            isArmed  ? P04
                            : isOpen ? P03
                                     : P07.WithAlpha(0.94f));
    LoadoutUi::Frame(card, isArmed);
    AddIcon(card, 10.0f, skill, isOpen);
    Ui::Label("Title", card, Ui::Place(0.0f, text.empty() ? 0.0f : 0.5f, 1.0f, 1.0f).Inset(88.0f, 0.0f, 10.0f, 2.0f),
              title,
              {.size = 22.0f,
               .color = TextPrimary,
               .alignment = Alignment::MiddleLeft,
               .bold = true,
               .smallest = 14.0f,
               .wrap = false});
    Ui::Label("Desc", card, Ui::Place(0.0f, 0.08f, 1.0f, 0.52f).Inset(88.0f, 0.0f, 10.0f, 0.0f), text,
              {.size = 20.0f, .color = TextSecondary, .alignment = Alignment::MiddleLeft, .smallest = 13.0f});
    // Filled slots take the armed skill too, but don't pulse.
    if (isOpen && skill == SkillId::None && _armedSkill != SkillId::None) card.Node().Add<SlotHighlightPulse>();

    // The handler keeps isOpen and the price as they were when the card was made, so a bought slot
    // reacts as an open one only after the next Refresh.
    Button& button = Ui::MakeButton(card, [=, this] {
        if (isOpen) return TapSlot(slot);
        Get<RunLoadoutScreen>()->AskToUnlock(fmt::format("第 {} 个开局技能槽", number), price,
                                             [this] { return Loadout().TryBuyNextSlot(); });
    });
    button.SetInteractable((isOpen || isForSale) && Get<RunLoadoutScreen>()->Reacts(name));
    UiAudio::Bind(button, UiAudio::Kind::Select);
}

// --- The encyclopedia ---

void LoadoutSkillColumn::ShowSkills() {
    _list->Content()->Node().DestroyChildren();
    for (const Category& category : Categories) {
        // The pointers are used after the loop, so the definitions have to outlive it.
        std::vector<const SkillDefinition*> skills;
        for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
            if (skill.Category == category.id) skills.push_back(&skill);
        }
        // Counts what was bought for this session too, as IsUnlocked does.
        const auto open =
            std::ranges::count_if(skills, [this](const auto* skill) { return Loadout().IsUnlocked(skill->Id); });
        Image& header = Ui::Panel("EncyGroupHeader", *_list->Content(), {}, SurfaceDeep);
        Ui::Height(header, HeaderHeight);
        Ui::Label("Txt", header, {0.03f, 0.0f, 0.8f, 1.0f},
                  fmt::format("{}  {}/{}", category.name, open, skills.size()),
                  {.size = 22.0f, .color = TextSecondary, .alignment = Alignment::MiddleLeft, .bold = true});
        for (const SkillDefinition* skill : skills) AddSkill(*skill);
    }
}

void LoadoutSkillColumn::AddSkill(const SkillDefinition& skill) {
    const SkillId id = skill.Id;
    const bool isOpen = Loadout().IsUnlocked(id), isEquipped = Loadout().IsEquipped(id), isArmed = _armedSkill == id;
    // While the screen is led no skill is for sale, so locked rows don't react then.
    const bool isForSale = SkillCatalog::CanUnlockViaDiamond(id) && !Get<RunLoadoutScreen>()->IsLed();
    const int price = SkillCatalog::GetRunSkillUnlockCost(id);
    const std::string rowName = "Tut_SkillRow_" + std::string(EnumNames::Of(id));
    Image& row = Ui::Panel(rowName, *_list->Content(), {}, isArmed ? P04 : isOpen ? P03 : P07);
    Ui::Height(row, RowHeight);
    LoadoutUi::Frame(row, isArmed);
    AddIcon(row, 14.0f, id, isOpen);
    Ui::Label("Name", row, Ui::Place(0.0f, 0.62f, 0.805f, 1.0f).Inset(94.0f, 0.0f, 8.0f, 8.0f),
              fmt::format("{}  <color=#AAB6C8>[{}]</color>", skill.DisplayName, NameOf(skill.Category)),
              {.size = 24.0f,
               .color = isOpen ? TextPrimary : TextSecondary,
               .alignment = Alignment::MiddleLeft,
               .bold = true,
               .smallest = 16.0f});
    Ui::Label("Desc", row, Ui::Place(0.0f, 0.0f, 0.805f, 0.62f).Inset(94.0f, 8.0f, 8.0f, 0.0f), skill.Description,
              {.size = 19.0f, .color = TextSecondary, .alignment = Alignment::TopLeft, .smallest = 14.0f});
    // An equipped skill shows the check mark in place of its status, but its row still reacts, so
    // that it can be moved to another slot.
    if (isEquipped) {
        Ui::Label("EquippedCheck", row, {0.87f, 0.06f, 0.985f, 0.94f}, "✓",
                  {.size = 34.0f, .color = Success, .bold = true});
    } else {
        // A locked skill that can't be bought now still shows its price, but without the
        // invitation to tap.
        Ui::Label("Status", row, Ui::Place(0.805f, 0.0f, 1.0f, 1.0f).Inset(0.0f, 10.0f, 8.0f, 10.0f),
                  isOpen      ? "可装配"
                  : isForSale ? fmt::format("点击解锁 ◆{}", price)
                              : fmt::format("未解锁 ◆{}", price),
                  {.size = 19.0f,
                   .color = isOpen ? ElementIce : TextDisabled,
                   .alignment = Alignment::MiddleRight,
                   .smallest = 14.0f,
                   .wrap = false});
    }
    // The name is captured by itself, so that the handler doesn't keep the whole definition.
    Button& button = Ui::MakeButton(row, [=, this, name = skill.DisplayName] {
        if (isOpen) return TapSkill(id);
        Get<RunLoadoutScreen>()->AskToUnlock(name, price, [=, this] { return Loadout().TryBuySkill(id); });
    });
    button.SetInteractable((isOpen || isForSale) && Get<RunLoadoutScreen>()->Reacts(rowName));
    UiAudio::Bind(button, UiAudio::Kind::Select);
}
