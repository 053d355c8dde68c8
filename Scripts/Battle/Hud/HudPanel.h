// What the parts of the battle's interface have in common. BattleHud adds each to its canvas, in the order in which they
// are drawn; to have a new one, derive it from HudPanel, or from HudWindow if it covers the fight, and name it in
// BattleHud::AddPanels.
#pragma once

#include <span>

#include "Core/BattleGameplayPause.h"
#include "Engine/Input/Input.h"
#include "Engine/UI/Ui.h"

class BattleHud;

class HudPanel : public Component {
public:
    virtual void Build() {}                            // its widgets, once
    virtual void BindPlayer(SceneNode& /*player*/) {}  // after that, as soon as there is a player

protected:
    BattleHud& Hud() const { return *_hud; }

private:
    friend class BattleHud;
    BattleHud* _hud = nullptr;  // outlives its panels
};

// A panel over the fight, which stands still meanwhile. Made when it is first shown and hidden after that. The reason for
// its pause is also the name by which everybody else opens, closes and asks for it.
class HudWindow : public HudPanel {
public:
    virtual BattleGameplayPause::Reason PauseReason() const = 0;
    virtual std::span<const Key> Keys() const { return {}; }  // each opens and closes it
    // Whether its keys work while this window is open. Only asked about windows that lie above the shop: the others are
    // replaced.
    virtual bool OpensOver(const HudWindow& /*top*/) const { return false; }

    bool IsOpen() const { return _window && _window->IsActiveSelf(); }
    int SortingOrder() const;  // while it is open

    // Opens it for a frame behind the load screen, so that the letters of its texts are already drawn when the player
    // opens it. False when it has nothing to show yet.
    virtual bool Rehearse() { return false; }
    virtual void EndRehearsal() { Hide(); }

    virtual void Open() { Show(); }
    virtual void Close() { Hide(); }
    virtual bool CloseQuestion() { return false; }  // a dialog that it has opened over all windows; false without one

protected:
    virtual Image& MakeWindow() = 0;  // a Kit::Modal on the HUD's canvas
    void Show();                      // in front of others of its sorting order; the fight stops in the same frame
    void Hide();                      // the fight goes on in the same frame
    void Discard();                   // like Hide, for a window that MakeWindow builds anew each time
    void AddCloseButton(std::string name, Ui::Parent header, const Ui::Place& place, float size,
                        const std::string& label = "关闭");

private:
    Ref<SceneNode> _window;
};

// Texts of the battle, whose fonts also have the letters of phonetic transcriptions.
namespace HudText {

UiText& Create(std::string name, Ui::Parent parent, const Ui::Place& place, std::string text,
               const Ui::LabelLook& look);
void AddOutline(UiText& text);  // where the fight or a bar shines through

}  // namespace HudText
