// The skills that can be equipped: tap a slot and a skill, in any order.
#pragma once

#include <optional>

#include "Core/SkillCatalog.h"
#include "Engine/UI/Ui.h"

class RunLoadout;

class LoadoutSkillColumn : public Component {
public:
    void Build();
    void Refresh();
    bool HasArmedSlot() const { return _armedSlot.has_value(); }

private:
    RunLoadout& Loadout() const;
    void ShowSlots();
    void AddSlot(int slot);
    void ShowSkills();
    void AddSkill(const SkillDefinition& skill);
    void TapSlot(int slot);
    void TapSkill(SkillId id);

    std::optional<int> _armedSlot;        // tapped, waits for a skill
    SkillId _armedSkill = SkillId::None;  // tapped, waits for a slot
    Ref<UiRect> _slots;
    Ref<ScrollView> _list;
};
