// The four skills under the right thumb: what they are, how long they cool down, and flashes that draw the eye to them.
#pragma once

#include <array>

#include "Battle/Hud/HudPanel.h"
#include "Battle/Player/SkillLoadout.h"

// One of them, on its button. SkillSlotAimHandler casts it.
class SkillSlot : public Component {
public:
    static SkillSlot& Create(Ui::Parent row, int index, Vector2 place);

    void Show(const SkillLoadout& skills);
    void FlashReset();     // it can be cast at once again
    void FlashShortage();  // it needs more mana than there is

    void OnLateFrame() override;

private:
    void ShowSkill(SkillId skill);
    void ShowCooldown(float left, float total);
    Color IconTint() const;  // without a flash

    int _index = 0;
    SkillId _shown = SkillId::None;
    bool _isPassive = false;
    float _shownSweep = 0.0f;
    float _resetFlash = 1.0f, _shortageFlash = 1.0f;  // how far each is, 0..1; 1 = over

    Ref<Button> _button;
    Ref<Image> _frame, _icon, _cooldown, _passiveInset;
    Ref<UiText> _seconds;
};

class SkillSlots : public HudPanel {
public:
    void Build() override;
    void BindPlayer(SceneNode& player) override;
    void OnLateFrame() override;

private:
    std::array<Ref<SkillSlot>, SkillLoadout::SlotCount> _slots;
};
