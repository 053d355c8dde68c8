// The spotlight of all lessons: the screen is dark but for a hole over the target, with a tip beside it. Pointers reach
// only the hole and the button that ends the teaching. It closes by its own button, when Settings::until holds, or by
// Close.
//
//     TutorialCoachMark::Handle mark = TutorialCoachMark::Show(
//         {backpackButton}, "点这里打开背包。", {.mode = TutorialCoachMark::Mode::ForceAction, .until = IsBackpackOpen});
//     co_await Until([mark] { return !mark; });
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Engine/Scene/Component.h"
#include "UI/CanvasOrders.h"

class Image;
class UiGroup;
class UiRect;
class UiText;

class TutorialCoachMark : public Component {
public:
    enum class Mode {
        Acknowledge,  // explains; a button closes it. The target can only be pressed when there is an `until`
        ForceAction,  // asks for something; closes when `until` holds, or when the target has been gone for 2 s
        Soft,         // explains; the target can be used meanwhile, and the screen is less dark
    };
    using Targets = std::vector<Ref<UiRect>>;  // lit by one hole; none: the middle of the screen
    using Handle = Ref<TutorialCoachMark>;     // absent once it is closed
    struct Settings {
        Mode mode = Mode::Acknowledge;
        std::function<void()> onClosed;  // not when it is destroyed with its scene
        std::function<bool()> until;     // closes it, asked once a frame
        std::string ackLabel;            // empty: as the mode has it
        bool pausesGameplay = false;
        int sortingOrder = CanvasOrders::CoachMark;
        std::function<void()> onHoleClicked;  // instead of what the target would do
    };

    static Handle Show(Targets targets, std::string tip, Settings settings);
    // Without a target a card tells the tip, or, when the player has to do something, nothing is shown at all.
    static Handle ShowOrFallback(UiRect* target, std::string tip, Settings settings, std::string titleFallback);
    static void CloseAll();

    // Scrolls the list that holds the element until all of it can be seen with this margin.
    static void ScrollToReveal(UiRect* element, float margin);

    void Retarget(UiRect* target);
    void Close();

    // --- Its own life ---
    static constexpr int Order = 1000;  // after all that may be a target has moved
    void OnLateFrame() override;

private:
    void Build(const std::string& tip);
    void BuildBubble(const std::string& tip);
    void FitBubble(float width);
    void LeaveDark();
    void Follow();
    std::optional<Rect> FindHole() const;
    bool HasTargets() const;
    void ShowAround(const Rect& hole);
    void PlaceBubble(const Rect& hole);
    float TopOfScreen(float x) const;

    Settings _settings;
    Targets _targets;
    std::optional<Rect> _hole;  // the last one that was found; from the middle of the screen, canvas units
    float _lostFor = 0.0f;      // real seconds without a target
    float _shownFor = 0.0f;

    // Absent when it was made without a target: a card tells the tip instead, or nothing is shown.
    Ref<UiGroup> _all;
    Ref<UiRect> _dim[4], _edge, _finger, _arrow, _bubble;
    Ref<Image> _frame;
    Ref<UiText> _tip;
    float _fittedTo = 0.0f;  // the width that the bubble may have
    Vector2 _usualBubble;    // size
};
