// The screen "出发准备": skills at the left, relic words at the right, consumables below. Each part is a component beside
// this one. Lessons find its elements by their names.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "Engine/UI/Ui.h"
#include "Meta/Loadout/RunLoadout.h"
#include "UI/UiPalette.h"

class RunLoadoutScreen : public Component {
public:
    static constexpr const char* ObjectName = "RunLoadoutOverlay";

    void Open(IDataService& data, DictService& dict, std::string battleSceneName);

    RunLoadout& Loadout() const { return *_loadout; }
    void Refresh();  // everything may have changed: diamonds were spent or things were bought
    void ShowInfoDialog(const std::string& message);
    // Asks before diamonds are spent; the action answers whether it got them.
    void AskToUnlock(const std::string& what, int diamonds, std::function<bool()> buy);

    void OnDestroy() override;

private:
    void Build();
    void BuildBottomBar();
    void Confirm();

    std::unique_ptr<RunLoadout> _loadout;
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
