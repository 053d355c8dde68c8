// The screen "出发准备": skills at the left, relic words at the right, consumables below. Each part is a component beside
// this one. Lessons find its elements by their names.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Engine/UI/Ui.h"
#include "Meta/Loadout/RunLoadout.h"
#include "UI/UiPalette.h"

class RunLoadoutScreen : public Component {
public:
    static constexpr const char* ObjectName = "RunLoadoutOverlay";

    void Open(std::unique_ptr<RunLoadout> loadout, std::string battleSceneName);
    void Close();  // back to the menu

    RunLoadout& Loadout() const { return *_loadout; }
    void Refresh();  // shows everything anew: call it when diamonds were spent

    // --- While a lesson leads through the screen, only the element with this name reacts, and choices stay ---
    void LeadTo(std::string element);  // empty: none does
    void StopLeading();
    bool IsLed() const { return _lead.has_value(); }
    bool Reacts(std::string_view element) const { return !_lead || *_lead == element; }

    // --- Dialogs ---
    void ShowInfoDialog(const std::string& message);
    // Asks before diamonds are spent. `buy` returns false when there were too few.
    void AskToUnlock(const std::string& what, int diamonds, std::function<bool()> buy);

private:
    void Build();
    void BuildBottomBar();
    void Confirm();
    void Leave();

    std::unique_ptr<RunLoadout> _loadout;
    std::optional<std::string> _lead;
    std::string _battleSceneName;
    Ref<UiText> _diamonds;
    Ref<SceneNode> _hiddenMenu;
};

// What its parts have in common.
namespace LoadoutUi {

inline constexpr Color Border = UiPalette::P11.WithAlpha(0.96f), BorderSelected = UiPalette::P08.WithAlpha(0.98f);

void SectionHeader(Ui::Parent parent, const Ui::Place& place, const std::string& title);
ScrollView& List(std::string name, Ui::Parent parent, const Ui::Place& place);
void Frame(Graphic& graphic, bool isSelected);  // an outline

}  // namespace LoadoutUi
