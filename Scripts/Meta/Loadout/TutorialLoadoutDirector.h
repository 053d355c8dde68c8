// The lesson of the first loadout: it leads the player, one lit element after the other, to a set that works: three
// words, a skill and some potions. Lives on the loadout's screen, and carries out a step itself when its element can't
// be found.
#pragma once

#include <functional>
#include <string>

#include "Engine/Scene/Component.h"
#include "Tutorial/TutorialCoachMark.h"

class RunLoadout;
class RunLoadoutScreen;
class UiRect;

class TutorialLoadoutDirector : public Component {
public:
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    struct Task {
        std::string tip;
        std::function<UiRect*()> find;  // what to press; called every frame, because screens build their elements anew
        std::function<bool()> isDone;
        std::function<void()> perform;  // does it for the player, when nothing was found for a while
    };
    struct QuickFill;

    Routine CoTeach();
    Routine CoLead(Task task);
    Routine CoExplainCapacity(size_t relic);
    void Skip();
    void StopLeading();

    Task PickRelic(size_t relic);
    Task ArmSkillSlot();
    Task ChooseSkill();
    Task OpenWarehouse(const QuickFill& fill);
    Task SelectItem(const QuickFill& fill);
    Task AddItem(const QuickFill& fill);
    static Task CloseWarehouse();

    RunLoadoutScreen& Screen() const;
    RunLoadout& Loadout() const;
    bool IsPicked(const char* english) const;
    void Pick(const char* english);
    void EquipSkill();
    bool IsPacked(const QuickFill& fill) const;
    void Pack(const QuickFill& fill);

    TutorialCoachMark::Handle _mark;
};
